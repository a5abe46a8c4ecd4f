/*
 * Builds the scrolling list of the challenge's steps from the player's stored step and progress.
 * Build gets a row per step from Current or Other, stacks the rows from the top and notes their
 * middles, then places the rail, the nodes and the opening scroll position by those middles. It
 * reads the state once, so the list has to be built again after a step or its progress changes.
 */
using static Tarnvik.Progression.ChallengeParts;

namespace Tarnvik.Progression;

/// <summary>The ten steps one below the other, on a rail that is lit down to the player's own.</summary>
internal static class StepList
{
    private const float RowWidth = 472, RowX = -36, RailX = 244, Edge = 14, Gap = 4, Low = 104;

    /// <param name="restart">For who stands on the last step.</param>
    public static ScrollView Build(Action restart)
    {
        // After a reset the stored step is 0, which shows here as step 1. The clamp also keeps the
        // step a valid index for the middles below.
        var current = Math.Clamp(Player.ChallengeStep, 1, StepBook.Top);
        var rows = Enumerable.Range(1, StepBook.Top).Select(step => step == current ? Current(step, restart) : Other(step, step < current));
        var content = new Element("scrolContent");
        var middles = new List<float>();
        var y = Edge;
        foreach (var (row, height) in rows)
        {
            row.Size = (RowWidth, height);
            // With step 3 current, the first rows start at 14, 122 and 230. Their middles are 66,
            // 174 and 334, because the current row is 208 high.
            middles.Add(y + height / 2);
            content.Add(row.FromTop(RowX, middles[^1]));
            y += height + Gap;
        }
        content.Add(Rail("step_rail", middles[0], middles[^1]));
        if (current > 1) content.Add(Rail("step_rail_lit", middles[0], middles[current - 1]));
        for (var step = 1; step <= StepBook.Top; step++)
        {
            var node = step == current ? Node(step, "now", 88) : Node(step, step < current ? "done" : "locked", 76);
            content.Add(node.FromTop(RailX, middles[step - 1]));
        }
        content.Size = (592, y + Edge);
        return new ScrollView("steps", "scroll_thumb")
        {
            Anchor = Anchor.Stretch, Margin = new(0, 6, 0, 8), Content = content, Components = [new Centring(middles[current - 1])],
        };
    }

    private static Image Rail(string picture, float from, float to) =>
        new Image("rail", picture) { Size = (24, to - from) }.FromTop(RailX, (from + to) / 2);

    private static (Image Row, float Height) Other(int step, bool isDone)
    {
        var kind = StepKind.Of(step);
        // Step 10 comes here only while it is still ahead, since current can't pass it, so the
        // done case covers steps 1 to 9.
        var (picture, words) = (isDone, step) switch
        {
            (true, _) => ("step_row_done", Type.Body with { Size = 25, Color = Color.Hex("#1C6B1E") }),
            (_, StepBook.Top) => ("step_row_last", Type.Heading with { OutlineColor = Type.PinkTitle.OutlineColor }),
            _ => ("step_row_locked", Type.Second with { Size = 25 }),
        };
        var row = new Image($"step{step}", picture)
        {
            Children =
            [
                Parts.Icon("icon", kind.Picture, 80).FromTop(182, 49),
                Line("task", kind.Ahead ?? StepKind.TaskOf(step), words, 284, TextAlign.Right).FromTop(-7, 49),
                (isDone ? Parts.Icon("tik", "check", 68) : Parts.Icon("lock", "lock", 56)).FromTop(-186, 49),
            ],
        };
        return (row, Low);
    }

    private static (Image Row, float Height) Current(int step, Action restart)
    {
        var kind = StepKind.Of(step);
        var row = new Image($"step{step}", Skin.MyRow.Picture)
        {
            Children =
            [
                Parts.Icon("icon", kind.Picture, 104).FromTop(172, 66),
                Line("tozih", StepKind.TaskOf(step), Type.Body with { Size = 30, Color = Palette.OnGold }, 326, TextAlign.Right).FromTop(-53, 42),
            ],
        };
        row.Add(Line("hint", kind.Hint, Type.Second with { Size = 24, Color = Color.Hex("#9A5410") }, 326, TextAlign.Right).FromTop(-53, 86));
        // The last step has no goal to count towards, so it gets the restart button in place of a
        // bar. Win lights need room on the left, so the bar beside them is shorter and moves
        // right.
        Element foot = step == StepBook.Top
            ? new Button("btn_reset", Skin.Orange, "از نو") { Size = (200, 72), Click = { restart } }.FromTop(-52, 150)
            : Progress(step, kind.HasLights ? 252 : 432).FromTop(kind.HasLights ? 92 : 0, 156);
        row.Add(foot);
        if (kind.HasLights) row.Add(WinLights.Build().FromTop(-132, 156));
        return (row, 208);
    }

    /// <summary>
    /// Shows only what has been taken in. Units that still wait in the store appear after
    /// activeChalesh_big has moved them and the list is rebuilt.
    /// </summary>
    private static Bar Progress(int step, float width) => CountBar(StepBook.Value(step), StepBook.Goal(step), (width, 40));

    /// <summary>Opens the list with a place of it in the middle.</summary>
    private sealed class Centring(float place) : Component
    {
        protected override void OnEnabled()
        {
            // The cast means that this component has to sit on the ScrollView itself, not on its
            // content.
            var list = (ScrollView)Object;
            list.Moved = Math.Clamp(place - list.Height / 2, 0, list.Range);
        }
    }
}
