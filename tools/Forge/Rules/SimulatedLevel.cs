/*
 * Simulates one game of a level by its rules alone. The constructor opens the first board,
 * ShuffleIfNoMove may then be called once, and after that each MakeMove carries out a swap,
 * updates the totals and goals, and decides whether the game is won, lost, goes on to the next
 * board or needs a shuffle. The boards follow one another in Board, but they share the goals and
 * the random stream, and the totals here run across them.
 */
namespace Tarnvik.Forge;

/// <summary>One simulated game of a level. The player plays the level's boards one after another.</summary>
internal sealed class SimulatedLevel
{
    private readonly LevelData level;
    private readonly SimulatedBoardLayout[] boardLayouts;
    private readonly RandomStream random;

    private int scoreOfEarlierBoards, bonusSecondsOfEarlierBoards;

    public SimulatedLevel(LevelData level, SimulatedBoardLayout[] layouts, ulong seed)
    {
        this.level = level;
        this.boardLayouts = layouts;
        random = new RandomStream(seed);
        Goals = new SimulatedGoals(level);
        // Must come last, because OpenBoard uses the goals, the layouts and the random stream.
        Board = OpenBoard(0);
    }

    public SimulatedBoard Board { get; private set; }

    public int CurrentBoardIndex { get; private set; }

    public SimulatedGoals Goals { get; }
    public int MovesMade { get; private set; }
    public int Score { get; private set; }
    public int BonusSeconds { get; private set; }
    public int ShuffleCount { get; private set; }

    /// <summary>True if a time bomb has exploded, or if no move is possible and shuffling doesn't help or isn't allowed.</summary>
    public bool IsLost { get; private set; }

    public bool IsWon { get; private set; }

    /// <summary>
    /// The layouts are created once and passed to many games of the same level, so a game must not
    /// change them.
    /// </summary>
    public static SimulatedBoardLayout[] CreateLayouts(LevelData level) => [.. level.fields.Select(static field => new SimulatedBoardLayout(field))];

    private SimulatedBoard OpenBoard(int boardIndex)
    {
        CurrentBoardIndex = boardIndex;
        Goals.SetCurrentBoard(boardIndex);
        var board = new SimulatedBoard(boardLayouts[boardIndex], level, random, Goals) { MoveNumber = MovesMade };
        UpdateJellyGoal(board);
        return board;
    }

    private void UpdateJellyGoal(SimulatedBoard board)
    {
        if (!Goals.HasJellyGoal) return;
        var cellsWithoutJelly = 0;
        foreach (var cell in board.Layout.ExistingCellIndexes)
        {
            // A cell counts if an object lies on it or if it has no jelly layer; cells with an
            // indestructible top layer are left out. With 50 other cells, 40 of them with jelly
            // and 5 of those under objects, the result is 10 + 5 = 15.
            if (board.GetTopLayer(cell) != SquareTypes.UndestrBlock && (board.TopObjectByCell[cell] != null || !board.HasLayer(cell, SquareTypes.JellyBlock)))
                cellsWithoutJelly++;
        }
        Goals.JellyToAddOnCurrentBoard = cellsWithoutJelly;
    }

    public void MakeMove(int from, int to)
    {
        Board.Swap(from, to);
        MovesMade++;
        Score = scoreOfEarlierBoards + Board.Score;
        BonusSeconds = bonusSecondsOfEarlierBoards + Board.BonusSeconds;
        UpdateJellyGoal(Board);
        Goals.EarnedStars = Score >= level.star3 ? 3 : Score >= level.star2 ? 2 : Score >= level.star1 ? 1 : 0;
        // The order matters: a move that meets all goals wins even if a bomb explodes in it, and a
        // board that can be left is not shuffled first.
        if (Goals.AreAllGoalsMet) IsWon = true;
        else if (Board.HasBombExploded) IsLost = true;
        else if (CurrentBoardIndex + 1 < boardLayouts.Length && Goals.CanOpenNextBoard(Board)) OpenNextBoard();
        else if (!Board.HasPossibleMove()) HandleNoPossibleMove();
    }

    private void OpenNextBoard()
    {
        // Score already includes the earlier boards, so it is assigned and not added.
        scoreOfEarlierBoards = Score;
        bonusSecondsOfEarlierBoards = BonusSeconds;
        Board = OpenBoard(CurrentBoardIndex + 1);
        if (!Board.HasPossibleMove()) HandleNoPossibleMove();
    }

    private void HandleNoPossibleMove()
    {
        var field = Board.Layout.SourceBoard;
        if (field.noRegenLevel)
        {
            // OpenNextBoard can lead back here if the new board has no move either. This ends
            // because the board index grows each time.
            if (field.switchSublevelNoMatch && CurrentBoardIndex + 1 < boardLayouts.Length) OpenNextBoard();
            else IsLost = true;
            return;
        }
        ShuffleCount++;
        if (!Board.Shuffle()) IsLost = true;
        else Board.RunUntilNothingMoves();
    }

    /// <summary>
    /// Shuffles the first board if no move is possible on it, as the real game does before it shows a board. Must be called before the first move.
    /// </summary>
    public void ShuffleIfNoMove()
    {
        if (!Board.HasPossibleMove()) HandleNoPossibleMove();
    }
}
