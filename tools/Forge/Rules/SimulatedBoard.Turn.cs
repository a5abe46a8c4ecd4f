/*
 * Closes each turn once a move has settled, summarises how far the board has come, and checks for
 * and restores possible moves. Swap calls EndTurn last; it grows chocolate, counts down time bombs
 * and then ends the turn of each board object. Chocolate growth changes pieces and layers together
 * with the enter and leave flags that CanSwap reads. The move search relies on CanSwap, and
 * Shuffle repeats that search after each recolouring.
 */
namespace Tarnvik.Forge;

/// <summary>This part of the simulated board ends turns, and shuffles boards on which no move is possible.</summary>
internal sealed partial class SimulatedBoard
{
    private const int MaxShuffleAttempts = 30;

    /// <summary>
    /// Swap clears this before a move and RemoveTopLayer sets it, so chocolate grows only after a
    /// move that destroyed none.
    /// </summary>
    private bool wasChocolateDestroyed;

    public bool HasBombExploded { get; private set; }

    private void EndTurn()
    {
        if (!wasChocolateDestroyed) GrowChocolate();
        foreach (var cell in Layout.ExistingCellIndexes)
        {
            // The countdown runs only for time bombs, as && skips it for other pieces. A bomb with
            // 10 turns left reaches 0 at its tenth turn end.
            if (Pieces[cell] == PieceKind.TimeBomb && --bombTurnsLeft[cell] <= 0) HasBombExploded = true;
        }
        if (BoardObjects.Count == 0) return;
        for (var i = BoardObjects.Count - 1; i >= 0; i--) BoardObjects[i].State.EndTurn(MoveNumber);
    }

    /// <summary>
    /// Chocolate is also a layer, so its count is subtracted from the layer sum and reported
    /// separately. A cell with jelly under chocolate gives 2 - 1 - 1 = 0 there.
    /// </summary>
    public SimulatedBoardProgress Progress => new(
        Goals.RemainingCountsByGoal.Sum(),
        BoardObjects.Sum(static boardObject => boardObject.State.Progress + boardObject.Cells[0]),
        Layout.ExistingCellIndexes.Sum(
            cell => Pieces[cell] is PieceKind.Cherry or PieceKind.Pistachio or PieceKind.Bird ? Layout.EarlierCellsInFallPath[cell].Length : 0),
        Layout.ExistingCellIndexes.Sum(cell => layerCounts[cell] - CountLayers(cell, SquareTypes.JellyBlock) + (Pieces[cell] == PieceKind.Liquorice ? 1 : 0))
            - chocolateCells.Count,
        chocolateCells.Count,
        Layout.ExistingCellIndexes.Count(cell => IsSpecialPiece(Pieces[cell]) && Goals.HasUnmetGoal(Pieces[cell], PieceColours[cell])));

    public int GetBombTurnsLeft(int cell) => bombTurnsLeft[cell];
    public void SetBombTurnsLeft(int cell, int turns) => bombTurnsLeft[cell] = turns;

    private void GrowChocolate()
    {
        if (chocolatePotCells.Count > 0)
        {
            var pot = Random.PickItem(chocolatePotCells);
            if (!TryGrowChocolateFrom(pot) && chocolateCells.Count > 0) GrowExistingChocolate();
            return;
        }
        GrowExistingChocolate();
    }

    private void GrowExistingChocolate()
    {
        foreach (var cell in chocolateCells)
        {
            // Growth adds to chocolateCells, so the loop must stop at once; continuing to
            // enumerate the changed list would throw.
            if (TryGrowChocolateFrom(cell)) return;
        }
    }

    private bool TryGrowChocolateFrom(int sourceCell)
    {
        if (TopObjectByCell[sourceCell] != null) return false;
        foreach (var cell in Layout.NeighbourCells[sourceCell])
        {
            if (layerCounts[cell] > 0 || TopObjectByCell[cell] != null || Pieces[cell] != PieceKind.Plain) continue;
            Pieces[cell] = PieceKind.None;
            PieceColours[cell] = -1;
            AddLayer(cell, SquareTypes.ThrivingBlock, cell);
            Goals.OnLayerAdded(SquareTypes.ThrivingBlock);
            // AddLayer leaves the flags alone. Without this call, pieces could still enter the new
            // chocolate cell.
            UpdateWhetherPiecesCanEnterOrLeave(cell);
            return true;
        }
        return false;
    }

    // ---- boards without a possible move

    public bool HasPossibleMove() => Array.Exists(Layout.ExistingCellIndexes, cell => CountPossibleMovesFrom(cell) > 0);

    public int CountPossibleMoves() => Layout.ExistingCellIndexes.Sum(CountPossibleMovesFrom);

    /// <summary>Counts the possible swaps of this piece to the right and down. Swaps to the left and up are counted for the neighbouring pieces.</summary>
    private int CountPossibleMovesFrom(int cell)
    {
        if (Pieces[cell] == PieceKind.None) return 0;
        // CanSwap exchanges the pieces only for its test and puts them back, so counting leaves
        // the board unchanged.
        return (Layout.IsSideOpenByCell[cell][1] && CanSwap(cell, cell + 1) ? 1 : 0)
            + (Layout.IsSideOpenByCell[cell][3] && CanSwap(cell, cell + Layout.RowStride) ? 1 : 0);
    }

    /// <summary>Recolours the pieces until a move is possible. Returns false after too many failed attempts.</summary>
    public bool Shuffle()
    {
        for (var round = 0; round < MaxShuffleAttempts; round++)
        {
            foreach (var cell in Layout.ExistingCellIndexes)
            {
                // Only colours change; pieces without a colour (-1) and those in cells that can't
                // be entered stay as they are. After a failure, the colours of the last round
                // remain.
                if (PieceColours[cell] >= 0 && CanPieceEnter[cell]) PieceColours[cell] = ChooseRandomColour(cell);
            }
            if (HasPossibleMove()) return true;
        }
        return false;
    }
}
