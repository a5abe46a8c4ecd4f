/*
 * Carries out a move. Swap exchanges the two pieces, lets Combine use them if they are a pair or
 * Burst clear the matches if not, then runs Settle, Rest and EndTurn in that order, so that queued
 * effects act before pieces fall and the turn ends after the board has come to rest. Swap doesn't
 * check the move: CanSwap answers that beforehand, without asking whether the cells are
 * neighbours.
 */
namespace Tarnvik.Forge;

/// <summary>Special pieces that are swapped with each other, and colour bombs with anything.</summary>
internal sealed partial class QuickBoard
{
    /// <summary>The two set something off by themselves.</summary>
    public bool IsPair(int a, int b)
    {
        var (one, two) = (Pieces[a], Pieces[b]);
        if (one == Piece.ColourBomb || two == Piece.ColourBomb)
        {
            var other = one == Piece.ColourBomb ? two : one;
            return other == Piece.Plain || IsSpecial(other);
        }
        return IsSpecial(one) && IsSpecial(two);
    }

    /// <param name="here">Where the dragged piece lies now.</param>
    /// <param name="there">Where its partner lies now.</param>
    private void Combine(int here, int there)
    {
        var (one, two) = (Pieces[here], Pieces[there]);
        if (one == Piece.ColourBomb || two == Piece.ColourBomb)
        {
            if (one == Piece.ColourBomb) CombineBomb(here, there);
            else CombineBomb(there, here);
            return;
        }
        var hit = NewHit(MechanicHitKind.PowerUp, Colours[here]);
        // Both are gone before anything is hit; otherwise the blast would set them off once more
        // by themselves.
        UseUp(here);
        UseUp(there);
        if (one == Piece.Bear || two == Piece.Bear)
        {
            // A bear with a wrapped piece sends two bears that each carry a blast; two bears send
            // four that hit only where they land.
            var carried = one == Piece.Bear ? two : one;
            TakeOff(one == Piece.Bear ? here : there, carried == Piece.Bear ? FlyersOfTwo : Flyers, carried, hit);
        }
        else if (one == Piece.Wrapped && two == Piece.Wrapped) HitAll(Ground.GreatBlast[here], hit);
        else if (IsStriped(one) && IsStriped(two)) HitAll(Ground.Cross[here], hit);
        else HitAll(Ground.BroadCross[one == Piece.Wrapped ? here : there], hit);
    }

    private void CombineBomb(int bomb, int partner)
    {
        var (piece, colour) = (Pieces[partner], Colours[partner]);
        var hit = NewHit(MechanicHitKind.PowerUp, -1);
        UseUp(bomb);
        switch (piece)
        {
            case Piece.Plain:
                // The partner stays: it has the colour that the effect clears, and is destroyed
                // and counted with the rest.
                pending.Add(new Pending(now + BombDelay, Effect.Colour, bomb, colour, hit));
                break;
            case Piece.ColourBomb:
                UseUp(partner);
                foreach (var cell in Ground.Cells) HitFully(cell, hit);
                break;
            default:
                UseUp(partner);
                Convert(piece, colour);
                break;
        }
    }

    /// <summary>The plain pieces of a colour take the partner's kind and go off one after another.</summary>
    private void Convert(Piece kind, int colour)
    {
        // The first goes off after 0.4 seconds and each next one 0.1 later: 0.4, 0.5, 0.6. Bears
        // all go at 0.4. The new kind is on the board at once, so an earlier effect may set a
        // piece off before its turn, and Act then finds nothing to fire.
        var at = now + 0.4f;
        foreach (var cell in Ground.Cells)
        {
            if (Colours[cell] != colour || Pieces[cell] != Piece.Plain || Standing[cell] != null) continue;
            Pieces[cell] = IsStriped(kind) ? Random.Chance(0.5f) ? Piece.Upright : Piece.Lying : kind;
            pending.Add(new Pending(at, Effect.Fire, cell, 0, NewHit(MechanicHitKind.PowerUp, colour)));
            if (kind != Piece.Bear) at += NextBooster;
        }
    }

    /// <summary>
    /// Unlike Destroy, it sets nothing off and leaves the layers alone.
    /// </summary>
    private void UseUp(int cell)
    {
        Goals.Burst(Pieces[cell], Colours[cell]);
        Score += 10;
        Pieces[cell] = Piece.None;
        Colours[cell] = -1;
    }

    // ---- a move

    /// <summary>A swap would do something.</summary>
    public bool CanSwap(int a, int b)
    {
        if (Pieces[a] == Piece.None || Pieces[b] == Piece.None || !Out[a] || !Out[b] || !In[a] || !In[b]) return false;
        if (IsPair(a, b)) return true;
        if (Colours[a] == Colours[b]) return false;
        // The swap is tried on the board itself, so the second Exchange must run whatever the
        // answer.
        Exchange(a, b);
        var matches = MakesMatchAt(a) || MakesMatchAt(b);
        Exchange(a, b);
        return matches;

        bool MakesMatchAt(int cell) => Colours[cell] >= 0 && MakesMatch(cell);
    }

    /// <summary>
    /// Fuse and bonus travel with the piece; layers and objects stay with the cell.
    /// </summary>
    public void Exchange(int a, int b)
    {
        (Pieces[a], Pieces[b]) = (Pieces[b], Pieces[a]);
        (Colours[a], Colours[b]) = (Colours[b], Colours[a]);
        (fuses[a], fuses[b]) = (fuses[b], fuses[a]);
        (bonus[a], bonus[b]) = (bonus[b], bonus[a]);
    }

    /// <summary>Makes a move and lets the board come to rest.</summary>
    public void Swap(int from, int to)
    {
        var pair = IsPair(from, to);
        Exchange(from, to);
        Move++;
        chocolateBitten = false;
        var matches = FindMatchesAt(from, to);
        if (pair) Combine(to, from);
        if (matches.Count > 0 && !pair) Burst(matches, to, from);
        Settle();
        Rest();
        EndTurn();
    }
}
