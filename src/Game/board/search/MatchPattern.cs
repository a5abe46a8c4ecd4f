using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>An arrangement of equal pieces that earns a special one. Lower priorities are tried first.</summary>
public sealed class MatchPattern
{
    private readonly GridPos[][] rotations;

    /// <param name="kind">What the shape earns.</param>
    /// <param name="priority">Its place in the order in which shapes are tried.</param>
    /// <param name="rows">The shape as a picture, "X" for a piece.</param>
    public MatchPattern(ItemsTypes kind, int priority, params string[] rows)
    {
        SpecialType = kind;
        Priority = priority;
        var cells = new List<GridPos>();
        for (var y = 0; y < rows.Length; y++)
        {
            for (var x = 0; x < rows[y].Length; x++)
            {
                if (rows[y][x] == 'X') cells.Add((x, y));
            }
        }
        // An upright stripe is earned by an upright line only; every other shape counts lying on any side.
        rotations = kind == ItemsTypes.VERTICAL_STRIPED ? [RelativeToFirstCell(cells)] : [.. CreateRotations(cells)];
    }

    public ItemsTypes SpecialType { get; }
    public int Priority { get; }

    /// <summary>Looks for cells of the group that form this shape.</summary>
    /// <param name="group">Cells of one colour.</param>
    /// <param name="cells">Gets the shape's.</param>
    public bool FindIn(HashSet<GridPos> group, List<GridPos> cells)
    {
        foreach (var shape in rotations)
        {
            if (shape.Length > group.Count) return false;
            foreach (var corner in group)
            {
                if (!FitsAt(shape, corner, group)) continue;
                foreach (var offset in shape) cells.Add(corner + offset);
                return true;
            }
        }
        return false;
    }

    private static bool FitsAt(GridPos[] shape, GridPos corner, HashSet<GridPos> group)
    {
        foreach (var offset in shape)
        {
            if (!group.Contains(corner + offset)) return false;
        }
        return true;
    }

    private static IEnumerable<GridPos[]> CreateRotations(List<GridPos> cells)
    {
        var seen = new HashSet<string>();
        for (var turn = 0; turn < 4; turn++)
        {
            var shape = RelativeToFirstCell(cells);
            if (seen.Add(string.Join(' ', shape))) yield return shape;
            cells = cells.ConvertAll(static cell => new GridPos(-cell.Y, cell.X));
        }
    }

    /// <summary>The cells in reading order, seen from the first of them.</summary>
    private static GridPos[] RelativeToFirstCell(List<GridPos> cells)
    {
        var ordered = cells.OrderBy(static cell => cell.Y).ThenBy(static cell => cell.X).ToArray();
        return Array.ConvertAll(ordered, cell => new GridPos(cell.X - ordered[0].X, cell.Y - ordered[0].Y));
    }
}
