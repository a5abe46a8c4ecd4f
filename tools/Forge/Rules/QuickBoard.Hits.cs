/*
 * Carries out hits: Burst clears matches, Destroy takes a piece out of a cell, and Hit works on
 * the layers and on what lies beside. A special piece that is destroyed goes through SetOff, which
 * queues its effect in pending (a bear first hits round itself); Settle then runs the effects in
 * order of time through Act, and these may queue more. The clock now, the event number in each hit
 * and the arrays hitAgain, revealed and claimed decide what a hit may still touch. Settle must run
 * before pieces move, since the entries name cells and not pieces.
 */
namespace Tarnvik.Forge;

/// <summary>What bursts, what that hits, and what it sets off.</summary>
internal sealed partial class QuickBoard
{
    /// <summary>The game counts hits on one cell that follow each other faster than this as one.</summary>
    private const float BetweenHits = 0.2f;

    // When each kind of special piece acts after it was set off, in seconds.
    private const float StripeDelay = 0.03f, WrappedDelay = 0.35f, BearDelay = 0.45f, BombDelay = 0.1f, NextBooster = 0.1f;

    private const int Flyers = 2, FlyersOfTwo = 4;

    private enum Effect : byte { Line, Column, Blast, Colour, Strike, Fire }

    /// <param name="At">Seconds since the swap.</param>
    /// <param name="Cell">Where it begins, or where a bear is flying to.</param>
    /// <param name="Value">A colour, or the kind that a bear carries.</param>
    private readonly record struct Pending(float At, Effect Effect, int Cell, int Value, MechanicHit Hit, bool Jelly = false);

    private readonly List<Pending> pending = [];
    /// <summary>
    /// The time from which the layers of a cell can be hit again, on the clock that Settle moves
    /// forward.
    /// </summary>
    private readonly float[] hitAgain;

    /// <summary>The event that last uncovered each cell: it doesn't hit what came to light.</summary>
    private readonly long[] revealed;

    /// <summary>Until when a bear has each cell for itself: those that fly together never choose the same.</summary>
    private readonly float[] claimed;

    private float now;
    private long lastEvent;

    private MechanicHit NewHit(MechanicHitKind kind, int colour) => new(++lastEvent, Move, kind, colour);

    public void MarkRevealed(int cell, long hit) => revealed[cell] = hit;

    // ---- matches

    /// <param name="dragged">Where the player's hand was: special pieces are born there.</param>
    /// <param name="partner">The other piece of the swap.</param>
    private void Burst(List<Match> matches, int dragged = -1, int partner = -1)
    {
        // Jelly goes first, while the layers are still there: a cell covered now gets none, even
        // if this burst clears it. After a swap (dragged >= 0) all matches count as one, so jelly
        // in one reaches the other; in later rounds each match is on its own.
        SpreadJelly(matches, together: dragged >= 0);
        // New pieces wait until all matches are gone. Put down at once, one could be hit by a bear
        // that takes off in a later match.
        var born = new List<(int Cell, Piece Piece, int Colour)>();
        foreach (var match in matches)
        {
            // Touching matches share one event.
            var hit = NewHit(MechanicHitKind.Match, Colours[match.Cells[0]]);
            var heir = match.Kind == ItemsTypes.NONE ? -1 : HeirOf(match, dragged, partner);
            if (heir >= 0) born.Add((heir, Of(match.Kind), Colours[heir]));
            foreach (var cell in match.Cells) Destroy(cell, hit);
        }
        foreach (var (cell, piece, colour) in born)
        {
            // If the cell isn't empty and open by now, no piece is born.
            if (Pieces[cell] == Piece.None && In[cell]) Put(cell, piece, colour);
        }
    }

    /// <summary>
    /// The dragged cell wins at once, then the partner, then the first cell without wire. With
    /// cells 12, 13, 14, dragged 40 and partner 14, first is 12 and then becomes 14. If all are
    /// under wire, the result is -1.
    /// </summary>
    private int HeirOf(Match match, int dragged, int partner)
    {
        var first = -1;
        foreach (var cell in match.Cells)
        {
            if (Top(cell) == SquareTypes.WireBlock) continue;
            if (cell == dragged) return cell;
            if (first < 0 || cell == partner) first = cell;
        }
        return first;
    }

