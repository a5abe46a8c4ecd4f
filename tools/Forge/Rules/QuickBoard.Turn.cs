/*
 * Ends a turn and looks for moves. EndTurn, which Swap calls after Rest, lets chocolate grow by at
 * most one cell, counts the time bombs down and ends the turn of each object. HasMove and
 * CountMoves try swaps through CanSwap, and Shuffle draws colours until HasMove finds one or the
 * rounds run out.
 */
namespace Tarnvik.Forge;

/// <summary>What grows and ticks at the end of a turn, and what happens when no move is left.</summary>
internal sealed partial class QuickBoard
{
    private const int MostShuffles = 30;

    /// <summary>
    /// Swap clears it at the start of each move; if it is set by the end, nothing grows this turn.
    /// </summary>
    private bool chocolateBitten;

    /// <summary>A time bomb has gone off.</summary>
    public bool Exploded { get; private set; }

    private void EndTurn()
    {
        if (!chocolateBitten) Grow();
        foreach (var cell in Ground.Cells)
        {
            // Only a time bomb's fuse burns, as && skips the count for other pieces. A fuse of 1
            // drops to 0 and explodes.
            if (Pieces[cell] == Piece.TimeBomb && --fuses[cell] <= 0) Exploded = true;
        }
        if (Objects.Count == 0) return;
        for (var i = Objects.Count - 1; i >= 0; i--) Objects[i].State.EndTurn(Move);
    }

    public Headway Headway => new(
        Goals.LeftOfEach.Sum(),
        Objects.Sum(static thing => thing.State.Progress + thing.Cells[0]),
        Ground.Cells.Sum(cell => Pieces[cell] is Piece.Cherry or Piece.Pistachio or Piece.Bird ? Ground.Upstream[cell].Length : 0),
        Ground.Cells.Sum(cell => depth[cell] - Count(cell, SquareTypes.JellyBlock) + (Pieces[cell] == Piece.Liquorice ? 1 : 0)) - chocolate.Count,
        chocolate.Count,
        Ground.Cells.Count(cell => IsSpecial(Pieces[cell]) && Goals.Wants(Pieces[cell], Colours[cell])));

    public int Fuse(int cell) => fuses[cell];
    public void SetFuse(int cell, int turns) => fuses[cell] = turns;

    private void Grow()
    {
        if (pots.Count > 0)
        {
            var pot = Random.Pick(pots);
            // It grows on from what it has made.
            if (!GrowFrom(pot) && chocolate.Count > 0) GrowFromAny();
            return;
        }
        GrowFromAny();
    }

    private void GrowFromAny()
    {
        // The first chocolate that has a plain piece on a bare cell beside it grows; the return
        // keeps it to one a turn.
        foreach (var cell in chocolate)
        {
            if (GrowFrom(cell)) return;
        }
    }

    private bool GrowFrom(int centre)
    {
        if (Standing[centre] != null) return false;
        foreach (var cell in Ground.Around[centre])
        {
            if (depth[cell] > 0 || Standing[cell] != null || Pieces[cell] != Piece.Plain) continue;
            Pieces[cell] = Piece.None;
            Colours[cell] = -1;
            AddLayer(cell, SquareTypes.ThrivingBlock, cell);
            Goals.Grew(SquareTypes.ThrivingBlock);
            Refresh(cell);
            return true;
        }
        return false;
    }

    // ---- no move left

    public bool HasMove() => Array.Exists(Ground.Cells, cell => MovesFrom(cell) > 0);

    public int CountMoves() => Ground.Cells.Sum(MovesFrom);

    /// <summary>To the right and down.</summary>
    private int MovesFrom(int cell)
    {
        if (Pieces[cell] == Piece.None) return 0;
        // Looking only right and down counts each swap once: that of cells 5 and 6 is found from
        // 5.
        return (Ground.Open[cell][1] && CanSwap(cell, cell + 1) ? 1 : 0) + (Ground.Open[cell][3] && CanSwap(cell, cell + Ground.Stride) ? 1 : 0);
    }

    /// <summary>New colours for all pieces; false when no colours make a move.</summary>
    public bool Shuffle()
    {
        for (var round = 0; round < MostShuffles; round++)
        {
            foreach (var cell in Ground.Cells)
            {
                // Pieces without a colour and those in closed cells keep what they have. The new
                // colours stay on the board even when no round finds a move.
                if (Colours[cell] >= 0 && In[cell]) Colours[cell] = Draw(cell);
            }
            if (HasMove()) return true;
        }
        return false;
    }
}
