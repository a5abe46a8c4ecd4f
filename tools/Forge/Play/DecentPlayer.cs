namespace Tarnvik.Forge;

/// <summary>
/// Plays like a decent person: sees goals, special sweets and pairs, thinks one move ahead, and now and then overlooks the
/// better move. Every limit of the game is measured with it.
/// </summary>
/// <param name="mistakes">So often it takes whatever it sees first.</param>
internal sealed class DecentPlayer(RandomStream random, float mistakes = DecentPlayer.UsualMistakes)
{
    public const float UsualMistakes = 0.08f, BeginnersMistakes = 0.5f;

    /// <summary>How far its guess at the worth of a move is off.</summary>
    private const float Blur = 0.3f;

    // What a move is worth: a goal comes nearer by one, something is in the way, a special sweet is made.
    private const float Wanted = 1.5f, InTheWay = 0.45f, Plain = 0.05f, OffTheIron = 4;

    private float[] worth = [];
    private readonly HashSet<int> reached = [];
    private readonly HashSet<QuickObject> struck = [];

    /// <summary>The two cells to swap; null when nothing can be done.</summary>
    public (int From, int To)? Choose(QuickBoard board)
    {
        Weigh(board);
        var (best, bestWorth, seen) = (((int, int)?)null, float.NegativeInfinity, 0);
        var careless = random.Chance(mistakes);
        foreach (var cell in board.Ground.Cells)
        {
            if (board.Pieces[cell] == Piece.None) continue;
            Consider(cell, 1);
            Consider(cell, 3);
        }
        return best;

        void Consider(int from, int side)
        {
            var to = from + board.Ground.Steps[side];
            if (!board.Ground.Open[from][side] || !board.CanSwap(from, to)) return;
            seen++;
            var value = careless ? random.Value : Worth(board, from, to) * (1 + Blur * (random.Value + random.Value - 1)) + 0.05f * random.Value;
            if (value <= bestWorth) return;
            (best, bestWorth) = ((from, to), value);
        }
    }

    // ---- what each cell is worth

    private void Weigh(QuickBoard board)
    {
        if (worth.Length != board.Ground.Size) worth = new float[board.Ground.Size];
        Array.Clear(worth);
        foreach (var cell in board.Ground.Cells) worth[cell] = WorthOf(board, cell);
        if (board.Goals.Falling) WeighWaysDown(board);
    }

    private static float WorthOf(QuickBoard board, int cell)
    {
        if (board.Standing[cell] != null) return 0;
        var (piece, top, goals) = (board.Pieces[cell], board.Top(cell), board.Goals);
        var value = piece == Piece.None ? 0 : Plain;
        if (piece != Piece.None && goals.Wants(piece, board.Colours[cell])) value += Wanted * 0.7f;
        if (piece == Piece.TimeBomb) value += board.Fuse(cell) <= 4 ? 8 : 1.5f;
        if (top != SquareTypes.EmptySquare)
        {
            if (goals.Wants(top)) value += Wanted;
            else if (top is SquareTypes.SugarSquare && goals.Marshmallows) value += Wanted;
            else if (top is not (SquareTypes.JellyBlock or SquareTypes.SugarSquare or SquareTypes.Marshmallow or SquareTypes.UndestrBlock)) value += InTheWay;
        }
        return value;
    }

    /// <summary>Whatever lies below a fruit or a bird is worth clearing, the nearer the better.</summary>
    private void WeighWaysDown(QuickBoard board)
    {
        foreach (var cell in board.Ground.Cells)
        {
            var giant = board.Standing[cell] is { IsWalking: true };
            if (!giant && board.Pieces[cell] is not (Piece.Cherry or Piece.Pistachio or Piece.Bird)) continue;
            var value = giant ? 1.2f : 1.6f;
            for (var next = board.Ground.Next[cell]; next >= 0 && value > 0.5f; next = board.Ground.Next[next])
            {
                worth[next] += value;
                value *= 0.85f;
            }
        }
    }

    // ---- what a move is worth

    private float Worth(QuickBoard board, int from, int to)
    {
        reached.Clear();
        struck.Clear();
        var value = 0f;
        var pair = board.IsPair(from, to);
        var stranded = Stranded(board, from) + Stranded(board, to);
        board.Exchange(from, to);
        if (pair) value = WorthOfPair(board, to, from);
        else
        {
            foreach (var match in board.FindMatchesAt(from, to))
            {
                value += WorthOfMade(match.Kind);
                value += JellyIn(board, match.Cells);
                foreach (var cell in match.Cells) value += Reach(board, cell, board.Colours[match.Cells[0]], byMatch: true);
            }
            if (value > 0) value += OffTheIron * (stranded - Stranded(board, from) - Stranded(board, to));
            // Low bursts bring more down with them.
            value += 0.02f * (to / board.Ground.Stride);
        }
        board.Exchange(from, to);
        return value;
    }