    private void SpreadJelly(List<Match> matches, bool together)
    {
        if (!Goals.Jelly) return;
        if (together) SpreadJelly([.. matches.SelectMany(static match => match.Cells)]);
        else matches.ForEach(match => SpreadJelly(match.Cells));
    }

    /// <summary>What bursts together with a cell of jelly becomes jelly, too.</summary>
    private void SpreadJelly(IReadOnlyList<int> cells, bool brought = false)
    {
        if (!Goals.Jelly || !(brought || cells.Any(cell => Standing[cell] == null && Has(cell, SquareTypes.JellyBlock)))) return;
        foreach (var cell in cells)
        {
            if (Standing[cell] == null && Ground.Exists[cell] && depth[cell] == 0) AddLayer(cell, SquareTypes.JellyBlock, cell, below: true);
        }
    }

    // ---- pieces

    /// <summary>Destroys the piece of a cell, unless something above it takes the hit. Special pieces go off a little later.</summary>
    private void Destroy(int cell, MechanicHit hit)
    {
        if (revealed[cell] == hit.EventId) return;
        if (Standing[cell] is { } thing)
        {
            thing.Receive(cell, hit);
            return;
        }
        if (Top(cell) == SquareTypes.WireBlock)
        {
            Hit(cell, hit);
            return;
        }
        // Kept aside because the cell is emptied before the hit goes on: TakeOff hits its own cell
        // again, and a bear still lying there would take off a second time.
        var (piece, colour) = (Pieces[cell], Colours[cell]);
        if (!Burns(piece)) return;
        Goals.Burst(piece, colour);
        Score += 10;
        if (bonus[cell]) Granted += 5;
        Pieces[cell] = Piece.None;
        Colours[cell] = -1;
        bonus[cell] = false;
        if (piece is Piece.Plain or Piece.TimeBomb) Hit(cell, hit);
        else if (piece != Piece.Liquorice) SetOff(cell, piece, colour, hit.Color);
    }

    /// <summary>
    /// The effect gets an event of its own, so it can hit cells that the event behind it has just
    /// uncovered. The cause is the colour of that earlier hit: a colour bomb caught in a match of
    /// colour 2 clears colour 2, and with -1 it takes the most common one.
    /// </summary>
    private void SetOff(int cell, Piece piece, int colour, int cause)
    {
        var hit = NewHit(MechanicHitKind.PowerUp, colour);
        switch (piece)
        {
            case Piece.Lying:
                pending.Add(new Pending(now + StripeDelay, Effect.Line, cell, 0, hit));
                break;
            case Piece.Upright:
                pending.Add(new Pending(now + StripeDelay, Effect.Column, cell, 0, hit));
                break;
            case Piece.Wrapped:
                pending.Add(new Pending(now + WrappedDelay, Effect.Blast, cell, 0, hit));
                break;
            case Piece.ColourBomb:
                pending.Add(new Pending(now + BombDelay, Effect.Colour, cell, cause >= 0 ? cause : MostCommon(), hit));
                break;
            case Piece.Bear:
                TakeOff(cell, Flyers, Piece.None, hit);
                break;
        }
    }

    /// <summary>
    /// Counts plain pieces in cells without an object; their colours must lie in 0 to 7, or the
    /// index fails. A tie goes to the lower colour: counts of 3, 5, 5 give 1. With no plain piece
    /// the answer is 0.
    /// </summary>
    private int MostCommon()
    {
        Span<int> counts = stackalloc int[8];
        foreach (var cell in Ground.Cells)
        {
            if (Pieces[cell] == Piece.Plain && Standing[cell] == null) counts[Colours[cell]]++;
        }
        var best = 0;
        for (var i = 1; i < counts.Length; i++)
        {
            if (counts[i] > counts[best]) best = i;
        }
        return best;
    }

    // ---- cells

