/*
 * Pages through the levels in a grid and starts the briefing of the one chosen. Turn is the single
 * place that changes the page: it sets both arrows and rebuilds the grid. Level makes an entry for
 * each number and hands those beyond FootballProgress.Next to Locked, whose trays answer a touch
 * with a refusal.
 */
namespace Tarnvik.Football;

/// <summary>The football levels, twenty to a page.</summary>
internal sealed class LevelList : Dialog
{
    private const int PerPage = 20;

    private readonly Stadium stadium;
    private readonly Grid levels = new Grid("levels") { Columns = 4, Cell = (138, 124), Gap = 10, FromRight = true }.FromTop(0, 444);
    private readonly Button earlier, later;
    /// <summary>
    /// Counted from zero: a highest level of 19 opens levels 1 to 20, and 20 already opens 21 to
    /// 40.
    /// </summary>
    private int page = FootballProgress.Highest / PerPage;

    public LevelList(Stadium stadium) : base("Panel_marahel", "مرحلهها", 920)
    {
        this.stadium = stadium;
        earlier = Parts.Round("btn_earlier", Skin.RoundOrange, "arrow_right", 76, () => Turn(-1)).FromTop(240, 830);
        later = Parts.Round("btn_later", Skin.RoundOrange, "arrow_left", 76, () => Turn(1)).FromTop(-240, 830);
        this.With(levels, earlier, later, NoHearts.Counter().FromTop(0, 830)).Closable();
        // A step of zero fills the first page; it needs both buttons assigned, because Turn sets
        // their state.
        Turn(0);
    }

    private void Turn(int by)
    {
        // Not clamped here; the disabled arrows keep the page in range.
        page += by;
        earlier.Interactable = page > 0;
        // With Next at 20 the first page is the last one offered; at 21 the second page opens.
        later.Interactable = (page + 1) * PerPage < FootballProgress.Next;
        levels.Emptied().With(Enumerable.Range(page * PerPage + 1, PerPage).Select(Level));
    }

    private Element Level(int level)
    {
        if (level > FootballProgress.Next) return Locked(level);
        // A level with 2 stars gets two lit icons and one empty slot.
        var stars = Enumerable.Range(1, 3).Select(star => Parts.Icon(star <= FootballProgress.StarsOf(level) ? "star_lit" : "star_slot", 38));
        return new Button($"btn_marhale{level}", level == FootballProgress.Next ? Skin.MyRow : Skin.Card)
        {
            Click = { Then(() => LevelBriefing.startGame(stadium, level)) },
        }.With(
            Props.Line($"{level}", Type.Body with { Size = 44 }, 110).FromTop(0, 40),
            new Row { FromRight = true }.With(stars).FromTop(0, 88));
    }

    private static Image Locked(int level)
    {
        var tray = Parts.Box(Skin.Tray, 138, 124, $"locked_{level}")
            .With(Props.Line($"{level}", Type.Pale with { Size = 36 }, 110).FromTop(0, 42), Parts.Icon("lock", 40).FromTop(0, 88));
        // The tray is an Image and not a Button, so it is made a touch target and given its own
        // click handler.
        tray.IsTarget = true;
        tray.Add(new TouchEvents
        {
            Clicked = _ =>
            {
                tray.Refuse();
                Refusal.TellLocked(FootballProgress.Next);
            },
        });
        return tray;
    }
}
