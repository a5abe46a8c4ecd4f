namespace Tarnvik.Forge;

/// <summary>
/// Lets a simulated player play a level many times. Each game continues until the goals are met, even if that takes more moves than the level allows.
/// </summary>
internal abstract class LevelGrader(float mistakeRate)
{
    /// <summary>The highest limit that a level can get, in moves or seconds.</summary>
    public const int MaxMovesPerGame = 90, MaxSecondsPerGame = 300;

    /// <summary>The time that players need from one swap to the next, on average.</summary>
    public const float AverageSecondsPerMove = 3.25f;

    /// <summary>The time that a slow player needs for a move. Levels with a time limit are graded with it, so that slow players can win them, too.</summary>
    public const float SlowPlayerSecondsPerMove = 4.25f;

    /// <summary>The seeds of the first games. The games that determine a limit and the games that verify it need different random numbers.</summary>
    public const int FirstMeasurementSeed = 1, FirstVerificationSeed = 100_001;

    /// <summary>
    /// Plays with simplified rules and without animations. This is many times faster, and the result is usually wrong by only one or two moves. Use it to try
    /// out a new level.
    /// </summary>
    public static readonly LevelGrader TypicalPlayerInSimulation = new SimulationGrader();

    /// <summary>Plays in the real game. Use this to determine the limits with which levels are released.</summary>
    public static readonly LevelGrader TypicalPlayerInRealGame = new RealGameGrader(SimulatedPlayer.TypicalMistakeRate);

    /// <summary>Plays in the real game like somebody who has just started. Determines the limits of the first levels.</summary>
    public static readonly LevelGrader BeginnerInRealGame = new RealGameGrader(SimulatedPlayer.BeginnerMistakeRate);

    /// <summary>
    /// Plays like a typical player who gets a gift for several wins in a row. Determines the star scores of the first levels, where most winners have this
    /// gift.
    /// </summary>
    public static readonly LevelGrader TypicalPlayerWithWinGift = new RealGameGrader(SimulatedPlayer.TypicalMistakeRate, hasWinStreak: true);

    /// <param name="exactMoveCount">If it isn't 0, each game ends after this number of moves, whether the goals are met or not. This measures how many points
    /// players can earn.</param>
    public GameStatistics PlayGames(LevelData level, int gameCount, int firstSeed, int exactMoveCount = 0) =>
        new([.. Enumerable.Range(firstSeed, gameCount).Select(CreateGameRunnerBySeed(level, exactMoveCount))]);

    /// <summary>Returns a function that plays one game. Its argument is the seed for the random numbers.</summary>
    protected abstract Func<int, GameRecord> CreateGameRunnerBySeed(LevelData level, int exactMoveCount);

    protected SimulatedPlayer CreateSimulatedPlayer(int seed) => new(new RandomStream((ulong)seed ^ 0x5DEECE66D), mistakeRate);
}
