namespace Tarnvik.MainPage;

public sealed record SaleSettings
{
    private static readonly SettingsFile<SaleSettings> settings = new("Sale");

    public static SaleSettings Current => settings.Value;

    /// <summary>The main page asks the server for its offer.</summary>
    public bool AskServer { get; init; }

    /// <summary>The options have a button that starts a sale on this device: of this record, for so many hours.</summary>
    public bool LocalSale { get; init; }
    public string LocalOffer { get; init; } = "";
    public int total_Time { get; init; } = 4;
}
