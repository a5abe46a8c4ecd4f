namespace Tarnvik.MainPage;

public sealed record ShopSettings
{
    private static readonly Tuned<ShopSettings> settings = new("Shop");

    public static ShopSettings Current => settings.Value;

    /// <summary>Seconds that the clock under the awning counts down; 0 for no clock.</summary>
    public int playtimePrimary { get; init; }

    /// <summary>The options lead to a window that tells what is said between the game and the store.</summary>
    public bool TestScreen { get; init; }
}
