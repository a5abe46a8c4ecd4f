namespace Tarnvik.Progression;

/// <summary>A chest with cards.</summary>
/// <param name="Name">As its button and the player's letters call it.</param>
/// <param name="Panel">The name of the window with its cards.</param>
/// <param name="Picture">Its drawings, without "_closed" and "_open".</param>
public sealed record ChestKind(string Name, string Panel, string Title, string Picture)
{
    public static readonly ChestKind Star = new("SandooghSetare", "Panel_kart_setare", "صندوق ستاره", "chest_star");
    public static readonly ChestKind Level = new("sandugh_marhaleii", "Panel_kart_marhale", "صندوق مرحله", "chest_level");

    /// <summary>On a card with coins; likewise hearts and boosters.</summary>
    public int Coins { get; init; } = 25;
    public int Hearts { get; init; } = 2;
    public int Boosters { get; init; } = 1;

    public string Closed => Picture + "_closed";
    public string Open => Picture + "_open";
}

/// <summary>What a card shows and gives.</summary>
/// <param name="latin_Name">What it is stored under.</param>
/// <param name="str_Name">What the player calls it.</param>
public sealed record Reward(string latin_Name, string str_Name, string Picture, int Amount)
{
    public const string CoinKey = "coinNumber", HeartKey = "heart";

    /// <summary>The boosters by their numbers; the seven take turns.</summary>
    private static readonly BoostType[] onCards =
    [
        BoostType.Bomb, BoostType.FreeMove, BoostType.Stripes, BoostType.ExplodeArea, BoostType.ExtraMoves, BoostType.MulticolorCandy, BoostType.ExtraTime,
    ];

    public BoostType? Booster => Enum.TryParse(latin_Name, out BoostType kind) ? kind : null;

    /// <summary>Heard when its card turns over.</summary>
    public string Sound => latin_Name switch { CoinKey => "coin_card", HeartKey => "heart_card", _ => "gem" };

    /// <summary>What the card of this number holds in such a chest.</summary>
    public static Reward Of(int code, ChestKind chest)
    {
        if (code == RewardCards.Coins) return new(CoinKey, "سکه", "coin", chest.Coins);
        if (code == RewardCards.Hearts) return new(HeartKey, "قلب", "heart_life", chest.Hearts);
        var booster = Boosters.Of(onCards[code < 2 ? 0 : (code - 2) % onCards.Length]);
        return new(booster.Kind.ToString(), booster.Name, booster.Picture, chest.Boosters);
    }
}

/// <summary>
/// Which cards lie in a chest, as numbers: below 1000 a booster by its place in the table of rewards, 2500 coins, 3500 hearts.
/// </summary>
public static class RewardCards
{
    public const int Count = 3, Coins = 2500, Hearts = 3500;

    /// <summary>Levels won before a chest may hold hearts.</summary>
    public const int HeartsFrom = 22;

    public static readonly int[] Boosters = [1, 3, 4, 5, 6, 7, 8];

    /// <summary>A booster, coins, and one more of the two or, later in the game, hearts.</summary>
    public static int[] Draw(RandomStream random, int won)
    {
        int[] codes = [random.Pick(Boosters), Coins, random.Range(0, 2) == 0 ? random.Pick(Boosters) : won >= HeartsFrom ? Hearts : Coins];
        random.Shuffle(codes);
        return codes;
    }
}
