namespace Tarnvik.Football;

/// <summary>Which of the player's cards a match offers, and how often.</summary>
/// <param name="hTamrini">Practice: there is always an offer, of cards that the coach lends.</param>
public sealed class OptionOffers(RandomStream random, bool hTamrini = false)
{
    /// <summary>The first magician, in slot 5, is only ever played by the opponent.</summary>
    private static readonly int[] defensiveSlots = [0, 3, 4, 6, 7, 1, 2, 8, 9], offensiveSlots = [12, 16, 23], specialSlots = [7, 8, 9, 10];

    private static readonly int[] lentAids = [OptionCard.PlainShieldId, OptionCard.DizzyKeeperId, OptionCard.FrozenKeeperId];

    /// <summary>The dizzy player and the power cut are played once in a match.</summary>
    private readonly HashSet<int> usedOnceIds = [];

    /// <summary>The two shields and the frozen keeper.</summary>
    public static IEnumerable<int> AidIds => offensiveSlots.Select(static slot => CardPools.hamleiha_arr[slot]);

    public void MarkUsed(int id)
    {
        if (id is OptionCard.DizzyPlayerId or OptionCard.PowerCutId) usedOnceIds.Add(id);
    }

    public int? instanstiate_panel_defaei() => hTamrini ? OptionCard.SmokeId : DrawOffer(CardPools.defaeiha_arr, defensiveSlots, inTen: 6);

    public int? instanstiate_panel_hamlei() => hTamrini ? random.Pick(lentAids) : DrawOffer(CardPools.hamleiha_arr, offensiveSlots, inTen: 3);

    /// <summary>A special celebration.</summary>
    public int? instanstiate_panel_shodi() => hTamrini ? OptionCard.GuitarId : DrawOffer(CardPools.shodiha_arr, specialSlots, inTen: 3);

    /// <summary>Who owns a fire ball gets one in five for nothing.</summary>
    public bool instanstiate_panel_hamlei2_ha() => CardCollection.Owns(OptionCard.FireBallId) && random.Range(1, 6) == 1;

    public Cheer PickOrdinaryCheer() => (Cheer)random.Pick(CardPools.shodiha_arr[..7].Where(CardCollection.Owns).ToArray());

    /// <summary>One of the owned cards that only change how a kick looks, or none.</summary>
    public OptionCard? PickCosmeticCard(OptionKind kind) =>
        CardCollection.OwnedCards(kind) is { Length: > 0 } owned && random.Chance(0.7f) ? random.Pick(owned) : null;

    private int? DrawOffer(int[] pool, int[] slots, int inTen)
    {
        int[] owned = [.. slots.Where(slot => slot < pool.Length).Select(slot => pool[slot]).Where(CardCollection.Owns).Except(usedOnceIds)];
        if (owned.Length == 0) return null;
        var id = random.Pick(owned);
        return random.Range(1, 11) <= inTen ? id : null;
    }
}
