namespace Tarnvik.Football;

/// <summary>Creates a window with a newspaper report about the match that the player has just finished.</summary>
internal static class MatchNewspaper
{
    /// <summary>Once the player has played more matches than this, the newspaper also has buttons for sharing it and for playing again.</summary>
    private const int MatchCountBeforeSharing = 2;

    public static Dialog ruzname_show(MatchSide playerSide, MatchSide opponentSide, MatchScore score, Action playAgain)
    {
        var winner = score.bordi || score.IsDraw ? playerSide : opponentSide;
        var headline = score.IsDraw ? "نبرد برابر در ورزشگاه!" : $"{winner.Team.Name} گل کاشت!";
        var (most, fewest) = (Math.Max(score.OurGoals, score.TheirGoals), Math.Min(score.OurGoals, score.TheirGoals));
        // Put words between names and numbers. In Persian text, a number right beside a Latin name would move to the other side of the name.
        var report = $"بازی {playerSide.Name} و {opponentSide.Name} با نتیجهٔ {most} بر {fewest} تمام شد. هواداران تا شب شیرینی پخش کردند.";
        var paper = UiFactory.CreatePanelImage(Skin.InnerPanel, 560, 560, "ruzname_3dAkharBazi").WithOffsetFromTopCentre(0, 400).WithChildren(
            FootballUi.CreateTextLine("ورزش ترنویک", TextStyles.SecondaryText, 400).WithOffsetFromTopCentre(0, 42),
            FootballUi.CreateTextLine(headline, TextStyles.BodyText with { FontSize = 46 }, 500).WithOffsetFromTopCentre(0, 102),
            UiFactory.CreatePanelImage(Skin.HighlightedRow, 500, 260).WithOffsetFromTopCentre(0, 280).WithChildren(
                UiFactory.CreateIcon(winner.Player.SpriteName, 236),
                UiFactory.CreateIcon(playerSide.Team.CrestSpriteName, 110).WithOffsetFromTopCentre(170, 130),
                UiFactory.CreateIcon(opponentSide.Team.CrestSpriteName, 110).WithOffsetFromTopCentre(-170, 130)),
            UiFactory.CreateWrappedLabel(report, TextStyles.BodyText, 500, 120).WithOffsetFromTopCentre(0, 482));
        paper.Animate(0.7f, share =>
        {
            paper.Rotation = 2 + 720 * (1 - share);
            paper.Scale = new Vector2(share);
        }).WithEase(Easings.OutCubic);
        var canShare = FootballCareer.sumOf_TedadeBazi > MatchCountBeforeSharing;
        var dialog = new Dialog("Panel_ruznameAkharBazi", "روزنامه", canShare ? 830 : 730).WithChildren(paper).AddCloseButton();
        if (!canShare) return dialog;
        var share = FootballUi.CreateWideButton(
            "Btn_share", Skin.BlueButton, "به دوستانت بگو",
            () => World.Current.Platform.Clipboard = NumberAndTimeFormat.ToPersianDigitsAndSeparators($"{headline} {report}"));
        share.OnClicked.Add(() => share.Text = "کپی شد");
        var playAgainButton = FootballUi.CreateWideButton("Btn_tekrar_scene", Skin.GreenButton, "دوباره", dialog.CreateCloseHandler(playAgain));
        playAgainButton.HasCost = true;
        return dialog.WithChildren(share.WithOffsetFromTopCentre(144, 744), playAgainButton.WithOffsetFromTopCentre(-144, 744));
    }
}
