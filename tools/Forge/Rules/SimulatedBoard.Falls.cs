namespace Tarnvik.Forge;

/// <summary>This part of the simulated board lets pieces fall until nothing moves, and destroys the matches that form as they fall.</summary>
internal sealed partial class SimulatedBoard
{
    private const int MaxSettlingRounds = 200;

    /// <summary>
    /// The probability that a new piece avoids the colour of the two pieces below it. With this value, simulated levels last as long as levels of the real
    /// game.
    /// </summary>
    private const float ChanceToAvoidInstantMatch = 0.2f;

    private readonly Spawners[] lastSpawnedPieceKindByCell;

    private readonly List<int[]> fallPathsWithNewPiece = [];

    public void RunUntilNothingMoves()
    {
        for (var round = 0; round < MaxSettlingRounds; round++)
        {
            MovePiecesDown();
            RemoveUncoveredMarshmallows();
            var matches = FindMatches();
            if (matches.Count == 0) break;
            DestroyMatches(matches);
            ApplyPendingEffects();
        }
    }

    private void MovePiecesDown()
    {
        for (var round = 0; round < MaxSettlingRounds; round++)
        {
            foreach (var fallPath in Layout.FallPathCells) CloseGapsInFallPath(fallPath);
            AddEnteringPieces();
            if (CollectPiecesAtExits() | MoveFreedAnimalsDown()) continue;
            if (!SlidePiecesDiagonally()) return;
        }
    }

    /// <summary>Lets pieces fall into the empty cells below them, unless something holds them.</summary>
    private void CloseGapsInFallPath(int[] fallPath)
    {
        // The position of the next occupied or blocked cell down the path. A piece can fall as far as the cell before it.
        var nextBlockedIndex = fallPath.Length;
        for (var i = fallPath.Length - 1; i >= 0; i--)
        {
            var cell = fallPath[i];
            if (!CanPieceEnter[cell])
            {
                nextBlockedIndex = i;
                continue;
            }
            if (Pieces[cell] == PieceKind.None) continue;
            if (nextBlockedIndex > i + 1 && CanPieceLeave[cell])
            {
                var to = fallPath[--nextBlockedIndex];
                ExchangePieces(cell, to);
            }
            else nextBlockedIndex = i;
        }
    }

    private void AddEnteringPieces()
    {
        do
        {
            // As in the real game, each round adds one new piece to each path. The order matters, because a new piece's colour depends on its neighbours.
            fallPathsWithNewPiece.Clear();
            foreach (var fallPath in Layout.FallPathCells)
            {
                if (!Layout.IsEntryCell[fallPath[0]] || !CanPieceEnter[fallPath[0]] || Pieces[fallPath[0]] != PieceKind.None) continue;
                AddEnteringPiece(fallPath);
                fallPathsWithNewPiece.Add(fallPath);
            }
            foreach (var fallPath in fallPathsWithNewPiece) CloseGapsInFallPath(fallPath);
        }
        while (fallPathsWithNewPiece.Count > 0);
    }

    private void AddEnteringPiece(int[] fallPath)
    {
        var entryCell = fallPath[0];
        var piece = Layout.Spawners[entryCell] is { SpawnersType: not Spawners.None } spawner && !Goals.AreAllGoalsMet
            ? ChoosePieceFromSpawner(spawner, entryCell)
            : PieceKind.Plain;
        if (piece == PieceKind.Plain) piece = ChoosePlainPieceOrFruit(entryCell);
        PutPiece(entryCell, piece,
            ChooseRandomColour(entryCell, excludedColour: Random.NextBool(ChanceToAvoidInstantMatch) ? GetSharedColourOfTwoPiecesBelow(fallPath) : -1),
            Layout.SourceBoard.bombTimer);
        if (isTimeLimited && piece == PieceKind.Plain && Random.NextInRange(0, 30) == 1 && TimeBonusPieceCount < 2) hasTimeBonus[entryCell] = true;
    }

    /// <summary>
    /// Returns the colour that the top two pieces in the path share, or -1 if their colours differ. A new piece of this colour would complete a match.
    /// </summary>
    private int GetSharedColourOfTwoPiecesBelow(int[] fallPath)
    {
        var first = 1;
        while (first < fallPath.Length && CanPieceEnter[fallPath[first]] && Pieces[fallPath[first]] == PieceKind.None) first++;
        return first + 1 < fallPath.Length && PieceColours[fallPath[first]] == PieceColours[fallPath[first + 1]] ? PieceColours[fallPath[first]] : -1;
    }

