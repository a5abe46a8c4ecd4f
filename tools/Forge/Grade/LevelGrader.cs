namespace Tarnvik.Forge;

/// <summary>
/// Lets a simulated player play a level many times, to measure how difficult the level is. Each game continues until the goals are met, even if that takes more
/// moves than the level allows.
/// </summary>
internal abstract class LevelGrader(float mistakeRate)
{
    /// <summary>The highest number of moves or seconds that a level can allow. Simulated games are given up after this number of moves.</summary>
    public const int MaxMovesPerGame = 90, MaxSecondsPerGame = 300;

    /// <summary>The time that players need from one swap to the next, on average.</summary>
    public const float AverageSecondsPerMove = 3.25f;

    /// <summary>
    /// The time that a slow player needs for a move. Levels with a time limit are tested with this value, so that slow players can win them, too.
    /// </summary>
    public const float SlowPlayerSecondsPerMove = 4.25f;

    /// <summary>The seed of the first game. The games that determine a level's limit and the games that verify it need different random numbers.</summary>
    public const int FirstMeasurementSeed = 1, FirstVerificationSeed = 100_001;

    /// <summary>
    /// Plays with simplified rules and without animations. This is many times faster than the real game, and the calculated number of moves is usually wrong by
    /// only one or two. Use it to try out a new level.
    /// </summary>
    public static readonly LevelGrader TypicalPlayerInSimulation = new SimulationLevelGrader();

    /// <summary>Plays in the real game. Use this to determine the final number of moves or seconds that a level allows.</summary>
    public static readonly LevelGrader TypicalPlayerInRealGame = new RealGameLevelGrader(SimulatedPlayer.TypicalMistakeRate);

    /// <summary>Plays in the real game like a beginner, who often misses the best move. Use this to determine how many moves the first levels allow.</summary>
    public static readonly LevelGrader BeginnerInRealGame = new RealGameLevelGrader(SimulatedPlayer.BeginnerMistakeRate);

    /// <summary>
    /// Plays like a typical player who starts with a gift for several wins in a row. Use this to determine the star scores of the first levels, because most
    /// winners have this gift there.
    /// </summary>
    public static readonly LevelGrader TypicalPlayerWithWinGift = new RealGameLevelGrader(SimulatedPlayer.TypicalMistakeRate, hasWinStreak: true);

    /// <param name="exactMoveCount">If it isn't 0, each game ends after this number of moves, whether the goals are met or not. This measures how many points
    /// players can earn.</param>
    public GameStatistics PlayGames(LevelData level, int gameCount, int firstSeed, int exactMoveCount = 0) =>
        new([.. Enumerable.Range(firstSeed, gameCount).Select(CreateGameRunnerBySeed(level, exactMoveCount))]);

    /// <summary>Returns a function that plays one game. Its argument is the seed for the random numbers.</summary>
    protected abstract Func<int, GameRecord> CreateGameRunnerBySeed(LevelData level, int exactMoveCount);

    protected SimulatedPlayer CreateSimulatedPlayer(int seed) => new(new RandomStream((ulong)seed ^ 0x5DEECE66D), mistakeRate);
}
