using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Predicts which swaps would create a special piece.</summary>
public static class BonusItemPrediction
{
    /// <summary>
    /// Finds a swap that would create a special piece of the given type, and returns the pieces of the match. The list is empty if there is no such swap.
    /// Each piece is swapped with its right neighbour if <paramref name="right"/> is true, otherwise with the piece below.
    /// </summary>
    public static List<Item> PridictCombines(FieldBoard field, bool right, ItemsTypes itemType)
    {
        var grid = CombineManager.ReadPieceColors(field);
        GridPos step = right ? (1, 0) : (0, 1);
        foreach (var square in field.squaresArray)
        {
            GridPos from = (square.col, square.row), to = from + step;
            if (grid[from] == PieceColorGrid.NoColor || grid[to] == PieceColorGrid.NoColor) continue;
            if (grid.FindMatchesAfterSwap(from, to, itemType).Find(static match => match.EarnedSpecialType != ItemsTypes.NONE) is not { } match) continue;
            return GetPiecesBeforeSwap(match, field, from, to);
        }
        return [];
    }

    public static bool IsItemPredicted(ItemsTypes itemType) =>
        LevelManager.THIS.field is { } field && PridictCombines(field, right: true, itemType).Count > 0;

    /// <summary>
    /// Returns the pieces that would form a match after a swap. The swap hasn't been made yet, so a piece that it would move is still in its old cell.
    /// </summary>
    public static List<Item> GetPiecesBeforeSwap(FoundMatch match, FieldBoard field, GridPos from, GridPos to) =>
        [.. match.Cells.Select(cell => GetCellBeforeSwap(cell, from, to)).Select(cell => field.GetSquare(cell.X, cell.Y)!.Item!)];

    /// <summary>
    /// Returns the cell in which a piece is now, if a swap of <paramref name="a"/> and <paramref name="b"/> would move it into <paramref name="cell"/>. Other
    /// cells are returned unchanged.
    /// </summary>
    private static GridPos GetCellBeforeSwap(GridPos cell, GridPos a, GridPos b) => cell == a ? b : cell == b ? a : cell;
}
