namespace Tarnvik.Football;

/// <summary>Lets the player choose a football team. New players must do so before they can use the football game.</summary>
internal sealed class TeamChoiceWindow : Dialog
{
    private const float scale1 = 1.12f, scale_default = 0.9f;

    /// <summary>Remembers the selected team while the player watches a demo match. Static, because a new window is created after the match.</summary>
    private static readonly PerWorldValue<FootballTeam?> teamChosenBeforeDemo = new();

    private readonly List<(Button Shirt, Element Glow)> teamButtons = [];
    private FootballTeam chosenTeam = teamChosenBeforeDemo.Value ?? FootballCareer.Team;

    public TeamChoiceWindow(StadiumScene stadium) : base("Panel_select_team", "تیمت را انتخاب کن", 640)
    {
        teamChosenBeforeDemo.Value = null;
        foreach (var team in FootballTeam.All)
        {
            var x = 184 - 184 * team.Index;
            var glow = UiFactory.CreateLightRays(270, 0.8f).WithOffsetFromTopCentre(x, 270);
            var shirt = new Button($"btn_club{(char)('A' + team.Index)}", Skin.Card) { Size = (176, 290), OnClicked = { () => Select(team) } };
            shirt.WithOffsetFromTopCentre(x, 280).WithChildren(
                UiFactory.CreateIcon(team.CrestSpriteName, 96).WithOffsetFromTopCentre(0, 60),
                UiFactory.CreateIcon($"fb_kit_{team.SpriteKey}", 124).WithOffsetFromTopCentre(0, 166),
                FootballUi.CreateTextLine(team.Name, TextStyles.ListRowTitle, 150).WithOffsetFromTopCentre(0, 248));
            teamButtons.Add((shirt, glow));
        }
        this.WithChildren(teamButtons.Select(static button => button.Glow)).WithChildren(teamButtons.Select(static button => button.Shirt)).WithChildren(
            FootballUi.CreateWideButton("btn_tizer", Skin.BlueButton, "اول تماشا کنم", () => WatchDemoMatch(stadium), 290).WithOffsetFromTopCentre(0, 500),
            CreateButtonWithArrow("btn_select_team", "همین!", () => ConfirmTeam(stadium)));
        AddCloseButton(FootballCareer.HasChosenTeam ? null : stadium.ReturnToMainPage);
        Select(chosenTeam);
    }

    /// <summary>True after a demo match that the player has watched before confirming a team. The window must then open again.</summary>
    public static bool MustReopenAfterDemo => teamChosenBeforeDemo.Value != null;

    private void Select(FootballTeam team)
    {
        chosenTeam = team;
        foreach (var (index, (shirt, glow)) in teamButtons.Index())
        {
            glow.Active = index == team.Index;
            shirt.ScaleTo(glow.Active ? scale1 : scale_default, 0.2f).WithEase(Easings.OutBack);
        }
    }

    private void WatchDemoMatch(StadiumScene stadium)
    {
        teamChosenBeforeDemo.Value = chosenTeam;
        DemoMatch.tizer_start(stadium, chosenTeam);
    }

    private void ConfirmTeam(StadiumScene stadium)
    {
        var isNew = !FootballCareer.HasChosenTeam;
        FootballCareer.Team = chosenTeam;
        Audio.Play("whistle");
        SceneTransition.ChangeSceneWhileCovered(() =>
        {
            stadium.ShowLobby();
            if (isNew) stadium.Open(CoachMessagePanel.CreateMessage($"به {chosenTeam.Name} خوش آمدی!\nاول کمی تمرین کن،\nبعد برو سراغ مسابقه."));
        });
    }
}
