namespace Tarnvik.Board;

public static class FallPathFinder
{
    /// <summary>
    /// Returns the paths on which pieces fall, each as a list of cells from the end of the path to its start. If two paths join, both lists contain the cells
    /// after the junction.
    /// </summary>
    public static List<List<Square>> FindFallPaths(Square[] cells)
    {
        var paths = new List<List<Square>>();
        var cellsInPaths = new HashSet<Square>();
        foreach (var cell in cells)
        {
            if (cell.isEnterPoint) paths.Add(TraceFallPath(cell, cells.Length));
        }
        foreach (var path in paths) cellsInPaths.UnionWith(path);

        // Cells that aren't on any of these paths, such as cells below a hole, get paths of their own.
        var cellsWithFeeder = cells.Where(cell => !cellsInPaths.Contains(cell)).Select(static cell => cell.nextSquare).ToHashSet();
        foreach (var cell in cells)
        {
            if (cellsInPaths.Contains(cell) || cellsWithFeeder.Contains(cell)) continue;
            var path = TraceFallPath(cell, cells.Length);
            paths.Add(path);
            cellsInPaths.UnionWith(path);
        }
        foreach (var cell in cells)
        {
            if (!cellsInPaths.Contains(cell)) paths.Add([cell]);
        }
        // The longest path comes last, because the caller assigns each cell to the last path that contains it.
        return [.. paths.OrderBy(static path => path.Count)];
    }

    private static List<Square> TraceFallPath(Square start, int maxLength)
    {
        var path = new List<Square>();
        for (var cell = start; path.Count < maxLength; cell = cell.nextSquare)
        {
            path.Add(cell);
            if (cell.IsNone() || cell.nextSquare == null || cell.nextSquare.IsNone()) break;
        }
        path.Reverse();
        return path;
    }

    /// <summary>
    /// Puts neighbouring cells whose pieces fall in the same direction into groups. <see cref="FallDirectionHints"/> animates the pieces of a group together.
    /// </summary>
    public static void GroupCellsByFallDirection(Square[] cells, int minGroupSize)
    {
        // The first pass groups cells in the same row, or in the same column if pieces fall sideways. If a group is too small, the second pass groups its cells
        // with neighbours in any direction.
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
