namespace Tarnvik.Forge;

/// <summary>Pieces fall, slide and enter until the board is at rest, and matches that come about burst.</summary>
internal sealed partial class QuickBoard
{
    private const int MostRounds = 200;

    /// <summary>The chute rests at every other turn.</summary>
    private readonly bool[] restsSpawn;

    private readonly Spawners[] lastDrop;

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

    /// <summary>New pieces enter in rows, as they do in the game: neighbours in a row see each other's colours.</summary>
    private void Enter()
    {
        bool any;
        do
        {
            any = false;
            foreach (var stream in Ground.Streams)
            {
                if (!Ground.Mouth[stream[0]]) continue;
                var target = -1;
                foreach (var cell in stream)
                {
                    if (!In[cell] || Pieces[cell] != Piece.None) break;
                    target = cell;
                }
                if (target < 0) continue;
                Bring(stream[0], target);
                any = true;
            }
        }
        while (any);
    }

    private void Bring(int mouth, int target)
    {
        var piece = Piece.Plain;
        if (Ground.Chutes[mouth] is { SpawnersType: not Spawners.None } chute && !Goals.IsMet) piece = Drop(chute, mouth);
        else if (Goals.Falling && !Ground.Last[mouth] && Goals.DropByChance(this) is var fruit && fruit != Piece.None) piece = fruit;
        Put(target, piece, 0, Ground.Data.bombTimer);
        if (!Matches(piece)) return;
        // The colour is drawn at the mouth. What falls ahead is seen from there, what lies beside the way is not.
        Colours[target] = -1;
        Colours[target] = Draw(target, beside: target == mouth);
        if (timed && piece == Piece.Plain && Random.Range(0, 30) == 1 && Bonuses < 2) bonus[target] = true;
    }

    private Piece Drop(SingleSpawn chute, int mouth)
    {
        if (chute.SpawnersType == Spawners.Ingredient || chute.SpawnersType_2 == Spawners.Ingredient)
        {
            var settings = chute.SpawnersType == Spawners.Ingredient ? chute.IngredentSpawner_01 : chute.IngredentSpawner_02;
            restsSpawn[mouth] = !restsSpawn[mouth];
            return restsSpawn[mouth] && !Ground.Last[mouth] ? Goals.DropFrom(this, settings.Ingredient_01, settings.Ingredient_02) : Piece.Plain;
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
