namespace Tarnvik.Forge;

/// <summary>Special pieces that are swapped with each other, and colour bombs with anything.</summary>
internal sealed partial class SimulatedBoard
{
    /// <summary>The two set something off by themselves.</summary>
    public bool IsSpecialPair(int a, int b)
    {
        var (one, two) = (Pieces[a], Pieces[b]);
        if (one == PieceKind.ColourBomb || two == PieceKind.ColourBomb)
        {
            var other = one == PieceKind.ColourBomb ? two : one;
            return other == PieceKind.Plain || IsSpecial(other);
        }
        return IsSpecial(one) && IsSpecial(two);
    }

    /// <param name="here">Where the dragged piece lies now.</param>
    /// <param name="there">Where its partner lies now.</param>
    private void ActivateSpecialPair(int here, int there)
    {
        var (one, two) = (Pieces[here], Pieces[there]);
        if (one == PieceKind.ColourBomb || two == PieceKind.ColourBomb)
        {
            if (one == PieceKind.ColourBomb) ActivateColourBombPair(here, there);
            else ActivateColourBombPair(there, here);
            return;
        }
        var hit = CreateHit(MechanicHitKind.PowerUp, PieceColours[here]);
        ConsumeSpecial(here);
        ConsumeSpecial(there);
        if (one == PieceKind.Bear || two == PieceKind.Bear)
        {
            var carried = one == PieceKind.Bear ? two : one;
            LaunchBears(one == PieceKind.Bear ? here : there, carried == PieceKind.Bear ? BearsPerPairLaunch : BearsPerLaunch, carried, hit);
        }
        else if (one == PieceKind.Wrapped && two == PieceKind.Wrapped) HitCells(Layout.PairBlastCells[here], hit);
        else if (IsStriped(one) && IsStriped(two)) HitCells(Layout.CrossCells[here], hit);
        else HitCells(Layout.WideCrossCells[one == PieceKind.Wrapped ? here : there], hit);
    }

    private void ActivateColourBombPair(int bomb, int partner)
    {
        var (piece, colour) = (Pieces[partner], PieceColours[partner]);
        var hit = CreateHit(MechanicHitKind.PowerUp, -1);
        ConsumeSpecial(bomb);
        switch (piece)
        {
            case PieceKind.Plain:
                pendingEffects.Add(new PendingEffect(nowSeconds + ColourBombDelaySeconds, Effect.ClearColour, bomb, colour, hit));
                break;
            case PieceKind.ColourBomb:
                ConsumeSpecial(partner);
                foreach (var cell in Layout.Cells) HitPieceAndCell(cell, hit);
                break;
            default:
                ConsumeSpecial(partner);
                ConvertColour(piece, colour);
                break;
        }
    }

    /// <summary>The plain pieces of a colour take the partner's kind and go off one after another.</summary>
    private void ConvertColour(PieceKind kind, int colour)
    {
        var at = nowSeconds + 0.4f;
        foreach (var cell in Layout.Cells)
        {
            if (PieceColours[cell] != colour || Pieces[cell] != PieceKind.Plain || TopObjects[cell] != null) continue;
            Pieces[cell] = IsStriped(kind) ? Random.Chance(0.5f) ? PieceKind.VerticalStriped : PieceKind.HorizontalStriped : kind;
            pendingEffects.Add(new PendingEffect(at, Effect.ActivateSpecial, cell, 0, CreateHit(MechanicHitKind.PowerUp, colour)));
            if (kind != PieceKind.Bear) at += ChainDelaySeconds;
        }
    }

    private void ConsumeSpecial(int cell)
    {
        Goals.OnPieceDestroyed(Pieces[cell], PieceColours[cell]);
        Score += 10;
        Pieces[cell] = PieceKind.None;
        PieceColours[cell] = -1;
    }

    // ---- a move

    /// <summary>A swap would do something.</summary>
    public bool CanSwap(int a, int b)
    {
        if (Pieces[a] == PieceKind.None || Pieces[b] == PieceKind.None || !ReleasesPiece[a] || !ReleasesPiece[b] || !AcceptsPiece[a] || !AcceptsPiece[b]) return false;
        if (IsSpecialPair(a, b)) return true;
        if (PieceColours[a] == PieceColours[b]) return false;
        ExchangePieces(a, b);
        var matches = MakesMatchAt(a) || MakesMatchAt(b);
        ExchangePieces(a, b);
        return matches;

        bool MakesMatchAt(int cell) => PieceColours[cell] >= 0 && MakesMatch(cell);
    }

    public void ExchangePieces(int a, int b)
    {
        (Pieces[a], Pieces[b]) = (Pieces[b], Pieces[a]);
        (PieceColours[a], PieceColours[b]) = (PieceColours[b], PieceColours[a]);
        (bombTurns[a], bombTurns[b]) = (bombTurns[b], bombTurns[a]);
        (hasTimeBonus[a], hasTimeBonus[b]) = (hasTimeBonus[b], hasTimeBonus[a]);
    }

    /// <summary>Makes a move and lets the board come to rest.</summary>
    public void Swap(int from, int to)
    {
        var pair = IsSpecialPair(from, to);
        ExchangePieces(from, to);
        MoveNumber++;
        wasChocolateDestroyed = false;
        var matches = FindMatchesAt(from, to);
        if (pair) ActivateSpecialPair(to, from);
        if (matches.Count > 0 && !pair) BurstMatches(matches, to, from);
        ApplyPendingEffects();
        RunUntilAtRest();
        EndTurn();
    }
}
