/*
 * Builds the scrolling list in two passes. The first stacks the rows and records the middle of
 * each, because the current step's row is taller than the rest. The second uses those middles to
 * place the connecting lines and number badges, and the scroll component uses them to bring the
 * current step into view. Progress is read only while building, so a change shows after the list
 * is built again.
 */
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>Creates the list of all steps in the ten-step challenge. A vertical line shows how far the player has come.</summary>
internal static class TenStepChallengeList
{
    private const float RowWidth = 472, RowX = -36, ConnectingLineX = 244, EdgePadding = 14, Gap = 4, RowHeight = 104;

    /// <param name="onRestart">Called when a player who has reached the last step wants to start again.</param>
    public static ScrollView Build(Action onRestart)
    {
        // A player who hasn't entered is at step 0 and sees step 1 as current; a step above the
        // last is shown as the last.
        var current = Math.Clamp(Player.TenStepChallengeStep, 1, TenStepChallengeProgress.LastStep);
        // The query is lazy and creates the rows as it is enumerated. Loop over it only once, or a
        // second set of rows is made.
        var rows = Enumerable.Range(1, TenStepChallengeProgress.LastStep)
            .Select(step => step == current ? CreateCurrentStepRow(step, onRestart) : CreateDoneOrLockedStepRow(step, step < current));
        var content = new Element("scrolContent");
        var middles = new List<float>();
        // With step 2 current, row 1 has its middle at 14 + 52 = 66. Row 2 starts at 14 + 104 + 4
        // = 122, with its middle at 226, and row 3 starts at 334.
        var y = EdgePadding;
        foreach (var (row, height) in rows)
        {
            row.Size = (RowWidth, height);
            middles.Add(y + height / 2);
            content.Add(row.WithOffsetFromTopCentre(RowX, middles[^1]));
            y += height + Gap;
        }
        content.Add(CreateConnectingLine("step_rail", middles[0], middles[^1]));
        // Left out at step 1, where it would start and end at the same middle and have no length.
        if (current > 1) content.Add(CreateConnectingLine("step_rail_lit", middles[0], middles[current - 1]));
        for (var step = 1; step <= TenStepChallengeProgress.LastStep; step++)
        {
            var numberBadge = step == current ? CreateNumberBadge(step, "now", 88) : CreateNumberBadge(step, step < current ? "done" : "locked", 76);
            content.Add(numberBadge.WithOffsetFromTopCentre(ConnectingLineX, middles[step - 1]));
        }
        // One row is 208 high and nine are 104, so y ends at 14 + 208 + 936 + 40 = 1198 and the
        // content is 1212 high, whichever step is current.
        content.Size = (592, y + EdgePadding);
        return new ScrollView("steps", "scroll_thumb")
        {
            Anchor = Anchor.Stretch, Margin = new(0, 6, 0, 8), Content = content, Components = [new ScrollToPosition(middles[current - 1])],
        };
    }

    /// <summary>
    /// Placed by its centre: a line from 66 to 226 is 160 long and sits at 146.
    /// </summary>
    private static Image CreateConnectingLine(string spriteName, float from, float to) =>
        new Image("rail", spriteName) { Size = (24, to - from) }.WithOffsetFromTopCentre(ConnectingLineX, (from + to) / 2);

    private static (Image Row, float Height) CreateDoneOrLockedStepRow(int step, bool isDone)
    {
        var task = TenStepChallengeTask.GetTaskForStep(step);
        // Done is matched first. The last step is never before the current one, so its own style
        // appears only while it is locked.
        var (spriteName, textStyle) = (isDone, step) switch
        {
            (true, _) => ("step_row_done", TextStyles.BodyText with { FontSize = 25, Color = Color.FromHex("#1C6B1E") }),
            (_, TenStepChallengeProgress.LastStep) => ("step_row_last", TextStyles.Heading with { OutlineColor = TextStyles.TitleOnPink.OutlineColor }),
            _ => ("step_row_locked", TextStyles.SecondaryText with { FontSize = 25 }),
        };
        var row = new Image($"step{step}", spriteName)
        {
            Children =
            [
                UiFactory.CreateIcon("icon", task.SpriteName, 80).WithOffsetFromTopCentre(182, 49),
                CreateFittedLabel("task", task.TextWhileLocked ?? TenStepChallengeTask.FormatTaskText(step), textStyle, 284, TextAlign.Right)
                    .WithOffsetFromTopCentre(-7, 49),
                (isDone ? UiFactory.CreateIcon("tik", "check", 68) : UiFactory.CreateIcon("lock", "lock", 56)).WithOffsetFromTopCentre(-186, 49),
            ],
        };
        return (row, RowHeight);
    }

    /// <summary>
    /// Twice the height of the other rows, to fit a hint and a progress bar or restart button below
    /// the task.
    /// </summary>
    private static (Image Row, float Height) CreateCurrentStepRow(int step, Action onRestart)
    {
        var task = TenStepChallengeTask.GetTaskForStep(step);
        var row = new Image($"step{step}", Skin.HighlightedRow.SpriteName)
        {
            Children =
            [
                UiFactory.CreateIcon("icon", task.SpriteName, 104).WithOffsetFromTopCentre(172, 66),
                CreateFittedLabel("tozih", TenStepChallengeTask.FormatTaskText(step), TextStyles.BodyText with { FontSize = 30, Color = Palette.OutlineOnGold },
                    326, TextAlign.Right).WithOffsetFromTopCentre(-53, 42),
            ],
        };
        row.Add(CreateFittedLabel("hint", task.Hint, TextStyles.SecondaryText with { FontSize = 24, Color = Color.FromHex("#9A5410") }, 326, TextAlign.Right)
            .WithOffsetFromTopCentre(-53, 86));
        // The last step has nothing to count, so it offers a restart instead of a bar. For a win
        // streak the bar shrinks from 432 to 252 and moves right by 92, so its left edge goes from
        // -216 to -34 and frees the space for the lights at -132.
        Element bottomElement = step == TenStepChallengeProgress.LastStep
            ? new Button("btn_reset", Skin.OrangeButton, "از نو") { Size = (200, 72), OnClicked = { onRestart } }.WithOffsetFromTopCentre(-52, 150)
            : CreateProgressBar(step, task.ShowsWinStreak ? 252 : 432).WithOffsetFromTopCentre(task.ShowsWinStreak ? 92 : 0, 156);
        row.Add(bottomElement);
        if (task.ShowsWinStreak) row.Add(WinStreakLights.Build().WithOffsetFromTopCentre(-132, 156));
        return (row, 208);
    }

    private static ProgressBar CreateProgressBar(int step, float width) =>
        CreateCountBar(TenStepChallengeProgress.GetProgress(step), TenStepChallengeProgress.GetGoal(step), (width, 40));

    private sealed class ScrollToPosition(float centerY) : Component
    {
        /// <summary>
        /// Runs on enabling rather than in Build, because the view stretches to its parent and has
        /// no parent to take a height from while it is being built.
        /// </summary>
        protected override void OnEnabled()
        {
            var list = (ScrollView)Object;
            // Centres the step where possible. In a view 800 high, a middle of 658 gives 258,
            // while 226 gives -174, which is raised to 0 so that the list stays at its top.
            list.ScrollOffset = Math.Clamp(centerY - list.Height / 2, 0, list.MaxScrollOffset);
        }
    }
}
