namespace Tarnvik.Pieces;

/// <summary>Groups the cells of a board by how pieces fall through them, for the idle preview of the fall.</summary>
public static class DirectionCloudEffect
{
    /// <param name="cells">The board's cells, row by row.</param>
    /// <param name="enterPoints">Smaller groups than this are not streams of their own.</param>
    public static void SetGroupSquares(IReadOnlyList<Square?> cells, int enterPoints)
    {
        // First by rows (or columns, where pieces fall sideways) ...
        var groups = new List<List<Square>>();
        foreach (var cell in cells)
        {
            if (cell != null) Gather(cell, groups, null, alongRow: true);
        }
        foreach (var group in groups)
        {
            if (group.Count < enterPoints) continue;
            foreach (var cell in group) cell.squaresGroup = group;
        }

        // ... then what is left over joins its neighbours on either axis.
        groups = [];
        foreach (var cell in cells)
        {
            if (cell != null && cell.squaresGroup.Count < enterPoints) Gather(cell, groups, null, alongRow: false);
        }
        foreach (var group in groups)
        {
            foreach (var cell in group) cell.squaresGroup = group;
        }
    }

    private static void Gather(Square cell, List<List<Square>> groups, List<Square>? group, bool alongRow)
    {
        var candidates = cell.GetAllNeghborsCross().Where(other => Follows(cell, other, alongRow)).ToList();
        if (group == null && candidates.Count > 0) group = groups.Find(one => one.Contains(candidates[^1]));
        if (group == null) groups.Add(group = []);
        if (!group.Contains(cell)) group.Add(cell);
        foreach (var other in candidates)
        {
            if (!group.Contains(other)) Gather(other, groups, group, alongRow: true);
        }
    }

    private static bool Follows(Square cell, Square other, bool alongRow)
    {
        if (Vector2.DistanceSquared(cell.direction, other.direction) >= 1e-10f) return false;
        if (!alongRow) return true;
        return cell.direction.Y != 0 ? other.row == cell.row : other.col == cell.col;
    }
}
