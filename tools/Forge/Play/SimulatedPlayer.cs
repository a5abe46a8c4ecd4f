namespace Tarnvik.Forge;

/// <summary>
/// Plays like a decent person: sees goals, special sweets and pairs, thinks one move ahead, and now and then overlooks the
/// better move. Every limit of the game is measured with it.
/// </summary>
/// <param name="mistakes">So often it takes whatever it sees first.</param>
internal sealed class SimulatedPlayer(RandomStream random, float mistakes = SimulatedPlayer.TypicalMistakeRate)
{
    public const float TypicalMistakeRate = 0.08f, BeginnerMistakeRate = 0.5f;

    /// <summary>How far its guess at the worth of a move is off.</summary>
    private const float EstimateError = 0.3f;

    // What a move is worth: a goal comes nearer by one, something is in the way, a special sweet is made.
    private const float GoalWorth = 1.5f, ObstacleWorth = 0.45f, PlainPieceWorth = 0.05f, FreedFruitWorth = 4;

    private float[] cellWorth = [];
    private readonly HashSet<int> hitCells = [];
    private readonly HashSet<SimulatedObject> hitObjects = [];

    /// <summary>The two cells to swap; null when nothing can be done.</summary>
    public (int From, int To)? ChooseMove(SimulatedBoard board)
    {
        UpdateCellWorth(board);
        var (best, bestWorth, seen) = (((int, int)?)null, float.NegativeInfinity, 0);
        var careless = random.Chance(mistakes);
        foreach (var cell in board.Layout.Cells)
        {
            if (board.Pieces[cell] == PieceKind.None) continue;
            Consider(cell, 1);
            Consider(cell, 3);
        }
        return best;

        void Consider(int from, int side)
        {
            var to = from + board.Layout.SideOffsets[side];
            if (!board.Layout.OpenSides[from][side] || !board.CanSwap(from, to)) return;
            seen++;
            var value = careless ? random.Value : WorthOfMove(board, from, to) * (1 + EstimateError * (random.Value + random.Value - 1)) + 0.05f * random.Value;
            if (value <= bestWorth) return;
            (best, bestWorth) = ((from, to), value);
        }
    }

    // ---- what each cell is worth

    private void UpdateCellWorth(SimulatedBoard board)
    {
        if (cellWorth.Length != board.Layout.ArraySize) cellWorth = new float[board.Layout.ArraySize];
        Array.Clear(cellWorth);
        foreach (var cell in board.Layout.Cells) cellWorth[cell] = WorthOfCell(board, cell);
        if (board.Goals.HasFallingGoal) AddWorthBelowFruit(board);
    }

    private static float WorthOfCell(SimulatedBoard board, int cell)
    {
        if (board.TopObjects[cell] != null) return 0;
        var (piece, top, goals) = (board.Pieces[cell], board.TopLayer(cell), board.Goals);
        var value = piece == PieceKind.None ? 0 : PlainPieceWorth;
        if (piece != PieceKind.None && goals.IsNeeded(piece, board.PieceColours[cell])) value += GoalWorth * 0.7f;
        if (piece == PieceKind.TimeBomb) value += board.BombTurnsLeft(cell) <= 4 ? 8 : 1.5f;
        if (top != SquareTypes.EmptySquare)
        {
            if (goals.IsNeeded(top)) value += GoalWorth;
            else if (top is SquareTypes.SugarSquare && goals.HasMarshmallowGoal) value += GoalWorth;
            else if (top is not (SquareTypes.JellyBlock or SquareTypes.SugarSquare or SquareTypes.Marshmallow or SquareTypes.UndestrBlock)) value += ObstacleWorth;
        }
        return value;
    }

    /// <summary>Whatever lies below a fruit or a bird is worth clearing, the nearer the better.</summary>
    private void AddWorthBelowFruit(SimulatedBoard board)
    {
        foreach (var cell in board.Layout.Cells)
        {
            var giant = board.TopObjects[cell] is { IsMovingDown: true };
            if (!giant && board.Pieces[cell] is not (PieceKind.Cherry or PieceKind.Pistachio or PieceKind.Bird)) continue;
            var value = giant ? 1.2f : 1.6f;
            for (var next = board.Layout.NextInStream[cell]; next >= 0 && value > 0.5f; next = board.Layout.NextInStream[next])
            {
                cellWorth[next] += value;
                value *= 0.85f;
            }
        }
    }

    // ---- what a move is worth

    private float WorthOfMove(SimulatedBoard board, int from, int to)
    {
        hitCells.Clear();
        hitObjects.Clear();
        var value = 0f;
        var pair = board.IsSpecialPair(from, to);
        var stranded = CountFruitOnIron(board, from) + CountFruitOnIron(board, to);
        board.ExchangePieces(from, to);
        if (pair) value = WorthOfSpecialPair(board, to, from);
        else
        {
            foreach (var match in board.FindMatchesAt(from, to))
            {
                value += WorthOfNewSpecial(match.EarnedSpecial);
                value += WorthOfJelly(board, match.Cells);
                foreach (var cell in match.Cells) value += WorthOfHit(board, cell, board.PieceColours[match.Cells[0]], byMatch: true);
            }
            if (value > 0) value += FreedFruitWorth * (stranded - CountFruitOnIron(board, from) - CountFruitOnIron(board, to));
            // Low bursts bring more down with them.
            value += 0.02f * (to / board.Layout.RowStride);
        }
        board.ExchangePieces(from, to);
        return value;
    }

