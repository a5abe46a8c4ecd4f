namespace Tarnvik.Common;

/// <summary>The kinds of boosters. The name of a kind is also the key of its stored count.</summary>
public enum BoostType
{
    ExtraMoves,
    Packages,
    Stripes,
    ExtraTime,
    Bomb,
    MulticolorCandy,
    FreeMove,
    ExplodeArea,
    Marmalade,
    None,
}

/// <param name="Description">What it does.</param>
/// <param name="PlacedPieces">How many pieces it places before a level; 0 for those used during play.</param>
/// <param name="OpensAfterLevel">Levels won before it can be chosen.</param>
public sealed record Booster(BoostType Kind, string Name, string Picture, string Description, int PlacedPieces = 0, int OpensAfterLevel = 0)
{
    /// <summary>What it waits for once it is armed.</summary>
    public string Prompt { get; init; } = "";
}

/// <summary>The boosters of the game, and how many of them the player has.</summary>
public static class Boosters
{
    public static readonly Booster[] All =
    [
        new(BoostType.MulticolorCandy, "بمب رنگی", "booster_colorbomb", "یک بمب رنگی روی صفحه مینشیند", PlacedPieces: 1, OpensAfterLevel: 6),
        new(BoostType.Stripes, "راهراه", "booster_stripes", "دو مهره راهراه میشوند", PlacedPieces: 2, OpensAfterLevel: 9),
        new(BoostType.Marmalade, "خرس پرنده", "booster_bear", "یک خرس پرنده روی صفحه مینشیند", PlacedPieces: 1, OpensAfterLevel: 15),
        new(BoostType.Packages, "بستهای", "booster_wrapped", "دو مهره بستهای میشوند", PlacedPieces: 2),
        new(BoostType.Bomb, "بمب", "booster_bomb", "یک مهره را میترکاند و حرکتی کم نمیشود") { Prompt = "یک مهره را برای بمب انتخاب کن" },
        new(BoostType.ExplodeArea, "ترقهها", "booster_area", "یک مهره و همهٔ خانههای دورش را میترکاند")
        {
            Prompt = "یک مهره را برای ترقهها انتخاب کن",
        },
        new(BoostType.FreeMove, "حرکت آزاد", "booster_free_move", "دو مهره را جابهجا میکند، حتی اگر جور نشوند؛ حرکتی کم نمیشود")
        {
            Prompt = "دو مهرهٔ کنار هم را جابهجا کن",
        },
        new(BoostType.ExtraMoves, "حرکت بیشتر", "booster_extra_moves", "۵ حرکت دیگر میگیری"),
        new(BoostType.ExtraTime, "زمان بیشتر", "booster_extra_time", "۳۰ ثانیهٔ دیگر میگیری"),
    ];

    /// <summary>Those that are chosen before a level, and those that are used during play.</summary>
    public static IEnumerable<Booster> BeforePlay => All.Where(static one => one.PlacedPieces > 0);
    public static IEnumerable<Booster> InPlay => All.Where(static one => one.PlacedPieces == 0);

    private static readonly WorldLocal<Signal> changed = new(() => new Signal());

    /// <summary>For the buttons that show the counts.</summary>
    public static Signal Changed => changed.Value;

    private static Store Store => World.Current.Store;

    public static Booster Of(BoostType kind) => Array.Find(All, one => one.Kind == kind) ?? throw new ArgumentException($"{kind} is no booster");

    public static int Count(BoostType kind) => Math.Max(0, Store.Int(kind.ToString()));

    public static void Add(BoostType kind, int count) => Set(kind, (int)Math.Min((long)Count(kind) + count, int.MaxValue));

    /// <summary>There are never fewer than none.</summary>
    public static void SpendBoost(BoostType kind) => Set(kind, Math.Max(0, Count(kind) - 1));

    /// <summary>Buys a pack; false when the coins don't reach. Coins and boosters change hands in one save.</summary>
    public static bool TryBuy(BoostType kind)
    {
        using (Store.Batch())
        {
            if (!Wallet.Coins.TrySpend(Prices.Current.Of(kind))) return false;
            Add(kind, Prices.Current.BoosterPack);
        }
        return true;
    }

    private static void Set(BoostType kind, int count)
    {
        Store.Set(kind.ToString(), count);
        Store.TrySave();
        changed.Value.Raise();
    }
}
