using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Rows, columns and surroundings on the current board, as special pieces use them.</summary>
public sealed partial class LevelManager
{
    public Square? GetSquare(int col, int row, bool safe = false) => field?.GetSquare(col, row, safe);

    /// <summary>The row's cells from the left, without holes.</summary>
    public List<Square> GetRowSquare(int row) => Line(new GridPos(0, row), new GridPos(1, 0));

    /// <summary>The column's cells from the top, without holes.</summary>
    public List<Square> GetColumnSquare(int col) => Line(new GridPos(col, 0), new GridPos(0, 1));

    /// <summary>The row's pieces from this cell outwards, first to the right, then to the left: its own comes twice.</summary>
    public List<Item> GetRow(Square square) =>
        Pieces([.. Line(square.Place, new GridPos(1, 0)), .. Line(square.Place, new GridPos(-1, 0))]);

    /// <summary>The column's pieces from this cell outwards, first down, then up: its own comes twice.</summary>
    public List<Item> GetColumn(Square square) =>
        Pieces([.. Line(square.Place, new GridPos(0, 1)), .. Line(square.Place, new GridPos(0, -1))]);

    /// <summary>The column's pieces from the top.</summary>
    public List<Item> GetColumn(int col)
    {
        var cells = new List<Square>();
        for (var row = 0; GetSquare(col, row) is { } cell; row++) cells.Add(cell);
        return Pieces(cells);
    }

    /// <summary>Three by three cells, row by row. At the rim the nearest cells stand in for those that are missing.</summary>
    public List<Square> GetSquaresAroundSquare(Square square)
    {
        var cells = new List<Square>(9);
        for (var row = square.row - 1; row <= square.row + 1; row++)
        {
            for (var col = square.col - 1; col <= square.col + 1; col++)
            {
                if (GetSquare(col, row, safe: true) is { } cell) cells.Add(cell);
            }
        }
        return cells;
    }

    public List<Item> GetItemsAround8(Square square) => Pieces(GetSquaresAroundSquare(square));

    /// <summary>The same with the cell's own piece once more at the end.</summary>
    public List<Item> GetItemsAround9(Square square)
    {
        var pieces = GetItemsAround8(square);
        if (square.Item is { } own) pieces.Add(own);
        return pieces;
    }

    private List<Square> Line(GridPos from, GridPos step)
    {
        var cells = new List<Square>();
        for (var place = from; GetSquare(place.X, place.Y) is { } cell; place += step)
        {
            if (cell.type == SquareTypes.UndestrBlock && AdditionalSettings.StripedStopByUndestroyable) break;
            if (!cell.IsNone()) cells.Add(cell);
        }
        return cells;
    }

    private static List<Item> Pieces(List<Square> cells)
    {
        var pieces = new List<Item>(cells.Count);
        foreach (var cell in cells)
        {
            if (cell.Item is { } piece) pieces.Add(piece);
        }
        return pieces;
    }
}
