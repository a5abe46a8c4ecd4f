namespace Tarnvik.Forge;

/// <summary>What grows and ticks at the end of a turn, and what happens when no move is left.</summary>
internal sealed partial class SimulatedBoard
{
    private const int MaxShuffleTries = 30;

    private bool wasChocolateDestroyed;

    /// <summary>A time bomb has gone off.</summary>
    public bool HasBombExploded { get; private set; }

    private void EndTurn()
    {
        if (!wasChocolateDestroyed) GrowChocolate();
        foreach (var cell in Layout.Cells)
        {
            if (Pieces[cell] == PieceKind.TimeBomb && --bombTurns[cell] <= 0) HasBombExploded = true;
        }
        if (BoardObjects.Count == 0) return;
        for (var i = BoardObjects.Count - 1; i >= 0; i--) BoardObjects[i].State.EndTurn(MoveNumber);
    }

    public BoardProgress Progress => new(
        Goals.RemainingCounts.Sum(),
        BoardObjects.Sum(static thing => thing.State.Progress + thing.Cells[0]),
        Layout.Cells.Sum(cell => Pieces[cell] is PieceKind.Cherry or PieceKind.Pistachio or PieceKind.Bird ? Layout.UpstreamCells[cell].Length : 0),
        Layout.Cells.Sum(cell => layerCounts[cell] - CountLayers(cell, SquareTypes.JellyBlock) + (Pieces[cell] == PieceKind.Liquorice ? 1 : 0)) - chocolateCells.Count,
        chocolateCells.Count,
        Layout.Cells.Count(cell => IsSpecial(Pieces[cell]) && Goals.IsNeeded(Pieces[cell], PieceColours[cell])));

    public int BombTurnsLeft(int cell) => bombTurns[cell];
    public void SetBombTurns(int cell, int turns) => bombTurns[cell] = turns;

    private void GrowChocolate()
    {
        if (chocolatePots.Count > 0)
        {
            var pot = Random.Pick(chocolatePots);
            // It grows on from what it has made.
            if (!TryGrowChocolateFrom(pot) && chocolateCells.Count > 0) GrowAnyChocolate();
            return;
        }
        GrowAnyChocolate();
    }

    private void GrowAnyChocolate()
    {
        foreach (var cell in chocolateCells)
        {
            if (TryGrowChocolateFrom(cell)) return;
        }
    }

    private bool TryGrowChocolateFrom(int centre)
    {
        if (TopObjects[centre] != null) return false;
        foreach (var cell in Layout.Neighbours[centre])
        {
            if (layerCounts[cell] > 0 || TopObjects[cell] != null || Pieces[cell] != PieceKind.Plain) continue;
            Pieces[cell] = PieceKind.None;
            PieceColours[cell] = -1;
            AddLayer(cell, SquareTypes.ThrivingBlock, cell);
            Goals.OnLayerGrown(SquareTypes.ThrivingBlock);
            UpdateCellAccess(cell);
            return true;
        }
        return false;
    }

    // ---- no move left

    public bool HasMove() => Array.Exists(Layout.Cells, cell => CountMovesFrom(cell) > 0);

    public int CountMoves() => Layout.Cells.Sum(CountMovesFrom);

    /// <summary>To the right and down.</summary>
    private int CountMovesFrom(int cell)
    {
        if (Pieces[cell] == PieceKind.None) return 0;
        return (Layout.OpenSides[cell][1] && CanSwap(cell, cell + 1) ? 1 : 0) + (Layout.OpenSides[cell][3] && CanSwap(cell, cell + Layout.RowStride) ? 1 : 0);
    }

    /// <summary>New colours for all pieces; false when no colours make a move.</summary>
    public bool Shuffle()
    {
        for (var round = 0; round < MaxShuffleTries; round++)
        {
            foreach (var cell in Layout.Cells)
            {
                if (PieceColours[cell] >= 0 && AcceptsPiece[cell]) PieceColours[cell] = DrawColour(cell);
            }
            if (HasMove()) return true;
        }
        return false;
    }
}
