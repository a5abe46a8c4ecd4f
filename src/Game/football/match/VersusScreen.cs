namespace Tarnvik.Football;

/// <summary>The two sides under their banners, before a league match.</summary>
internal sealed class VersusScreen : Element
{
    private const float RightX = 540, LeftX = 180;

    private readonly Label title = FootballUi.TextLine("در جستوجوی حریف…", TextStyles.PinkTitle, 400, "title");
    private readonly Label hint = FootballUi.TextLine("", TextStyles.Heading, 600).At(360, 1232);
    private readonly Element otherSide = FootballUi.DesignArea("other_side");
    private readonly Image burst = UiParts.Icon("fb_burst", 190).At(360, 452);

    public VersusScreen(MatchSide me, FootballLeague league) : base("Panel_vs")
    {
        Anchor = Anchor.Stretch;
        var ball = UiParts.Icon("fb_ball", 106).At(360, 452);
        ball.Add(new SpinAnimation { Seconds = 1.4f });
        var plaque = UiParts.Box(Skin.Plaque, 390, 84).At(350, 1144)
            .With(FootballUi.TextLine(league.Title, TextStyles.Title with { Size = 38 }, 260).FromTop(-22, 38),
                UiParts.Icon(league.SpriteName, 132).At(370, 40));
        this.With(new BackgroundImage("stadium", "fb_stadium_night") { VisibleWidth = float.PositiveInfinity },
            FootballUi.DesignArea().With(SideElements(me, RightX, Skin.MyRow))
                .With(otherSide, burst, ball, FootballUi.Ribbon(title, 580).At(360, 98), plaque, hint));
    }

    public static string[] RequiredSheets =>
        ["football", "fb_stadium_night", "leagues", MatchSide.Me.Player.SpriteName, .. FootballTeam.All.Select(static team => team.BannerSprite)];

    /// <summary>Somebody who might be the one: only a shape.</summary>
    public void ShowCandidate(MatchSide rival)
    {
        SetOtherSide(rival);
        ((Image)otherSide.Find("figure")!).Color = Palette.Night.WithAlpha(0.75f);
    }

    public void ShowOpponent(MatchSide rival)
    {
        SetOtherSide(rival);
        Name = "Panel_vs_found";
        title.Text = "حریف پیدا شد!";
        hint.Text = "ضربهٔ اول با توست!";
        otherSide.Animate(0.4f, share => otherSide.Position = new Vector2(0, 60 * (1 - share))).WithEase(Eases.OutBack);
        burst.Pulse(0.6f, 0.4f);
    }

    private void SetOtherSide(MatchSide rival)
    {
        otherSide.ClearChildren().With(SideElements(rival, LeftX, Skin.Row));
    }

    private static IEnumerable<Element> SideElements(MatchSide side, float x, PanelStyle plate)
    {
        yield return new Image("banner", side.Team.BannerSprite).At(x, 528);
        yield return UiParts.Icon(side.Team.CrestSprite, 140).At(x, 318);
        yield return FootballUi.TextLine(side.Team.Name, TextStyles.Heading, 180).At(x, 408);
        yield return FootballUi.TextLine(side.Slogan, FootballUi.Small with { Color = Palette.Sunlight }, 190, "txt_shoaar").At(x, 446);
        yield return FootballUi.Podium(x, 826, 0.76f);
        yield return FootballUi.CharacterImage(side.Player.SpriteName, x, 830, 1.16f);
        yield return UiParts.Box(plate, 250, 112).At(x - 30, 992).With(FootballUi.TextLine(side.Name, TextStyles.Name, 170, "txt_name").At(98, 32));
        yield return side.Portrait(128).At(x + 94, 988);
        if (side.Level == 0) yield break;
        yield return new Row { FromRight = true, Gap = 4 }.With(UiParts.Icon("cup", 42), new Label(NumberFormat.Grouped(side.Cups), TextStyles.Secondary))
            .At(x - 60, 1012);
        yield return FootballUi.LevelStar(side.Level, 56).At(x + 46, 1030);
    }
}