    /// <summary>1 for a fruit that lies on iron: no burst brings it down, it has to be swapped aside.</summary>
    private static int CountFruitOnIron(SimulatedBoard board, int cell) =>
        board.Pieces[cell] is PieceKind.Cherry or PieceKind.Pistachio && board.Layout.NextInStream[cell] is >= 0 and var below
        && board.TopLayer(below) == SquareTypes.UndestrBlock ? 1 : 0;

    private static float WorthOfNewSpecial(ItemsTypes kind) => kind switch
    {
        ItemsTypes.MULTICOLOR => 6,
        ItemsTypes.PACKAGE => 3.5f,
        ItemsTypes.MARMALADE => 3,
        ItemsTypes.NONE => 0,
        _ => 2.5f,
    };

    private static float WorthOfJelly(SimulatedBoard board, int[] cells)
    {
        if (!board.Goals.HasJellyGoal) return 0;
        var bare = cells.Count(cell => board.LayerCount(cell) == 0 && board.TopObjects[cell] == null);
        return bare < cells.Length && cells.Any(cell => board.HasLayer(cell, SquareTypes.JellyBlock)) ? GoalWorth * bare : 0;
    }

    /// <summary>The cell is hit; so is what stands beside it, and what a special sweet there reaches.</summary>
    private float WorthOfHit(SimulatedBoard board, int cell, int colour, bool byMatch)
    {
        if (!hitCells.Add(cell)) return 0;
        var value = cellWorth[cell];
        if (board.TopObjects[cell] is { } thing) return byMatch ? 0 : WorthOfObjectHit(board, thing, cell);
        foreach (var beside in board.Layout.Neighbours[cell])
        {
            if (board.TopObjects[beside] is { } other)
            {
                if (!hitObjects.Contains(other) && (!byMatch || other.AcceptsMatch(colour))) value += WorthOfObjectHit(board, other, beside);
            }
            else if ((!board.AcceptsPiece[beside] || board.Pieces[beside] == PieceKind.Liquorice) && hitCells.Add(beside)) value += cellWorth[beside];
        }
        if (byMatch || SimulatedBoard.IsSpecial(board.Pieces[cell])) value += WorthOfActivation(board, cell);
        return value;
    }

    private float WorthOfObjectHit(SimulatedBoard board, SimulatedObject thing, int cell)
    {
        // Cells that count one by one are struck one by one.
        if (!(thing.State.UsesCells ? hitCells.Add(cell + board.Layout.ArraySize) : hitObjects.Add(thing))) return 0;
        return thing.HelpsGoal(cell) ? GoalWorth * 1.4f : ObstacleWorth;
    }

    private float WorthOfActivation(SimulatedBoard board, int cell)
    {
        var ground = board.Layout;
        return board.Pieces[cell] switch
        {
            PieceKind.HorizontalStriped => WorthOfHits(board, ground.RowCells[cell]),
            PieceKind.VerticalStriped => WorthOfHits(board, ground.ColumnCells[cell]),
            PieceKind.Wrapped => WorthOfHits(board, ground.BlastCells[cell]),
            PieceKind.Bear => 2 * GoalWorth + WorthOfHits(board, ground.Neighbours[cell]),
            _ => 0,
        };
    }

    private float WorthOfHits(SimulatedBoard board, int[] cells)
    {
        var value = 0f;
        foreach (var cell in cells) value += WorthOfHit(board, cell, -1, byMatch: false);
        return value;
    }

    private float WorthOfSpecialPair(SimulatedBoard board, int here, int there)
    {
        var (one, two) = (board.Pieces[here], board.Pieces[there]);
        if (one == PieceKind.ColourBomb || two == PieceKind.ColourBomb)
        {
            var partner = one == PieceKind.ColourBomb ? there : here;
            if (board.Pieces[partner] == PieceKind.ColourBomb) return WorthOfHits(board, board.Layout.Cells);
            var alike = Array.FindAll(board.Layout.Cells, cell => board.PieceColours[cell] == board.PieceColours[partner]);
            // It is kept for a good moment.
            if (board.Pieces[partner] == PieceKind.Plain) return WorthOfHits(board, alike) - 2;
            return Math.Min(WorthOfHits(board, board.Layout.Cells), 3 * alike.Length);
        }
        if (one == PieceKind.Bear || two == PieceKind.Bear) return 4 * GoalWorth + 2;
        if (one == PieceKind.Wrapped && two == PieceKind.Wrapped) return WorthOfHits(board, board.Layout.PairBlastCells[here]);
        if (SimulatedBoard.IsStriped(one) && SimulatedBoard.IsStriped(two)) return WorthOfHits(board, board.Layout.CrossCells[here]);
        return WorthOfHits(board, board.Layout.WideCrossCells[one == PieceKind.Wrapped ? here : there]);
    }
}
