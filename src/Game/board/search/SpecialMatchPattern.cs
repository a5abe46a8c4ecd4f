using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>An arrangement of equal pieces that earns a special one. Lower priorities are tried first.</summary>
public sealed class SpecialMatchPattern
{
    private readonly GridPos[][] rotatedPatterns;

    /// <param name="earnedSpecialType">What the shape earns.</param>
    /// <param name="priority">Its place in the order in which shapes are tried.</param>
    /// <param name="rows">The shape as a picture, "X" for a piece.</param>
    public SpecialMatchPattern(ItemsTypes earnedSpecialType, int priority, params string[] rows)
    {
        EarnedSpecialType = earnedSpecialType;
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
        rotatedPatterns = earnedSpecialType == ItemsTypes.VERTICAL_STRIPED ? [ToOffsetsFromFirstCell(cells)] : [.. CreateRotatedPatterns(cells)];
    }

    public ItemsTypes EarnedSpecialType { get; }
    public int Priority { get; }

    /// <summary>Looks for cells of the group that form this shape.</summary>
    /// <param name="group">Cells of one colour.</param>
    /// <param name="patternCells">Gets the shape's.</param>
    public bool TryFindIn(HashSet<GridPos> group, List<GridPos> patternCells)
    {
        foreach (var pattern in rotatedPatterns)
        {
            if (pattern.Length > group.Count) return false;
            foreach (var corner in group)
            {
                if (!DoesPatternFitAt(pattern, corner, group)) continue;
                foreach (var offset in pattern) patternCells.Add(corner + offset);
                return true;
            }
        }
        return false;
    }

    private static bool DoesPatternFitAt(GridPos[] pattern, GridPos corner, HashSet<GridPos> group)
    {
        foreach (var offset in pattern)
        {
            if (!group.Contains(corner + offset)) return false;
        }
        return true;
    }

    private static IEnumerable<GridPos[]> CreateRotatedPatterns(List<GridPos> cells)
    {
        var createdPatterns = new HashSet<string>();
        for (var quarterTurns = 0; quarterTurns < 4; quarterTurns++)
        {
            var pattern = ToOffsetsFromFirstCell(cells);
            if (createdPatterns.Add(string.Join(' ', pattern))) yield return pattern;
            cells = cells.ConvertAll(static cell => new GridPos(-cell.Y, cell.X));
        }
    }

    /// <summary>The cells in reading order, seen from the first of them.</summary>
    private static GridPos[] ToOffsetsFromFirstCell(List<GridPos> cells)
    {
        var ordered = cells.OrderBy(static cell => cell.Y).ThenBy(static cell => cell.X).ToArray();
        return Array.ConvertAll(ordered, cell => new GridPos(cell.X - ordered[0].X, cell.Y - ordered[0].Y));
    }
}
