/*
 * Repeats the match search on a group and logs a drawing of the group, the match and the pattern
 * for each special piece earned. Groups of fewer than three cells log nothing.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Tells whoever builds levels which shape has earned a special piece.</summary>
internal static class MatchLog
{
    public static void Explain(List<GridPos> group)
    {
        var matches = new ShapeList();
        new MatchShapes().Read(group, matches);
        foreach (var (kind, cells) in matches)
        {
            if (kind == ItemsTypes.NONE) continue;
            var pattern = new List<GridPos>();
            // A match keeps only its kind and cells, so the pattern is searched for again within
            // those cells.
            _ = PieceTemplates.Patterns.First(one => one.Kind == kind && one.FindIn([.. cells], pattern));
            Log.Info($"compare origin\n{Draw(group)}");
            Log.Info($"compare found\n{Draw(cells)}");
            Log.Info($"pattern found\n{Draw(pattern)}");
            Log.Info($"{kind} detected");
        }
    }

    private static string Draw(IReadOnlyCollection<GridPos> cells)
    {
        // Crops the drawing to the occupied area: (4,2), (5,2) and (4,3) give "XX" above "X.".
        var (left, right) = (cells.Min(static cell => cell.X), cells.Max(static cell => cell.X));
        var (top, bottom) = (cells.Min(static cell => cell.Y), cells.Max(static cell => cell.Y));
        return string.Join('\n', Enumerable.Range(top, bottom - top + 1).Select(row =>
            string.Concat(Enumerable.Range(left, right - left + 1).Select(col => cells.Contains((col, row)) ? 'X' : '.'))));
    }
}
