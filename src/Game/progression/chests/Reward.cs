using static Tarnvik.Common.BoostType;

namespace Tarnvik.Progression;

/// <summary>A reward for the player: coins, hearts or boosters.</summary>
/// <param name="latin_Name">The internal name. For coins and boosters, also the storage key for the amount that the player owns.</param>
/// <param name="str_Name">The name that the player sees.</param>
public sealed record Reward(string latin_Name, string str_Name, string SpriteName, int Amount)
{
    public const string CoinKey = Wallet.CoinBalanceKey, HeartKey = "heart";

    /// <summary>
    /// The boosters that a reward card can contain. Their order determines which card code stands for which booster (see <see cref="FromCardCode"/>).
    /// </summary>
    private static readonly BoostType[] boosterTypesByCode = [Bomb, FreeMove, Stripes, ExplodeArea, ExtraMoves, MulticolorCandy, ExtraTime];

    public BoostType? Booster => Enum.TryParse(latin_Name, out BoostType kind) ? kind : null;

    /// <summary>The name of the sound that is played when the card with this reward is turned over.</summary>
    public string Sound => latin_Name switch { CoinKey => "coin_card", HeartKey => "heart_card", _ => "gem" };

    public static Reward FromCardCode(int cardCode, ChestKind chestKind)
    {
        if (cardCode == RewardCardPicker.CoinsCardCode) return new(CoinKey, "سکه", "coin", chestKind.CoinsPerCard);
        if (cardCode == RewardCardPicker.HeartsCardCode) return new(HeartKey, "قلب", "heart_life", chestKind.HeartsPerCard);
        var booster = Boosters.GetBooster(boosterTypesByCode[cardCode < 2 ? 0 : (cardCode - 2) % boosterTypesByCode.Length]);
        return new(booster.Kind.ToString(), booster.Name, booster.SpriteName, chestKind.BoostersPerCard);
    }

    /// <summary>If the player's inbox for hearts is full, returns coins instead of hearts, which would be lost. Otherwise returns this reward.</summary>
    public Reward ReplaceIfInboxFull(ChestKind chestKind) =>
        latin_Name == HeartKey && ReceivedHeartSlots.FilledSlotCount >= ReceivedHeartSlots.Count
            ? FromCardCode(RewardCardPicker.CoinsCardCode, chestKind)
            : this;
}
