using static Tarnvik.Common.BoostType;

namespace Tarnvik.Progression;

/// <summary>What a card shows and gives.</summary>
/// <param name="latin_Name">What it is stored under.</param>
/// <param name="str_Name">What the player calls it.</param>
public sealed record Reward(string latin_Name, string str_Name, string SpriteName, int Amount)
{
    public const string CoinKey = Wallet.CoinBalanceKey, HeartKey = "heart";

    /// <summary>The boosters by their numbers; the seven take turns.</summary>
    private static readonly BoostType[] boosterTypesByCode = [Bomb, FreeMove, Stripes, ExplodeArea, ExtraMoves, MulticolorCandy, ExtraTime];

    public BoostType? Booster => Enum.TryParse(latin_Name, out BoostType kind) ? kind : null;

    /// <summary>Heard when its card turns over.</summary>
    public string Sound => latin_Name switch { CoinKey => "coin_card", HeartKey => "heart_card", _ => "gem" };

    /// <summary>What the card of this number holds in such a chest.</summary>
    public static Reward FromCardCode(int cardCode, ChestKind chestKind)
    {
        if (cardCode == RewardCardCodes.CoinsCode) return new(CoinKey, "سکه", "coin", chestKind.CoinsPerCard);
        if (cardCode == RewardCardCodes.HeartsCode) return new(HeartKey, "قلب", "heart_life", chestKind.HeartsPerCard);
        var booster = Boosters.GetBooster(boosterTypesByCode[cardCode < 2 ? 0 : (cardCode - 2) % boosterTypesByCode.Length]);
        return new(booster.Kind.ToString(), booster.Name, booster.SpriteName, chestKind.BoostersPerCard);
    }

    /// <summary>A heart for which the inbox has no room would be nothing: coins lie there instead.</summary>
    public Reward ReplaceIfInboxFull(ChestKind chestKind) => latin_Name == HeartKey && HeartInboxSlots.FilledSlotCount >= HeartInboxSlots.Count ? FromCardCode(RewardCardCodes.CoinsCode, chestKind) : this;
}
