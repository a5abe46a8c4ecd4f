/*
 * Lays out the challenge's steps as a scroll view. The current row is taller than the others, so
 * Build first stacks the rows and records where their middles fall; the rail, the number nodes and
 * the scroll target then share those values. The row builders return a height along with the image
 * because Build sets the size and the spacing. The result is a snapshot of StepProgress and
 * doesn't follow later changes.
 */
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>The ten steps one below the other, on a rail that is lit down to the player's own.</summary>
internal static class StepListView
{
    /// <summary>
    /// Offsets in x count from the middle of the content. A row reaches from -272 to 200, which
    /// leaves the strip around 244 to the rail and its nodes.
    /// </summary>
    private const float RowWidth = 472, RowX = -36, RailX = 244, EdgePadding = 14, Gap = 4, RowHeight = 104;

    /// <param name="restart">For who stands on the last step.</param>
    public static ScrollView Build(Action restart)
    {
        var current = Math.Clamp(Player.ChallengeStep, 1, StepProgress.LastStep);
        // Select is lazy: the rows are created while the loop below runs. Going through this
        // sequence a second time would create a second set of images.
        var rows = Enumerable.Range(1, StepProgress.LastStep).Select(step => step == current ? CreateCurrentRow(step, restart) : CreateOtherRow(step, step < current));
        var content = new Element("scrolContent");
        var middles = new List<float>();
        var y = EdgePadding;
        foreach (var (row, height) in rows)
        {
            row.Size = (RowWidth, height);
            middles.Add(y + height / 2);
            content.Add(row.FromTop(RowX, middles[^1]));
            y += height + Gap;
        }
        content.Add(Rail("step_rail", middles[0], middles[^1]));
        // On step 1 the lit part would have no length, so it is left out. On step 3 it runs from
        // 66 to 334, which makes it 268 long.
        if (current > 1) content.Add(Rail("step_rail_lit", middles[0], middles[current - 1]));
        for (var step = 1; step <= StepProgress.LastStep; step++)
        {
            var node = step == current ? CreateNumberNode(step, "now", 88) : CreateNumberNode(step, step < current ? "done" : "locked", 76);
            content.Add(node.FromTop(RailX, middles[step - 1]));
        }
        // One row of 208, nine of 104, ten gaps and both paddings make 1212, whichever step is
        // current.
        content.Size = (592, y + EdgePadding);
        return new ScrollView("steps", "scroll_thumb")
        {
            Anchor = Anchor.Stretch, Margin = new(0, 6, 0, 8), Content = content, Components = [new ScrollToCentre(middles[current - 1])],
        };
    }

    private static Image Rail(string picture, float from, float to) =>
        new Image("rail", picture) { Size = (24, to - from) }.FromTop(RailX, (from + to) / 2);

    private static (Image Row, float Height) CreateOtherRow(int step, bool isDone)
    {
        var kind = StepTask.ForStep(step);
        // The order of the cases matters: a finished step matches first, then the last step while
        // it is still ahead, and the remaining ones are locked.
        var (picture, words) = (isDone, step) switch
        {
            (true, _) => ("step_row_done", TextStyles.Body with { Size = 25, Color = Color.Hex("#1C6B1E") }),
            (_, StepProgress.LastStep) => ("step_row_last", TextStyles.Heading with { OutlineColor = TextStyles.PinkTitle.OutlineColor }),
            _ => ("step_row_locked", TextStyles.Secondary with { Size = 25 }),
        };
        var row = new Image($"step{step}", picture)
        {
            Children =
            [
                UiParts.Icon("icon", kind.SpriteName, 80).FromTop(182, 49),
                CreateFittedLabel("task", kind.UpcomingText ?? StepTask.FormatTask(step), words, 284, TextAlign.Right).FromTop(-7, 49),
                (isDone ? UiParts.Icon("tik", "check", 68) : UiParts.Icon("lock", "lock", 56)).FromTop(-186, 49),
            ],
        };
        return (row, RowHeight);
    }

    private static (Image Row, float Height) CreateCurrentRow(int step, Action restart)
    {
        var kind = StepTask.ForStep(step);
        var row = new Image($"step{step}", Skin.MyRow.SpriteName)
        {
            Children =
            [
                UiParts.Icon("icon", kind.SpriteName, 104).FromTop(172, 66),
                CreateFittedLabel("tozih", StepTask.FormatTask(step), TextStyles.Body with { Size = 30, Color = Palette.OnGold }, 326, TextAlign.Right).FromTop(-53, 42),
            ],
        };
        row.Add(CreateFittedLabel("hint", kind.Hint, TextStyles.Secondary with { Size = 24, Color = Color.Hex("#9A5410") }, 326, TextAlign.Right).FromTop(-53, 86));
        Element foot = step == StepProgress.LastStep
            ? new Button("btn_reset", Skin.OrangeButton, "از نو") { Size = (200, 72), Clicked = { restart } }.FromTop(-52, 150)
            : CreateProgressBar(step, kind.HasWinLights ? 252 : 432).FromTop(kind.HasWinLights ? 92 : 0, 156);
        row.Add(foot);
        if (kind.HasWinLights) row.Add(WinStreakLights.Build().FromTop(-132, 156));
        return (row, 208);
    }

    /// <summary>
    /// AddPendingProgress caps the stored progress at a goal of 1 or more, so a win that brings too
    /// much doesn't push the count past it.
    /// </summary>
    private static ProgressBar CreateProgressBar(int step, float width) => CountBar(StepProgress.Progress(step), StepProgress.Goal(step), (width, 40));

    /// <summary>Opens the list with a place of it in the middle.</summary>
    private sealed class ScrollToCentre(float place) : Component
    {
        protected override void OnEnabled()
        {
            var list = (ScrollView)Object;
            // The offset depends on the list's height, so it is worked out on enabling and not in
            // Build. In a list 600 high, a middle at 334 gives 34, while one at 118 gives -182 and
            // becomes 0.
            list.ScrollOffset = Math.Clamp(place - list.Height / 2, 0, list.Range);
        }
    }
}
