/*
 * Presents a league match in two stages: possible opponents as dark figures, then the real one in
 * full colour. The constructor lays out the player's side, the ball and the plaque, which stay as
 * they are. The opponent's elements live in opponentArea, and UpdateOpponentArea replaces them on
 * each call, so ShowPossibleOpponent may run any number of times before ShowOpponent.
 * CreateSideElements supplies both halves, so a change to it affects the player and the opponent
 * alike.
 */
namespace Tarnvik.Football;

/// <summary>Shows the player and the opponent side by side before a league match.</summary>
internal sealed class VersusScreen : Element
{
    /// <summary>
    /// The two sides lie 180 units to either side of x = 360, where the ball and the title are
    /// centred.
    /// </summary>
    private const float OwnSideX = 540, OpponentSideX = 180;

    private readonly Label title = FootballUi.CreateTextLine("در جستوجوی حریف…", TextStyles.TitleOnPink, 400, "title");
    private readonly Label hintLabel = FootballUi.CreateTextLine("", TextStyles.Heading, 600).At(360, 1232);
    /// <summary>
    /// A separate container, so that the opponent can be cleared and moved without touching the
    /// player's side.
    /// </summary>
    private readonly Element opponentArea = FootballUi.CreateLayoutArea("other_side");
    private readonly Image starburstBehindBall = UiFactory.CreateIcon("fb_burst", 190).At(360, 452);

    public VersusScreen(MatchSide playerSide, FootballLeague league) : base("Panel_vs")
    {
        Anchor = Anchor.Stretch;
        var ball = UiFactory.CreateIcon("fb_ball", 106).At(360, 452);
        ball.Add(new SpinAnimation { SecondsPerTurn = 1.4f });
        var plaque = UiFactory.CreatePanelImage(Skin.TitlePlaque, 390, 84).At(350, 1144)
            .WithChildren(FootballUi.CreateTextLine(league.Title, TextStyles.Title with { FontSize = 38 }, 260).WithOffsetFromTopCentre(-22, 38),
                UiFactory.CreateIcon(league.SpriteName, 132).At(370, 40));
        this.WithChildren(new BackgroundImage("stadium", "fb_stadium_night") { VisibleWidth = float.PositiveInfinity },
            FootballUi.CreateLayoutArea().WithChildren(CreateSideElements(playerSide, OwnSideX, Skin.HighlightedRow))
                .WithChildren(opponentArea, starburstBehindBall, ball, FootballUi.CreateRibbon(title, 580).At(360, 98), plaque, hintLabel));
    }

    /// <summary>
    /// Lists every team's banner, since any team may turn up as the opponent, but only the player's
    /// own character image.
    /// </summary>
    public static string[] RequiredSpriteSheets =>
        ["football", "fb_stadium_night", "leagues", MatchSide.Me.Player.SpriteName, .. FootballTeam.All.Select(static team => team.BannerSpriteName)];

    /// <summary>
    /// Shows a candidate as a silhouette. The lookup needs a child named "figure" that is an Image;
    /// without it the cast or the access to Color would throw.
    /// </summary>
    public void ShowPossibleOpponent(MatchSide opponentSide)
    {
        UpdateOpponentArea(opponentSide);
        ((Image)opponentArea.Find("figure")!).Color = Palette.DarkBackdrop.WithAlpha(0.75f);
    }

    /// <summary>
    /// Reveals the chosen opponent. The side is built anew, so the character appears without the
    /// dark colour of a candidate.
    /// </summary>
    public void ShowOpponent(MatchSide opponentSide)
    {
        UpdateOpponentArea(opponentSide);
        Name = "Panel_vs_found";
        title.Text = "حریف پیدا شد!";
        hintLabel.Text = "ضربهٔ اول با توست!";
        // Only the opponent's area moves: its offset runs from 60 at progress 0 to 0 at progress
        // 1, with a short overshoot from the easing.
        opponentArea.Animate(0.4f, progress => opponentArea.Position = new Vector2(0, 60 * (1 - progress))).WithEase(Easings.OutBack);
        starburstBehindBall.Pulse(0.6f, 0.4f);
    }

    private void UpdateOpponentArea(MatchSide opponentSide)
    {
        opponentArea.ClearChildren().WithChildren(CreateSideElements(opponentSide, OpponentSideX, Skin.Row));
    }

    /// <summary>
    /// Offsets are added to x and not mirrored, so both sides have the same layout: the portrait is
    /// at 634 for the player and at 274 for the opponent.
    /// </summary>
    private static IEnumerable<Element> CreateSideElements(MatchSide side, float x, PanelStyle nameplateStyle)
    {
        yield return new Image("banner", side.Team.BannerSpriteName).At(x, 528);
        yield return UiFactory.CreateIcon(side.Team.CrestSpriteName, 140).At(x, 318);
        yield return FootballUi.CreateTextLine(side.Team.Name, TextStyles.Heading, 180).At(x, 408);
        yield return FootballUi.CreateTextLine(side.Slogan, FootballUi.SmallTextStyle with { Color = Palette.LightRays }, 190, "txt_shoaar").At(x, 446);
        yield return FootballUi.CreatePodium(x, 826, 0.76f);
        yield return FootballUi.CreateCharacterImage(side.Player.SpriteName, x, 830, 1.16f);
        yield return UiFactory.CreatePanelImage(nameplateStyle, 250, 112).At(x - 30, 992)
            .WithChildren(FootballUi.CreatePlayerNameLine(side.Name, TextStyles.ListRowTitle, 170, "txt_name").At(98, 32));
        yield return side.CreatePortrait(128).At(x + 94, 988);
        // Level 0 means that there is no rank to show, so the cup count and the star are left out.
        if (side.Level == 0) yield break;
        yield return new Row { IsRightToLeft = true, ChildSpacing = 4 }.WithChildren(
            UiFactory.CreateIcon("cup", 42), new Label(NumberAndTimeFormat.FormatThousands(side.CupCount), TextStyles.SecondaryText))
            .At(x - 60, 1012);
        yield return FootballUi.CreateLevelStar(side.Level, 56).At(x + 46, 1030);
    }
}
