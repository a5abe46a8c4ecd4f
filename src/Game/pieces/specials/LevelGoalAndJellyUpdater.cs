using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>Counts hit pieces and cells for the level's goals. Also spreads jelly from cell to cell.</summary>
internal static class LevelGoalAndJellyUpdater
{
    private static LevelData? Level => LevelManager.THIS.NullIfDestroyed()?.levelData;

    public static void CheckItems(params ReadOnlySpan<Item?> pieces) => Level?.targetObject.CheckItems(pieces);
    public static void CheckSquares(params IReadOnlyList<Square?> cells) => Level?.targetObject.CheckSquares(cells);

    public static List<Square> GetUnshieldedCells(IEnumerable<Square?> cells, MechanicHit hit) =>
        [.. cells.OfType<Square>().Where(cell => cell.Exists() && !cell.IsNone() && !MechanicInteractions.IsShielded(cell, hit)).Distinct()];

    public static bool HasUnshieldedJelly(IEnumerable<Square> cells, MechanicHit hit) =>
        cells.Any(cell => cell.type == SquareTypes.JellyBlock && !MechanicInteractions.IsShielded(cell, hit));

    /// <summary>If one of the matched pieces lies on jelly, spreads the jelly to all cells of the match that contain no obstacle.</summary>
    public static void SpreadJelly(Combine match)
    {
        if (Level?.TargetCounters.Exists(static goal => goal.collectingAction == CollectingTypes.Spread) != true) return;
        SpreadJelly(match.items.Select(static piece => piece.square), match.items[0].GetMechanicImpact());
    }

    /// <summary>If one of the cells has jelly, covers the others with jelly, too. Cells with an obstacle get no jelly.</summary>
    /// <param name="carriedJelly">If true, the cells get jelly even if none of them has jelly yet.</param>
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
