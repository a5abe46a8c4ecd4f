using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>An offer as the server tells it.</summary>
/// <param name="Contents">Coins, gems, plain shields, strong shields, endless hearts, locks for the goalkeeper.</param>
/// <param name="packWithTime">Its length in hours; one without has no countdown.</param>
/// <param name="SecondsLeft">By the server's clock.</param>
public sealed record SaleOffer(
    int productIndex_pack_offer, string name_SKU_pack_offer, string Title, int PriceOriginal, int PriceOff, int Percent, int[] Contents,
    string Background, string Picture, int packWithTime, long SecondsLeft, bool IsShown)
{
    private const int Fields = 22, NoProduct = -1;

    private static readonly string[] backgrounds = ["yellow", "red", "green"];

    private static readonly string[] pictures =
    [
        "Img_mix_starter_1", "Img_mix_jazab_2", "Img_mix_khafan_3", "Img_mix_zur_4", "Img_mix_turnoment_5", "Img_mix_tarnviki_6",
    ];

    public bool IsTimed => packWithTime > 0;

    /// <summary>Null for a name that the game doesn't know.</summary>
    public string? GroundDrawing =>
        Array.Find(backgrounds, one => Background == $"gradian_{one}_img") is { } color ? "sale_ground_" + color : null;

    public string? PictureDrawing => Array.IndexOf(pictures, Picture) is >= 0 and var at ? $"sale_picture_{at + 1}" : null;

    /// <summary>Null when the record says that there is none.</summary>
    /// <exception cref="FormatException">It is short, or has a text where a number belongs.</exception>
    public static SaleOffer? Read(Record record)
    {
        if (record.Count < Fields) throw new FormatException($"it has {record.Count} fields of {Fields}");
        if (record.Int(6) == NoProduct) return null;
        var hours = record.Int(2);
        return new(
            record.Int(6), record.Name(7), record.Name(8), record.Int(9), record.Int(10), record.Int(11),
            [.. Enumerable.Range(12, 6).Select(record.Int)], record.Text(18), record.Text(19),
            hours, hours > 0 ? record.Long(1) - record.Long(21) : 0, record.Int(20) != 0);
    }
}
