using System.Globalization;
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>How much a goal asks for and what that looks like, told before its boards stand.</summary>
internal static class LevelGoalInfo
{
    private const int WholeBoardCount = int.MaxValue;

    /// <summary>The goals that the level will really have, in the order of the panel above its board, with what to write on them.</summary>
    public static IEnumerable<(TargetCounter Goal, string Amount)> GetGoalsWithAmounts(LevelData level) => level.GetTargetContainersForUI()
        .Select(goal => (Goal: goal, Count: GetRequiredCount(level, goal)))
        .Where(static candidate => candidate.Count > 0)
        .OrderBy(static candidate => candidate.Count)
        .Select(static candidate => (candidate.Goal, candidate.Count == WholeBoardCount ? "" : candidate.Count.ToString(CultureInfo.InvariantCulture)));

    /// <summary>Of blocks with layers, the thickest that lies on the boards.</summary>
    public static Sprite? GetGoalSprite(LevelData level, TargetCounter goal) =>
        GetGoalLayerCount(level, goal) is > 1 and var layers ? goal.extraObjects[Math.Min(layers, goal.extraObjects.Length) - 1] : goal.extraObject;

    /// <summary>What to do for a goal, in words.</summary>
    public static string DescribeGoal(LevelData level, TargetCounter goal) =>
        goal.targetLevel.GetDescription() + (GetGoalLayerCount(level, goal) > 1 ? " (همهٔ لایهها)" : "");

    /// <summary>The most layers of a kind that one cell has.</summary>
    public static int GetMaxLayersPerCell(FieldData board, SquareTypes blockType) =>
        board.levelSquares.Max(cell => cell.blocks.Count(layer => layer.squareType == blockType));

    private static int GetRequiredCount(LevelData level, TargetCounter goal) => goal switch
    {
        { collectingAction: CollectingTypes.Spread } => WholeBoardCount,
        { MechanicGoal: not null } or { targetLevel.setCount: SetCount.Manually } => goal.count,
        _ => CountBlocksOnBoards(level, goal.targetTemplate),
    };

    private static int GetGoalLayerCount(LevelData level, TargetCounter goal) =>
        goal.extraObjects.Length > 1 && Enum.TryParse<SquareTypes>(goal.targetTemplate, out var blockType)
            ? level.fields.Max(board => GetMaxLayersPerCell(board, blockType))
            : 0;

    /// <summary>Layers of a kind on all boards; one that covers several cells counts once.</summary>
    private static int CountBlocksOnBoards(LevelData level, string blockType) =>
        level.fields.Sum(board =>
            board.levelSquares.Sum(cell => cell.blocks.Count(layer => !layer.anotherSquare && layer.squareType.ToString() == blockType)));
}
