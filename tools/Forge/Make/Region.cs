/*
 * Ranks the cells of a board for named places, so that a caller can fill the best cells first. The
 * constructor measures the figure once: its cells, its middle, how deep each cell lies and its
 * narrowest row. Rank splits joined names, RankIn computes the built-in places from those
 * measurements, and names it doesn't know go to Explicit, which reads them as coordinates. Y grows
 * downwards, and null excludes a cell.
 */
namespace Tarnvik.Forge;

/// <summary>Places on a figure by name: "mid", "rim", "belt". Each gives every cell a rank; the lowest are taken first.</summary>
internal sealed class Region
{
    private readonly HashSet<GridPos> cells;
    private readonly int width, height;
    private readonly float middleX, middleY;
    private readonly Dictionary<GridPos, int> ring = [];
    private readonly int gateRow;

    public Region(FieldData board)
    {
        cells = [.. FallLinks.Cells(board)];
        (width, height) = (board.maxCols, board.maxRows);
        (middleX, middleY) = ((width - 1) / 2f, (height - 1) / 2f);
        // Peels the figure like an onion: depth 1 has a side open to a place off the figure, depth
        // 2 touches depth 1, and so on. Each layer is collected completely before it is stored, so
        // a cell can't draw in its neighbours at its own depth.
        for (var depth = 1; ring.Count < cells.Count; depth++)
        {
            GridPos[] next = [.. cells.Where(cell => !ring.ContainsKey(cell) && Sides(cell).Any(beside => !cells.Contains(beside) || (ring.TryGetValue(beside, out var its) && its < depth)))];
            foreach (var cell in next) ring[cell] = depth;
        }
        // The row with the fewest cells, the upper one on a tie. The two top and two bottom rows
        // are left out: with height 9, rows 2 to 6 compete.
        gateRow = Enumerable.Range(2, Math.Max(1, height - 4)).MinBy(row => Enumerable.Range(0, width).Count(column => cells.Contains((column, row))));
        IsMirrored = cells.All(cell => cells.Contains((width - 1 - cell.X, cell.Y)));
    }

    public bool IsMirrored { get; }

    /// <summary>
    /// Swaps left and right: with width 9, column 2 becomes column 6. The result is sure to be a
    /// cell of the figure only if IsMirrored is true.
    /// </summary>
    public GridPos Mirror(GridPos cell) => (width - 1 - cell.X, cell.Y);

    private static GridPos[] Sides(GridPos cell) => [cell + (1, 0), cell + (-1, 0), cell + (0, 1), cell + (0, -1)];

    /// <summary>Null where the region has no such cell at all.</summary>
    public float? Rank(string name, GridPos cell)
    {
        if (!name.Contains('+')) return RankIn(name, cell);
        var parts = name.Split('+');
        float? best = null;
        for (var i = 0; i < parts.Length; i++)
        {
            // Later parts rank slightly behind: in "row3+row5", row 3 gets 0 and row 5 gets 0.001,
            // so row 3 fills first.
            if (RankIn(parts[i], cell) is { } rank && (best == null || rank < best)) best = rank + 0.001f * i;
        }
        return best;
    }

