namespace Tarnvik.MainPage;

public sealed record ShopSettings
{
    private static readonly SettingsFile<ShopSettings> settings = new("Shop");

    public static ShopSettings Current => settings.Value;

    /// <summary>The length of the countdown that the shop shows, in seconds. 0 means that there is no countdown.</summary>
    public int playtimePrimary { get; init; }

    /// <summary>How many rials one day of waiting is worth. In the built-in store, players pay with days instead of money. 0 makes all products free.</summary>
    public int RialsADay { get; init; } = 50_000;

    /// <summary>If true, the settings have a button that opens a window for testing the connection to the store.</summary>
    public bool TestScreen { get; init; }
}
