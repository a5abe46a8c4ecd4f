namespace Tarnvik.Forge;

/// <summary>This part of the simulated board destroys pieces and layers, and sets off special pieces.</summary>
internal sealed partial class SimulatedBoard
{
    /// <summary>If the layers of a cell are hit twice within this time, only the first hit counts. The real game has the same rule.</summary>
    private const float MinSecondsBetweenHits = 0.2f;

    // The time from a hit on a special piece to its effect. If a colour bomb turns pieces into striped or wrapped ones, these take effect one after another,
    // at intervals of SpecialPieceActivationIntervalSeconds.
    private const float StripedPieceEffectDelaySeconds = 0.03f, WrappedPieceEffectDelaySeconds = 0.35f, BearFlightSeconds = 0.45f,
        ColourBombEffectDelaySeconds = 0.1f, SpecialPieceActivationIntervalSeconds = 0.1f;

    private const int BearsLaunchedPerBearPiece = 2, BearsLaunchedPerBearPair = 4;

    private enum EffectKind : byte { ClearRow, ClearColumn, Blast, ClearColour, LandBear, ActivateSpecial }

    /// <summary>A delayed effect of a special piece.</summary>
    /// <param name="StartSeconds">The simulated time at which the effect happens.</param>
    /// <param name="Cell">The cell where the effect starts, or where a flying bear will land.</param>
    /// <param name="ColourOrPiece">The colour that a colour bomb destroys, or the kind of special piece that a bear carries.</param>
    private readonly record struct PendingEffect(
        float StartSeconds, EffectKind Effect, int Cell, int ColourOrPiece, MechanicHit Hit, bool ShouldSpreadJelly = false);

    private readonly List<PendingEffect> pendingEffects = [];
    private readonly float[] nextAllowedHitTimes;

    /// <summary>For each cell, the ID of the hit that removed its cover. The same hit can't also destroy what was under the cover.</summary>
    private readonly long[] hitIdThatUncoveredCell;

    /// <summary>For each cell, the time until which it is reserved for a flying bear. Until then, other bears choose different cells.</summary>
    private readonly float[] bearReservationEndTimes;

    private float simulatedSeconds;
    private long lastAssignedHitId;

    private MechanicHit CreateHit(MechanicHitKind kind, int colour) => new(++lastAssignedHitId, MoveNumber, kind, colour);

    public void MarkRevealed(int cell, long hitId) => hitIdThatUncoveredCell[cell] = hitId;

    // ---- matches

