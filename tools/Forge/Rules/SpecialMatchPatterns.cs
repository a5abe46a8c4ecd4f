namespace Tarnvik.Forge;

/// <summary>The shapes of matches that earn a special piece, such as five in a line. Simulated games use the same shapes as the game itself.</summary>
internal sealed class SpecialMatchPatterns
{
    public readonly record struct MatchPattern(ItemsTypes EarnedSpecialType, int[] CellOffsets);

    public readonly MatchPattern[] AllPatterns;

    public SpecialMatchPatterns(int rowStride)
    {
        var patterns = new List<MatchPattern>();
        foreach (var pattern in PieceCatalog.AllSpecialMatchPatterns)
        {
            // The game's patterns can't list the shapes that they accept. They can only test a given shape, so try all possible shapes.
            foreach (var cells in GetPossibleShapes(pattern.EarnedSpecialType))
            {
                if (!pattern.TryFindIn([.. cells], [])) continue;
                int[] cellOffsets = [.. cells.Select(cell => cell.Y * rowStride + cell.X)];
                if (!patterns.Exists(shape => shape.EarnedSpecialType == pattern.EarnedSpecialType && shape.CellOffsets.SequenceEqual(cellOffsets)))
                    patterns.Add(new MatchPattern(pattern.EarnedSpecialType, cellOffsets));
            }
        }
        AllPatterns = [.. patterns];
    }

    private static IEnumerable<GridPos[]> GetPossibleShapes(ItemsTypes kind) => kind switch
    {
        ItemsTypes.MULTICOLOR => [CreateLineCells(5, 1, 0), CreateLineCells(5, 0, 1)],
        ItemsTypes.VERTICAL_STRIPED => [CreateLineCells(4, 0, 1)],
        ItemsTypes.HORIZONTAL_STRIPED => [CreateLineCells(4, 1, 0)],
        ItemsTypes.MARMALADE => [[(0, 0), (1, 0), (0, 1), (1, 1)]],
        _ => CreateCornerPatterns(),
    };

    private static GridPos[] CreateLineCells(int length, int x, int y) => [.. Enumerable.Range(0, length).Select(i => new GridPos(i * x, i * y))];

    /// <summary>Returns all shapes that consist of a horizontal and a vertical line of three cells, such as an L or a T.</summary>
    private static IEnumerable<GridPos[]> CreateCornerPatterns()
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
