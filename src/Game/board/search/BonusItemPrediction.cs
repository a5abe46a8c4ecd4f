using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Tells ahead which swap makes a special piece.</summary>
public static class BonusItemPrediction
{
    /// <summary>The pieces of the first group of that kind which a swap with the right (else the lower) neighbour would make.</summary>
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

    /// <summary>The pieces of a group as they lie now, before the swap that would make it.</summary>
    public static List<Item> GetPiecesBeforeSwap(FoundMatch match, FieldBoard field, GridPos from, GridPos to) =>
        [.. match.Cells.Select(cell => GetCellBeforeSwap(cell, from, to)).Select(cell => field.GetSquare(cell.X, cell.Y)!.Item!)];

    /// <summary>Where the piece lies now that a swap would bring to this cell.</summary>
    private static GridPos GetCellBeforeSwap(GridPos cell, GridPos a, GridPos b) => cell == a ? b : cell == b ? a : cell;
}
