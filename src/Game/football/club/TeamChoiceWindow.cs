namespace Tarnvik.Football;

/// <summary>Three shirts to choose from. A new player must take one before anything else.</summary>
internal sealed class TeamChoiceWindow : Dialog
{
    private const float scale1 = 1.12f, scale_default = 0.9f;

    /// <summary>The choice outlasts the match that one may watch first, after which the stadium is built anew.</summary>
    private static readonly WorldLocal<FootballTeam?> selectionBeforeDemo = new();

    private readonly List<(Button Shirt, Element Glow)> shirts = [];
    private FootballTeam chosen = selectionBeforeDemo.Value ?? FootballCareer.Team;

    public TeamChoiceWindow(StadiumScene stadium) : base("Panel_select_team", "تیمت را انتخاب کن", 640)
    {
        selectionBeforeDemo.Value = null;
        foreach (var team in FootballTeam.All)
        {
            var x = 184 - 184 * team.Index;
            var glow = UiParts.Rays(270, 0.8f).FromTop(x, 270);
            var shirt = new Button($"btn_club{(char)('A' + team.Index)}", Skin.Card) { Size = (176, 290), Clicked = { () => Select(team) } };
            shirt.FromTop(x, 280).With(
                UiParts.Icon(team.CrestSprite, 96).FromTop(0, 60), UiParts.Icon($"fb_kit_{team.Key}", 124).FromTop(0, 166),
                FootballUi.TextLine(team.Name, TextStyles.Name, 150).FromTop(0, 248));
            shirts.Add((shirt, glow));
        }
        this.With(shirts.Select(static one => one.Glow)).With(shirts.Select(static one => one.Shirt)).With(
            FootballUi.WideButton("btn_tizer", Skin.BlueButton, "اول تماشا کنم", () => WatchDemoMatch(stadium), 290).FromTop(0, 500),
            ForwardButton("btn_select_team", "همین!", () => ConfirmTeam(stadium)));
        WithCloseButton(FootballCareer.HasTeam ? null : stadium.LeaveToGarden);
        Select(chosen);
    }

    private void Select(FootballTeam team)
    {
        chosen = team;
        foreach (var (index, (shirt, glow)) in shirts.Index())
        {
            glow.Active = index == team.Index;
            shirt.ScaleTo(glow.Active ? scale1 : scale_default, 0.2f).WithEase(Eases.OutBack);
        }
    }

    private void WatchDemoMatch(StadiumScene stadium)
    {
        selectionBeforeDemo.Value = chosen;
        DemoMatch.tizer_start(stadium, chosen);
    }

    private void ConfirmTeam(StadiumScene stadium)
    {
        var isNew = !FootballCareer.HasTeam;
        FootballCareer.Team = chosen;
        Audio.Play("whistle");
        SceneTransition.RunWhenCovered(() =>
        {
            stadium.ShowLobby();
            if (isNew) stadium.Open(CoachPanel.CreateMessage($"به {chosen.Name} خوش آمدی!\nاول کمی تمرین کن،\nبعد برو سراغ مسابقه."));
        });
    }
}
