namespace Tarnvik.MainPage;

/// <summary>
/// Asks players to choose their team for the penalty shoot-outs in the stadium. The window opens when a player continues as a guest, without choosing a name.
/// </summary>
internal static class StadiumTeamWindow
{
    /// <summary>The key for the team that the player has chosen in the stadium. That choice replaces the one in this window.</summary>
    public const string TeamChosenInStadiumKey = "football_team";

    public static bool WasTeamChosenInStadium => World.Current.Storage.HasKey(TeamChosenInStadiumKey);

    /// <summary>The teams that the player can choose. Their order must be the same as in the stadium, because the index of the chosen team is stored.</summary>
    private static readonly (string Name, string Crest)[] teams =
        [("نعنا", "fb_crest_mint"), ("آلو", "fb_crest_plum"), ("عسل", "fb_crest_honey")];

    public static Window Build()
    {
        var cards = new Row("teams") { Anchor = Anchor.Bottom, Offset = (0, -48), ChildSpacing = 10, IsRightToLeft = true };
        var explanation = new Label("در ورزشگاه برای کدام تیم بازی میکنی؟", TextStyles.Heading) { Anchor = Anchor.Top, Offset = (0, 92) };
        var window = WindowBuilder.CreateWindow("Panel_Select_Team", "تیم تو", (656, 450), explanation, cards);
        foreach (var (number, (name, crest)) in teams.Index())
        {
            cards.Add(new Button($"btn_team_{number}", $"{number}" == OptionGen.myTeam ? Skin.HighlightedRow : Skin.Card)
            {
                Size = (186, 240), OnClicked = { () => OptionGen.myTeam = $"{number}", static () => World.Current.Storage.TrySave(), window.Close },
                Children = [new Image("crest", crest) { Offset = (0, -28) }, new Label(name, TextStyles.ListRowTitle) { Offset = (0, 78) }],
            });
        }
        return window;
    }
}
