using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Finds rows, columns and surrounding cells on the current board. Special pieces use these methods to find what they hit.</summary>
public static class BoardCellQueries
{
    public static Square? GetSquare(this LevelManager manager, int col, int row, bool safe = false) => manager.field?.GetSquare(col, row, safe);

    /// <summary>
    /// Returns the cells of a row from left to right, except holes. If <see cref="AdditionalSettings.StripedStopByUndestroyable"/> is set, stops at the first
    /// indestructible block.
    /// </summary>
    public static List<Square> GetRowSquare(this LevelManager manager, int row) => manager.GetSquaresInLine(new GridPos(0, row), new GridPos(1, 0));

    /// <summary>
    /// Returns the cells of a column from top to bottom, except holes. If <see cref="AdditionalSettings.StripedStopByUndestroyable"/> is set, stops at the
    /// first indestructible block.
    /// </summary>
    public static List<Square> GetColumnSquare(this LevelManager manager, int col) => manager.GetSquaresInLine(new GridPos(col, 0), new GridPos(0, 1));

    /// <summary>
    /// Returns the pieces of a row, first from this cell to the right, then from this cell to the left. The cell's own piece appears twice. If
    /// <see cref="AdditionalSettings.StripedStopByUndestroyable"/> is set, stops at indestructible blocks.
    /// </summary>
    public static List<Item> GetRow(this LevelManager manager, Square square) =>
        GetPiecesIn([.. manager.GetSquaresInLine(square.GridPosition, new GridPos(1, 0)),
            .. manager.GetSquaresInLine(square.GridPosition, new GridPos(-1, 0))]);

    /// <summary>
    /// Returns the pieces of a column, first from this cell downwards, then from this cell upwards. The cell's own piece appears twice. If
    /// <see cref="AdditionalSettings.StripedStopByUndestroyable"/> is set, stops at indestructible blocks.
    /// </summary>
    public static List<Item> GetColumn(this LevelManager manager, Square square) =>
        GetPiecesIn([.. manager.GetSquaresInLine(square.GridPosition, new GridPos(0, 1)),
            .. manager.GetSquaresInLine(square.GridPosition, new GridPos(0, -1))]);

    /// <summary>Returns all pieces of a column from top to bottom, including those below indestructible blocks.</summary>
    public static List<Item> GetColumn(this LevelManager manager, int col)
    {
        var cells = new List<Square>();
        for (var row = 0; manager.GetSquare(col, row) is { } cell; row++) cells.Add(cell);
        return GetPiecesIn(cells);
    }

    /// <summary>Returns the 3 × 3 cells around a cell, row by row. At the edge of the board, the nearest cells are repeated.</summary>
    public static List<Square> GetSquaresAroundSquare(this LevelManager manager, Square square)
    {
        var cells = new List<Square>(9);
        for (var row = square.row - 1; row <= square.row + 1; row++)
        {
            for (var col = square.col - 1; col <= square.col + 1; col++)
            {
                if (manager.GetSquare(col, row, safe: true) is { } cell) cells.Add(cell);
            }
        }
        return cells;
    }

    public static List<Item> GetItemsAround8(this LevelManager manager, Square square) => GetPiecesIn(manager.GetSquaresAroundSquare(square));

    /// <summary>
    /// Returns the pieces in the 3 × 3 cells around a cell. The middle piece appears twice, because <see cref="GetItemsAround8"/> already includes it.
    /// </summary>
    public static List<Item> GetItemsAround9(this LevelManager manager, Square square)
    {
        var pieces = manager.GetItemsAround8(square);
        if (square.Item is { } ownPiece) pieces.Add(ownPiece);
        return pieces;
    }

    private static List<Square> GetSquaresInLine(this LevelManager manager, GridPos from, GridPos step)
    {
        var cells = new List<Square>();
        for (var gridPosition = from; manager.GetSquare(gridPosition.X, gridPosition.Y) is { } cell; gridPosition += step)
        {
            if (cell.type == SquareTypes.UndestrBlock && manager.AdditionalSettings.StripedStopByUndestroyable) break;
            if (!cell.IsNone()) cells.Add(cell);
        }
        return cells;
    }

    private static List<Item> GetPiecesIn(List<Square> cells)
    {
        var pieces = new List<Item>(cells.Count);
        foreach (var cell in cells)
        {
            if (cell.Item is { } piece) pieces.Add(piece);
        }
        return pieces;
    }
}