    /// <summary>A hit on a cell reaches what stands beside it and its own top layer.</summary>
    private void Hit(int cell, MechanicHit hit)
    {
        if (revealed[cell] == hit.EventId && hit.EventId > 0) return;
        if (Standing[cell] is { } thing)
        {
            thing.Receive(cell, hit);
            return;
        }
        var open = In[cell];
        if (open && Objects.Count > 0)
        {
            foreach (var beside in Ground.Around[cell]) Standing[beside]?.Receive(beside, hit.AsAdjacent());
        }
        // The clock stands still during a burst, so a block beside two cells of a match is hit
        // twice but loses only one layer.
        if (now < hitAgain[cell]) return;
        hitAgain[cell] = now + BetweenHits;

        var top = Top(cell);
        if (top is SquareTypes.UndestrBlock or SquareTypes.ChocoSpread) return;
        var fragile = Pieces[cell] == Piece.Liquorice;
        if (open)
        {
            foreach (var beside in Ground.Around[cell])
            {
                // Closed cells and liquorice beside are hit, too. Liquorice doesn't pass the hit
                // to more liquorice, or it would run on through a whole patch.
                if (!In[beside] || (!fragile && Pieces[beside] == Piece.Liquorice)) Hit(beside, hit.AsAdjacent());
            }
        }
        if (fragile)
        {
            Destroy(cell, hit);
            return;
        }
        if (depth[cell] == 0 || top is SquareTypes.JellyBlock or SquareTypes.Marshmallow) return;
        Goals.Broke(TakeTop(cell));
    }

    /// <summary>The hit of a special piece on one cell.</summary>
    private void HitFully(int cell, MechanicHit hit)
    {
        if (!Ground.Exists[cell] || revealed[cell] == hit.EventId) return;
        if (Standing[cell] is { } thing)
        {
            thing.Receive(cell, hit);
            return;
        }
        var (caged, piece) = (Top(cell) == SquareTypes.WireBlock, Pieces[cell]);
        if (Burns(piece)) Destroy(cell, hit);
        // Under wire, Destroy has already passed the hit on to Hit. Otherwise this call reaches
        // the layer below a special piece; after a plain one that layer was hit within Destroy,
        // and hitAgain keeps it from losing another.
        if (!caged || !Burns(piece)) Hit(cell, hit);
    }

    // ---- special pieces

    /// <summary>Lets everything happen that has been set off.</summary>
    private void Settle()
    {
        while (pending.Count > 0)
        {
            // The list isn't sorted, so the earliest is searched each time; of equal times the one
            // added first wins.
            var next = 0;
            for (var i = 1; i < pending.Count; i++)
            {
                if (pending[i].At < pending[next].At) next = i;
            }
            var effect = pending[next];
            pending.RemoveAt(next);
            now = Math.Max(now, effect.At);
            Act(effect);
        }
        // One second is longer than BetweenHits and BearDelay, so no protection or claim lasts
        // into the next round.
        now += 1;
    }

    private void Act(in Pending effect)
    {
        switch (effect.Effect)
        {
            case Effect.Line or Effect.Column:
                HitAll((effect.Effect == Effect.Line ? Ground.Row : Ground.Column)[effect.Cell], effect.Hit);
                break;
            case Effect.Blast:
                HitAll(Ground.Blast[effect.Cell], effect.Hit);
                break;
            case Effect.Colour:
                var hit = effect.Hit;
                Hit(effect.Cell, hit);
                foreach (var cell in Ground.Cells)
                {
                    if (Colours[cell] == effect.Value) Destroy(cell, hit);
                }
                break;
            case Effect.Strike:
                Strike(effect);
                break;
            // An earlier effect may have destroyed the piece already; then nothing happens.
            case Effect.Fire when IsSpecial(Pieces[effect.Cell]):
                Destroy(effect.Cell, effect.Hit);
                break;
        }
    }

    private void HitAll(int[] cells, MechanicHit hit, bool jelly = false)
    {
        SpreadJelly(cells, jelly);
        foreach (var cell in cells) HitFully(cell, hit);
    }

    // ---- bears

