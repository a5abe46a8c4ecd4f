/*
 * Searches one group of cells for matches and logs each one that earns a special piece as small
 * text pictures of the group, the match and the pattern inside it.
 */
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Logs the arrangements of pieces that create special pieces, as information for level designers.</summary>
internal static class SpecialMatchLog
{
    public static void LogSpecialMatches(List<GridPos> group)
    {
        var matches = new MatchList();
        new MatchFinder().FindMatches(group, matches);
        foreach (var (specialType, cells) in matches)
        {
            if (specialType == ItemsTypes.NONE) continue;
            var pattern = new List<GridPos>();
            // TryFindIn adds cells only when it succeeds, and First stops there, so the list holds
            // exactly one pattern. First throws if no pattern of this type fits.
            _ = PieceCatalog.AllSpecialMatchPatterns.First(shape => shape.EarnedSpecialType == specialType && shape.TryFindIn([.. cells], pattern));
            Log.Info($"compare origin\n{FormatCells(group)}");
            Log.Info($"compare found\n{FormatCells(cells)}");
            Log.Info($"pattern found\n{FormatCells(pattern)}");
            Log.Info($"{specialType} detected");
        }
    }

    /// <summary>
    /// Crops the picture to the bounding box, so (2,5), (3,5) and (2,6) give "XX" above "X.". Min
    /// throws if there are no cells.
    /// </summary>
    private static string FormatCells(IReadOnlyCollection<GridPos> cells)
    {
        var (left, right) = (cells.Min(static cell => cell.X), cells.Max(static cell => cell.X));
        var (top, bottom) = (cells.Min(static cell => cell.Y), cells.Max(static cell => cell.Y));
        return string.Join('\n', Enumerable.Range(top, bottom - top + 1).Select(row =>
            string.Concat(Enumerable.Range(left, right - left + 1).Select(col => cells.Contains((col, row)) ? 'X' : '.'))));
    }
}
