namespace Tarnvik.Forge;

/// <summary>What bursts, what that hits, and what it sets off.</summary>
internal sealed partial class SimulatedBoard
{
    /// <summary>The game counts hits on one cell that follow each other faster than this as one.</summary>
    private const float MinSecondsBetweenHits = 0.2f;

    // When each kind of special piece acts after it was set off, in seconds.
    private const float StripedDelaySeconds = 0.03f, WrappedDelaySeconds = 0.35f, BearDelaySeconds = 0.45f, ColourBombDelaySeconds = 0.1f, ChainDelaySeconds = 0.1f;

    private const int BearsPerLaunch = 2, BearsPerPairLaunch = 4;

    private enum Effect : byte { ClearRow, ClearColumn, Blast, ClearColour, LandBear, ActivateSpecial }

    /// <param name="AtSeconds">Seconds since the swap.</param>
    /// <param name="Cell">Where it begins, or where a bear is flying to.</param>
    /// <param name="ColourOrPiece">A colour, or the kind that a bear carries.</param>
    private readonly record struct PendingEffect(float AtSeconds, Effect Effect, int Cell, int ColourOrPiece, MechanicHit Hit, bool SpreadsJelly = false);

    private readonly List<PendingEffect> pendingEffects = [];
    private readonly float[] nextHitTimes;

    /// <summary>The event that last uncovered each cell: it doesn't hit what came to light.</summary>
    private readonly long[] revealedByEvent;

    /// <summary>Until when a bear has each cell for itself: those that fly together never choose the same.</summary>
    private readonly float[] targetReservedUntil;

    private float nowSeconds;
    private long lastEventId;

    private MechanicHit CreateHit(MechanicHitKind kind, int colour) => new(++lastEventId, MoveNumber, kind, colour);

    public void MarkRevealed(int cell, long hit) => revealedByEvent[cell] = hit;

    // ---- matches

    /// <param name="dragged">Where the player's hand was: special pieces are born there.</param>
    /// <param name="partner">The other piece of the swap.</param>
    private void BurstMatches(List<Match> matches, int dragged = -1, int partner = -1)
    {
        SpreadJelly(matches, together: dragged >= 0);
        var born = new List<(int Cell, PieceKind Piece, int Colour)>();
        foreach (var match in matches)
        {
            // Touching matches share one event.
            var hit = CreateHit(MechanicHitKind.Match, PieceColours[match.Cells[0]]);
            var heir = match.EarnedSpecial == ItemsTypes.NONE ? -1 : ChooseCellForSpecial(match, dragged, partner);
            if (heir >= 0) born.Add((heir, ToPieceKind(match.EarnedSpecial), PieceColours[heir]));
            foreach (var cell in match.Cells) DestroyPiece(cell, hit);
        }
        foreach (var (cell, piece, colour) in born)
        {
            if (Pieces[cell] == PieceKind.None && AcceptsPiece[cell]) PutPiece(cell, piece, colour);
        }
    }

    private int ChooseCellForSpecial(Match match, int dragged, int partner)
    {
        var first = -1;
        foreach (var cell in match.Cells)
        {
            if (TopLayer(cell) == SquareTypes.WireBlock) continue;
            if (cell == dragged) return cell;
            if (first < 0 || cell == partner) first = cell;
        }
        return first;
    }

    private void SpreadJelly(List<Match> matches, bool together)
    {
        if (!Goals.HasJellyGoal) return;
        if (together) SpreadJelly([.. matches.SelectMany(static match => match.Cells)]);
        else matches.ForEach(match => SpreadJelly(match.Cells));
    }

    /// <summary>What bursts together with a cell of jelly becomes jelly, too.</summary>
    private void SpreadJelly(IReadOnlyList<int> cells, bool brought = false)
    {
        if (!Goals.HasJellyGoal || !(brought || cells.Any(cell => TopObjects[cell] == null && HasLayer(cell, SquareTypes.JellyBlock)))) return;
        foreach (var cell in cells)
        {
            if (TopObjects[cell] == null && Layout.IsCell[cell] && layerCounts[cell] == 0) AddLayer(cell, SquareTypes.JellyBlock, cell, below: true);
        }
    }

    // ---- pieces

    /// <summary>Destroys the piece of a cell, unless something above it takes the hit. Special pieces go off a little later.</summary>
    private void DestroyPiece(int cell, MechanicHit hit)
    {
        if (revealedByEvent[cell] == hit.EventId) return;
        if (TopObjects[cell] is { } thing)
        {
            thing.ApplyHit(cell, hit);
            return;
        }
        if (TopLayer(cell) == SquareTypes.WireBlock)
        {
            HitCell(cell, hit);
            return;
        }
        var (piece, colour) = (Pieces[cell], PieceColours[cell]);
        if (!IsDestructible(piece)) return;
        Goals.OnPieceDestroyed(piece, colour);
        Score += 10;
        if (hasTimeBonus[cell]) GrantedSeconds += 5;
        Pieces[cell] = PieceKind.None;
        PieceColours[cell] = -1;
        hasTimeBonus[cell] = false;
        if (piece is PieceKind.Plain or PieceKind.TimeBomb) HitCell(cell, hit);
        else if (piece != PieceKind.Liquorice) ActivateSpecial(cell, piece, colour, hit.Color);
    }

