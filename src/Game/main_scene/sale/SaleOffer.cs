using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>A special offer from the server or from the settings file.</summary>
/// <param name="ContentAmounts">The amounts of coins, gems, normal shields, strong shields, hours of unlimited hearts, and cards that freeze the goalkeeper, in
/// this order. The shields and these cards are used in the stadium, a game about penalty shoot-outs.</param>
/// <param name="packWithTime">The duration of the offer in hours. 0 means that it has no time limit.</param>
/// <param name="SecondsLeft">The remaining time. It was calculated with the server's clock, because the device's clock may be wrong.</param>
public sealed record SaleOffer(
    int productIndex_pack_offer, string name_SKU_pack_offer, string Title, int PriceOriginal, int PriceOff, int DiscountPercent, int[] ContentAmounts,
    string BackgroundName, string ImageName, int packWithTime, long SecondsLeft, bool IsShown)
{
    private const int MinFieldsInServerRecord = 22, NoProductIndex = -1;

    private static readonly string[] knownBackgroundColors = ["yellow", "red", "green"];

    private static readonly string[] knownImageNames =
    [
        "Img_mix_starter_1", "Img_mix_jazab_2", "Img_mix_khafan_3", "Img_mix_zur_4", "Img_mix_turnoment_5", "Img_mix_tarnviki_6",
    ];

    public bool IsTimed => packWithTime > 0;

    /// <summary>The sprite of the offer's background. Null if the server has sent a name that this version of the game doesn't know.</summary>
    public string? BackgroundSpriteName =>
        Array.Find(knownBackgroundColors, text => BackgroundName == $"gradian_{text}_img") is { } color ? "sale_ground_" + color : null;

    public string? ImageSpriteName => Array.IndexOf(knownImageNames, ImageName) is >= 0 and var imageIndex ? $"sale_picture_{imageIndex + 1}" : null;

    /// <summary>Reads an offer from the server's record. Returns null if the record says that there is no offer.</summary>
    /// <exception cref="FormatException">The record is too short, or contains text where a number is expected.</exception>
    public static SaleOffer? ParseRecord(ServerResponseRecord record)
    {
        if (record.FieldCount < MinFieldsInServerRecord) throw new FormatException($"it has {record.FieldCount} fields instead of {MinFieldsInServerRecord}");
        if (record.ReadInt(6) == NoProductIndex) return null;
        var hours = record.ReadInt(2);
        return new(
            record.ReadInt(6), record.ReadNameOrId(7), record.ReadNameOrId(8), record.ReadInt(9), record.ReadInt(10), record.ReadInt(11),
            [.. Enumerable.Range(12, 6).Select(record.ReadInt)], record.ReadText(18), record.ReadText(19),
            hours, hours > 0 ? record.ReadLong(1) - record.ReadLong(21) : 0, record.ReadInt(20) != 0);
    }
}
