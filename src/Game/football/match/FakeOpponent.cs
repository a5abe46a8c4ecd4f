/*
 * Plays the opponent's options during one kick. With playWithEnemy set, Prepare picks a cheer and
 * perhaps an aid. Otherwise PlayRandomTrick may play a defence card. Both wait first, so the
 * option comes while the kick is under way.
 */
namespace Tarnvik.Football;

/// <summary>The options that the other side plays.</summary>
internal static class FakeOpponent
{
    private static readonly Cheer[] specialCheers =
        [Cheer.total_shodi_setare, Cheer.total_shodi_gun, Cheer.total_shodi_gitar, Cheer.total_shodi_clubC, Cheer.total_shadi_jet];

    private static readonly int[] aidIds = [OptionCard.PlainShieldId, OptionCard.StrongShieldId, OptionCard.FrozenKeeperId];

    private static RandomStream Random => World.Current.GameRandom;

    /// <summary>Runs beside one kick, until it is taken.</summary>
    public static IEnumerator farayand_hQevi(ArenaScreen arena) => arena.playWithEnemy ? Prepare(arena) : PlayRandomTrick(arena);

    private static IEnumerator Prepare(ArenaScreen arena)
    {
        yield return Wait.Seconds(2);
        arena.ActiveOptions.Cheer = Cheer.total_shodi_victory1 + Random.Range(0, 6);
        // Replaces the cheer above in 5 of 18 cases, as only draws 0 to 4 are valid indexes.
        if (Random.Range(0, 18) is var cheer && cheer < specialCheers.Length) arena.ActiveOptions.Cheer = specialCheers[cheer];
        // Draws 0 to 2 of 9 pick an aid, so one kick in three gets one.
        if (Random.Range(0, 9) is var aid && aid < aidIds.Length) arena.ApplyOpponentOption(aidIds[aid]);
    }

    private static IEnumerator PlayRandomTrick(ArenaScreen arena)
    {
        // An even chance, as the upper bound is exclusive. The wait below follows in either case.
        var plays = Random.Range(0, 2) == 1;
        yield return Wait.Seconds(Random.Range(3, 5));
        if (plays) arena.ApplyOpponentOption(Random.Pick(CardPools.defaeiha_arr));
    }
}
