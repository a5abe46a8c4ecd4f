namespace Tarnvik.Board;

/// <summary>Finds the paths along which pieces fall on a board.</summary>
public static class FallStreamFinder
{
    /// <summary>Returns each path as a list of cells, beginning with the lowest one. Paths that join share the cells below.</summary>
    public static List<List<Square>> FindFallStreams(Square[] cells)
    {
        var streams = new List<List<Square>>();
        var cellsInStreams = new HashSet<Square>();
        foreach (var cell in cells)
        {
            if (cell.isEnterPoint) streams.Add(TraceFallStream(cell, cells.Length));
        }
        foreach (var stream in streams) cellsInStreams.UnionWith(stream);

        // Cells that no new piece can reach get paths of their own.
        var cellsWithFeeder = cells.Where(cell => !cellsInStreams.Contains(cell)).Select(static cell => cell.nextSquare).ToHashSet();
        foreach (var cell in cells)
        {
            if (cellsInStreams.Contains(cell) || cellsWithFeeder.Contains(cell)) continue;
            var stream = TraceFallStream(cell, cells.Length);
            streams.Add(stream);
            cellsInStreams.UnionWith(stream);
        }
        foreach (var cell in cells)
        {
            if (!cellsInStreams.Contains(cell)) streams.Add([cell]);
        }
        // The longest path comes last, because the caller assigns each cell to the last path that contains it.
        return [.. streams.OrderBy(static stream => stream.Count)];
    }

    private static List<Square> TraceFallStream(Square start, int maxLength)
    {
        var stream = new List<Square>();
        for (var cell = start; stream.Count < maxLength; cell = cell.nextSquare)
        {
            stream.Add(cell);
            if (cell.IsNone() || cell.nextSquare == null || cell.nextSquare.IsNone()) break;
        }
        stream.Reverse();
        return stream;
    }

    /// <summary>Groups cells for the animation that shows where pieces fall. The pieces of a group move together.</summary>
    public static void GroupCellsByFallDirection(Square[] cells, int minGroupSize)
    {
        // The first round groups cells side by side. For cells whose group is too small, the second round includes all neighbours.
        foreach (var onlySideBySide in (bool[])[true, false])
        {
            var groups = new List<List<Square>>();
            foreach (var cell in cells)
            {
                if (!cell.IsNone() && (onlySideBySide || cell.squaresGroup.Count < minGroupSize)) AddCellToGroup(cell, groups, null, onlySideBySide);
            }
            foreach (var group in groups)
            {
                if (onlySideBySide && group.Count < minGroupSize) continue;
                foreach (var cell in group) cell.squaresGroup = group;
            }
        }
    }

    private static void AddCellToGroup(Square cell, List<List<Square>> groups, List<Square>? group, bool onlySideBySide)
    {
        var similarNeighbours = cell.GetAllNeghborsCross().FindAll(other => !other.IsNone() && other.direction == cell.direction
            && (!onlySideBySide || (cell.direction.Y != 0 ? other.row == cell.row : other.col == cell.col)));
        if (group == null)
        {
            if (similarNeighbours is [.., var last]) group = groups.Find(cells => cells.Contains(last));
            if (group == null) groups.Add(group = []);
        }
        if (!group.Contains(cell)) group.Add(cell);
        foreach (var other in similarNeighbours)
        {
            if (!group.Contains(other)) AddCellToGroup(other, groups, group, onlySideBySide: true);
        }
    }
}