    private PieceKind ChoosePlainPieceOrFruit(int cell) =>
        Goals.HasGoalThatNeedsExit && !Layout.IsLastCellOfFallPath[cell] ? Goals.ChooseFruitOrPlainPiece(this) : PieceKind.Plain;

    private PieceKind ChoosePieceFromSpawner(SingleSpawn spawner, int entryCell)
    {
        if (spawner.SpawnersType == Spawners.Ingredient || spawner.SpawnersType_2 == Spawners.Ingredient)
        {
            var settings = spawner.SpawnersType == Spawners.Ingredient ? spawner.IngredentSpawner_01 : spawner.IngredentSpawner_02;
            return Layout.IsLastCellOfFallPath[entryCell]
                ? PieceKind.Plain
                : Goals.ChooseFruitFromSpawner(this, settings.Ingredient_01, settings.Ingredient_02);
        }
        return ToPieceKind(SpawnedPieceSelector.ToItemType(
            SpawnedPieceSelector.SelectNextSpawnKind(spawner, ref lastSpawnedPieceKindByCell[entryCell], Random.NextFraction)));
    }

    private bool CollectPiecesAtExits()
    {
        if (!Goals.HasGoalThatNeedsExit) return false;
        var hasCollected = false;
        foreach (var cell in Layout.ExistingCellIndexes)
        {
            if (Pieces[cell] is not (PieceKind.Cherry or PieceKind.Pistachio or PieceKind.Bird) || !CanPieceLeave[cell]) continue;
            if (!Layout.IsExitCell[cell] && !(Layout.NextCellInFallPath[cell] >= 0 && CanNeverHoldPiece(Layout.NextCellInFallPath[cell]))) continue;
            if (!Goals.TryCollectAtExit(Pieces[cell])) continue;
            Pieces[cell] = PieceKind.None;
            hasCollected = true;
        }
        return hasCollected;
    }

    private bool MoveFreedAnimalsDown()
    {
        var hasMoved = false;
        for (var i = BoardObjects.Count - 1; i >= 0; i--) hasMoved |= BoardObjects[i].TryMoveDown();
        return hasMoved;
    }

    private bool SlidePiecesDiagonally()
    {
        var hasMoved = false;
        foreach (var cell in Layout.ExistingCellIndexes)
        {
            if (Pieces[cell] == PieceKind.None || !CanPieceLeave[cell]) continue;
            var (first, second) = Layout.DiagonalCellsBelow[cell];
            var to = CanSlideInto(first) ? first : CanSlideInto(second) ? second : -1;
            if (to < 0) continue;
            ExchangePieces(cell, to);
            hasMoved = true;
        }
        return hasMoved;
    }

    /// <summary>True if the cell is empty and no piece can fall into it from above. Only then may a piece slide into it diagonally.</summary>
    private bool CanSlideInto(int cell)
    {
        if (!Layout.IsExistingCell[cell] || Pieces[cell] != PieceKind.None || !CanPieceEnter[cell]) return false;
        foreach (var above in Layout.EarlierCellsInFallPath[cell])
        {
            if (!CanPieceLeave[above] || !CanPieceEnter[above]) return true;
            if (Pieces[above] != PieceKind.None) return false;
            if (Layout.IsEntryCell[above]) return false;
            if (!Layout.IsCellRefilled[above]) return true;
        }
        return Layout.EarlierCellsInFallPath[cell].Length == 0 && !Layout.IsEntryCell[cell];
    }

    /// <summary>Removes the marshmallows that no other layer, object or liquorice covers any more, and counts them for the goal.</summary>
    private void RemoveUncoveredMarshmallows()
    {
        if (!Goals.HasMarshmallowGoal) return;
        foreach (var cell in Layout.ExistingCellIndexes)
        {
            if (GetTopLayer(cell) != SquareTypes.Marshmallow || TopObjectByCell[cell] != null) continue;
            var upperLeftCell = layerAreaUpperLeftCells[cell * MaxLayersPerCell + layerCounts[cell] - 1];
            if (!IsMarshmallowUncovered(upperLeftCell)) continue;
            Goals.OnLayerDestroyed(RemoveTopLayer(cell));
        }
    }

    private bool IsMarshmallowUncovered(int upperLeftCell)
    {
        foreach (var cell in Layout.ExistingCellIndexes)
        {
            for (var i = 0; i < layerCounts[cell]; i++)
            {
                if (layers[cell * MaxLayersPerCell + i] != SquareTypes.Marshmallow || layerAreaUpperLeftCells[cell * MaxLayersPerCell + i] != upperLeftCell)
                    continue;
                if (i < layerCounts[cell] - 1 || Pieces[cell] == PieceKind.Liquorice || TopObjectByCell[cell] != null) return false;
            }
        }
        return true;
    }
}
