namespace Tarnvik.Football;

/// <summary>The match in tomorrow's paper.</summary>
internal static class Newspaper
{
    /// <summary>Matches after which the paper can be passed on and leads to the next.</summary>
    private const int MatchesBeforeSharing = 2;

    public static Dialog ruzname_show(MatchSide me, MatchSide rival, MatchScore score, Action again)
    {
        var hero = score.bordi || score.IsDraw ? me : rival;
        var headline = score.IsDraw ? "نبرد برابر در ورزشگاه!" : $"{hero.Team.Name} گل کاشت!";
        var (most, fewest) = (Math.Max(score.OurGoals, score.TheirGoals), Math.Min(score.OurGoals, score.TheirGoals));
        // Words stand between names and figures: a foreign name would draw the next figure to its other side.
        var report = $"بازی {me.Name} و {rival.Name} با نتیجهٔ {most} بر {fewest} تمام شد. هواداران تا شب شیرینی پخش کردند.";
        var paper = UiParts.Box(Skin.InnerPanel, 560, 560, "ruzname_3dAkharBazi").FromTop(0, 400).With(
            FootballUi.TextLine("ورزش ترنویک", TextStyles.Secondary, 400).FromTop(0, 42),
            FootballUi.TextLine(headline, TextStyles.Body with { Size = 46 }, 500).FromTop(0, 102),
            UiParts.Box(Skin.MyRow, 500, 260).FromTop(0, 280).With(
                UiParts.Icon(hero.Player.SpriteName, 236), UiParts.Icon(me.Team.CrestSprite, 110).FromTop(170, 130),
                UiParts.Icon(rival.Team.CrestSprite, 110).FromTop(-170, 130)),
            UiParts.WrappedLabel(report, TextStyles.Body, 500, 120).FromTop(0, 482));
        paper.Animate(0.7f, share =>
        {
            paper.Rotation = 2 + 720 * (1 - share);
            paper.Scale = new Vector2(share);
        }).WithEase(Eases.OutCubic);
        var canPassOn = FootballCareer.sumOf_TedadeBazi > MatchesBeforeSharing;
        var dialog = new Dialog("Panel_ruznameAkharBazi", "روزنامه", canPassOn ? 830 : 730).With(paper).WithCloseButton();
        if (!canPassOn) return dialog;
        var share = FootballUi.WideButton("Btn_share", Skin.BlueButton, "به دوستانت بگو", () => World.Current.Platform.Clipboard = NumberFormat.ToPersianNumbers($"{headline} {report}"));
        share.Clicked.Add(() => share.Text = "کپی شد");
        var next = FootballUi.WideButton("Btn_tekrar_scene", Skin.GreenButton, "دوباره", dialog.CloseThen(again));
        next.TakesMoney = true;
        return dialog.With(share.FromTop(144, 744), next.FromTop(-144, 744));
    }
}
