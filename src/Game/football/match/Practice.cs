namespace Tarnvik.Football;

/// <summary>A short football match without prizes, which is free and needs no connection to the server.</summary>
internal static class Practice
{
    private const float ReplayDelaySeconds = 1;

    public static void bazi_offline(StadiumScene stadium)
    {
        var playerSide = MatchSide.Me;
        var partner = MatchSide.halet_tamrini_match(World.Current.GameplayRandom, playerSide);
        var match = new MatchRunner(stadium, playerSide, partner, hTamrini: true)
        {
            OnFinalCelebrationEnded = finishedMatch => stadium.Show(
                new MatchResultScreen(stadium, playerSide, partner, finishedMatch.Score, prize: null, playAgain: () => replay_offline(stadium)),
                MatchResultScreen.RequiredSpriteSheets),
        };
        match.Begin();
        match.Shootout.Add(new gamePlay_Eg_stp(stadium.Spotlight, match.Shootout));
    }

    private static void replay_offline(StadiumScene stadium) => SceneTransition.ChangeSceneWhileCovered(() => bazi_offline(stadium), ReplayDelaySeconds);
}
