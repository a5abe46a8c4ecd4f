namespace Tarnvik.Forge;

/// <summary>
/// Measures how difficult a level is. A simulated player plays the level many times, and the results show how many moves or seconds the level should allow.
/// </summary>
internal abstract class LevelDifficultyGrader(float mistakeRate)
{
    /// <summary>
    /// The highest move limit and the highest time limit that a level can get. Simulated games also end after <see cref="MaxMovesPerGame"/> moves.
    /// </summary>
    public const int MaxMovesPerGame = 90, MaxSecondsPerGame = 300;

    public const float AverageSecondsPerMove = 3.25f;

    /// <summary>The pace of a slow player, who must still be able to win levels with a time limit.</summary>
    public const float SlowPlayerSecondsPerMove = 4.25f;

    /// <summary>
    /// The first random seeds for two groups of simulated games. One group determines a level's move or time limit. The other group verifies the limit with
    /// different games.
    /// </summary>
    public const int FirstRandomSeedForLevelTuning = 1, FirstRandomSeedForLevelVerification = 100_001;

    /// <summary>
    /// Plays levels with simplified rules, to estimate quickly how many moves they should allow. The estimate is usually wrong by only one or two moves.
    /// </summary>
    public static readonly LevelDifficultyGrader GraderUsingSimplifiedRules = new SimulationLevelGrader();

    /// <summary>Plays levels in the real game. This is slower than with simplified rules, but shows more exactly how many moves a level should allow.</summary>
    public static readonly LevelDifficultyGrader GraderUsingHeadlessGame = new HeadlessGameLevelGrader(SimulatedPlayer.TypicalMistakeRate);

    /// <summary>Plays the real game like a beginner, who often makes mistakes. These games show how many moves the first levels should allow.</summary>
    public static readonly LevelDifficultyGrader BeginnerGrader = new HeadlessGameLevelGrader(SimulatedPlayer.BeginnerMistakeRate);

    /// <summary>
    /// Simulates players who have won several levels in a row and therefore start with free special pieces. Their scores determine how many points each star
    /// requires in the first levels.
    /// </summary>
    public static readonly LevelDifficultyGrader GraderForPlayersOnWinStreak = new HeadlessGameLevelGrader(
        SimulatedPlayer.TypicalMistakeRate, hasWinStreak: true);

    /// <param name="exactMoveCount">The number of moves after which each game ends, whether the goals are met or not. 0 for games that end when the goals are
    /// met.</param>
    public SimulatedGameStatistics PlayGames(LevelData level, int gameCount, int firstSeed, int exactMoveCount = 0) =>
        new([.. Enumerable.Range(firstSeed, gameCount).Select(CreateGameRunner(level, exactMoveCount))]);

    /// <summary>Returns a function that plays one game. Its argument is the seed for the random numbers.</summary>
    protected abstract Func<int, SimulatedGameRecord> CreateGameRunner(LevelData level, int exactMoveCount);

    protected SimulatedPlayer CreateSimulatedPlayer(int seed) => new(new RandomStream((ulong)seed ^ 0x5DEECE66D), mistakeRate);
}
