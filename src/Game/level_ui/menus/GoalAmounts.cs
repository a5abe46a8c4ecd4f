using System.Globalization;
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>How much a goal asks for, told before its boards stand.</summary>
internal static class GoalAmounts
{
    /// <summary>The goals that the level will really have, with what to write on them.</summary>
    public static IEnumerable<(TargetCounter Goal, string Amount)> Of(LevelData level)
    {
        foreach (var goal in level.GetTargetContainersForUI())
        {
            var amount = goal.MechanicGoal != null || goal.targetLevel.setCount == SetCount.Manually ? goal.count : Lying(level, goal.targetTemplate);
            if (goal.collectingAction == CollectingTypes.Spread) yield return (goal, "");
            else if (amount > 0) yield return (goal, amount.ToString(CultureInfo.InvariantCulture));
        }
    }

    /// <summary>Layers of a kind on all boards; one that covers several cells counts once.</summary>
    private static int Lying(LevelData level, string kind) =>
        level.fields.Sum(board => board.levelSquares.Sum(cell => cell.blocks.Count(layer => !layer.anotherSquare && layer.squareType.ToString() == kind)));
}
