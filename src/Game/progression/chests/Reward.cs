using static Tarnvik.Common.BoostType;

namespace Tarnvik.Progression;

/// <summary>What a card shows and gives.</summary>
/// <param name="latin_Name">What it is stored under.</param>
/// <param name="str_Name">What the player calls it.</param>
public sealed record Reward(string latin_Name, string str_Name, string Picture, int Amount)
{
    public const string CoinKey = Wallet.CoinKey, HeartKey = "heart";

    /// <summary>The boosters by their numbers; the seven take turns.</summary>
    private static readonly BoostType[] onCards = [Bomb, FreeMove, Stripes, ExplodeArea, ExtraMoves, MulticolorCandy, ExtraTime];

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

    /// <summary>A heart for which the inbox has no room would be nothing: coins lie there instead.</summary>
    public Reward WithRoom(ChestKind chest) => latin_Name == HeartKey && HeartSlots.Full >= HeartSlots.Count ? Of(RewardCards.Coins, chest) : this;
}
