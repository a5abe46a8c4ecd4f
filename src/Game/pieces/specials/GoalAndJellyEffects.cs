using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>How matches and the effects of special pieces report to the goals of the level, and spread its jelly.</summary>
internal static class GoalAndJellyEffects
{
    private static LevelData? Level => LevelManager.THIS.NullIfDestroyed()?.levelData;

    public static void CheckItems(params ReadOnlySpan<Item?> pieces) => Level?.targetObject.CheckItems(pieces);
    public static void CheckSquares(params IReadOnlyList<Square?> cells) => Level?.targetObject.CheckSquares(cells);

    public static List<Square> GetUnshieldedCells(IEnumerable<Square?> cells, MechanicHit hit) =>
        [.. cells.OfType<Square>().Where(cell => cell.Exists() && !cell.IsNone() && !MechanicInteractions.IsShielded(cell, hit)).Distinct()];

    public static bool HasUnshieldedJelly(IEnumerable<Square> cells, MechanicHit hit) =>
        cells.Any(cell => cell.type == SquareTypes.JellyBlock && !MechanicInteractions.IsShielded(cell, hit));

    /// <summary>A match carries jelly along like a blast does.</summary>
    public static void SpreadJelly(Combine match)
    {
        if (Level?.TargetCounters.Exists(static goal => goal.collectingAction == CollectingTypes.Spread) != true) return;
        SpreadJelly(match.items.Select(static piece => piece.square), match.items[0].GetMechanicImpact());
    }

    /// <summary>Each goal that spreads turns the empty cells among these into jelly, when one of them is jelly.</summary>
    /// <param name="carriedJelly">Jelly comes along: without any here, the first empty cell gets it.</param>
    public static void SpreadJelly(IEnumerable<Square?> cells, MechanicHit hit, bool carriedJelly = false)
    {
        if (Level is not { } level) return;
        var unshieldedCells = GetUnshieldedCells(cells, hit);
        if (unshieldedCells.Count == 0) return;
        foreach (var goal in level.GetTargetsByAction(CollectingTypes.Spread).ToArray())
        {
            if (carriedJelly && !unshieldedCells.Exists(static cell => cell.type == SquareTypes.JellyBlock)
                && unshieldedCells.Find(static cell => cell.type == SquareTypes.EmptySquare) is { } emptyCell)
            {
                emptyCell.CoverWithJelly();
            }
            goal.CheckTarget(unshieldedCells, afterDestroy: true);
        }
    }
}
