/*
 * Runs a practice match in which FootballAutoPlayer does the playing. The end of the final
 * celebration, the button and the back key all lead to End, which loads the football scene anew.
 */
namespace Tarnvik.Football;

/// <summary>A football match that plays by itself. Players can watch it before they choose a team.</summary>
internal static class DemoMatch
{
    public static void tizer_start(StadiumScene stadium, FootballTeam team) => SceneTransition.ChangeSceneWhileCovered(() =>
    {
        var home = new MatchSide(team.Players[0].Name, team, team.Players[0], team.GetAvatarSpriteName(0), 1, 0);
        var match = new MatchRunner(
            stadium, home, MatchSide.halet_tamrini_match(World.Current.GameplayRandom, home), hTamrini: true)
        { OnFinalCelebrationEnded = _ => End() };
        match.Begin();
        match.RunCoroutine(FootballAutoPlayer.PlayDemoMatch(match.Shootout));
        // This transparent cover lies over the whole match and carries both ways to leave early.
        match.Shootout.Add(new FullScreenCover("Panel_tizer", Color.Transparent) { BackKeyAction = End }
            .WithChildren(FootballUi.CreateWideButton("btn_tizer_end", Skin.GreenButton, "حالا نوبت من!", End, 300).WithOffsetFromTopCentre(0, 212)));

        static void End() => reload_panel_tutorial();
    });

    /// <summary>
    /// Loading the scene again replaces the match, so nothing here has to take it apart.
    /// </summary>
    private static void reload_panel_tutorial() =>
        SceneTransition.ChangeSceneWhileCovered(static () => World.Current.Scenes.LoadScene(SceneIndex.Football), delaySeconds: 0.5f);
}
