namespace Tarnvik.Common;

/// <summary>The kinds of boosters. Don't rename them, because the names are the storage keys for how many boosters the player has.</summary>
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

/// <summary>One kind of booster, with the name, image and description that the player sees.</summary>
/// <param name="PlacedPieceCount">The number of special pieces that the booster places on the board at the start of a level. 0 for boosters that are used
/// during play.</param>
/// <param name="RequiredLevel">The level that must be won before the booster can be chosen. 0 if it is always available.</param>
public sealed record Booster(BoostType Kind, string Name, string SpriteName, string Description, int PlacedPieceCount = 0, int RequiredLevel = 0)
{
    /// <summary>The text that is shown after the player has selected the booster. It says what to tap on the board.</summary>
    public string TapInstruction { get; init; } = "";
}

/// <summary>Lists all boosters, and stores how many of each the player has.</summary>
public static class Boosters
{
    public static readonly Booster[] AllBoosters =
    [
        new(BoostType.MulticolorCandy, "بمب رنگی", "booster_colorbomb", "یک بمب رنگی روی صفحه مینشیند", PlacedPieceCount: 1, RequiredLevel: 6),
        new(BoostType.Stripes, "راهراه", "booster_stripes", "دو مهره راهراه میشوند", PlacedPieceCount: 2, RequiredLevel: 9),
        new(BoostType.Marmalade, "خرس پرنده", "booster_bear", "یک خرس پرنده روی صفحه مینشیند", PlacedPieceCount: 1, RequiredLevel: 15),
        new(BoostType.Packages, "بستهای", "booster_wrapped", "دو مهره بستهای میشوند", PlacedPieceCount: 2),
        new(BoostType.Bomb, "بمب", "booster_bomb", "یک مهره را میترکاند و حرکتی کم نمیشود") { TapInstruction = "یک مهره را برای بمب انتخاب کن" },
        new(BoostType.ExplodeArea, "ترقهها", "booster_area", "یک مهره و همهٔ خانههای دورش را میترکاند")
        {
            TapInstruction = "یک مهره را برای ترقهها انتخاب کن",
        },
        new(BoostType.FreeMove, "حرکت آزاد", "booster_free_move", "دو مهره را جابهجا میکند، حتی اگر جور نشوند؛ حرکتی کم نمیشود")
        {
            TapInstruction = "دو مهرهٔ کنار هم را جابهجا کن",
        },
        new(BoostType.ExtraMoves, "حرکت بیشتر", "booster_extra_moves", "۵ حرکت دیگر میگیری"),
        new(BoostType.ExtraTime, "زمان بیشتر", "booster_extra_time", "۳۰ ثانیهٔ دیگر میگیری"),
    ];

    public static IEnumerable<Booster> BoostersUsableBeforeLevel => AllBoosters.Where(static booster => booster.PlacedPieceCount > 0);
    public static IEnumerable<Booster> BoostersUsableDuringLevel => AllBoosters.Where(static booster => booster.PlacedPieceCount == 0);

    private static readonly PerWorldValue<Signal> boosterCountChanged = new(() => new Signal());

    public static Signal Changed => boosterCountChanged.Value;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static Booster GetBooster(BoostType kind) =>
        Array.Find(AllBoosters, booster => booster.Kind == kind) ?? throw new ArgumentException($"{kind} isn't a booster");

    public static int Count(BoostType kind) => Math.Max(0, Storage.GetInt(kind.ToString()));

    public static void Add(BoostType kind, int count) => Set(kind, (int)Math.Min((long)Count(kind) + count, int.MaxValue));

    public static void SpendBoost(BoostType kind) => Set(kind, Math.Max(0, Count(kind) - 1));

    public static bool TryBuyPack(BoostType kind)
    {
        using (Storage.BeginBatch())
        {
            if (!Wallet.Coins.TrySpend(Prices.Current.GetBoosterPackPrice(kind))) return false;
            Add(kind, Prices.Current.BoosterPack);
        }
        return true;
    }

    private static void Set(BoostType kind, int count)
    {
        Storage.Set(kind.ToString(), count);
        Storage.TrySave();
        boosterCountChanged.Value.Raise();
    }
}
