namespace Tarnvik.Forge;

/// <summary>What came of one move.</summary>
/// <param name="UsedLimit">Moves, or seconds against the clock, that were used up when it was made.</param>
/// <param name="HasNoGoalProgress">It brought no goal nearer.</param>
/// <param name="HasAchievedNothing">Nor did it knock at anything.</param>
/// <param name="IsFarFromWin">So much of a goal is left after it that nobody feels near a win.</param>
internal readonly record struct MoveRecord(int UsedLimit, bool HasNoGoalProgress, bool HasAchievedNothing, bool IsFarFromWin);

/// <summary>One game as the table of all levels counts it.</summary>
internal sealed class GameRecord
{
    public const int NeverWon = 9999;

    /// <summary>The game seems near a win when no more of any goal is left, in whole pieces: two of three are near, two of two aren't.</summary>
    private const float MaxGoalShareNearWin = 0.4f;

    /// <summary>What was left of each goal when a board was first seen.</summary>
    private int[] initialGoalCounts = [];

    /// <summary>Moves, or seconds against the clock, until the goals were met.</summary>
    public int NeededLimit { get; set; } = NeverWon;

    public int MoveCount => MoveRecords.Count;

    /// <summary>With the fireworks of a win.</summary>
    public int Score { get; set; }

    public int ShuffleCount { get; set; }

    /// <summary>A time bomb has ended it.</summary>
    public bool EndedByBomb { get; set; }

    public List<MoveRecord> MoveRecords { get; } = [];

    /// <summary>The moves on each board, as far as the game came.</summary>
    public List<int> MovesPerBoard { get; } = [];

    /// <summary>What went wrong in the game itself.</summary>
    public List<string> Faults { get; } = [];

    /// <summary>Counts a move.</summary>
    /// <param name="at">Moves or seconds that were used up when it was made.</param>
    /// <param name="index">Of the board on which it was made.</param>
    /// <param name="before">The state of that board before the move.</param>
    /// <param name="after">The board that is played after it; null when the game is over.</param>
    /// <param name="goesOn">The move has led to the next board.</param>
    public void AddMove(int at, int index, BoardProgress before, SimulatedBoard? after, bool goesOn)
    {
        while (MovesPerBoard.Count <= index) MovesPerBoard.Add(0);
        MovesPerBoard[index]++;
        if (after == null || goesOn) MoveRecords.Add(new MoveRecord(at, false, false, after != null && IsFarFromWin(after.Goals)));
        else
        {
            var now = after.Progress;
            MoveRecords.Add(new MoveRecord(at, now.HasNoGoalProgressSince(before), now.HasAchievedNothingSince(before) && after.Goals.RequiredStars == 0, IsFarFromWin(after.Goals)));
        }
    }

    /// <summary>Notes what the level asks for.</summary>
    public void SetInitialGoals(SimulatedGoals goals) => initialGoalCounts = goals.RemainingCounts;

    private bool IsFarFromWin(SimulatedGoals goals) =>
        goals.RemainingCounts.Zip(initialGoalCounts).Any(static goal => goal.First > (int)MathF.Ceiling(MaxGoalShareNearWin * goal.Second));
}
