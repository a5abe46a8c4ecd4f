namespace Tarnvik.MainPage;

public sealed record ShopSettings
{
    private static readonly SettingsFile<ShopSettings> settings = new("Shop");

    public static ShopSettings Current => settings.Value;

    /// <summary>The length of the countdown that the shop shows, in seconds. 0 means that there is no countdown.</summary>
    public int playtimePrimary { get; init; }

    /// <summary>
    /// In the trial store, players pay with days of waiting instead of money. A product that normally costs this many rials costs one day there. 0 makes all
    /// products free.
    /// </summary>
    public int RialsADay { get; init; } = 50_000;

    /// <summary>If true, the settings have a button that opens a window for testing the connection to the store.</summary>
    public bool TestScreen { get; init; }
}
