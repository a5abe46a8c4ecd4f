using System.Globalization;
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Describes the goals of a level. Only uses the level's data, because the goals are also shown before the boards exist.</summary>
internal static class LevelGoalInfo
{
    /// <summary>Returns the goals in the order in which they appear above the board. The amount is empty if a goal concerns the whole board.</summary>
    public static IEnumerable<(TargetCounter Goal, string Amount)> GetGoalsWithAmounts(LevelData level) => level.GetTargetContainersForUI()
        .Select(goal => (Goal: goal, Count: GetInitialCount(level, goal)))
        .Where(static candidate => candidate.Count > 0)
        .OrderBy(static candidate => candidate.Count)
        .ThenBy(candidate => level.TargetCounters.IndexOf(candidate.Goal))
        .Select(static candidate =>
            (candidate.Goal, candidate.Goal.collectingAction == CollectingTypes.Spread ? "" : candidate.Count.ToString(CultureInfo.InvariantCulture)));

    /// <summary>Returns the icon of a goal. If the goal is to remove blocks with several layers, the icon shows the thickest block in the level.</summary>
    public static Sprite? GetGoalSprite(LevelData level, TargetCounter goal) =>
        GetGoalLayerCount(level, goal) is > 1 and var layers ? goal.extraObjects[Math.Min(layers, goal.extraObjects.Length) - 1] : goal.extraObject;

    /// <summary>Describes what the player must do for a goal. If a block has several layers, adds that all of them must be removed.</summary>
    public static string DescribeGoal(LevelData level, TargetCounter goal) =>
        goal.targetLevel.GetDescription() + (GetGoalLayerCount(level, goal) > 1 ? " (همهٔ لایهها)" : "");

    public static int GetMaxLayersPerCell(FieldData board, SquareTypes blockType) =>
        board.levelSquares.Max(cell => cell.blocks.Count(layer => layer.squareType == blockType));

    /// <summary>
    /// Returns how much a goal requires at the start of the level. For jelly, which must be spread, returns the number of cells that have jelly at the start.
    /// </summary>
    public static int GetInitialCount(LevelData level, TargetCounter goal) => goal switch
    {
        { MechanicGoal: not null } or { targetLevel.setCount: SetCount.Manually } => goal.Savecount,
        _ => CountBlocksOnBoards(level, goal.targetTemplate),
    };

    private static int GetGoalLayerCount(LevelData level, TargetCounter goal) =>
        goal.extraObjects.Length > 1 && Enum.TryParse<SquareTypes>(goal.targetTemplate, out var blockType)
            ? level.fields.Max(board => GetMaxLayersPerCell(board, blockType))
            : 0;

    /// <summary>Counts each layer of a block once, even if the block covers several cells.</summary>
    private static int CountBlocksOnBoards(LevelData level, string blockType) =>
        level.fields.Sum(board =>
            board.levelSquares.Sum(cell => cell.blocks.Count(layer => !layer.anotherSquare && layer.squareType.ToString() == blockType)));
}
