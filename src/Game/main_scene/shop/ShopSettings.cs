namespace Tarnvik.MainPage;

public sealed record ShopSettings
{
    private static readonly SettingsFile<ShopSettings> settings = new("Shop");

    public static ShopSettings Current => settings.Value;

    /// <summary>Seconds that the clock under the awning counts down; 0 for no clock.</summary>
    public int playtimePrimary { get; init; }

    /// <summary>In the store that takes no money, a day of waiting pays so much of a price; 0 gives everything at once.</summary>
    public int RialsADay { get; init; } = 50_000;

    /// <summary>The options lead to a window that tells what is said between the game and the store.</summary>
    public bool TestScreen { get; init; }
}