    /// <summary>1 for a fruit that lies on iron: no burst brings it down, it has to be swapped aside.</summary>
    private static int Stranded(QuickBoard board, int cell) =>
        board.Pieces[cell] is Piece.Cherry or Piece.Pistachio && board.Ground.Next[cell] is >= 0 and var below
        && board.Top(below) == SquareTypes.UndestrBlock ? 1 : 0;

    private static float WorthOfMade(ItemsTypes kind) => kind switch
    {
        ItemsTypes.MULTICOLOR => 6,
        ItemsTypes.PACKAGE => 3.5f,
        ItemsTypes.MARMALADE => 3,
        ItemsTypes.NONE => 0,
        _ => 2.5f,
    };

    private static float JellyIn(QuickBoard board, int[] cells)
    {
        if (!board.Goals.Jelly) return 0;
        var bare = cells.Count(cell => board.Depth(cell) == 0 && board.Standing[cell] == null);
        return bare < cells.Length && cells.Any(cell => board.Has(cell, SquareTypes.JellyBlock)) ? Wanted * bare : 0;
    }

    /// <summary>The cell is hit; so is what stands beside it, and what a special sweet there reaches.</summary>
    private float Reach(QuickBoard board, int cell, int colour, bool byMatch)
    {
        if (!reached.Add(cell)) return 0;
        var value = worth[cell];
        if (board.Standing[cell] is { } thing) return byMatch ? 0 : Strike(board, thing, cell);
        foreach (var beside in board.Ground.Around[cell])
        {
            if (board.Standing[beside] is { } other)
            {
                if (!struck.Contains(other) && (!byMatch || other.WantsMatch(colour))) value += Strike(board, other, beside);
            }
            else if ((!board.In[beside] || board.Pieces[beside] == Piece.Liquorice) && reached.Add(beside)) value += worth[beside];
        }
        if (byMatch || QuickBoard.IsSpecial(board.Pieces[cell])) value += SetOff(board, cell);
        return value;
    }

    private float Strike(QuickBoard board, QuickObject thing, int cell)
    {
        // Cells that count one by one are struck one by one.
        if (!(thing.State.UsesCells ? reached.Add(cell + board.Ground.Size) : struck.Add(thing))) return 0;
        return thing.HelpsGoal(cell) ? Wanted * 1.4f : InTheWay;
    }

    private float SetOff(QuickBoard board, int cell)
    {
        var ground = board.Ground;
        return board.Pieces[cell] switch
        {
            Piece.Lying => All(board, ground.Row[cell]),
            Piece.Upright => All(board, ground.Column[cell]),
            Piece.Wrapped => All(board, ground.Blast[cell]),
            Piece.Bear => 2 * Wanted + All(board, ground.Around[cell]),
            _ => 0,
        };
    }

    private float All(QuickBoard board, int[] cells)
    {
        var value = 0f;
        foreach (var cell in cells) value += Reach(board, cell, -1, byMatch: false);
        return value;
    }

    private float WorthOfPair(QuickBoard board, int here, int there)
    {
        var (one, two) = (board.Pieces[here], board.Pieces[there]);
        if (one == Piece.ColourBomb || two == Piece.ColourBomb)
        {
            var partner = one == Piece.ColourBomb ? there : here;
            if (board.Pieces[partner] == Piece.ColourBomb) return All(board, board.Ground.Cells);
            var alike = Array.FindAll(board.Ground.Cells, cell => board.Colours[cell] == board.Colours[partner]);
            // It is kept for a good moment.
            if (board.Pieces[partner] == Piece.Plain) return All(board, alike) - 2;
            return Math.Min(All(board, board.Ground.Cells), 3 * alike.Length);
        }
        if (one == Piece.Bear || two == Piece.Bear) return 4 * Wanted + 2;
        if (one == Piece.Wrapped && two == Piece.Wrapped) return All(board, board.Ground.GreatBlast[here]);
        if (QuickBoard.IsStriped(one) && QuickBoard.IsStriped(two)) return All(board, board.Ground.Cross[here]);
        return All(board, board.Ground.BroadCross[one == Piece.Wrapped ? here : there]);
    }
}
