namespace Tarnvik.Forge;

/// <summary>The game's own shapes of special pieces, turned into steps between cells of one board.</summary>
internal sealed class Shapes
{
    public readonly record struct Shape(ItemsTypes Kind, int[] Steps);

    public readonly Shape[] All;

    public Shapes(int stride)
    {
        var found = new List<Shape>();
        foreach (var pattern in PieceTemplates.Patterns)
        {
            // Every arrangement that the pattern accepts, read off by showing it each candidate.
            foreach (var cells in Candidates(pattern.Kind))
            {
                if (!pattern.FindIn([.. cells], [])) continue;
                int[] steps = [.. cells.Select(cell => cell.Y * stride + cell.X)];
                if (!found.Exists(shape => shape.Kind == pattern.Kind && shape.Steps.SequenceEqual(steps))) found.Add(new Shape(pattern.Kind, steps));
            }
        }
        All = [.. found];
    }

    private static IEnumerable<GridPos[]> Candidates(ItemsTypes kind) => kind switch
    {
        ItemsTypes.MULTICOLOR => [Line(5, 1, 0), Line(5, 0, 1)],
        ItemsTypes.VERTICAL_STRIPED => [Line(4, 0, 1)],
        ItemsTypes.HORIZONTAL_STRIPED => [Line(4, 1, 0)],
        ItemsTypes.MARMALADE => [[(0, 0), (1, 0), (0, 1), (1, 1)]],
        _ => Corners(),
    };

    private static GridPos[] Line(int length, int x, int y) => [.. Enumerable.Range(0, length).Select(i => new GridPos(i * x, i * y))];

    /// <summary>A line of three across and one down that share a cell, anchored at the first cell in reading order.</summary>
    private static IEnumerable<GridPos[]> Corners()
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