    /// <param name="draggedCell">The cell onto which the player dragged a piece. If its match earns a special piece, the special piece appears there. -1 if
    /// the matches formed without a swap.</param>
    /// <param name="partnerCell">The cell of the other piece in the swap.</param>
    private void DestroyMatches(List<Match> matches, int draggedCell = -1, int partnerCell = -1)
    {
        SpreadJelly(matches, shouldCombineMatches: draggedCell >= 0);
        var newSpecialPieces = new List<(int Cell, PieceKind Piece, int Colour)>();
        foreach (var match in matches)
        {
            // Use the same hit for all cells of the match. Most objects then take only one hit, even if they are next to several matched cells.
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

    private void SpreadJelly(List<Match> matches, bool shouldCombineMatches)
    {
        if (!Goals.HasJellyGoal) return;
        if (shouldCombineMatches) SpreadJelly([.. matches.SelectMany(static match => match.Cells)]);
        else matches.ForEach(match => SpreadJelly(match.Cells));
    }

    /// <summary>
    /// Spreads jelly to these cells if one already has jelly, or if <paramref name="isForced"/> is true. Cells with an object or another layer get no jelly.
    /// </summary>
    private void SpreadJelly(IReadOnlyList<int> cells, bool isForced = false)
    {
        if (!Goals.HasJellyGoal || !(isForced || cells.Any(cell => TopObjectByCell[cell] == null && HasLayer(cell, SquareTypes.JellyBlock)))) return;
        foreach (var cell in cells)
        {
            if (TopObjectByCell[cell] == null && Layout.IsExistingCell[cell] && layerCounts[cell] == 0)
                AddLayer(cell, SquareTypes.JellyBlock, cell, atBottom: true);
        }
    }

    // ---- pieces

    /// <summary>
    /// Destroys the piece in a cell, unless an object or wire in the same cell takes the hit instead. Special pieces take effect a little later.
    /// </summary>
    private void DestroyPiece(int cell, MechanicHit hit)
    {
        if (hitIdThatUncoveredCell[cell] == hit.EventId) return;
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

    private void ActivateSpecialPiece(int cell, PieceKind piece, int colour, int colourOfHit)
    {
        var hit = CreateHit(MechanicHitKind.PowerUp, colour);
        switch (piece)
        {
            case PieceKind.HorizontalStriped:
                pendingEffects.Add(new PendingEffect(simulatedSeconds + StripedPieceEffectDelaySeconds, EffectKind.ClearRow, cell, 0, hit));
                break;
            case PieceKind.VerticalStriped:
                pendingEffects.Add(new PendingEffect(simulatedSeconds + StripedPieceEffectDelaySeconds, EffectKind.ClearColumn, cell, 0, hit));
                break;
            case PieceKind.Wrapped:
                pendingEffects.Add(new PendingEffect(simulatedSeconds + WrappedPieceEffectDelaySeconds, EffectKind.Blast, cell, 0, hit));
                break;
            case PieceKind.ColourBomb:
                pendingEffects.Add(new PendingEffect(
                    simulatedSeconds + ColourBombEffectDelaySeconds, EffectKind.ClearColour, cell, colourOfHit >= 0 ? colourOfHit : FindMostCommonColour(),
                    hit));
                break;
            case PieceKind.Bear:
                LaunchBears(cell, BearsLaunchedPerBearPiece, PieceKind.None, hit);
                break;
        }
    }

    private int FindMostCommonColour()
    {
        Span<int> counts = stackalloc int[8];
        foreach (var cell in Layout.ExistingCellIndexes)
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

    /// <summary>
    /// If an object occupies the cell, hits only this object. Otherwise, removes the cell's top layer if possible, and hits the objects and obstacles beside
    /// the cell.
    /// </summary>
    private void HitCell(int cell, MechanicHit hit)
    {
        if (hitIdThatUncoveredCell[cell] == hit.EventId && hit.EventId > 0) return;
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

    /// <summary>Hits both the piece and the layers in a cell, as special pieces do.</summary>
    private void HitPieceAndCell(int cell, MechanicHit hit)
    {
        if (!Layout.IsExistingCell[cell] || hitIdThatUncoveredCell[cell] == hit.EventId) return;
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

    /// <summary>Carries out the delayed effects of special pieces, earliest first. These effects can set off further special pieces.</summary>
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
                HitCells(Layout.ExplosionCells[effect.Cell], effect.Hit);
                break;
            case EffectKind.ClearColour:
                var hit = effect.Hit;
                HitCell(effect.Cell, hit);
                foreach (var cell in Layout.ExistingCellIndexes)
                {
                    if (PieceColours[cell] == effect.ColourOrPiece) DestroyPiece(cell, hit);
                }
                break;
            case EffectKind.LandBear:
                ApplyBearLanding(effect);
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
            if (ReserveBearLandingCell(cell, spreadsJelly) is not (>= 0 and var target)) return;
            pendingEffects.Add(new PendingEffect(
                simulatedSeconds + BearFlightSeconds + i * 0.01f, EffectKind.LandBear, target, (int)carriedPiece, CreateHit(MechanicHitKind.PowerUp, -1),
                spreadsJelly));
        }
    }

    private void ApplyBearLanding(in PendingEffect landing)
    {
        // If something else has destroyed the target in the meantime, the bear flies to another target.
        var target = RankCellForBearLanding(landing.Cell, landing.ShouldSpreadJelly) >= 0
            ? landing.Cell
            : ReserveBearLandingCell(landing.Cell, landing.ShouldSpreadJelly);
        if (target < 0) return;
        if (landing.ShouldSpreadJelly && layerCounts[target] == 0 && TopObjectByCell[target] == null)
            AddLayer(target, SquareTypes.JellyBlock, target, atBottom: true);
        var carriedPiece = (PieceKind)landing.ColourOrPiece;
        if (carriedPiece == PieceKind.Wrapped) HitCells(Layout.ExplosionCells[target], landing.Hit, landing.ShouldSpreadJelly);
        else if (IsStripedPiece(carriedPiece))
            HitCells((carriedPiece == PieceKind.HorizontalStriped ? Layout.RowCells : Layout.ColumnCells)[target], landing.Hit, landing.ShouldSpreadJelly);
        else HitPieceAndCell(target, landing.Hit);
    }

    private int ReserveBearLandingCell(int from, bool spreadsJelly)
    {
        var target = ChooseBearLandingCell(from, spreadsJelly);
        if (target < 0) return target;
        foreach (var cell in TopObjectByCell[target] is { State.UsesCells: false } boardObject ? boardObject.Cells : [target])
            bearReservationEndTimes[cell] = simulatedSeconds + BearFlightSeconds;
        return target;
    }

    /// <summary>
    /// Returns the cell to which a bear should fly: the most useful one for the goals, or the nearest of several equally useful ones. -1 if no cell is
    /// suitable.
    /// </summary>
    private int ChooseBearLandingCell(int from, bool spreadsJelly)
    {
        var startPosition = Layout.GetGridPosition(from);
        var (best, bestRank, bestDistance) = (-1, int.MaxValue, float.MaxValue);
        foreach (var cell in Layout.ExistingCellIndexes)
        {
            var rank = RankCellForBearLanding(cell, spreadsJelly);
            if (rank < 0 || rank > bestRank || simulatedSeconds < bearReservationEndTimes[cell]) continue;
            var cellPosition = Layout.GetGridPosition(cell);
            var (x, y) = (cellPosition.X - startPosition.X, cellPosition.Y - startPosition.Y);
            // Bears prefer special pieces, so treat these as nearer than they are.
            var distance = 1.2f * MathF.Sqrt(x * x + y * y) - (IsSpecialPiece(Pieces[cell]) ? 3 : 0) + 0.5f * Random.NextFraction;
            if (rank == bestRank && distance >= bestDistance) continue;
            (best, bestRank, bestDistance) = (cell, rank, distance);
        }
        return best;
    }

    private int RankCellForBearLanding(int cell, bool spreadsJelly)
    {
        if (TopObjectByCell[cell] is { } boardObject) return !boardObject.CanBeHitByBear(cell) ? -1 : boardObject.IsHitUsefulForGoal(cell) ? 0 : 5;
        var piece = Pieces[cell];
        var (isSolid, isDestructible) = (!CanPieceEnter[cell], IsDestructible(piece));
        if (!isDestructible && (!isSolid || GetTopLayer(cell) is SquareTypes.UndestrBlock or SquareTypes.ChocoSpread)) return -1;
        if (Goals.HasUnmetGoal(piece, PieceColours[cell]) || Goals.HasUnmetGoal(GetTopLayer(cell))) return 0;
        if (Goals.HasGoalThatNeedsExit && Layout.PreviousCellInFallPath[cell] is >= 0 and var above && HasPieceThatNeedsExit(above)) return 1;
        if (spreadsJelly && Goals.HasJellyGoal && isDestructible && !HasLayer(cell, SquareTypes.JellyBlock)) return 2;
        return isSolid ? 5 : 6;
    }

    private bool HasPieceThatNeedsExit(int cell) =>
        Pieces[cell] is PieceKind.Cherry or PieceKind.Pistachio or PieceKind.Bird || TopObjectByCell[cell] is { IsMovingDown: true };
}
