using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>How matches and the effects of special pieces report to the goals of the level, and spread its jelly.</summary>
internal static class GoalReporter
{
    private static LevelData? Level => LevelManager.THIS.Live()?.levelData;

    public static void CheckItems(params ReadOnlySpan<Item?> items) => Level?.targetObject.CheckItems(items);
    public static void CheckSquares(params IReadOnlyList<Square?> cells) => Level?.targetObject.CheckSquares(cells);

    public static List<Square> GetUnshielded(IEnumerable<Square?> cells, MechanicHit hit) =>
        [.. cells.OfType<Square>().Where(cell => cell.Exists() && !cell.IsNone() && !MechanicInteractions.IsShielded(cell, hit)).Distinct()];

    public static bool HasJelly(IEnumerable<Square> cells, MechanicHit hit) =>
        cells.Any(cell => cell.type == SquareTypes.JellyBlock && !MechanicInteractions.IsShielded(cell, hit));

    /// <summary>A match carries jelly along like a blast does.</summary>
    public static void SpreadJelly(Combine group)
    {
        if (Level?.TargetCounters.Exists(static goal => goal.collectingAction == CollectingTypes.Spread) != true) return;
        SpreadJelly(group.items.Select(static piece => piece.square), group.items[0].GetMechanicImpact());
    }

    /// <summary>Each goal that spreads turns the empty cells among these into jelly, when one of them is jelly.</summary>
    /// <param name="carriedJelly">Jelly comes along: without any here, the first empty cell gets it.</param>
    public static void SpreadJelly(IEnumerable<Square?> cells, MechanicHit hit, bool carriedJelly = false)
    {
        if (Level is not { } level) return;
        var open = GetUnshielded(cells, hit);
        if (open.Count == 0) return;
        foreach (var goal in level.GetTargetsByAction(CollectingTypes.Spread).ToArray())
        {
            if (carriedJelly && !open.Exists(static cell => cell.type == SquareTypes.JellyBlock)
                && open.Find(static cell => cell.type == SquareTypes.EmptySquare) is { } first)
            {
                first.SpreadJelly();
            }
            goal.CheckTarget(open, afterDestroy: true);
        }
    }
}
