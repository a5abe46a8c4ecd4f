namespace Tarnvik.Forge;

/// <summary>What came of one move.</summary>
/// <param name="At">Moves, or seconds against the clock, that were used up when it was made.</param>
/// <param name="IsIdle">It brought no goal nearer.</param>
/// <param name="IsBarren">Nor did it knock at anything.</param>
/// <param name="IsFar">So much of a goal is left after it that nobody feels near a win.</param>
internal readonly record struct Turn(int At, bool IsIdle, bool IsBarren, bool IsFar);

/// <summary>One game as the table of all levels counts it.</summary>
internal sealed class GameRecord
{
    public const int Never = 9999;

    /// <summary>The game seems near a win when no more of any goal is left, in whole pieces: two of three are near, two of two aren't.</summary>
    private const float Near = 0.4f;

    /// <summary>What was left of each goal when a board was first seen.</summary>
    private int[] wanted = [];

    /// <summary>Moves, or seconds against the clock, until the goals were met.</summary>
    public int Needed { get; set; } = Never;

    public int Moves => Turns.Count;

    /// <summary>With the fireworks of a win.</summary>
    public int Score { get; set; }

    public int Shuffles { get; set; }

    /// <summary>A time bomb has ended it.</summary>
    public bool Exploded { get; set; }

    public List<Turn> Turns { get; } = [];

    /// <summary>The moves on each board, as far as the game came.</summary>
    public List<int> MovesOnBoards { get; } = [];

    /// <summary>What went wrong in the game itself.</summary>
    public List<string> Faults { get; } = [];

    /// <summary>Counts a move.</summary>
    /// <param name="at">Moves or seconds that were used up when it was made.</param>
    /// <param name="index">Of the board on which it was made.</param>
    /// <param name="before">The state of that board before the move.</param>
    /// <param name="after">The board that is played after it; null when the game is over.</param>
    /// <param name="goesOn">The move has led to the next board.</param>
    public void Count(int at, int index, Headway before, QuickBoard? after, bool goesOn)
    {
        while (MovesOnBoards.Count <= index) MovesOnBoards.Add(0);
        MovesOnBoards[index]++;
        if (after == null || goesOn) Turns.Add(new Turn(at, false, false, after != null && IsFar(after.Goals)));
        else
        {
            var now = after.Headway;
            Turns.Add(new Turn(at, now.IsIdleSince(before), now.IsBarrenSince(before) && after.Goals.Stars == 0, IsFar(after.Goals)));
        }
    }

    /// <summary>Notes what the level asks for.</summary>
    public void Begin(QuickGoals goals) => wanted = goals.LeftOfEach;

    private bool IsFar(QuickGoals goals) =>
        goals.LeftOfEach.Zip(wanted).Any(static goal => goal.First > (int)MathF.Ceiling(Near * goal.Second));
}
