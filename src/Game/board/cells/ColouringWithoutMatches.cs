namespace Tarnvik.Board;

/// <summary>Calculates piece colours for a board without any match: no line of three and no square of four.</summary>
public static class ColouringWithoutMatches
{
    /// <summary>
    /// Returns a cell where the pieces of a full board always match, or null if matches can be avoided. With two or more colours, they can always be avoided.
    /// </summary>
    public static GridPos? FindUnavoidableMatch(FieldData board, int colorCount)
    {
        if (colorCount > 1) return null;
        foreach (var cellData in board.levelSquares)
        {
            var gridPosition = cellData.position;
            var formsLine = (CanHoldPieceAt(1, 0) && CanHoldPieceAt(2, 0)) || (CanHoldPieceAt(0, 1) && CanHoldPieceAt(0, 2));
            var formsSquare = CanHoldPieceAt(1, 0) && CanHoldPieceAt(0, 1) && CanHoldPieceAt(1, 1);
            if (CanHoldPieceAt(0, 0) && (formsLine || formsSquare)) return gridPosition;
            bool CanHoldPieceAt(int right, int down) => board.Contains(gridPosition + (right, down)) && CanHoldPiece(board[gridPosition + (right, down)]);
        }
        return null;
    }

    private static bool CanHoldPiece(SquareBlocks cellData) =>
        cellData.Exists && cellData.blocks.TrueForAll(static layer => CellLayerTemplates.GetTemplates(layer.squareType, 0) is not [{ CanPiecesEnter: false }]);

    /// <summary>Gives new colours to all pieces that can match, so that the board has no match.</summary>
    public static void RecolourPieces(FieldBoard board, int colorCount)
    {
        var (cols, rows) = (board.fieldData.maxCols, board.fieldData.maxRows);
        var colorsByCell = Generate(cols, rows, Math.Max(colorCount, 2), World.Current.GameplayRandom);
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is { Combinable: true } piece) piece.color = colorsByCell[cell.row * cols + cell.col];
        }
    }

    public static int[] Generate(int cols, int rows, int colorCount, RandomStream random)
    {
        var colorsByCell = new int[cols * rows];
        var allowedColors = new List<int>(colorCount);
        for (var i = 0; i < colorsByCell.Length; i++)
        {
            var (row, col) = Math.DivRem(i, cols);
            allowedColors.Clear();
            for (var color = 0; color < colorCount; color++)
            {
                if (!WouldMatch(colorsByCell, cols, col, row, color)) allowedColors.Add(color);
            }
            // With few colours, the random choice can reach a cell where every colour would match. Diagonal stripes of colours never match, so use them
            // instead.
            if (allowedColors.Count == 0) return [.. Enumerable.Range(0, colorsByCell.Length).Select(at => (at % cols + at / cols) % colorCount)];
            colorsByCell[i] = random.PickItem(allowedColors);
        }
        return colorsByCell;
    }

    private static bool WouldMatch(int[] colorsByCell, int cols, int col, int row, int color)
    {
        bool HasSameColor(int left, int up) => col >= left && row >= up && colorsByCell[(row - up) * cols + col - left] == color;
        return (HasSameColor(1, 0) && HasSameColor(2, 0)) || (HasSameColor(0, 1) && HasSameColor(0, 2))
            || (HasSameColor(1, 0) && HasSameColor(0, 1) && HasSameColor(1, 1));
    }
}