    private void ActivateSpecial(int cell, PieceKind piece, int colour, int cause)
    {
        var hit = CreateHit(MechanicHitKind.PowerUp, colour);
        switch (piece)
        {
            case PieceKind.HorizontalStriped:
                pendingEffects.Add(new PendingEffect(nowSeconds + StripedDelaySeconds, Effect.ClearRow, cell, 0, hit));
                break;
            case PieceKind.VerticalStriped:
                pendingEffects.Add(new PendingEffect(nowSeconds + StripedDelaySeconds, Effect.ClearColumn, cell, 0, hit));
                break;
            case PieceKind.Wrapped:
                pendingEffects.Add(new PendingEffect(nowSeconds + WrappedDelaySeconds, Effect.Blast, cell, 0, hit));
                break;
            case PieceKind.ColourBomb:
                pendingEffects.Add(new PendingEffect(nowSeconds + ColourBombDelaySeconds, Effect.ClearColour, cell, cause >= 0 ? cause : MostCommonColour(), hit));
                break;
            case PieceKind.Bear:
                LaunchBears(cell, BearsPerLaunch, PieceKind.None, hit);
                break;
        }
    }

    private int MostCommonColour()
    {
        Span<int> counts = stackalloc int[8];
        foreach (var cell in Layout.Cells)
        {
            if (Pieces[cell] == PieceKind.Plain && TopObjects[cell] == null) counts[PieceColours[cell]]++;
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
    private void HitCell(int cell, MechanicHit hit)
    {
        if (revealedByEvent[cell] == hit.EventId && hit.EventId > 0) return;
        if (TopObjects[cell] is { } thing)
        {
            thing.ApplyHit(cell, hit);
            return;
        }
        var open = AcceptsPiece[cell];
        if (open && BoardObjects.Count > 0)
        {
            foreach (var beside in Layout.Neighbours[cell]) TopObjects[beside]?.ApplyHit(beside, hit.AsAdjacent());
        }
        if (nowSeconds < nextHitTimes[cell]) return;
        nextHitTimes[cell] = nowSeconds + MinSecondsBetweenHits;

        var top = TopLayer(cell);
        if (top is SquareTypes.UndestrBlock or SquareTypes.ChocoSpread) return;
        var fragile = Pieces[cell] == PieceKind.Liquorice;
        if (open)
        {
            foreach (var beside in Layout.Neighbours[cell])
            {
                if (!AcceptsPiece[beside] || (!fragile && Pieces[beside] == PieceKind.Liquorice)) HitCell(beside, hit.AsAdjacent());
            }
        }
        if (fragile)
        {
            DestroyPiece(cell, hit);
            return;
        }
        if (layerCounts[cell] == 0 || top is SquareTypes.JellyBlock or SquareTypes.Marshmallow) return;
        Goals.OnLayerDestroyed(RemoveTopLayer(cell));
    }

    /// <summary>The hit of a special piece on one cell.</summary>
    private void HitPieceAndCell(int cell, MechanicHit hit)
    {
        if (!Layout.IsCell[cell] || revealedByEvent[cell] == hit.EventId) return;
        if (TopObjects[cell] is { } thing)
        {
            thing.ApplyHit(cell, hit);
            return;
        }
        var (caged, piece) = (TopLayer(cell) == SquareTypes.WireBlock, Pieces[cell]);
        if (IsDestructible(piece)) DestroyPiece(cell, hit);
        if (!caged || !IsDestructible(piece)) HitCell(cell, hit);
    }

    // ---- special pieces

    /// <summary>Lets everything happen that has been set off.</summary>
    private void ApplyPendingEffects()
    {
        while (pendingEffects.Count > 0)
        {
            var next = 0;
            for (var i = 1; i < pendingEffects.Count; i++)
            {
                if (pendingEffects[i].AtSeconds < pendingEffects[next].AtSeconds) next = i;
            }
            var effect = pendingEffects[next];
            pendingEffects.RemoveAt(next);
            nowSeconds = Math.Max(nowSeconds, effect.AtSeconds);
            ApplyEffect(effect);
        }
        nowSeconds += 1;
    }

    private void ApplyEffect(in PendingEffect effect)
    {
        switch (effect.Effect)
        {
            case Effect.ClearRow or Effect.ClearColumn:
                HitCells((effect.Effect == Effect.ClearRow ? Layout.RowCells : Layout.ColumnCells)[effect.Cell], effect.Hit);
                break;
            case Effect.Blast:
                HitCells(Layout.BlastCells[effect.Cell], effect.Hit);
                break;
            case Effect.ClearColour:
                var hit = effect.Hit;
                HitCell(effect.Cell, hit);
                foreach (var cell in Layout.Cells)
                {
                    if (PieceColours[cell] == effect.ColourOrPiece) DestroyPiece(cell, hit);
                }
                break;
            case Effect.LandBear:
                LandBear(effect);
                break;
            case Effect.ActivateSpecial when IsSpecial(Pieces[effect.Cell]):
                DestroyPiece(effect.Cell, effect.Hit);
                break;
        }
    }

    private void HitCells(int[] cells, MechanicHit hit, bool jelly = false)
    {
        SpreadJelly(cells, jelly);
        foreach (var cell in cells) HitPieceAndCell(cell, hit);
    }

    // ---- bears

    private void LaunchBears(int cell, int flyers, PieceKind carried, MechanicHit hit)
    {
        var jelly = Goals.HasJellyGoal && HasLayer(cell, SquareTypes.JellyBlock);
        HitPieceAndCell(cell, hit);
        foreach (var beside in Layout.Neighbours[cell]) HitPieceAndCell(beside, hit);
        for (var i = 0; i < flyers; i++)
        {
            if (ReserveBearTarget(cell, jelly) is not (>= 0 and var target)) return;
            pendingEffects.Add(new PendingEffect(nowSeconds + BearDelaySeconds + i * 0.01f, Effect.LandBear, target, (int)carried, CreateHit(MechanicHitKind.PowerUp, -1), jelly));
        }
    }

    private void LandBear(in PendingEffect flight)
    {
        // What was chosen may be gone by now.
        var target = BearTargetRank(flight.Cell, flight.SpreadsJelly) >= 0 ? flight.Cell : ReserveBearTarget(flight.Cell, flight.SpreadsJelly);
        if (target < 0) return;
        if (flight.SpreadsJelly && layerCounts[target] == 0 && TopObjects[target] == null) AddLayer(target, SquareTypes.JellyBlock, target, below: true);
        var carried = (PieceKind)flight.ColourOrPiece;
        if (carried == PieceKind.Wrapped) HitCells(Layout.BlastCells[target], flight.Hit, flight.SpreadsJelly);
        else if (IsStriped(carried)) HitCells((carried == PieceKind.HorizontalStriped ? Layout.RowCells : Layout.ColumnCells)[target], flight.Hit, flight.SpreadsJelly);
        else HitPieceAndCell(target, flight.Hit);
    }

    private int ReserveBearTarget(int from, bool jelly)
    {
        var target = ChooseBearTarget(from, jelly);
        if (target < 0) return target;
        foreach (var cell in TopObjects[target] is { State.UsesCells: false } thing ? thing.Cells : [target]) targetReservedUntil[cell] = nowSeconds + BearDelaySeconds;
        return target;
    }

    /// <summary>What the level needs most, then the nearest of it; special pieces count as nearer.</summary>
    private int ChooseBearTarget(int from, bool jelly)
    {
        var place = Layout.PositionOf(from);
        var (best, bestRank, bestDistance) = (-1, int.MaxValue, float.MaxValue);
        foreach (var cell in Layout.Cells)
        {
            var rank = BearTargetRank(cell, jelly);
            if (rank < 0 || rank > bestRank || nowSeconds < targetReservedUntil[cell]) continue;
            var at = Layout.PositionOf(cell);
            var (x, y) = (at.X - place.X, at.Y - place.Y);
            var distance = 1.2f * MathF.Sqrt(x * x + y * y) - (IsSpecial(Pieces[cell]) ? 3 : 0) + 0.5f * Random.Value;
            if (rank == bestRank && distance >= bestDistance) continue;
            (best, bestRank, bestDistance) = (cell, rank, distance);
        }
        return best;
    }

    private int BearTargetRank(int cell, bool jelly)
    {
        if (TopObjects[cell] is { } thing) return !thing.CanBeHitByBear(cell) ? -1 : thing.HelpsGoal(cell) ? 0 : 5;
        var piece = Pieces[cell];
        var (solid, burns) = (!AcceptsPiece[cell], IsDestructible(piece));
        if (!burns && (!solid || TopLayer(cell) is SquareTypes.UndestrBlock or SquareTypes.ChocoSpread)) return -1;
        if (Goals.IsNeeded(piece, PieceColours[cell]) || Goals.IsNeeded(TopLayer(cell))) return 0;
        if (Goals.HasFallingGoal && Layout.PreviousInStream[cell] is >= 0 and var above && HoldsFallingGoal(above)) return 1;
        if (jelly && Goals.HasJellyGoal && burns && !HasLayer(cell, SquareTypes.JellyBlock)) return 2;
        return solid ? 5 : 6;
    }

    private bool HoldsFallingGoal(int cell) =>
        Pieces[cell] is PieceKind.Cherry or PieceKind.Pistachio or PieceKind.Bird || TopObjects[cell] is { IsMovingDown: true };
}
