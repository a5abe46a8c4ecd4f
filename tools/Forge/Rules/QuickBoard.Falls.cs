namespace Tarnvik.Forge;

/// <summary>Pieces fall, slide and enter until the board is at rest, and matches that come about burst.</summary>
internal sealed partial class QuickBoard
{
    private const int MostRounds = 200;

    /// <summary>So often a new piece is close enough behind the last to see its colour. Measured: with it, levels take as many moves here as in the game.</summary>
    private const float SeesAhead = 0.2f;

    private readonly Spawners[] lastDrop;

    /// <summary>The streams that have just got a piece.</summary>
    private readonly List<int[]> wave = [];

    public void Rest()
    {
        for (var round = 0; round < MostRounds; round++)
        {
            FallAll();
            FreeMarshmallows();
            var matches = FindMatches();
            if (matches.Count == 0) break;
            Burst(matches);
            Settle();
        }
    }

    private void FallAll()
    {
        for (var round = 0; round < MostRounds; round++)
        {
            foreach (var stream in Ground.Streams) Flow(stream);
            Enter();
            if (Leave() | Walk()) continue;
            if (!Slide()) return;
        }
    }

    /// <summary>Pieces of one stream close up, as far as nothing holds them.</summary>
    private void Flow(int[] stream)
    {
        // The nearest free cell downstream that the pieces above can reach.
        var free = stream.Length;
        for (var i = stream.Length - 1; i >= 0; i--)
        {
            var cell = stream[i];
            if (!In[cell])
            {
                free = i;
                continue;
            }
            if (Pieces[cell] == Piece.None) continue;
            if (free > i + 1 && Out[cell])
            {
                var to = stream[--free];
                Exchange(cell, to);
            }
            else free = i;
        }
    }

    /// <summary>New pieces enter in waves, as they do in the game. Each gets its colour at the mouth, where it sees those that enter beside it.</summary>
    private void Enter()
    {
        do
        {
            wave.Clear();
            foreach (var stream in Ground.Streams)
            {
                if (!Ground.Mouth[stream[0]] || !In[stream[0]] || Pieces[stream[0]] != Piece.None) continue;
                Bring(stream);
                wave.Add(stream);
            }
            foreach (var stream in wave) Flow(stream);
        }
        while (wave.Count > 0);
    }

    private void Bring(int[] stream)
    {
        var mouth = stream[0];
        var piece = Ground.Chutes[mouth] is { SpawnersType: not Spawners.None } chute && !Goals.IsMet ? Drop(chute, mouth) : Piece.Plain;
        if (piece == Piece.Plain) piece = PlainOrFruit(mouth);
        Put(mouth, piece, Draw(mouth, shunned: Random.Chance(SeesAhead) ? PairAhead(stream) : -1), Ground.Data.bombTimer);
        if (timed && piece == Piece.Plain && Random.Range(0, 30) == 1 && Bonuses < 2) bonus[mouth] = true;
    }

    /// <summary>The colour of the two pieces that a new one will land on; -1 when they differ.</summary>
    private int PairAhead(int[] stream)
    {
        var first = 1;
        while (first < stream.Length && In[stream[first]] && Pieces[stream[first]] == Piece.None) first++;
        return first + 1 < stream.Length && Colours[stream[first]] == Colours[stream[first + 1]] ? Colours[stream[first]] : -1;
    }

    private Piece PlainOrFruit(int cell) => Goals.Falling && !Ground.Last[cell] ? Goals.DropByChance(this) : Piece.Plain;

    private Piece Drop(SingleSpawn chute, int mouth)
    {
        if (chute.SpawnersType == Spawners.Ingredient || chute.SpawnersType_2 == Spawners.Ingredient)
        {
            var settings = chute.SpawnersType == Spawners.Ingredient ? chute.IngredentSpawner_01 : chute.IngredentSpawner_02;
            return Ground.Last[mouth] ? Piece.Plain : Goals.DropFrom(this, settings.Ingredient_01, settings.Ingredient_02);
        }
        return Of(SpawnerDraw.KindOf(SpawnerDraw.Draw(chute, ref lastDrop[mouth], Random.Value)));
    }

    /// <summary>Fruits and birds leave at the exits.</summary>
    private bool Leave()
    {
        if (!Goals.Falling) return false;
        var left = false;
        foreach (var cell in Ground.Cells)
        {
            if (Pieces[cell] is not (Piece.Cherry or Piece.Pistachio or Piece.Bird) || !Out[cell]) continue;
            if (!Ground.Exit[cell] && !(Ground.Next[cell] >= 0 && IsHole(Ground.Next[cell]))) continue;
            if (!Goals.Left(Pieces[cell])) continue;
            Pieces[cell] = Piece.None;
            left = true;
        }
        return left;
    }

    /// <summary>Giants that are free go down where there is room.</summary>
    private bool Walk()
    {
        var walked = false;
        for (var i = Objects.Count - 1; i >= 0; i--) walked |= Objects[i].Walk();
        return walked;
    }

    private bool Slide()
    {
        var slid = false;
        foreach (var cell in Ground.Cells)
        {
            if (Pieces[cell] == Piece.None || !Out[cell]) continue;
            var (first, second) = Ground.Aside[cell];
            var to = HasRoom(first) ? first : HasRoom(second) ? second : -1;
            if (to < 0) continue;
            Exchange(cell, to);
            slid = true;
        }
        return slid;
    }

    /// <summary>An empty cell that nothing will reach along its own stream.</summary>
    private bool HasRoom(int cell)
    {
        if (!Ground.Exists[cell] || Pieces[cell] != Piece.None || !In[cell]) return false;
        foreach (var above in Ground.Upstream[cell])
        {
            if (!Out[above] || !In[above]) return true;
            if (Pieces[above] != Piece.None) return false;
            if (Ground.Mouth[above]) return false;
            if (!Ground.Fed[above]) return true;
        }
        return Ground.Upstream[cell].Length == 0 && !Ground.Mouth[cell];
    }

    /// <summary>Marshmallows that nothing covers any more float away.</summary>
    private void FreeMarshmallows()
    {
        if (!Goals.Marshmallows) return;
        foreach (var cell in Ground.Cells)
        {
            if (Top(cell) != SquareTypes.Marshmallow || Standing[cell] != null) continue;
            var anchor = anchors[cell * MostLayers + depth[cell] - 1];
            if (!IsClear(anchor)) continue;
            Goals.Broke(TakeTop(cell));
        }
    }

    private bool IsClear(int anchor)
    {
        foreach (var cell in Ground.Cells)
        {
            for (var i = 0; i < depth[cell]; i++)
            {
                if (layers[cell * MostLayers + i] != SquareTypes.Marshmallow || anchors[cell * MostLayers + i] != anchor) continue;
                if (i < depth[cell] - 1 || Pieces[cell] == Piece.Liquorice || Standing[cell] != null) return false;
            }
        }
        return true;
    }
}
