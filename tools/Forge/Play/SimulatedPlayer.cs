/*
 * Picks one swap by scoring each possible swap on the current board. ChooseMove first fills
 * cellValues with what a hit on each cell is worth, then GetMoveValue tries a swap on the board
 * itself, adds up what it would hit and swaps back. Hits spread by recursion: GetHitValue sets off
 * special pieces, whose reach leads back to GetHitValue, and the two counted sets keep a hit from
 * scoring twice and end the recursion. These fields are overwritten during a call, so an instance
 * can work on only one board at a time.
 */
namespace Tarnvik.Forge;

/// <summary>Plays like an average person, who thinks one move ahead and sometimes misses the best move.</summary>
/// <param name="mistakeRate">The share of moves that are chosen at random.</param>
internal sealed class SimulatedPlayer(RandomStream random, float mistakeRate = SimulatedPlayer.TypicalMistakeRate)
{
    public const float TypicalMistakeRate = 0.08f, BeginnerMistakeRate = 0.5f;

    /// <summary>How far the player's estimate of a move's value can be wrong, as a fraction of that value.</summary>
    private const float MoveValueEstimateError = 0.3f;

    // How much the simulated player values each result of a move. FreedFruitWeight is for a fruit that was stuck above an iron block and can fall again.
    private const float GoalProgressWeight = 1.5f, ObstacleHitWeight = 0.45f, PlainPieceHitWeight = 0.05f, FreedFruitWeight = 4;

    /// <summary>
    /// Indexed by cell number. Filled once per ChooseMove, before the trial swaps, so it describes
    /// the pieces as they lie before a move.
    /// </summary>
    private float[] cellValues = [];
    /// <summary>
    /// Holds two kinds of keys: a cell number for a hit on the cell, and the cell number plus
    /// CellArraySize for a hit on an object there. With size 110, cell 25 uses 25 and 135.
    /// </summary>
    private readonly HashSet<int> countedHitCells = [];
    private readonly HashSet<SimulatedBoardObject> countedHitObjects = [];

    /// <summary>Returns the two cells whose pieces should be swapped. Null if no move is possible.</summary>
    public (int From, int To)? ChooseMove(SimulatedBoard board)
    {
        UpdateCellValues(board);
        var (best, bestValue, consideredMoves) = (((int, int)?)null, float.NegativeInfinity, 0);
        // Drawn once for the whole turn, so a mistake gives all candidates bare random values and
        // ignores the board.
        var isMistake = random.NextBool(mistakeRate);
        foreach (var cell in board.Layout.ExistingCellIndexes)
        {
            if (board.Pieces[cell] == PieceKind.None) continue;
            ConsiderMove(cell, 1);
            // Sides 1 and 3 are right and down, so each pair is tried once, from its left or upper
            // cell.
            ConsiderMove(cell, 3);
        }
        return best;

        void ConsiderMove(int from, int side)
        {
            var to = from + board.Layout.NeighbourIndexOffsets[side];
            if (!board.Layout.IsSideOpenByCell[from][side] || !board.CanSwap(from, to)) return;
            consideredMoves++;
            // With fractions from 0 to 1, the factor runs from 0.7 to 1.3 and is mostly near 1: a
            // value of 4 becomes 2.8 to 5.2. The last term separates moves of equal value, even
            // those worth 0.
            var value = isMistake
                ? random.NextFraction
                : GetMoveValue(board, from, to) * (1 + MoveValueEstimateError * (random.NextFraction + random.NextFraction - 1)) + 0.05f * random.NextFraction;
            if (value <= bestValue) return;
            (best, bestValue) = ((from, to), value);
        }
    }

    // ---- the value of each cell

    private void UpdateCellValues(SimulatedBoard board)
    {
        // Another board can have the same array size but other holes, so the array is cleared even
        // when it is reused.
        if (cellValues.Length != board.Layout.CellArraySize) cellValues = new float[board.Layout.CellArraySize];
        Array.Clear(cellValues);
        foreach (var cell in board.Layout.ExistingCellIndexes) cellValues[cell] = GetCellValue(board, cell);
        // Must follow the loop, which assigns values, while this adds to them.
        if (board.Goals.HasGoalThatNeedsExit) AddValueToCellsBelowFruit(board);
    }

