namespace Tarnvik.Forge;

/// <summary>What came of one move.</summary>
/// <param name="UsedMovesOrSeconds">Moves, or seconds against the clock, that were used up when it was made.</param>
/// <param name="HasNoGoalProgress">It brought no goal nearer.</param>
/// <param name="WasUseless">Nor did it knock at anything.</param>
/// <param name="IsFarFromWin">So much of a goal is left after it that nobody feels near a win.</param>
internal readonly record struct MoveRecord(int UsedMovesOrSeconds, bool HasNoGoalProgress, bool WasUseless, bool IsFarFromWin);

/// <summary>One game as the table of all levels counts it.</summary>
internal sealed class GameRecord
{
    public const int NeverWonLimit = 9999;

    /// <summary>The game seems near a win when no more of any goal is left, in whole pieces: two of three are near, two of two aren't.</summary>
    private const float MaxRemainingGoalRatioNearWin = 0.4f;

    /// <summary>What was left of each goal when a board was first seen.</summary>
    private int[] initialGoalCounts = [];

    /// <summary>Moves, or seconds against the clock, until the goals were met.</summary>
    public int MovesOrSecondsToWin { get; set; } = NeverWonLimit;

    public int MoveCount => MoveRecords.Count;

    /// <summary>With the fireworks of a win.</summary>
    public int Score { get; set; }

    public int ShuffleCount { get; set; }

    /// <summary>A time bomb has ended it.</summary>
    public bool IsLostByBomb { get; set; }

    public List<MoveRecord> MoveRecords { get; } = [];

    /// <summary>The moves on each board, as far as the game came.</summary>
    public List<int> MoveCountsPerBoard { get; } = [];

    /// <summary>What went wrong in the game itself.</summary>
    public List<string> GameErrors { get; } = [];

    /// <summary>Counts a move.</summary>
    /// <param name="usedMovesOrSeconds">Moves or seconds that were used up when it was made.</param>
    /// <param name="boardIndex">Of the board on which it was made.</param>
    /// <param name="progressBefore">The state of that board before the move.</param>
    /// <param name="boardAfter">The board that is played after it; null when the game is over.</param>
    /// <param name="hasEnteredNextBoard">The move has led to the next board.</param>
    public void AddMoveRecord(int usedMovesOrSeconds, int boardIndex, SimulatedBoardProgress progressBefore, SimulatedBoard? boardAfter, bool hasEnteredNextBoard)
    {
        while (MoveCountsPerBoard.Count <= boardIndex) MoveCountsPerBoard.Add(0);
        MoveCountsPerBoard[boardIndex]++;
        if (boardAfter == null || hasEnteredNextBoard) MoveRecords.Add(new MoveRecord(usedMovesOrSeconds, false, false, boardAfter != null && AreGoalsFarFromMet(boardAfter.Goals)));
        else
        {
            var progressAfter = boardAfter.Progress;
            MoveRecords.Add(new MoveRecord(usedMovesOrSeconds, progressAfter.HasNoGoalProgressSince(progressBefore), progressAfter.HasNoProgressSince(progressBefore) && boardAfter.Goals.RequiredStars == 0, AreGoalsFarFromMet(boardAfter.Goals)));
        }
    }

    /// <summary>Notes what the level asks for.</summary>
    public void SetInitialGoals(SimulatedGoals goals) => initialGoalCounts = goals.RemainingCounts;

    private bool AreGoalsFarFromMet(SimulatedGoals goals) =>
        goals.RemainingCounts.Zip(initialGoalCounts).Any(static goal => goal.First > (int)MathF.Ceiling(MaxRemainingGoalRatioNearWin * goal.Second));
}
