using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A pattern of pieces with the same colour, such as five in a line. A match with this pattern creates a special piece.</summary>
public sealed class SpecialMatchPattern
{
    private readonly GridPos[][] rotatedPatterns;

    /// <param name="earnedSpecialType">The type of special piece that the pattern creates.</param>
    /// <param name="priority">Patterns are tried in ascending order of this number.</param>
    /// <param name="rows">The rows of the pattern as text. "X" stands for a piece.</param>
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
        // Don't rotate a vertical line: a horizontal one creates another type of special piece.
        rotatedPatterns = earnedSpecialType == ItemsTypes.VERTICAL_STRIPED ? [ToOffsetsFromFirstCell(cells)] : [.. CreateRotatedPatterns(cells)];
    }

    public ItemsTypes EarnedSpecialType { get; }
    public int Priority { get; }

    /// <param name="group">Cells whose pieces have the same colour.</param>
    /// <param name="patternCells">If the pattern is found, its cells are added to this list.</param>
    public bool TryFindIn(HashSet<GridPos> group, List<GridPos> patternCells)
    {
        foreach (var pattern in rotatedPatterns)
        {
            if (pattern.Length > group.Count) return false;
            foreach (var firstCell in group)
            {
                if (!DoesPatternFitAt(pattern, firstCell, group)) continue;
                foreach (var offset in pattern) patternCells.Add(firstCell + offset);
                return true;
            }
        }
        return false;
    }

    private static bool DoesPatternFitAt(GridPos[] pattern, GridPos firstCell, HashSet<GridPos> group)
    {
        foreach (var offset in pattern)
        {
            if (!group.Contains(firstCell + offset)) return false;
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

    private static GridPos[] ToOffsetsFromFirstCell(List<GridPos> cells)
    {
        var ordered = cells.OrderBy(static cell => cell.Y).ThenBy(static cell => cell.X).ToArray();
        return Array.ConvertAll(ordered, cell => new GridPos(cell.X - ordered[0].X, cell.Y - ordered[0].Y));
    }
}
