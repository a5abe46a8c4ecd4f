namespace Tarnvik.Forge;

/// <summary>Lets a simulated player play a level many times, to measure how difficult it is. The level's own limit is ignored.</summary>
internal abstract class LevelGrader(float mistakeRate)
{
    /// <summary>The highest number of moves or seconds that a level can allow.</summary>
    public const int MaxMovesPerGame = 90, MaxSecondsPerGame = 300;

    /// <summary>The time that players need from one swap to the next, on average.</summary>
    public const float AverageSecondsPerMove = 3.25f;

    /// <summary>The time that a slow player needs for a move. Levels with a time limit must be winnable at this speed.</summary>
    public const float SlowPlayerSecondsPerMove = 4.25f;

    /// <summary>The seeds of the first games. A level's limit must be verified with other games than those from which it was calculated.</summary>
    public const int FirstMeasurementSeed = 1, FirstVerificationSeed = 100_001;

    /// <summary>Tries out new levels with simplified rules. This is fast, and the calculated number of moves is usually only one or two off.</summary>
    public static readonly LevelGrader SimulationGrader = new SimulationLevelGrader();

    /// <summary>Plays the real game, to determine the final number of moves or seconds that a level allows.</summary>
    public static readonly LevelGrader RealGameGrader = new RealGameLevelGrader(SimulatedPlayer.TypicalMistakeRate);

    /// <summary>Plays the real game like a beginner, to determine how many moves the first levels allow.</summary>
    public static readonly LevelGrader BeginnerGrader = new RealGameLevelGrader(SimulatedPlayer.BeginnerMistakeRate);

    /// <summary>Determines the star scores of the first levels, where most winners start with a gift for several wins in a row.</summary>
    public static readonly LevelGrader WinStreakGrader = new RealGameLevelGrader(SimulatedPlayer.TypicalMistakeRate, hasWinStreak: true);

    /// <param name="exactMoveCount">If it isn't 0, each game ends after this number of moves, whether the goals are met or not.</param>
    public GameStatistics PlayGames(LevelData level, int gameCount, int firstSeed, int exactMoveCount = 0) =>
        new([.. Enumerable.Range(firstSeed, gameCount).Select(CreateGameRunner(level, exactMoveCount))]);

    /// <summary>Returns a function that plays one game. Its argument is the seed for the random numbers.</summary>
    protected abstract Func<int, GameRecord> CreateGameRunner(LevelData level, int exactMoveCount);

    protected SimulatedPlayer CreateSimulatedPlayer(int seed) => new(new RandomStream((ulong)seed ^ 0x5DEECE66D), mistakeRate);
}