    private static float GetCellValue(SimulatedBoard board, int cell)
    {
        // Hits on objects are valued in GetObjectHitValue instead.
        if (board.TopObjectByCell[cell] != null) return 0;
        var (piece, top, goals) = (board.Pieces[cell], board.GetTopLayer(cell), board.Goals);
        var value = piece == PieceKind.None ? 0 : PlainPieceHitWeight;
        // A plain piece that a goal needs is worth 0.05 + 1.05 = 1.1.
        if (piece != PieceKind.None && goals.HasUnmetGoal(piece, board.PieceColours[cell])) value += GoalProgressWeight * 0.7f;
        if (piece == PieceKind.TimeBomb) value += board.GetBombTurnsLeft(cell) <= 4 ? 8 : 1.5f;
        if (top != SquareTypes.EmptySquare)
        {
            // Only the top layer counts. The kinds excluded in the last branch are worth nothing
            // extra unless a goal makes them useful.
            if (goals.HasUnmetGoal(top)) value += GoalProgressWeight;
            else if (top is SquareTypes.SugarSquare && goals.HasMarshmallowGoal) value += GoalProgressWeight;
            else if (top is not (SquareTypes.JellyBlock or SquareTypes.SugarSquare or SquareTypes.Marshmallow or SquareTypes.UndestrBlock))
                value += ObstacleHitWeight;
        }
        return value;
    }

    /// <summary>Makes the cells below fruit, birds and freed animals more valuable, so that the simulated player clears the way to an exit.</summary>
    private void AddValueToCellsBelowFruit(SimulatedBoard board)
    {
        foreach (var cell in board.Layout.ExistingCellIndexes)
        {
            var isFallingObject = board.TopObjectByCell[cell] is { IsMovingDown: true };
            if (!isFallingObject && board.Pieces[cell] is not (PieceKind.Cherry or PieceKind.Pistachio or PieceKind.Bird)) continue;
            var value = isFallingObject ? 1.2f : 1.6f;
            // Fruit adds 1.6, 1.36, 1.16 and so on to at most 8 cells, a falling object to at most
            // 6. The lower limit also ends the walk if a path runs in a circle.
            for (var next = board.Layout.NextCellInFallPath[cell]; next >= 0 && value > 0.5f; next = board.Layout.NextCellInFallPath[next])
            {
                cellValues[next] += value;
                value *= 0.85f;
            }
        }
    }

    // ---- the value of a move

    private float GetMoveValue(SimulatedBoard board, int from, int to)
    {
        // Cleared per move, not per match, so a cell shared by two matches counts once.
        countedHitCells.Clear();
        countedHitObjects.Clear();
        var value = 0f;
        // This and the fruit count must be read before the pieces change places.
        var isSpecialPair = board.IsSpecialPair(from, to);
        var blockedFruitBefore = CountFruitOnIndestructibleBlock(board, from) + CountFruitOnIndestructibleBlock(board, to);
        // Changes the real board. No return may come before the second exchange, or later moves
        // would be judged on a wrong board.
        board.ExchangePieces(from, to);
        // After the exchange, the piece from the first cell lies in the second, so that one is
        // passed as the dragged cell.
        if (isSpecialPair) value = GetSpecialPairValue(board, to, from);
        else
        {
            foreach (var match in board.FindMatchesAt(from, to))
            {
                value += GetNewSpecialPieceValue(match.EarnedSpecialType);
                value += GetJellySpreadValue(board, match.Cells);
                foreach (var cell in match.Cells) value += GetHitValue(board, cell, board.PieceColours[match.Cells[0]], isHitByMatch: true);
            }
            // Freeing one fruit adds 4, and moving one onto a block takes 4 away.
            if (value > 0)
                value += FreedFruitWeight * (blockedFruitBefore - CountFruitOnIndestructibleBlock(board, from) - CountFruitOnIndestructibleBlock(board, to));
            // Prefer matches at the bottom, because they make more pieces fall.
            value += 0.02f * (to / board.Layout.RowStride);
        }
        board.ExchangePieces(from, to);
        return value;
    }

    /// <summary>
    /// The check for &gt;= 0 comes first because a path's end has no cell below to look up.
    /// </summary>
    private static int CountFruitOnIndestructibleBlock(SimulatedBoard board, int cell) =>
        board.Pieces[cell] is PieceKind.Cherry or PieceKind.Pistachio && board.Layout.NextCellInFallPath[cell] is >= 0 and var below
        && board.GetTopLayer(below) == SquareTypes.UndestrBlock ? 1 : 0;

    private static float GetNewSpecialPieceValue(ItemsTypes kind) => kind switch
    {
        ItemsTypes.MULTICOLOR => 6,
        ItemsTypes.PACKAGE => 3.5f,
        ItemsTypes.MARMALADE => 3,
        ItemsTypes.NONE => 0,
        _ => 2.5f,
    };

    private static float GetJellySpreadValue(SimulatedBoard board, int[] cells)
    {
        if (!board.Goals.HasJellyGoal) return 0;
        var cellsWithoutJelly = cells.Count(cell => board.GetLayerCount(cell) == 0 && board.TopObjectByCell[cell] == null);
        // A match of three with one jelly cell and two bare cells gives 1.5 * 2 = 3. Cells with
        // another layer don't count as bare.
        return cellsWithoutJelly < cells.Length && cells.Any(cell => board.HasLayer(cell, SquareTypes.JellyBlock)) ? GoalProgressWeight * cellsWithoutJelly : 0;
    }

