namespace Tarnvik.Forge;

/// <summary>This part of the simulated board carries out moves, including swaps of two special pieces.</summary>
internal sealed partial class SimulatedBoard
{
    /// <summary>
    /// True if swapping these two pieces has an effect even without a match. This applies to two special pieces, and to a colour bomb and a plain piece.
    /// </summary>
    public bool IsSpecialPair(int firstCell, int secondCell)
    {
        var (first, second) = (Pieces[firstCell], Pieces[secondCell]);
        if (first == PieceKind.ColourBomb || second == PieceKind.ColourBomb)
        {
            var partner = first == PieceKind.ColourBomb ? second : first;
            return partner == PieceKind.Plain || IsSpecialPiece(partner);
        }
        return IsSpecialPiece(first) && IsSpecialPiece(second);
    }

    /// <param name="draggedCell">The cell of the dragged piece after the swap.</param>
    /// <param name="partnerCell">The cell of the other piece after the swap.</param>
    private void ActivateSpecialPair(int draggedCell, int partnerCell)
    {
        var (draggedPiece, partnerPiece) = (Pieces[draggedCell], Pieces[partnerCell]);
        if (draggedPiece == PieceKind.ColourBomb || partnerPiece == PieceKind.ColourBomb)
        {
            if (draggedPiece == PieceKind.ColourBomb) ActivateColourBombPair(draggedCell, partnerCell);
            else ActivateColourBombPair(partnerCell, draggedCell);
            return;
        }
        var hit = CreateHit(MechanicHitKind.PowerUp, PieceColours[draggedCell]);
        RemoveUsedSpecialPiece(draggedCell);
        RemoveUsedSpecialPiece(partnerCell);
        if (draggedPiece == PieceKind.Bear || partnerPiece == PieceKind.Bear)
        {
            var carriedPiece = draggedPiece == PieceKind.Bear ? partnerPiece : draggedPiece;
            LaunchBears(draggedPiece == PieceKind.Bear
                ? draggedCell
                : partnerCell, carriedPiece == PieceKind.Bear ? BearsLaunchedPerBearPair : BearsLaunchedPerBearPiece, carriedPiece, hit);
        }
        else if (draggedPiece == PieceKind.Wrapped && partnerPiece == PieceKind.Wrapped) HitCells(Layout.DoubleExplosionCells[draggedCell], hit);
        else if (IsStripedPiece(draggedPiece) && IsStripedPiece(partnerPiece)) HitCells(Layout.CrossCells[draggedCell], hit);
        else HitCells(Layout.WideCrossCells[draggedPiece == PieceKind.Wrapped ? draggedCell : partnerCell], hit);
    }

    private void ActivateColourBombPair(int bombCell, int partnerCell)
    {
        var (piece, colour) = (Pieces[partnerCell], PieceColours[partnerCell]);
        var hit = CreateHit(MechanicHitKind.PowerUp, -1);
        RemoveUsedSpecialPiece(bombCell);
        switch (piece)
        {
            case PieceKind.Plain:
                pendingEffects.Add(new PendingEffect(simulatedSeconds + ColourBombEffectDelaySeconds, EffectKind.ClearColour, bombCell, colour, hit));
                break;
            case PieceKind.ColourBomb:
                RemoveUsedSpecialPiece(partnerCell);
                foreach (var cell in Layout.ExistingCellIndexes) HitPieceAndCell(cell, hit);
                break;
            default:
                RemoveUsedSpecialPiece(partnerCell);
                TurnColourIntoSpecialPieces(piece, colour);
                break;
        }
    }

    /// <summary>Turns all normal pieces of this colour into special pieces, which then take effect.</summary>
    private void TurnColourIntoSpecialPieces(PieceKind kind, int colour)
    {
        var activationSeconds = simulatedSeconds + 0.4f;
        foreach (var cell in Layout.ExistingCellIndexes)
        {
            if (PieceColours[cell] != colour || Pieces[cell] != PieceKind.Plain || TopObjectByCell[cell] != null) continue;
            Pieces[cell] = IsStripedPiece(kind) ? Random.NextBool(0.5f) ? PieceKind.VerticalStriped : PieceKind.HorizontalStriped : kind;
            pendingEffects.Add(new PendingEffect(activationSeconds, EffectKind.ActivateSpecial, cell, 0, CreateHit(MechanicHitKind.PowerUp, colour)));
            if (kind != PieceKind.Bear) activationSeconds += SpecialPieceActivationIntervalSeconds;
        }
    }

    private void RemoveUsedSpecialPiece(int cell)
    {
        Goals.OnPieceDestroyed(Pieces[cell], PieceColours[cell]);
        Score += 10;
        Pieces[cell] = PieceKind.None;
        PieceColours[cell] = -1;
    }

    // ---- moves

    /// <summary>True if the player may swap these two pieces, because this makes a match or sets off a special piece.</summary>
    public bool CanSwap(int firstCell, int secondCell)
    {
        if (Pieces[firstCell] == PieceKind.None || Pieces[secondCell] == PieceKind.None || !CanPieceLeave[firstCell] || !CanPieceLeave[secondCell]
            || !CanPieceEnter[firstCell] || !CanPieceEnter[secondCell]) return false;
        if (IsSpecialPair(firstCell, secondCell)) return true;
        if (PieceColours[firstCell] == PieceColours[secondCell]) return false;
        ExchangePieces(firstCell, secondCell);
        var makesMatch = IsPartOfMatchAt(firstCell) || IsPartOfMatchAt(secondCell);
        ExchangePieces(firstCell, secondCell);
        return makesMatch;

        bool IsPartOfMatchAt(int cell) => PieceColours[cell] >= 0 && IsPartOfMatch(cell);
    }

    public void ExchangePieces(int firstCell, int secondCell)
    {
        (Pieces[firstCell], Pieces[secondCell]) = (Pieces[secondCell], Pieces[firstCell]);
        (PieceColours[firstCell], PieceColours[secondCell]) = (PieceColours[secondCell], PieceColours[firstCell]);
        (bombTurnsLeft[firstCell], bombTurnsLeft[secondCell]) = (bombTurnsLeft[secondCell], bombTurnsLeft[firstCell]);
        (hasTimeBonus[firstCell], hasTimeBonus[secondCell]) = (hasTimeBonus[secondCell], hasTimeBonus[firstCell]);
    }

    /// <summary>Makes a move and carries out all of its effects, until nothing on the board moves.</summary>
    public void Swap(int from, int to)
    {
        var isSpecialPair = IsSpecialPair(from, to);
        ExchangePieces(from, to);
        MoveNumber++;
        wasChocolateDestroyed = false;
        var matches = FindMatchesAt(from, to);
        if (isSpecialPair) ActivateSpecialPair(to, from);
        if (matches.Count > 0 && !isSpecialPair) DestroyMatches(matches, to, from);
        ApplyPendingEffects();
        RunUntilNothingMoves();
        EndTurn();
    }
}
