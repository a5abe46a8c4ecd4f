namespace Tarnvik.Forge;

/// <summary>What bursts, what that hits, and what it sets off.</summary>
internal sealed partial class SimulatedBoard
{
    /// <summary>The game counts hits on one cell that follow each other faster than this as one.</summary>
    private const float MinSecondsBetweenHits = 0.2f;

    // When each kind of special piece acts after it was set off, in seconds.
    private const float StripedDelaySeconds = 0.03f, WrappedDelaySeconds = 0.35f, BearDelaySeconds = 0.45f, ColourBombDelaySeconds = 0.1f, ChainDelaySeconds = 0.1f;

    private const int BearsPerActivation = 2, BearsPerPairActivation = 4;

    private enum EffectKind : byte { ClearRow, ClearColumn, Blast, ClearColour, LandBear, ActivateSpecial }

    /// <param name="StartSeconds">Seconds since the swap.</param>
    /// <param name="Cell">Where it begins, or where a bear is flying to.</param>
    /// <param name="ColourOrPiece">A colour, or the kind that a bear carries.</param>
    private readonly record struct PendingEffect(float StartSeconds, EffectKind Effect, int Cell, int ColourOrPiece, MechanicHit Hit, bool ShouldSpreadJelly = false);

    private readonly List<PendingEffect> pendingEffects = [];
    private readonly float[] nextAllowedHitTimes;

    /// <summary>The event that last uncovered each cell: it doesn't hit what came to light.</summary>
    private readonly long[] revealingHitIds;

    /// <summary>Until when a bear has each cell for itself: those that fly together never choose the same.</summary>
    private readonly float[] bearTargetReservedUntil;

    private float simulatedSeconds;
    private long lastHitId;

    private MechanicHit CreateHit(MechanicHitKind kind, int colour) => new(++lastHitId, MoveNumber, kind, colour);

    public void MarkRevealed(int cell, long hitId) => revealingHitIds[cell] = hitId;

    // ---- matches

    /// <param name="draggedCell">Where the player's hand was: special pieces are born there.</param>
    /// <param name="partnerCell">The other piece of the swap.</param>
    private void DestroyMatches(List<Match> matches, int draggedCell = -1, int partnerCell = -1)
    {
        SpreadJelly(matches, asOneGroup: draggedCell >= 0);
        var newSpecialPieces = new List<(int Cell, PieceKind Piece, int Colour)>();
        foreach (var match in matches)
        {
            // Touching matches share one event.
            var hit = CreateHit(MechanicHitKind.Match, PieceColours[match.Cells[0]]);
            var specialPieceCell = match.EarnedSpecialType == ItemsTypes.NONE ? -1 : ChooseCellForSpecialPiece(match, draggedCell, partnerCell);
            if (specialPieceCell >= 0) newSpecialPieces.Add((specialPieceCell, ToPieceKind(match.EarnedSpecialType), PieceColours[specialPieceCell]));
            foreach (var cell in match.Cells) DestroyPiece(cell, hit);
        }
        foreach (var (cell, piece, colour) in newSpecialPieces)
        {
            if (Pieces[cell] == PieceKind.None && CanPieceEnter[cell]) PutPiece(cell, piece, colour);
        }
    }

    private int ChooseCellForSpecialPiece(Match match, int draggedCell, int partnerCell)
    {
        var first = -1;
        foreach (var cell in match.Cells)
        {
            if (GetTopLayer(cell) == SquareTypes.WireBlock) continue;
            if (cell == draggedCell) return cell;
            if (first < 0 || cell == partnerCell) first = cell;
        }
        return first;
    }

    private void SpreadJelly(List<Match> matches, bool asOneGroup)
    {
        if (!Goals.HasJellyGoal) return;
        if (asOneGroup) SpreadJelly([.. matches.SelectMany(static match => match.Cells)]);
        else matches.ForEach(match => SpreadJelly(match.Cells));
    }

    /// <summary>What bursts together with a cell of jelly becomes jelly, too.</summary>
    private void SpreadJelly(IReadOnlyList<int> cells, bool isForced = false)
    {
        if (!Goals.HasJellyGoal || !(isForced || cells.Any(cell => TopObjectByCell[cell] == null && HasLayer(cell, SquareTypes.JellyBlock)))) return;
        foreach (var cell in cells)
        {
            if (TopObjectByCell[cell] == null && Layout.IsCell[cell] && layerCounts[cell] == 0) AddLayer(cell, SquareTypes.JellyBlock, cell, atBottom: true);
        }
    }

    // ---- pieces

    /// <summary>Destroys the piece of a cell, unless something above it takes the hit. Special pieces go off a little later.</summary>
    private void DestroyPiece(int cell, MechanicHit hit)
    {
        if (revealingHitIds[cell] == hit.EventId) return;
        if (TopObjectByCell[cell] is { } boardObject)
        {
            boardObject.ApplyHit(cell, hit);
            return;
        }
        if (GetTopLayer(cell) == SquareTypes.WireBlock)
        {
            HitCell(cell, hit);
            return;
        }
        var (piece, colour) = (Pieces[cell], PieceColours[cell]);
        if (!IsDestructible(piece)) return;
        Goals.OnPieceDestroyed(piece, colour);
        Score += 10;
        if (hasTimeBonus[cell]) BonusSeconds += 5;
        Pieces[cell] = PieceKind.None;
        PieceColours[cell] = -1;
        hasTimeBonus[cell] = false;
        if (piece is PieceKind.Plain or PieceKind.TimeBomb) HitCell(cell, hit);
        else if (piece != PieceKind.Liquorice) ActivateSpecialPiece(cell, piece, colour, hit.Color);
    }

