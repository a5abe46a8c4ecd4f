namespace Tarnvik.Forge;

/// <summary>Pieces fall, slide and enter until the board is at rest, and matches that come about burst.</summary>
internal sealed partial class SimulatedBoard
{
    private const int MaxRounds = 200;

    /// <summary>So often a new piece is close enough behind the last to see its colour. Measured: with it, levels take as many moves here as in the game.</summary>
    private const float LookAheadChance = 0.2f;

    private readonly Spawners[] lastSpawned;

    /// <summary>The streams that have just got a piece.</summary>
    private readonly List<int[]> enteredStreams = [];

    public void RunUntilAtRest()
    {
        for (var round = 0; round < MaxRounds; round++)
        {
            MovePiecesDown();
            RemoveFreeMarshmallows();
            var matches = FindMatches();
            if (matches.Count == 0) break;
            BurstMatches(matches);
            ApplyPendingEffects();
        }
    }

    private void MovePiecesDown()
    {
        for (var round = 0; round < MaxRounds; round++)
        {
            foreach (var stream in Layout.Streams) CloseGaps(stream);
            AddEnteringPieces();
            if (RemoveArrivedPieces() | MoveGiantsDown()) continue;
            if (!SlidePieces()) return;
        }
    }

    /// <summary>Pieces of one stream close up, as far as nothing holds them.</summary>
    private void CloseGaps(int[] stream)
    {
        // The nearest free cell downstream that the pieces above can reach.
        var free = stream.Length;
        for (var i = stream.Length - 1; i >= 0; i--)
        {
            var cell = stream[i];
            if (!AcceptsPiece[cell])
            {
                free = i;
                continue;
            }
            if (Pieces[cell] == PieceKind.None) continue;
            if (free > i + 1 && ReleasesPiece[cell])
            {
                var to = stream[--free];
                ExchangePieces(cell, to);
            }
            else free = i;
        }
    }

    /// <summary>New pieces enter in waves, as they do in the game. Each gets its colour at the mouth, where it sees those that enter beside it.</summary>
    private void AddEnteringPieces()
    {
        do
        {
            enteredStreams.Clear();
            foreach (var stream in Layout.Streams)
            {
                if (!Layout.IsEntry[stream[0]] || !AcceptsPiece[stream[0]] || Pieces[stream[0]] != PieceKind.None) continue;
                AddEnteringPiece(stream);
                enteredStreams.Add(stream);
            }
            foreach (var stream in enteredStreams) CloseGaps(stream);
        }
        while (enteredStreams.Count > 0);
    }

    private void AddEnteringPiece(int[] stream)
    {
        var mouth = stream[0];
        var piece = Layout.Spawners[mouth] is { SpawnersType: not Spawners.None } chute && !Goals.IsMet ? DrawFromSpawner(chute, mouth) : PieceKind.Plain;
        if (piece == PieceKind.Plain) piece = DrawPlainOrFruit(mouth);
        PutPiece(mouth, piece, DrawColour(mouth, shunned: Random.Chance(LookAheadChance) ? ColourOfPairBelow(stream) : -1), Layout.SourceData.bombTimer);
        if (isTimed && piece == PieceKind.Plain && Random.Range(0, 30) == 1 && TimeBonusCount < 2) hasTimeBonus[mouth] = true;
    }

    /// <summary>The colour of the two pieces that a new one will land on; -1 when they differ.</summary>
    private int ColourOfPairBelow(int[] stream)
    {
        var first = 1;
        while (first < stream.Length && AcceptsPiece[stream[first]] && Pieces[stream[first]] == PieceKind.None) first++;
        return first + 1 < stream.Length && PieceColours[stream[first]] == PieceColours[stream[first + 1]] ? PieceColours[stream[first]] : -1;
    }

    private PieceKind DrawPlainOrFruit(int cell) => Goals.HasFallingGoal && !Layout.IsStreamEnd[cell] ? Goals.DrawRandomFruit(this) : PieceKind.Plain;

