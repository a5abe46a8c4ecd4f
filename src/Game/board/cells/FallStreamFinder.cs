namespace Tarnvik.Board;

/// <summary>The ways in which pieces fall over a board.</summary>
public static class FallStreamFinder
{
    /// <summary>
    /// One list for each enter point, the lowest cell first; cells that no enter point feeds form streams of their own.
    /// Where two streams meet, the cells below belong to the longer one.
    /// </summary>
    public static List<List<Square>> FindFallStreams(Square[] cells)
    {
        var streams = new List<List<Square>>();
        var cellsInStreams = new HashSet<Square>();
        foreach (var cell in cells)
        {
            if (cell.isEnterPoint) streams.Add(TraceFallStream(cell, cells.Length));
        }
        foreach (var stream in streams) cellsInStreams.UnionWith(stream);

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

    /// <summary>
    /// Groups the cells that show together which way pieces fall: those in line along their direction, and what is left
    /// over together with its neighbours.
    /// </summary>
    public static void GroupCellsByFallDirection(Square[] cells, int minGroupSize)
    {
        foreach (var alongLine in (bool[])[true, false])
        {
            var groups = new List<List<Square>>();
            foreach (var cell in cells)
            {
                if (!cell.IsNone() && (alongLine || cell.squaresGroup.Count < minGroupSize)) AddCellToGroup(cell, groups, null, alongLine);
            }
            foreach (var group in groups)
            {
                if (alongLine && group.Count < minGroupSize) continue;
                foreach (var cell in group) cell.squaresGroup = group;
            }
        }
    }

    private static void AddCellToGroup(Square cell, List<List<Square>> groups, List<Square>? group, bool alongLine)
    {
        var similarNeighbours = cell.GetAllNeghborsCross().FindAll(other => !other.IsNone() && other.direction == cell.direction
            && (!alongLine || (cell.direction.Y != 0 ? other.row == cell.row : other.col == cell.col)));
        if (group == null)
        {
            if (similarNeighbours is [.., var last]) group = groups.Find(cells => cells.Contains(last));
            if (group == null) groups.Add(group = []);
        }
        if (!group.Contains(cell)) group.Add(cell);
        foreach (var other in similarNeighbours)
        {
            if (!group.Contains(other)) AddCellToGroup(other, groups, group, alongLine: true);
        }
    }
}
