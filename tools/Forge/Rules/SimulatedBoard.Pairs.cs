namespace Tarnvik.Forge;

/// <summary>This part of the simulated board carries out moves, including swaps of two special pieces.</summary>
internal sealed partial class SimulatedBoard
{
    /// <summary>True if swapping these two pieces has an effect without a match: two special pieces, or a colour bomb and any sweet.</summary>
    public bool IsSpecialPair(int a, int b)
    {
        var (first, second) = (Pieces[a], Pieces[b]);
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
            LaunchBears(draggedPiece == PieceKind.Bear ? draggedCell : partnerCell, carriedPiece == PieceKind.Bear ? BearsPerPairActivation : BearsPerActivation, carriedPiece, hit);
        }
        else if (draggedPiece == PieceKind.Wrapped && partnerPiece == PieceKind.Wrapped) HitCells(Layout.WrappedPairBlastCells[draggedCell], hit);
        else if (IsStripedPiece(draggedPiece) && IsStripedPiece(partnerPiece)) HitCells(Layout.CrossCells[draggedCell], hit);
        else HitCells(Layout.WideCrossCells[draggedPiece == PieceKind.Wrapped ? draggedCell : partnerCell], hit);
    }

    private void ActivateColourBombPair(int bomb, int partner)
    {
        var (piece, colour) = (Pieces[partner], PieceColours[partner]);
        var hit = CreateHit(MechanicHitKind.PowerUp, -1);
        RemoveUsedSpecialPiece(bomb);
        switch (piece)
        {
            case PieceKind.Plain:
                pendingEffects.Add(new PendingEffect(simulatedSeconds + ColourBombDelaySeconds, EffectKind.ClearColour, bomb, colour, hit));
                break;
            case PieceKind.ColourBomb:
                RemoveUsedSpecialPiece(partner);
                foreach (var cell in Layout.CellIndexes) HitPieceAndCell(cell, hit);
                break;
            default:
                RemoveUsedSpecialPiece(partner);
                ConvertAndActivateColour(piece, colour);
                break;
        }
    }

    /// <summary>
    /// Called after a colour bomb was swapped with another special piece. All normal pieces of that piece's colour become special pieces of the same kind and
    /// take effect.
    /// </summary>
    private void ConvertAndActivateColour(PieceKind kind, int colour)
    {
        var activationSeconds = simulatedSeconds + 0.4f;
        foreach (var cell in Layout.CellIndexes)
        {
            if (PieceColours[cell] != colour || Pieces[cell] != PieceKind.Plain || TopObjectByCell[cell] != null) continue;
            Pieces[cell] = IsStripedPiece(kind) ? Random.NextBool(0.5f) ? PieceKind.VerticalStriped : PieceKind.HorizontalStriped : kind;
            pendingEffects.Add(new PendingEffect(activationSeconds, EffectKind.ActivateSpecial, cell, 0, CreateHit(MechanicHitKind.PowerUp, colour)));
            if (kind != PieceKind.Bear) activationSeconds += ChainDelaySeconds;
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

    /// <summary>True if the player may swap these two pieces, because this makes a match or combines special pieces.</summary>
    public bool CanSwap(int a, int b)
    {
        if (Pieces[a] == PieceKind.None || Pieces[b] == PieceKind.None || !CanPieceLeave[a] || !CanPieceLeave[b] || !CanPieceEnter[a] || !CanPieceEnter[b]) return false;
        if (IsSpecialPair(a, b)) return true;
        if (PieceColours[a] == PieceColours[b]) return false;
        ExchangePieces(a, b);
        var makesMatch = IsPartOfMatchAt(a) || IsPartOfMatchAt(b);
        ExchangePieces(a, b);
        return makesMatch;

        bool IsPartOfMatchAt(int cell) => PieceColours[cell] >= 0 && IsPartOfMatch(cell);
    }

    public void ExchangePieces(int a, int b)
    {
        (Pieces[a], Pieces[b]) = (Pieces[b], Pieces[a]);
        (PieceColours[a], PieceColours[b]) = (PieceColours[b], PieceColours[a]);
        (bombTurns[a], bombTurns[b]) = (bombTurns[b], bombTurns[a]);
        (hasTimeBonus[a], hasTimeBonus[b]) = (hasTimeBonus[b], hasTimeBonus[a]);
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
        RunUntilSettled();
        EndTurn();
    }
}
