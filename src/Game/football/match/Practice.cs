namespace Tarnvik.Football;

/// <summary>A short match that needs no server, costs nothing and brings nothing.</summary>
internal static class Practice
{
    private const float ReplaySeconds = 1;

    public static void bazi_offline(Stadium stadium)
    {
        var me = Rival.Me;
        var partner = Rival.halet_tamrini_match(World.Current.Rules, me);
        var match = new MatchRun(stadium, me, partner, hTamrini: true)
        {
            Ended = run => stadium.Show(
                new MatchResult(stadium, me, partner, run.Score, prize: null, again: () => replay_offline(stadium)), MatchResult.Sheets),
        };
        match.Begin();
        match.Arena.Add(new gamePlay_Eg_stp(stadium.Spotlight, match.Arena));
    }

    private static void replay_offline(Stadium stadium) => Curtain.Behind(() => bazi_offline(stadium), ReplaySeconds);
}
