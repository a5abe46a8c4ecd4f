namespace Tarnvik.Football;

/// <summary>The options that the other side plays.</summary>
internal static class FakeOpponent
{
    private static readonly Cheer[] specialCheers =
        [Cheer.total_shodi_setare, Cheer.total_shodi_gun, Cheer.total_shodi_gitar, Cheer.total_shodi_clubC, Cheer.total_shadi_jet];

    private static readonly int[] aids = [MatchOption.Separ_sade1, MatchOption.Separ_ghodrati1, MatchOption.darvazeban_hang];

    private static RandomStream Random => World.Current.Rules;

    /// <summary>Runs beside one kick, until it is taken.</summary>
    public static IEnumerator farayand_hQevi(Arena arena) => arena.playWithEnemy ? Prepare(arena) : Disturb(arena);

    private static IEnumerator Prepare(Arena arena)
    {
        yield return Wait.Seconds(2);
        arena.Flags.Cheer = Cheer.total_shodi_victory1 + Random.Range(0, 6);
        if (Random.Range(0, 18) is var cheer && cheer < specialCheers.Length) arena.Flags.Cheer = specialCheers[cheer];
        if (Random.Range(0, 9) is var aid && aid < aids.Length) arena.Suffer(aids[aid]);
    }

    private static IEnumerator Disturb(Arena arena)
    {
        var plays = Random.Range(0, 2) == 1;
        yield return Wait.Seconds(Random.Range(3, 5));
        if (plays) arena.Suffer(Random.Pick(CardPools.defaeiha_arr));
    }
}
