namespace Tarnvik.MainPage;

public sealed record SaleSettings
{
    private static readonly SettingsFile<SaleSettings> settings = new("Sale");

    public static SaleSettings Current => settings.Value;

    /// <summary>If true, the main page asks the server whether there is a special offer for the player.</summary>
    public bool AskServer { get; init; }

    /// <summary>
    /// If true, a button in the settings starts a sale without the server. The sale lasts <see cref="total_Time"/> hours. <see cref="LocalOffer"/> describes
    /// the offer in the server's format.
    /// </summary>
    public bool LocalSale { get; init; }
    public string LocalOffer { get; init; } = "";
    public int total_Time { get; init; } = 4;
}
