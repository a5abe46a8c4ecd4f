/*
 * Shows the football levels in pages of 20 and starts the one that the player taps. ChangePage
 * does all the drawing: it moves the page, updates the two arrow buttons and rebuilds the grid.
 * Levels up to NextLevel become buttons that lead to FootballLevelBriefing.startGame, and later
 * ones become locked trays. The window only reads FootballLevelProgress and never changes it.
 */
namespace Tarnvik.Football;

internal sealed class FootballLevelListWindow : Dialog
{
    private const int LevelsPerPage = 20;

    private readonly StadiumScene stadium;
    private readonly Grid levels = new Grid(
        "levels")
    { ColumnCount = 4, CellSize = (138, 124), ChildSpacing = 10, IsRightToLeft = true }.WithOffsetFromTopCentre(0, 444);
    private readonly Button previousPageButton, nextPageButton;
    /// <summary>
    /// Counted from 0. The division picks the page that contains NextLevel: 19 won levels give page
    /// 0 with levels 1 to 20, and 20 won levels give page 1 with levels 21 to 40.
    /// </summary>
    private int page = FootballLevelProgress.HighestWonLevel / LevelsPerPage;

    public FootballLevelListWindow(StadiumScene stadium) : base("Panel_marahel", "مرحلهها", 920)
    {
        this.stadium = stadium;
        previousPageButton = UiFactory.CreateIconButton("btn_earlier", Skin.RoundOrangeButton, "arrow_right", 76, () => ChangePage(-1))
            .WithOffsetFromTopCentre(240, 830);
        nextPageButton = UiFactory.CreateIconButton("btn_later", Skin.RoundOrangeButton, "arrow_left", 76, () => ChangePage(1))
            .WithOffsetFromTopCentre(-240, 830);
        this.WithChildren(levels, previousPageButton, nextPageButton, NoHeartsWindow.CreateHeartCounter().WithOffsetFromTopCentre(0, 830)).AddCloseButton();
        // An offset of 0 draws the opening page. Both arrow buttons must be assigned before this
        // call, because ChangePage sets their state.
        ChangePage(0);
    }

    private void ChangePage(int pageOffset)
    {
        page += pageOffset;
        previousPageButton.IsInteractable = page > 0;
        // The next page can be reached only if its first level is unlocked. From page 0, that
        // needs a NextLevel of at least 21, because 20 < 20 is false.
        nextPageButton.IsInteractable = (page + 1) * LevelsPerPage < FootballLevelProgress.NextLevel;
        levels.ClearChildren().WithChildren(Enumerable.Range(page * LevelsPerPage + 1, LevelsPerPage).Select(CreateLevelButton));
    }

    private Element CreateLevelButton(int level)
    {
        if (level > FootballLevelProgress.NextLevel) return CreateLockedLevel(level);
        var stars = Enumerable.Range(1, 3)
            .Select(star => UiFactory.CreateIcon(star <= FootballLevelProgress.GetStarCount(level) ? "star_lit" : "star_slot", 38));
        return new Button($"btn_marhale{level}", level == FootballLevelProgress.NextLevel ? Skin.HighlightedRow : Skin.Card)
        {
            OnClicked = { CreateCloseHandler(() => FootballLevelBriefing.startGame(stadium, level)) },
        }.WithChildren(
            FootballUi.CreateTextLine($"{level}", TextStyles.BodyText with { FontSize = 44 }, 110).WithOffsetFromTopCentre(0, 40),
            new Row { IsRightToLeft = true }.WithChildren(stars).WithOffsetFromTopCentre(0, 88));
    }

    private static Image CreateLockedLevel(int level)
    {
        var tray = UiFactory.CreatePanelImage(Skin.GoalBackground, 138, 124, $"locked_{level}")
            .WithChildren(FootballUi.CreateTextLine($"{level}", TextStyles.TextOnViolet with { FontSize = 36 }, 110).WithOffsetFromTopCentre(0, 42),
                UiFactory.CreateIcon("lock", 40).WithOffsetFromTopCentre(0, 88));
        tray.BlocksTouches = true;
        tray.Add(new TouchEvents
        {
            OnClicked = _ =>
            {
                tray.ShakeAsUnavailable();
                // Passes the level that the player has to win next, not the tapped one. If
                // NextLevel is 12, a tap on level 30 passes 12.
                UnavailableActionFeedback.ShowRequiredLevel(FootballLevelProgress.NextLevel);
            },
        });
        return tray;
    }
}
