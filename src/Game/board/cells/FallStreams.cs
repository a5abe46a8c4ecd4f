namespace Tarnvik.Board;

/// <summary>The ways in which pieces fall over a board.</summary>
public static class FallStreams
{
    /// <summary>
    /// One list for each enter point, the lowest cell first; cells that no enter point feeds form streams of their own.
    /// Where two streams meet, the cells below belong to the longer one.
    /// </summary>
    public static List<List<Square>> FindStreams(Square[] cells)
    {
        var streams = new List<List<Square>>();
        var reached = new HashSet<Square>();
        foreach (var cell in cells)
        {
            if (cell.isEnterPoint) streams.Add(TraceStream(cell, cells.Length));
        }
        foreach (var stream in streams) reached.UnionWith(stream);

        var fed = cells.Where(cell => !reached.Contains(cell)).Select(static cell => cell.nextSquare).ToHashSet();
        foreach (var cell in cells)
        {
            if (reached.Contains(cell) || fed.Contains(cell)) continue;
            var stream = TraceStream(cell, cells.Length);
            streams.Add(stream);
            reached.UnionWith(stream);
        }
        foreach (var cell in cells)
        {
            if (!reached.Contains(cell)) streams.Add([cell]);
        }
        return [.. streams.OrderBy(static stream => stream.Count)];
    }

    private static List<Square> TraceStream(Square start, int most)
    {
        var stream = new List<Square>();
        for (var cell = start; stream.Count < most; cell = cell.nextSquare)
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
    public static void GroupByDirection(Square[] cells, int enterPoints)
    {
        foreach (var alongLine in (bool[])[true, false])
        {
            var groups = new List<List<Square>>();
            foreach (var cell in cells)
            {
                if (!cell.IsNone() && (alongLine || cell.squaresGroup.Count < enterPoints)) AddToGroup(cell, groups, null, alongLine);
            }
            foreach (var group in groups)
            {
                if (alongLine && group.Count < enterPoints) continue;
                foreach (var cell in group) cell.squaresGroup = group;
            }
        }
    }

    private static void AddToGroup(Square cell, List<List<Square>> groups, List<Square>? group, bool alongLine)
    {
        var alike = cell.GetAllNeghborsCross().FindAll(other => !other.IsNone() && other.direction == cell.direction
            && (!alongLine || (cell.direction.Y != 0 ? other.row == cell.row : other.col == cell.col)));
        if (group == null)
        {
            if (alike is [.., var last]) group = groups.Find(one => one.Contains(last));
            if (group == null) groups.Add(group = []);
        }
        if (!group.Contains(cell)) group.Add(cell);
        foreach (var other in alike)
        {
            if (!group.Contains(other)) AddToGroup(other, groups, group, alongLine: true);
        }
    }
}
