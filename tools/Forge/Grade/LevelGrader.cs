namespace Tarnvik.Forge;

/// <summary>Plays a level many times, each time until its goals are met, however many moves that takes.</summary>
internal abstract class LevelGrader(float mistakeRate)
{
    /// <summary>No level takes longer, whoever plays it.</summary>
    public const int MaxMovesPerGame = 90, MaxSecondsPerGame = 300;

    /// <summary>So long a move takes on average, from one swap to the next.</summary>
    public const float AverageSecondsPerMove = 3.25f;

    /// <summary>Levels against the clock have to be won by slow hands, too.</summary>
    public const float SlowPlayerSecondsPerMove = 4.25f;

    /// <summary>The games that set limits, and those that check them, begin at these seeds.</summary>
    public const int FirstMeasurementSeed = 1, FirstVerificationSeed = 100_001;

    /// <summary>By rules that settle a move at once: many times faster, and mostly within a move or two of the truth. For trying a drawing out.</summary>
    public static readonly LevelGrader TypicalPlayerInSimulation = new SimulationGrader();

    /// <summary>In the game itself. What ships is measured with this.</summary>
    public static readonly LevelGrader TypicalPlayerInRealGame = new RealGameGrader(SimulatedPlayer.TypicalMistakeRate);

    /// <summary>In the game itself, as somebody plays who has just begun. Sets the limits of the first levels.</summary>
    public static readonly LevelGrader BeginnerInRealGame = new RealGameGrader(SimulatedPlayer.BeginnerMistakeRate);

    /// <summary>The usual player with the gift that winners meet in most of the first levels. Sets their star scores.</summary>
    public static readonly LevelGrader TypicalPlayerWithWinGift = new RealGameGrader(SimulatedPlayer.TypicalMistakeRate, hasWinStreak: true);

    /// <param name="exactMoveCount">Plays just so many moves, whatever is reached: for scores that are set by what can be done.</param>
    public GameStatistics PlayGames(LevelData level, int gameCount, int firstSeed, int exactMoveCount = 0) =>
        new([.. Enumerable.Range(firstSeed, gameCount).Select(CreateGameRunnerBySeed(level, exactMoveCount))]);

    /// <summary>From a seed to its game.</summary>
    protected abstract Func<int, GameRecord> CreateGameRunnerBySeed(LevelData level, int exactMoveCount);

    protected SimulatedPlayer CreateSimulatedPlayer(int seed) => new(new RandomStream((ulong)seed ^ 0x5DEECE66D), mistakeRate);
}