    private void TakeOff(int cell, int flyers, Piece carried, MechanicHit hit)
    {
        var jelly = Goals.Jelly && Has(cell, SquareTypes.JellyBlock);
        HitFully(cell, hit);
        foreach (var beside in Ground.Around[cell]) HitFully(beside, hit);
        for (var i = 0; i < flyers; i++)
        {
            // Each claim keeps the next bear off the same target; when none is left, the remaining
            // bears are dropped. Two bears land 0.45 and 0.46 seconds from now, so the first
            // strikes before the second.
            if (Claim(cell, jelly) is not (>= 0 and var target)) return;
            pending.Add(new Pending(now + BearDelay + i * 0.01f, Effect.Strike, target, (int)carried, NewHit(MechanicHitKind.PowerUp, -1), jelly));
        }
    }

    private void Strike(in Pending flight)
    {
        // What was chosen may be gone by now.
        var target = RankOf(flight.Cell, flight.Jelly) >= 0 ? flight.Cell : Claim(flight.Cell, flight.Jelly);
        if (target < 0) return;
        if (flight.Jelly && depth[target] == 0 && Standing[target] == null) AddLayer(target, SquareTypes.JellyBlock, target, below: true);
        var carried = (Piece)flight.Value;
        if (carried == Piece.Wrapped) HitAll(Ground.Blast[target], flight.Hit, flight.Jelly);
        else if (IsStriped(carried)) HitAll((carried == Piece.Lying ? Ground.Row : Ground.Column)[target], flight.Hit, flight.Jelly);
        else HitFully(target, flight.Hit);
    }

    private int Claim(int from, bool jelly)
    {
        var target = ChooseTarget(from, jelly);
        if (target < 0) return target;
        // With UsesCells false the claim covers all cells of the object; otherwise other bears may
        // still choose its other cells.
        foreach (var cell in Standing[target] is { State.UsesCells: false } thing ? thing.Cells : [target]) claimed[cell] = now + BearDelay;
        return target;
    }

    /// <summary>What the level needs most, then the nearest of it; special pieces count as nearer.</summary>
    private int ChooseTarget(int from, bool jelly)
    {
        var place = Ground.PlaceOf(from);
        var (best, bestRank, bestDistance) = (-1, int.MaxValue, float.MaxValue);
        foreach (var cell in Ground.Cells)
        {
            var rank = RankOf(cell, jelly);
            if (rank < 0 || rank > bestRank || now < claimed[cell]) continue;
            var at = Ground.PlaceOf(cell);
            var (x, y) = (at.X - place.X, at.Y - place.Y);
            // Distance only decides between equal ranks. A plain piece 5 cells off counts 6, a
            // special one 7 cells off counts 8.4 - 3 = 5.4, so the special one is nearer, before
            // the random part is added to each.
            var distance = 1.2f * MathF.Sqrt(x * x + y * y) - (IsSpecial(Pieces[cell]) ? 3 : 0) + 0.5f * Random.Value;
            if (rank == bestRank && distance >= bestDistance) continue;
            (best, bestRank, bestDistance) = (cell, rank, distance);
        }
        return best;
    }

    /// <summary>
    /// How much a hit here helps, lower being better: 0 serves a goal, 1 clears the way for a
    /// fruit, bird or walking object, 2 lets jelly spread, 5 is a closed cell or another object, 6
    /// is any other piece. With -1 a bear can't use the cell.
    /// </summary>
    private int RankOf(int cell, bool jelly)
    {
        if (Standing[cell] is { } thing) return !thing.AcceptsBearAt(cell) ? -1 : thing.HelpsGoal(cell) ? 0 : 5;
        var piece = Pieces[cell];
        var (solid, burns) = (!In[cell], Burns(piece));
        if (!burns && (!solid || Top(cell) is SquareTypes.UndestrBlock or SquareTypes.ChocoSpread)) return -1;
        if (Goals.Wants(piece, Colours[cell]) || Goals.Wants(Top(cell))) return 0;
        if (Goals.Falling && Ground.Before[cell] is >= 0 and var above && WantsDown(above)) return 1;
        if (jelly && Goals.Jelly && burns && !Has(cell, SquareTypes.JellyBlock)) return 2;
        return solid ? 5 : 6;
    }

    private bool WantsDown(int cell) =>
        Pieces[cell] is Piece.Cherry or Piece.Pistachio or Piece.Bird || Standing[cell] is { IsWalking: true };
}
