using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>A row that shows the goals of the level, each with an icon and the amount that is left.</summary>
public sealed class TargetGUIGroup : Component
{
    private const float IconSpacing = 18;
    private const float MaxIconSize = 250;

    /// <summary>The icons of the goals. They are reused in each level, and those that a level doesn't need are hidden.</summary>
    public List<TargetGUI> list { get; } = [];

    /// <summary>Describes the goals in words. Null if the row only shows icons.</summary>
    public Label? description { get; init; }

    /// <summary>
    /// If true, goals that the player has reached are hidden. Used in the window that offers to continue the level, and in the one after a lost level.
    /// </summary>
    public bool ShowsOnlyUnmetGoals { get; init; }

    /// <summary>If true, each icon has its own dark background. Needed in windows with a light background.</summary>
    public bool HasIconBackgrounds { get; init; }

    private LevelData? shownLevel;

    private Row Row => (Row)Object;

    public static Image CreateUnmetGoalsPanel(string title, float top, float height) => new("fields", Skin.InnerPanel.SpriteName)
    {
        Anchor = Anchor.Top, Offset = (0, top), Size = (592, height),
        Children =
        [
            new Label(title, TextStyles.BodyText with { FontSize = 26 }) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 33) },
            new Row("goals")
            {
                Anchor = Anchor.Stretch, Margin = new(24, 66, 24, 19), IsRightToLeft = true,
                Components = [new TargetGUIGroup { ShowsOnlyUnmetGoals = true, HasIconBackgrounds = true }],
            },
        ],
    };

    protected override void OnEnabled()
    {
        LevelManager.OnLevelLoaded += SetTargets;
        ClearTargets();
        if (LevelManager.THIS.NullIfDestroyed() is { levelLoaded: true }) SetTargets();
    }

    protected override void OnDisabled() => LevelManager.OnLevelLoaded -= SetTargets;

    public void ClearTargets()
    {
        shownLevel = null;
        foreach (var icon in list) icon.Object.Active = false;
        SetDescription("");
    }

    public void SetTargets()
    {
        // This method is also called when the pieces are shuffled. Don't sort the goals again, because their icons would then swap places during the level.
        if (LevelManager.THIS.NullIfDestroyed()?.levelData is not { } level || level == shownLevel) return;
        shownLevel = level;
        var goals = level.GetTargetContainersForUI();
        SetDescription(ShowsOnlyUnmetGoals ? "" : GetGoalsText(level));
        // Sort the unmet goals by their initial counts, as above the board.
        if (ShowsOnlyUnmetGoals)
            goals = [.. level.TargetCounters.Where(static goal => !goal.IsTotalTargetReached()).OrderBy(goal => LevelGoalInfo.GetInitialCount(level, goal))];

        while (list.Count < goals.Count) list.Add(CreateGoalIcon());
        ResizeIcons(goals.Count);
        for (var i = 0; i < list.Count; i++)
        {
            list[i].Object.Active = i < goals.Count;
            if (i >= goals.Count) continue;
            if (LevelGoalInfo.GetGoalSprite(level, goals[i]) is { } goalImage) list[i].SetSprite(goalImage);
            list[i].BindTargetGUI(goals[i]);
        }
    }

    public void SetDescription(string text)
    {
        if (description == null) return;
        description.Text = text;
        description.Active = text.Length > 0;
    }

    /// <summary>Returns the size of the icons and the gap between them, so that all icons fit into a row of the given size.</summary>
    public static (float Icon, float Gap) CalculateRowSize(Point rowSize, int iconCount)
    {
        if (iconCount < 1) return default;
        var gap = iconCount == 1 ? 0 : MathF.Min(IconSpacing, rowSize.X * 0.2f / (iconCount - 1));
        return (MathF.Max(0, MathF.Min(MaxIconSize, MathF.Min((rowSize.X - gap * (iconCount - 1)) / iconCount, rowSize.Y))), gap);
    }

    public static string GetGoalsText(LevelData level)
    {
        var tasks = LevelGoalInfo.GetGoalsWithAmounts(level).Select(amount => LevelGoalInfo.DescribeGoal(level, amount.Goal))
            .Where(static text => text.Length > 0).Distinct().ToArray();
        // Replace the space before an opening bracket with a non-breaking space, so that no line starts with a bracket.
        return (tasks.Length > 2 ? SplitIntoTwoLines(tasks) : string.Join('\n', tasks)).Replace(" (", "\u00A0(");
    }

    /// <summary>Joins the tasks into two lines, because there is no space for more. A task is never split between the lines.</summary>
    private static string SplitIntoTwoLines(string[] tasks)
    {
        var lineBreakOptions = Enumerable.Range(1, tasks.Length - 1)
            .Select(count => $"{string.Join("؛ ", tasks[..count])}؛\n{string.Join("؛ ", tasks[count..])}");
        return lineBreakOptions.MinBy(static text => text.Split('\n').Max(static line => line.Length))!;
    }

    private void ResizeIcons(int count)
    {
        var (size, gap) = CalculateRowSize(Row.Size, count);
        Row.ChildSpacing = gap;
        foreach (var icon in list) ((Element)icon.Object).Size = (size, size);
    }

    private TargetGUI CreateGoalIcon()
    {
        var goalImage = new Image("icon", (Sprite?)null) { Anchor = Anchor.Stretch, Margin = new(8, 4, 8, 12), KeepsAspectRatio = true };
        var number = new Label("count", "", TextStyles.Number with { FontSize = 32 }) { Anchor = Anchor.At(0.8f, 0.78f), Pivot = (0.5f, 0.5f) };
        var met = new Image("check", "check") { Anchor = Anchor.At(0.8f, 0.76f), Pivot = (0.5f, 0.5f), Size = (40, 40), Active = false };
        var missed = new Image("uncheck", "cross") { Anchor = Anchor.At(0.24f, 0.24f), Pivot = (0.5f, 0.5f), Size = (34, 34), Active = false };
        var gui = new TargetGUI { image = goalImage, text = number, check = met, uncheck = HasIconBackgrounds ? null : missed };
        Row.Add(new Image($"Target_{list.Count + 1}", HasIconBackgrounds ? World.Current.Assets.GetSprite(Skin.GoalBackground.SpriteName) : null)
        {
            Children = [goalImage, number, met, missed], Components = [gui],
        });
        return gui;
    }
}
