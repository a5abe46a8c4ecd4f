namespace Tarnvik.Football;

/// <summary>A short match that needs no server, costs nothing and brings nothing.</summary>
internal static class Practice
{
    private const float ReplaySeconds = 1;

    public static void bazi_offline(StadiumScene stadium)
    {
        var me = MatchSide.Me;
        var partner = MatchSide.halet_tamrini_match(World.Current.GameRandom, me);
        var match = new MatchRunner(stadium, me, partner, hTamrini: true)
        {
            OnEnded = run => stadium.Show(
                new MatchResultScreen(stadium, me, partner, run.Score, prize: null, again: () => replay_offline(stadium)), MatchResultScreen.RequiredSheets),
        };
        match.Begin();
        match.Arena.Add(new gamePlay_Eg_stp(stadium.Spotlight, match.Arena));
    }

    private static void replay_offline(StadiumScene stadium) => SceneTransition.RunWhenCovered(() => bazi_offline(stadium), ReplaySeconds);
}