    private void ActivateSpecialPiece(int cell, PieceKind piece, int colour, int hittingColour)
    {
        var hit = CreateHit(MechanicHitKind.PowerUp, colour);
        switch (piece)
        {
            case PieceKind.HorizontalStriped:
                pendingEffects.Add(new PendingEffect(simulatedSeconds + StripedDelaySeconds, EffectKind.ClearRow, cell, 0, hit));
                break;
            case PieceKind.VerticalStriped:
                pendingEffects.Add(new PendingEffect(simulatedSeconds + StripedDelaySeconds, EffectKind.ClearColumn, cell, 0, hit));
                break;
            case PieceKind.Wrapped:
                pendingEffects.Add(new PendingEffect(simulatedSeconds + WrappedDelaySeconds, EffectKind.Blast, cell, 0, hit));
                break;
            case PieceKind.ColourBomb:
                pendingEffects.Add(new PendingEffect(simulatedSeconds + ColourBombDelaySeconds, EffectKind.ClearColour, cell, hittingColour >= 0 ? hittingColour : FindMostCommonColour(), hit));
                break;
            case PieceKind.Bear:
                LaunchBears(cell, BearsPerActivation, PieceKind.None, hit);
                break;
        }
    }

    private int FindMostCommonColour()
    {
        Span<int> counts = stackalloc int[8];
        foreach (var cell in Layout.CellIndexes)
        {
            if (Pieces[cell] == PieceKind.Plain && TopObjectByCell[cell] == null) counts[PieceColours[cell]]++;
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
        if (revealingHitIds[cell] == hit.EventId && hit.EventId > 0) return;
        if (TopObjectByCell[cell] is { } boardObject)
        {
            boardObject.ApplyHit(cell, hit);
            return;
        }
        var acceptsPiece = CanPieceEnter[cell];
        if (acceptsPiece && BoardObjects.Count > 0)
        {
            foreach (var neighbour in Layout.NeighbourCells[cell]) TopObjectByCell[neighbour]?.ApplyHit(neighbour, hit.AsAdjacent());
        }
        if (simulatedSeconds < nextAllowedHitTimes[cell]) return;
        nextAllowedHitTimes[cell] = simulatedSeconds + MinSecondsBetweenHits;

        var top = GetTopLayer(cell);
        if (top is SquareTypes.UndestrBlock or SquareTypes.ChocoSpread) return;
        var hasLiquorice = Pieces[cell] == PieceKind.Liquorice;
        if (acceptsPiece)
        {
            foreach (var neighbour in Layout.NeighbourCells[cell])
            {
                if (!CanPieceEnter[neighbour] || (!hasLiquorice && Pieces[neighbour] == PieceKind.Liquorice)) HitCell(neighbour, hit.AsAdjacent());
            }
        }
        if (hasLiquorice)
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
        if (!Layout.IsCell[cell] || revealingHitIds[cell] == hit.EventId) return;
        if (TopObjectByCell[cell] is { } boardObject)
        {
            boardObject.ApplyHit(cell, hit);
            return;
        }
        var (isCaged, piece) = (GetTopLayer(cell) == SquareTypes.WireBlock, Pieces[cell]);
        if (IsDestructible(piece)) DestroyPiece(cell, hit);
        if (!isCaged || !IsDestructible(piece)) HitCell(cell, hit);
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
                if (pendingEffects[i].StartSeconds < pendingEffects[next].StartSeconds) next = i;
            }
            var effect = pendingEffects[next];
            pendingEffects.RemoveAt(next);
            simulatedSeconds = Math.Max(simulatedSeconds, effect.StartSeconds);
            ApplyEffect(effect);
        }
        simulatedSeconds += 1;
    }

    private void ApplyEffect(in PendingEffect effect)
    {
        switch (effect.Effect)
        {
            case EffectKind.ClearRow or EffectKind.ClearColumn:
                HitCells((effect.Effect == EffectKind.ClearRow ? Layout.RowCells : Layout.ColumnCells)[effect.Cell], effect.Hit);
                break;
            case EffectKind.Blast:
                HitCells(Layout.WrappedBlastCells[effect.Cell], effect.Hit);
                break;
            case EffectKind.ClearColour:
                var hit = effect.Hit;
                HitCell(effect.Cell, hit);
                foreach (var cell in Layout.CellIndexes)
                {
                    if (PieceColours[cell] == effect.ColourOrPiece) DestroyPiece(cell, hit);
                }
                break;
            case EffectKind.LandBear:
                LandBear(effect);
                break;
            case EffectKind.ActivateSpecial when IsSpecialPiece(Pieces[effect.Cell]):
                DestroyPiece(effect.Cell, effect.Hit);
                break;
        }
    }

    private void HitCells(int[] cells, MechanicHit hit, bool spreadsJelly = false)
    {
        SpreadJelly(cells, spreadsJelly);
        foreach (var cell in cells) HitPieceAndCell(cell, hit);
    }

    // ---- bears

    private void LaunchBears(int cell, int bearCount, PieceKind carriedPiece, MechanicHit hit)
    {
        var spreadsJelly = Goals.HasJellyGoal && HasLayer(cell, SquareTypes.JellyBlock);
        HitPieceAndCell(cell, hit);
        foreach (var neighbour in Layout.NeighbourCells[cell]) HitPieceAndCell(neighbour, hit);
        for (var i = 0; i < bearCount; i++)
        {
            if (ReserveBearTarget(cell, spreadsJelly) is not (>= 0 and var target)) return;
            pendingEffects.Add(new PendingEffect(simulatedSeconds + BearDelaySeconds + i * 0.01f, EffectKind.LandBear, target, (int)carriedPiece, CreateHit(MechanicHitKind.PowerUp, -1), spreadsJelly));
        }
    }

    private void LandBear(in PendingEffect landing)
    {
        // What was chosen may be gone by now.
        var target = GetBearTargetRank(landing.Cell, landing.ShouldSpreadJelly) >= 0 ? landing.Cell : ReserveBearTarget(landing.Cell, landing.ShouldSpreadJelly);
        if (target < 0) return;
        if (landing.ShouldSpreadJelly && layerCounts[target] == 0 && TopObjectByCell[target] == null) AddLayer(target, SquareTypes.JellyBlock, target, atBottom: true);
        var carriedPiece = (PieceKind)landing.ColourOrPiece;
        if (carriedPiece == PieceKind.Wrapped) HitCells(Layout.WrappedBlastCells[target], landing.Hit, landing.ShouldSpreadJelly);
        else if (IsStripedPiece(carriedPiece)) HitCells((carriedPiece == PieceKind.HorizontalStriped ? Layout.RowCells : Layout.ColumnCells)[target], landing.Hit, landing.ShouldSpreadJelly);
        else HitPieceAndCell(target, landing.Hit);
    }

    private int ReserveBearTarget(int from, bool spreadsJelly)
    {
        var target = ChooseBearTarget(from, spreadsJelly);
        if (target < 0) return target;
        foreach (var cell in TopObjectByCell[target] is { State.UsesCells: false } boardObject ? boardObject.Cells : [target]) bearTargetReservedUntil[cell] = simulatedSeconds + BearDelaySeconds;
        return target;
    }

    /// <summary>What the level needs most, then the nearest of it; special pieces count as nearer.</summary>
    private int ChooseBearTarget(int from, bool spreadsJelly)
    {
        var startPosition = Layout.GetGridPosition(from);
        var (best, bestRank, bestDistance) = (-1, int.MaxValue, float.MaxValue);
        foreach (var cell in Layout.CellIndexes)
        {
            var rank = GetBearTargetRank(cell, spreadsJelly);
            if (rank < 0 || rank > bestRank || simulatedSeconds < bearTargetReservedUntil[cell]) continue;
            var cellPosition = Layout.GetGridPosition(cell);
            var (x, y) = (cellPosition.X - startPosition.X, cellPosition.Y - startPosition.Y);
            var distance = 1.2f * MathF.Sqrt(x * x + y * y) - (IsSpecialPiece(Pieces[cell]) ? 3 : 0) + 0.5f * Random.NextFraction;
            if (rank == bestRank && distance >= bestDistance) continue;
            (best, bestRank, bestDistance) = (cell, rank, distance);
        }
        return best;
    }

    private int GetBearTargetRank(int cell, bool spreadsJelly)
    {
        if (TopObjectByCell[cell] is { } boardObject) return !boardObject.CanBeHitByBear(cell) ? -1 : boardObject.WouldHitHelpGoal(cell) ? 0 : 5;
        var piece = Pieces[cell];
        var (isSolid, isDestructible) = (!CanPieceEnter[cell], IsDestructible(piece));
        if (!isDestructible && (!isSolid || GetTopLayer(cell) is SquareTypes.UndestrBlock or SquareTypes.ChocoSpread)) return -1;
        if (Goals.IsNeededForGoal(piece, PieceColours[cell]) || Goals.IsNeededForGoal(GetTopLayer(cell))) return 0;
        if (Goals.HasGoalAtExit && Layout.PreviousCellInStream[cell] is >= 0 and var above && HasFallingGoalPiece(above)) return 1;
        if (spreadsJelly && Goals.HasJellyGoal && isDestructible && !HasLayer(cell, SquareTypes.JellyBlock)) return 2;
        return isSolid ? 5 : 6;
    }

    private bool HasFallingGoalPiece(int cell) =>
        Pieces[cell] is PieceKind.Cherry or PieceKind.Pistachio or PieceKind.Bird || TopObjectByCell[cell] is { IsMovingDown: true };
}
