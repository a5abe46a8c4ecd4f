namespace Tarnvik.Football;

/// <summary>A match that plays by itself, for those who want to see the game before they choose a team.</summary>
internal static class Teaser
{
    public static void tizer_start(Stadium stadium, Squad team) => Curtain.Behind(() =>
    {
        var home = new Rival(team.Players[0].Name, team, team.Players[0], team.Avatar(0), 1, 0);
        var match = new MatchRun(stadium, home, Rival.halet_tamrini_match(World.Current.Rules, home), hTamrini: true) { Ended = _ => End() };
        match.Begin();
        match.Run(AutoKicker.Watchable(match.Arena));
        match.Arena.Add(new Cover("Panel_tizer", Color.Clear) { Back = End }
            .With(Props.Wide("btn_tizer_end", Skin.Green, "حالا نوبت من!", End, 300).FromTop(0, 212)));

        static void End() => reload_panel_tutorial();
    });

    private static void reload_panel_tutorial() =>
        Curtain.Behind(static () => World.Current.Scenes.Load(SceneIndex.Football), after: 0.5f);
}
