namespace Tarnvik.Forge;

/// <summary>The game's own shapes of special pieces, turned into steps between cells of one board.</summary>
internal sealed class MatchPatterns
{
    public readonly record struct Pattern(ItemsTypes SpecialKind, int[] CellOffsets);

    public readonly Pattern[] All;

    public MatchPatterns(int stride)
    {
        var found = new List<Pattern>();
        foreach (var pattern in PieceTemplates.MatchPatterns)
        {
            // Every arrangement that the pattern accepts, read off by showing it each candidate.
            foreach (var cells in Candidates(pattern.SpecialType))
            {
                if (!pattern.FindIn([.. cells], [])) continue;
                int[] steps = [.. cells.Select(cell => cell.Y * stride + cell.X)];
                if (!found.Exists(shape => shape.SpecialKind == pattern.SpecialType && shape.CellOffsets.SequenceEqual(steps))) found.Add(new Pattern(pattern.SpecialType, steps));
            }
        }
        All = [.. found];
    }

    private static IEnumerable<GridPos[]> Candidates(ItemsTypes kind) => kind switch
    {
        ItemsTypes.MULTICOLOR => [LineCells(5, 1, 0), LineCells(5, 0, 1)],
        ItemsTypes.VERTICAL_STRIPED => [LineCells(4, 0, 1)],
        ItemsTypes.HORIZONTAL_STRIPED => [LineCells(4, 1, 0)],
        ItemsTypes.MARMALADE => [[(0, 0), (1, 0), (0, 1), (1, 1)]],
        _ => CornerPatterns(),
    };

    private static GridPos[] LineCells(int length, int x, int y) => [.. Enumerable.Range(0, length).Select(i => new GridPos(i * x, i * y))];

    /// <summary>A line of three across and one down that share a cell, anchored at the first cell in reading order.</summary>
    private static IEnumerable<GridPos[]> CornerPatterns()
    {
        for (var column = 0; column < 3; column++)
        {
            for (var row = 0; row < 3; row++)
            {
                var cells = new HashSet<GridPos>();
                for (var i = 0; i < 3; i++)
                {
                    cells.Add((i, row));
                    cells.Add((column, i));
                }
                var ordered = cells.OrderBy(static cell => cell.Y).ThenBy(static cell => cell.X).ToArray();
                yield return [.. ordered.Select(cell => new GridPos(cell.X - ordered[0].X, cell.Y - ordered[0].Y))];
            }
        }
    }
}