    /// <summary>Returns the value of a hit on this cell, including everything else that is hit as a result.</summary>
    private float GetHitValue(SimulatedBoard board, int cell, int colour, bool isHitByMatch)
    {
        // Marking the cell before anything spreads lets two special pieces that reach each other
        // go off only once.
        if (!countedHitCells.Add(cell)) return 0;
        var value = cellValues[cell];
        if (board.TopObjectByCell[cell] is { } boardObject) return isHitByMatch ? 0 : GetObjectHitValue(board, boardObject, cell);
        foreach (var neighbour in board.Layout.NeighbourCells[cell])
        {
            if (board.TopObjectByCell[neighbour] is { } other)
            {
                // Colour matters only to matches; a blast reaches the object regardless.
                if (!countedHitObjects.Contains(other) && (!isHitByMatch || other.CanBeHitByMatch(colour))) value += GetObjectHitValue(board, other, neighbour);
            }
            else if ((!board.CanPieceEnter[neighbour] || board.Pieces[neighbour] == PieceKind.Liquorice) && countedHitCells.Add(neighbour))
                value += cellValues[neighbour];
        }
        if (isHitByMatch || SimulatedBoard.IsSpecialPiece(board.Pieces[cell])) value += GetSpecialPieceActivationValue(board, cell);
        return value;
    }

    private float GetObjectHitValue(SimulatedBoard board, SimulatedBoardObject boardObject, int cell)
    {
        // Some objects count the hits on each cell separately. For all others, the simulated player expects only one hit per move.
        if (!(boardObject.State.UsesCells ? countedHitCells.Add(cell + board.Layout.CellArraySize) : countedHitObjects.Add(boardObject))) return 0;
        // A useful hit is worth 1.5 * 1.4 = 2.1.
        return boardObject.IsHitUsefulForGoal(cell) ? GoalProgressWeight * 1.4f : ObstacleHitWeight;
    }

    private float GetSpecialPieceActivationValue(SimulatedBoard board, int cell)
    {
        var layout = board.Layout;
        return board.Pieces[cell] switch
        {
            PieceKind.HorizontalStriped => GetTotalHitValue(board, layout.RowCells[cell]),
            PieceKind.VerticalStriped => GetTotalHitValue(board, layout.ColumnCells[cell]),
            PieceKind.Wrapped => GetTotalHitValue(board, layout.ExplosionCells[cell]),
            PieceKind.Bear => 2 * GoalProgressWeight + GetTotalHitValue(board, layout.NeighbourCells[cell]),
            _ => 0,
        };
    }

    private float GetTotalHitValue(SimulatedBoard board, int[] cells)
    {
        var value = 0f;
        // The -1 is never compared, because colour is read only for hits by a match.
        foreach (var cell in cells) value += GetHitValue(board, cell, -1, isHitByMatch: false);
        return value;
    }

    /// <summary>
    /// Expects the pieces already exchanged. The order of the tests matters: a colour bomb decides
    /// before a bear, and the last line takes whatever pairs remain.
    /// </summary>
    private float GetSpecialPairValue(SimulatedBoard board, int draggedCell, int partnerCell)
    {
        var (draggedPiece, partnerPiece) = (board.Pieces[draggedCell], board.Pieces[partnerCell]);
        if (draggedPiece == PieceKind.ColourBomb || partnerPiece == PieceKind.ColourBomb)
        {
            var partner = draggedPiece == PieceKind.ColourBomb ? partnerCell : draggedCell;
            if (board.Pieces[partner] == PieceKind.ColourBomb) return GetTotalHitValue(board, board.Layout.ExistingCellIndexes);
            var cellsOfSameColour = Array.FindAll(board.Layout.ExistingCellIndexes, cell => board.PieceColours[cell] == board.PieceColours[partner]);
            // It is usually better to keep a colour bomb than to swap it with a normal piece. So lower the value of this swap.
            if (board.Pieces[partner] == PieceKind.Plain) return GetTotalHitValue(board, cellsOfSameColour) - 2;
            // The cap limits the value by the partner's colour: 10 such cells allow at most 30.
            return Math.Min(GetTotalHitValue(board, board.Layout.ExistingCellIndexes), 3 * cellsOfSameColour.Length);
        }
        if (draggedPiece == PieceKind.Bear || partnerPiece == PieceKind.Bear) return 4 * GoalProgressWeight + 2;
        if (draggedPiece == PieceKind.Wrapped && partnerPiece == PieceKind.Wrapped)
            return GetTotalHitValue(board, board.Layout.DoubleExplosionCells[draggedCell]);
        if (SimulatedBoard.IsStripedPiece(draggedPiece) && SimulatedBoard.IsStripedPiece(partnerPiece))
            return GetTotalHitValue(board, board.Layout.CrossCells[draggedCell]);
        return GetTotalHitValue(board, board.Layout.WideCrossCells[draggedPiece == PieceKind.Wrapped ? draggedCell : partnerCell]);
    }
}
