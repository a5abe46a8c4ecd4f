namespace Tarnvik.Board;

/// <summary>Colourings of a board that hold no match: no line of three and no square of four.</summary>
public static class MatchFreeColours
{
    /// <summary>The cell whose match no colouring can avoid; null on every board that has one.</summary>
    public static GridPos? FindUnavoidableMatch(FieldData board, int colors)
    {
        if (colors > 1) return null;
        foreach (var record in board.levelSquares)
        {
            var place = record.position;
            var line = (Holds(1, 0) && Holds(2, 0)) || (Holds(0, 1) && Holds(0, 2));
            var square = Holds(1, 0) && Holds(0, 1) && Holds(1, 1);
            if (Holds(0, 0) && (line || square)) return place;
            bool Holds(int right, int down) => board.Contains(place + (right, down)) && CanHoldPiece(board[place + (right, down)]);
        }
        return null;
    }

    private static bool CanHoldPiece(SquareBlocks record) =>
        record.Exists && record.blocks.TrueForAll(static layer => LayerTemplates.GetLayers(layer.squareType, 0) is not [{ CanMoveIn: false }]);

    /// <summary>Lays the colours of the plain pieces out anew.</summary>
    public static void Recolour(FieldBoard board, int colors)
    {
        var (cols, rows) = (board.fieldData.maxCols, board.fieldData.maxRows);
        var plan = Generate(cols, rows, Math.Max(colors, 2), World.Current.GameRandom);
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is { Combinable: true } piece) piece.color = plan[cell.row * cols + cell.col];
        }
    }

    public static int[] Generate(int cols, int rows, int colors, RandomStream random)
    {
        var plan = new int[cols * rows];
        var free = new List<int>(colors);
        for (var i = 0; i < plan.Length; i++)
        {
            var (row, col) = Math.DivRem(i, cols);
            free.Clear();
            for (var color = 0; color < colors; color++)
            {
                if (!WouldMatch(plan, cols, col, row, color)) free.Add(color);
            }
            // With few colours chance can run into a corner. Diagonals never do.
            if (free.Count == 0) return [.. Enumerable.Range(0, plan.Length).Select(at => (at % cols + at / cols) % colors)];
            plan[i] = random.Pick(free);
        }
        return plan;
    }

    private static bool WouldMatch(int[] plan, int cols, int col, int row, int color)
    {
        bool Is(int left, int up) => col >= left && row >= up && plan[(row - up) * cols + col - left] == color;
        return (Is(1, 0) && Is(2, 0)) || (Is(0, 1) && Is(0, 2)) || (Is(1, 0) && Is(0, 1) && Is(1, 1));
    }
}
