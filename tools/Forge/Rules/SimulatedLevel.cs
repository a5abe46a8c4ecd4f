namespace Tarnvik.Forge;

/// <summary>One game of a level: its boards one after the other.</summary>
internal sealed class SimulatedLevel
{
    private readonly LevelData level;
    private readonly BoardLayout[] layouts;
    private readonly RandomStream random;

    /// <summary>What the boards before this one brought.</summary>
    private int earlierScore, earlierGrantedSeconds;

    public SimulatedLevel(LevelData level, BoardLayout[] grounds, ulong seed)
    {
        this.level = level;
        this.layouts = grounds;
        random = new RandomStream(seed);
        Goals = new SimulatedGoals(level);
        Board = OpenBoard(0);
    }

    public SimulatedBoard Board { get; private set; }

    /// <summary>Of the board that is played.</summary>
    public int BoardIndex { get; private set; }

    public SimulatedGoals Goals { get; }
    public int MoveCount { get; private set; }
    public int Score { get; private set; }
    public int GrantedSeconds { get; private set; }
    public int ShuffleCount { get; private set; }

    /// <summary>Nothing can be done any more, or a bomb went off.</summary>
    public bool IsLost { get; private set; }

    public bool IsWon { get; private set; }

    public static BoardLayout[] CreateLayouts(LevelData level) => [.. level.fields.Select(static field => new BoardLayout(field))];

    private SimulatedBoard OpenBoard(int next)
    {
        BoardIndex = next;
        Goals.StartBoard(next);
        var board = new SimulatedBoard(layouts[next], level, random, Goals) { MoveNumber = MoveCount };
        CountCellsWithoutJelly(board);
        return board;
    }

    private void CountCellsWithoutJelly(SimulatedBoard board)
    {
        if (!Goals.HasJellyGoal) return;
        var bare = 0;
        foreach (var cell in board.Layout.Cells)
        {
            if (board.TopLayer(cell) != SquareTypes.UndestrBlock && (board.TopObjects[cell] != null || !board.HasLayer(cell, SquareTypes.JellyBlock))) bare++;
        }
        Goals.CellsWithoutJelly = bare;
    }

    /// <summary>Makes a move and sees what has come of it.</summary>
    public void MakeMove(int from, int to)
    {
        Board.Swap(from, to);
        MoveCount++;
        Score = earlierScore + Board.Score;
        GrantedSeconds = earlierGrantedSeconds + Board.GrantedSeconds;
        CountCellsWithoutJelly(Board);
        Goals.StarsEarned = Score >= level.star3 ? 3 : Score >= level.star2 ? 2 : Score >= level.star1 ? 1 : 0;
        if (Goals.IsMet) IsWon = true;
        else if (Board.HasBombExploded) IsLost = true;
        else if (BoardIndex + 1 < layouts.Length && Goals.CanOpenNextBoard(Board)) OpenNextBoard();
        else if (!Board.HasMove()) ShuffleOrLose();
    }

    private void OpenNextBoard()
    {
        earlierScore = Score;
        earlierGrantedSeconds = GrantedSeconds;
        Board = OpenBoard(BoardIndex + 1);
        if (!Board.HasMove()) ShuffleOrLose();
    }

    private void ShuffleOrLose()
    {
        var field = Board.Layout.SourceData;
        if (field.noRegenLevel)
        {
            if (field.switchSublevelNoMatch && BoardIndex + 1 < layouts.Length) OpenNextBoard();
            else IsLost = true;
            return;
        }
        ShuffleCount++;
        if (!Board.Shuffle()) IsLost = true;
        else Board.RunUntilAtRest();
    }

    /// <summary>A level that begins without a move is shuffled before the player sees it.</summary>
    public void ShuffleIfBlocked()
    {
        if (!Board.HasMove()) ShuffleOrLose();
    }
}
