using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Predicts which swaps would create a special piece.</summary>
public static class BonusItemPrediction
{
    /// <summary>Looks for a swap that would create the given type of special piece. Returns the pieces that this swap would match, or an empty list.</summary>
    /// <param name="right">If true, tries to swap each piece with its right neighbour, otherwise with the piece below.</param>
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

    /// <summary>Returns the pieces that a swap would match. The swap hasn't happened yet, so the pieces are still in their old cells.</summary>
    public static List<Item> GetPiecesBeforeSwap(FoundMatch match, FieldBoard field, GridPos from, GridPos to) =>
        [.. match.Cells.Select(cell => GetCellBeforeSwap(cell, from, to)).Select(cell => field.GetSquare(cell.X, cell.Y)!.Item!)];

    private static GridPos GetCellBeforeSwap(GridPos cell, GridPos a, GridPos b) => cell == a ? b : cell == b ? a : cell;
}
