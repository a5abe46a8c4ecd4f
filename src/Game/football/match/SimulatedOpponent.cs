/*
 * Lets the opponent act before a kick, through a coroutine that farayand_hQevi picks by
 * playWithEnemy. One routine sets a celebration and may then play a help card, while the other may
 * play a trick card. Both wait first, so a coroutine stopped during its wait plays no card.
 */
namespace Tarnvik.Football;

/// <summary>Chooses the cards and celebrations of the simulated opponent in a football match.</summary>
internal static class SimulatedOpponent
{
    private static readonly Cheer[] specialCelebrations =
        [Cheer.total_shodi_setare, Cheer.total_shodi_gun, Cheer.total_shodi_gitar, Cheer.total_shodi_clubC, Cheer.total_shadi_jet];

    private static readonly int[] powerUpCardIds = [FootballCard.ShieldCardId, FootballCard.StrongShieldCardId, FootballCard.FrozenKeeperCardId];

    private static RandomStream Random => World.Current.GameplayRandom;

    /// <summary>Lets the opponent play cards before a kick. Stop this coroutine when the kick is taken.</summary>
    public static IEnumerator farayand_hQevi(ShootoutScreen shootout) => shootout.playWithEnemy ? Prepare(shootout) : PlayRandomTrickCard(shootout);

    private static IEnumerator Prepare(ShootoutScreen shootout)
    {
        yield return Wait.Seconds(2);
        // The upper bound is exclusive, so 3 + 0 to 5 gives the six victory celebrations, IDs 3 to
        // 8.
        shootout.ActiveCardEffects.Cheer = Cheer.total_shodi_victory1 + Random.NextInRange(0, 6);
        // Of the numbers 0 to 17, only 0 to 4 replace the celebration that was just set.
        if (Random.NextInRange(0, 18) is var cheerIndex && cheerIndex < specialCelebrations.Length)
            shootout.ActiveCardEffects.Cheer = specialCelebrations[cheerIndex];
        if (Random.NextInRange(0, 9) is var cardIndex && cardIndex < powerUpCardIds.Length) shootout.PlayOpponentCard(powerUpCardIds[cardIndex]);
    }

    private static IEnumerator PlayRandomTrickCard(ShootoutScreen shootout)
    {
        var playsTrick = Random.NextInRange(0, 2) == 1;
        yield return Wait.Seconds(Random.NextInRange(3, 5));
        // Draws from the whole pool, including index 5, which FootballCardSelector leaves out of
        // the player's offers.
        if (playsTrick) shootout.PlayOpponentCard(Random.PickItem(CardPools.defaeiha_arr));
    }
}
