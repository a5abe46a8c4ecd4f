/*
 * Lets the player browse levels page by page and opens the briefing for the level picked. The
 * constructor lays out the grid and arrows, then calls ChangePage, which later serves the arrows
 * too and replaces the whole grid each time. What an entry looks like and does depends on how its
 * number compares with FootballProgress.NextLevel: below it can be replayed, equal is highlighted,
 * above is locked.
 */
namespace Tarnvik.Football;

/// <summary>The football levels, twenty to a page.</summary>
internal sealed class LevelListWindow : Dialog
{
    private const int LevelsPerPage = 20;

    private readonly StadiumScene stadium;
    private readonly Grid levels = new Grid("levels") { Columns = 4, Cell = (138, 124), Gap = 10, FromRight = true }.FromTop(0, 444);
    private readonly Button previousButton, nextButton;
    /// <summary>
    /// Integer division gives a page counted from zero, so a highest level of 45 opens page 2,
    /// levels 41 to 60.
    /// </summary>
    private int page = FootballProgress.HighestLevel / LevelsPerPage;

    public LevelListWindow(StadiumScene stadium) : base("Panel_marahel", "مرحلهها", 920)
    {
        this.stadium = stadium;
        // Pages run from right to left, like the grid, so going back has the right arrow.
        previousButton = UiParts.IconButton("btn_earlier", Skin.RoundOrangeButton, "arrow_right", 76, () => ChangePage(-1)).FromTop(240, 830);
        nextButton = UiParts.IconButton("btn_later", Skin.RoundOrangeButton, "arrow_left", 76, () => ChangePage(1)).FromTop(-240, 830);
        this.With(levels, previousButton, nextButton, NoHeartsWindow.HeartCounter().FromTop(0, 830)).WithCloseButton();
        // Draws the opening page without moving; the arrows must exist by now.
        ChangePage(0);
    }

    private void ChangePage(int by)
    {
        page += by;
        previousButton.Interactable = page > 0;
        // Asks whether the next level lies past this page: on page 0, 20 < 20 keeps the arrow off
        // and 20 < 21 turns it on.
        nextButton.Interactable = (page + 1) * LevelsPerPage < FootballProgress.NextLevel;
        // Page 1 yields levels 21 to 40. The old entries are cleared first, or they would pile up
        // in the grid.
        levels.ClearChildren().With(Enumerable.Range(page * LevelsPerPage + 1, LevelsPerPage).Select(LevelButton));
    }

    private Element LevelButton(int level)
    {
        if (level > FootballProgress.NextLevel) return LockedLevel(level);
        var stars = Enumerable.Range(1, 3).Select(star => UiParts.Icon(star <= FootballProgress.StarsOf(level) ? "star_lit" : "star_slot", 38));
        return new Button($"btn_marhale{level}", level == FootballProgress.NextLevel ? Skin.MyRow : Skin.Card)
        {
            Clicked = { CloseThen(() => LevelBriefing.startGame(stadium, level)) },
        }.With(
            FootballUi.TextLine($"{level}", TextStyles.Body with { Size = 44 }, 110).FromTop(0, 40),
            new Row { FromRight = true }.With(stars).FromTop(0, 88));
    }

    private static Image LockedLevel(int level)
    {
        var tray = UiParts.Box(Skin.Tray, 138, 124, $"locked_{level}")
            .With(FootballUi.TextLine($"{level}", TextStyles.Pale with { Size = 36 }, 110).FromTop(0, 42), UiParts.Icon("lock", 40).FromTop(0, 88));
        tray.BlocksTouches = true;
        tray.Add(new TouchEvents
        {
            Clicked = _ =>
            {
                // A touch shakes off the request and tells the player which level is next, instead
                // of doing nothing.
                tray.Refuse();
                DeniedFeedback.ShowLevelLocked(FootballProgress.NextLevel);
            },
        });
        return tray;
    }
}
