namespace Tarnvik.MainPage;

public sealed record ShopSettings
{
    private static readonly Tuned<ShopSettings> settings = new("Shop");

    public static ShopSettings Current => settings.Value;

    /// <summary>Seconds that the clock under the awning counts down; 0 for no clock.</summary>
    public int playtimePrimary { get; init; }

    /// <summary>The store that takes no money hands over one purchase a day.</summary>
    public bool OnePurchaseADay { get; init; } = true;

    /// <summary>The options lead to a window that tells what is said between the game and the store.</summary>
    public bool TestScreen { get; init; }
}
