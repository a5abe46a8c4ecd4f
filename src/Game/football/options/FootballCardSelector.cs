namespace Tarnvik.Football;

/// <summary>Chooses at random which cards are offered to the player in a football match.</summary>
/// <param name="hTamrini">True for a practice match, which offers cards even if the player doesn't own them.</param>
public sealed class FootballCardSelector(RandomStream random, bool hTamrini = false)
{
    /// <summary>
    /// Indices into the lists of <see cref="CardPools"/>. Index 5 of the defensive cards is missing, because only the opponent plays that card.
    /// </summary>
    private static readonly int[] defensiveCardIndices = [0, 3, 4, 6, 7, 1, 2, 8, 9], offensiveCardIndices = [12, 16, 23], specialCheerIndices = [7, 8, 9, 10];

    private static readonly int[] practicePowerUpCardIds = [FootballCard.ShieldCardId, FootballCard.DizzyKeeperCardId, FootballCard.FrozenKeeperCardId];

    private readonly HashSet<int> usedSingleUseCardIds = [];

    /// <summary>The IDs of the cards that help the player to score: two shields against the opponent's tricks, and a frozen goalkeeper.</summary>
    public static IEnumerable<int> PowerUpCardIds => offensiveCardIndices.Select(static cardIndex => CardPools.hamleiha_arr[cardIndex]);

    public void MarkCardUsed(int cardId)
    {
        if (cardId is FootballCard.DizzyPlayerCardId or FootballCard.PowerCutCardId) usedSingleUseCardIds.Add(cardId);
    }

    public int? instanstiate_panel_defaei() =>
        hTamrini ? FootballCard.SmokeCardId : PickRandomOwnedCardId(CardPools.defaeiha_arr, defensiveCardIndices, chanceOutOfTen: 6);

    public int? instanstiate_panel_hamlei() =>
        hTamrini ? random.PickItem(practicePowerUpCardIds) : PickRandomOwnedCardId(CardPools.hamleiha_arr, offensiveCardIndices, chanceOutOfTen: 3);

    /// <summary>Returns a special celebration to offer after a goal. Null if there is no offer this time.</summary>
    public int? instanstiate_panel_shodi() =>
        hTamrini ? FootballCard.GuitarCelebrationCardId : PickRandomOwnedCardId(CardPools.shodiha_arr, specialCheerIndices, chanceOutOfTen: 3);

    /// <summary>Decides whether the player gets a free fire ball for this kick.</summary>
    public bool instanstiate_panel_hamlei2_ha() => CardCollection.OwnsCard(FootballCard.FireBallCardId) && random.NextInRange(1, 6) == 1;

    public Cheer PickRandomOwnedCheer() => (Cheer)random.PickItem(CardPools.shodiha_arr[..7].Where(CardCollection.OwnsCard).ToArray());

    /// <summary>
    /// Picks a random card of this kind that the player owns. Returns null if the player owns none, and in 30% of all other cases, so that some kicks look
    /// normal.
    /// </summary>
    public FootballCard? PickRandomOwnedCard(FootballCardKind kind) =>
        CardCollection.FindOwnedCards(kind) is { Length: > 0 } ownedCards && random.NextBool(0.7f) ? random.PickItem(ownedCards) : null;

    private int? PickRandomOwnedCardId(int[] cardIds, int[] cardIndices, int chanceOutOfTen)
    {
        int[] ownedCardIds = [.. cardIndices.Where(cardIndex => cardIndex < cardIds.Length).Select(cardIndex => cardIds[cardIndex])
            .Where(CardCollection.OwnsCard)
            .Except(usedSingleUseCardIds)];
        if (ownedCardIds.Length == 0) return null;
        var cardId = random.PickItem(ownedCardIds);
        return random.NextInRange(1, 11) <= chanceOutOfTen ? cardId : null;
    }
}
