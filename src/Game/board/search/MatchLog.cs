using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Tells whoever builds levels which shape has earned a special piece.</summary>
internal static class MatchLog
{
    public static void Explain(List<GridPos> group, List<MatchShape> matches)
    {
        foreach (var (kind, cells) in matches)
        {
            if (kind == ItemsTypes.NONE) continue;
            var fitting = PieceTemplates.Patterns.Where(one => one.Kind == kind).Select(one => one.FindIn([.. cells]));
            Log.Info($"compare origin\n{Draw(group)}");
            Log.Info($"compare found\n{Draw(cells)}");
            Log.Info($"pattern found\n{Draw(fitting.First(static one => one != null)!)}");
            Log.Info($"{kind} detected");
        }
    }

    private static string Draw(IReadOnlyCollection<GridPos> cells)
    {
        var (left, right) = (cells.Min(static cell => cell.X), cells.Max(static cell => cell.X));
        var (top, bottom) = (cells.Min(static cell => cell.Y), cells.Max(static cell => cell.Y));
        return string.Join('\n', Enumerable.Range(top, bottom - top + 1).Select(row =>
            string.Concat(Enumerable.Range(left, right - left + 1).Select(col => cells.Contains((col, row)) ? 'X' : '.'))));
    }
}