    /// <summary>
    /// The cell must belong to the figure, as several places look up its depth in ring, which
    /// throws for others.
    /// </summary>
    private float? RankIn(string name, GridPos cell)
    {
        var (x, y) = (cell.X - middleX, cell.Y - middleY);
        // Grows in square rings around the middle, with corners behind straight neighbours: two
        // cells to the side give 2.2, two diagonally 2.4.
        var far = MathF.Max(MathF.Abs(x), MathF.Abs(y)) + 0.1f * (MathF.Abs(x) + MathF.Abs(y));
        switch (name)
        {
            case "all": return 0;
            case "mid": return far;
            case "rim": return ring[cell] == 1 ? 0 : null;
            case "ring": return ring[cell] == 2 ? 0 : null;
            case "edge": return ring[cell] + 0.01f * far;
            case "low": return -cell.Y + 0.1f * MathF.Abs(x);
            case "high": return cell.Y + 0.1f * MathF.Abs(x);
            // With an odd height the middle row has y = 0 and falls in neither half; with an even
            // height the rows at 0.5 and -0.5 still count.
            case "lower": return y > 0.4f ? far : null;
            case "upper": return y < -0.4f ? far : null;
            case "left": return x < -0.4f ? MathF.Abs(x + width / 4f) + MathF.Abs(y) : null;
            case "right": return x > 0.4f ? MathF.Abs(x - width / 4f) + MathF.Abs(y) : null;
            case "sides": return -MathF.Abs(x) + 0.2f * MathF.Abs(y);
            // With width 9 the best distance from the middle is 2.75, so columns 1 and 7 come
            // first, beginning at middle height.
            case "twins": return MathF.Abs(MathF.Abs(x) - width / 4f - 0.5f) + MathF.Abs(y);
            case "lowtwins": return MathF.Abs(MathF.Abs(x) - width / 4f - 0.5f) + MathF.Abs(y - height / 4f);
            case "hightwins": return MathF.Abs(MathF.Abs(x) - width / 4f - 0.5f) + MathF.Abs(y + height / 4f);
            case "quarters": return MathF.Abs(MathF.Abs(x) - width / 4f - 0.25f) + MathF.Abs(MathF.Abs(y) - height / 4f - 0.25f);
            case "corners": return -MathF.Abs(x) - MathF.Abs(y);
            case "lowcorners": return y > 0 ? -MathF.Abs(x) - y : null;
            // The bound 0.6 takes one middle line when the size is odd and both when it is even.
            case "ribbon": return MathF.Abs(x) < 0.6f || MathF.Abs(y) < 0.6f ? 0 : null;
            case "column": return MathF.Abs(x) < 0.6f ? cell.Y : null;
            // With height 9 this is row 4, and "below" begins at row 5.
            case "belt": return cell.Y == (int)(0.55f * height) ? 0 : null;
            case "belts": return cell.Y == (int)(0.45f * height) || cell.Y == (int)(0.75f * height) ? 0 : null;
            case "gate": return cell.Y == gateRow ? 0 : null;
            case "below": return cell.Y > (int)(0.55f * height) ? far : null;
            // A diagonal with a second cell to its left on even rows: row 4 has columns 3 and 4,
            // row 5 only column 5. Adding 20 keeps the remainder from going negative on rows up to
            // 20.
            case "stairs": return (cell.X - cell.Y + 20) % 10 == 0 || (cell.X - cell.Y + 20) % 10 == 9 && cell.Y % 2 == 0 ? MathF.Abs(x) : null;
            // One cell in three, no two side by side; those on the rim come last.
            case "seeds": return (cell.X + cell.Y * 2) % 3 == 1 ? ring[cell] == 1 ? 1 : 0 : null;
            case "checks": return (cell.X + cell.Y) % 2 == 0 ? far : null;
            case "shade": return ring[cell] >= 2 ? -ring[cell] + 0.1f * far : null;
            case "spread": return 0;
            default: return Explicit(name, cell);
        }
    }

    /// <summary>"row3", "col4", or cells and rectangles by hand: "2,3", "5,4-7,6". Several places are joined by "+".</summary>
    private static float? Explicit(string name, GridPos cell)
    {
        if (name.StartsWith("row", StringComparison.Ordinal)) return cell.Y == int.Parse(name[3..]) ? 0 : null;
        if (name.StartsWith("col", StringComparison.Ordinal)) return cell.X == int.Parse(name[3..]) ? cell.Y : null;
        // "5,4-7,6" covers nine cells, and the upper left corner must come first. A single "2,3"
        // is both its own first and last corner. A misspelt place name also ends here, where
        // int.Parse throws a FormatException.
        var ends = name.Split('-').Select(static end => end.Split(',').Select(int.Parse).ToArray()).ToArray();
        return cell.X >= ends[0][0] && cell.X <= ends[^1][0] && cell.Y >= ends[0][1] && cell.Y <= ends[^1][1] ? 0 : null;
    }
}
