namespace Tarnvik.Forge;

/// <summary>The effects of one move of a game.</summary>
/// <param name="UsedMovesOrSeconds">The number of moves so far, including this one. In a level with a time limit, the number of seconds so far.</param>
/// <param name="HasNoGoalProgress">True if the move has brought no progress towards a goal.</param>
/// <param name="WasUseless">True if the move brought no progress, hit no obstacle, and made no special piece that a goal needs.</param>
/// <param name="IsFarFromWin">True if too much of a goal is left for the player to expect a win soon.</param>
internal readonly record struct MoveRecord(int UsedMovesOrSeconds, bool HasNoGoalProgress, bool WasUseless, bool IsFarFromWin);

/// <summary>The course and the result of one game. The statistics of a level are calculated from many such games.</summary>
internal sealed class SimulatedGameRecord
{
    public const int MovesOrSecondsIfNotWon = 9999;

    /// <summary>Players expect to win soon if at most this share of each goal is left, for example 4 of 10 cherries.</summary>
    private const float NearWinThreshold = 0.4f;

    private int[] initialAmountPerGoal = [];

    /// <summary>
    /// How many moves the player needed to win. In a level with a time limit, how many seconds. <see cref="MovesOrSecondsIfNotWon"/> if the player didn't win.
    /// </summary>
    public int MovesOrSecondsToWin { get; set; } = MovesOrSecondsIfNotWon;

    public int MoveCount => MoveRecords.Count;

    /// <summary>The final score. After a win, it includes the points for unused moves.</summary>
    public int Score { get; set; }

    public int BoardShuffleCount { get; set; }

    public bool WasLostByBomb { get; set; }

    public List<MoveRecord> MoveRecords { get; } = [];

    /// <summary>The number of moves on each board of the level. Boards that the player hasn't reached are missing.</summary>
    public List<int> MoveCountsPerBoard { get; } = [];

    /// <summary>Signs of a fault in the game's code, such as logged errors, or a valid move that the game refused.</summary>
    public List<string> GameErrors { get; } = [];

    /// <summary>Adds a move to the record, and compares the board before and after it.</summary>
    /// <param name="usedMovesOrSeconds">The number of moves so far, including this one. In a level with a time limit, the number of seconds so far.</param>
    /// <param name="boardIndex">The board on which the move was made.</param>
    /// <param name="progressBefore">The state of that board before the move.</param>
    /// <param name="boardAfter">The board after the move. Null if the game is over.</param>
    /// <param name="hasEnteredNextBoard">True if the move has finished the board, so that <paramref name="boardAfter"/> is the next one.</param>
    public void AddMoveRecord(
        int usedMovesOrSeconds, int boardIndex, SimulatedBoardProgress progressBefore, SimulatedBoard? boardAfter, bool hasEnteredNextBoard)
    {
        while (MoveCountsPerBoard.Count <= boardIndex) MoveCountsPerBoard.Add(0);
        MoveCountsPerBoard[boardIndex]++;
        if (boardAfter == null || hasEnteredNextBoard)
            MoveRecords.Add(new MoveRecord(usedMovesOrSeconds, false, false, boardAfter != null && AreGoalsFarFromMet(boardAfter.Goals)));
        else
        {
            var progressAfter = boardAfter.Progress;
            MoveRecords.Add(new MoveRecord(
                usedMovesOrSeconds, progressAfter.HasNoGoalProgressSince(progressBefore),
                progressAfter.HasNoProgressSince(progressBefore) && boardAfter.Goals.RequiredStars == 0, AreGoalsFarFromMet(boardAfter.Goals)));
        }
    }

    /// <summary>
    /// Stores how much each goal requires at the start. Later, these amounts show whether the player is close to a win. Must be called before the first move.
    /// </summary>
    public void SetInitialGoals(SimulatedGoals goals) => initialAmountPerGoal = goals.RemainingCountsByGoal;

    private bool AreGoalsFarFromMet(SimulatedGoals goals) =>
        goals.RemainingCountsByGoal.Zip(initialAmountPerGoal).Any(static goal => goal.First > (int)MathF.Ceiling(NearWinThreshold * goal.Second));
}