    private PieceKind DrawFromSpawner(SingleSpawn chute, int mouth)
    {
        if (chute.SpawnersType == Spawners.Ingredient || chute.SpawnersType_2 == Spawners.Ingredient)
        {
            var settings = chute.SpawnersType == Spawners.Ingredient ? chute.IngredentSpawner_01 : chute.IngredentSpawner_02;
            return Layout.IsStreamEnd[mouth] ? PieceKind.Plain : Goals.DrawSpawnedFruit(this, settings.Ingredient_01, settings.Ingredient_02);
        }
        return ToPieceKind(SpawnSelector.ToItemType(SpawnSelector.SelectNext(chute, ref lastSpawned[mouth], Random.Value)));
    }

    /// <summary>Fruits and birds leave at the exits.</summary>
    private bool RemoveArrivedPieces()
    {
        if (!Goals.HasFallingGoal) return false;
        var left = false;
        foreach (var cell in Layout.Cells)
        {
            if (Pieces[cell] is not (PieceKind.Cherry or PieceKind.Pistachio or PieceKind.Bird) || !ReleasesPiece[cell]) continue;
            if (!Layout.IsExit[cell] && !(Layout.NextInStream[cell] >= 0 && IsHole(Layout.NextInStream[cell]))) continue;
            if (!Goals.TryCollectAtExit(Pieces[cell])) continue;
            Pieces[cell] = PieceKind.None;
            left = true;
        }
        return left;
    }

    /// <summary>Giants that are free go down where there is room.</summary>
    private bool MoveGiantsDown()
    {
        var walked = false;
        for (var i = BoardObjects.Count - 1; i >= 0; i--) walked |= BoardObjects[i].TryMoveDown();
        return walked;
    }

    private bool SlidePieces()
    {
        var slid = false;
        foreach (var cell in Layout.Cells)
        {
            if (Pieces[cell] == PieceKind.None || !ReleasesPiece[cell]) continue;
            var (first, second) = Layout.DiagonalCells[cell];
            var to = CanSlideInto(first) ? first : CanSlideInto(second) ? second : -1;
            if (to < 0) continue;
            ExchangePieces(cell, to);
            slid = true;
        }
        return slid;
    }

    /// <summary>An empty cell that nothing will reach along its own stream.</summary>
    private bool CanSlideInto(int cell)
    {
        if (!Layout.IsCell[cell] || Pieces[cell] != PieceKind.None || !AcceptsPiece[cell]) return false;
        foreach (var above in Layout.UpstreamCells[cell])
        {
            if (!ReleasesPiece[above] || !AcceptsPiece[above]) return true;
            if (Pieces[above] != PieceKind.None) return false;
            if (Layout.IsEntry[above]) return false;
            if (!Layout.IsRefilled[above]) return true;
        }
        return Layout.UpstreamCells[cell].Length == 0 && !Layout.IsEntry[cell];
    }

    /// <summary>Marshmallows that nothing covers any more float away.</summary>
    private void RemoveFreeMarshmallows()
    {
        if (!Goals.HasMarshmallowGoal) return;
        foreach (var cell in Layout.Cells)
        {
            if (TopLayer(cell) != SquareTypes.Marshmallow || TopObjects[cell] != null) continue;
            var anchor = layerAnchors[cell * MaxLayers + layerCounts[cell] - 1];
            if (!IsMarshmallowUncovered(anchor)) continue;
            Goals.OnLayerDestroyed(RemoveTopLayer(cell));
        }
    }

    private bool IsMarshmallowUncovered(int anchor)
    {
        foreach (var cell in Layout.Cells)
        {
            for (var i = 0; i < layerCounts[cell]; i++)
            {
                if (layers[cell * MaxLayers + i] != SquareTypes.Marshmallow || layerAnchors[cell * MaxLayers + i] != anchor) continue;
                if (i < layerCounts[cell] - 1 || Pieces[cell] == PieceKind.Liquorice || TopObjects[cell] != null) return false;
            }
        }
        return true;
    }
}
