namespace Tarnvik.Forge;

/// <summary>A level with its final star scores and its final limit of moves or seconds, and the statistics of simulated games in this level.</summary>
/// <param name="Statistics">The games of a typical simulated player. In most levels, the limit was calculated from these games.</param>
/// <param name="VerificationStatistics">Other games, which show whether the limit is right.</param>
/// <param name="BeginnerStatistics">The games of a simulated beginner. Null except in the first levels, whose limit is made for beginners.</param>
/// <param name="WinStreakGiftStatistics">The games of a player who has won all levels before this one, and therefore usually starts with a gift of special
/// pieces. Null except in the first levels.</param>
internal sealed record DifficultyGradedLevel(
    LevelData Level, SimulatedGameStatistics Statistics, SimulatedGameStatistics VerificationStatistics, SimulatedGameStatistics? BeginnerStatistics,
    SimulatedGameStatistics? WinStreakGiftStatistics)
{
    private const int VerificationGameCount = 200;

    public static DifficultyGradedLevel GradeLevel(LevelData level, LevelDifficultyGrader grader, int gameCount)
    {
        var statistics = new LevelDifficultyTuner(grader, level, gameCount).TuneLevel();
        SimulatedGameStatistics PlayVerificationGames(LevelDifficultyGrader playerGrader) =>
            playerGrader.PlayGames(level, VerificationGameCount, LevelDifficultyGrader.FirstRandomSeedForLevelVerification);
        var isForBeginners = LevelDifficultyPlan.IsBeginnerLevel(level.levelNum);
        return new DifficultyGradedLevel(
            level, statistics, PlayVerificationGames(grader), isForBeginners ? PlayVerificationGames(LevelDifficultyGrader.BeginnerGrader) : null,
            isForBeginners ? PlayVerificationGames(LevelDifficultyGrader.GraderForPlayersOnWinStreak) : null);
    }

    public float WinRate => Statistics.GetWinRate(Level.limit);
    public float VerificationWinRate => VerificationStatistics.GetWinRate(Level.limit);
    public float? BeginnerWinRate => BeginnerStatistics?.GetWinRate(Level.limit);
    public float? TwoStarRate => WinStreakGiftStatistics?.GetTwoStarRate(Level);

    /// <summary>
    /// Players may get fewer moves when they replay a level. This is the share of wins that would still succeed. 1 for levels with a time limit.
    /// </summary>
    public float ShareOfWinsWithinReplayMoveLimit =>
        Level.limitType == LIMIT.MOVES && WinRate > 0 ? Statistics.GetWinRate(Level.limit - LoadingManager.GetCupMoveReduction(Level.limit)) / WinRate : 1;

    public float BoredPlayerRate => Statistics.GetBoredPlayerRate(Level.limit);
    public float ShareOfLossesFarFromWin => Statistics.GetShareOfLossesFarFromWin(Level.limit);
    public float ShareOfGamesLostToBombs => Statistics.GetShareOfGamesLostToBombs(Level.limit);

    /// <summary>The average number of moves or seconds left after a win. Ignores simulated games that needed more than the level's limit.</summary>
    public double AverageMovesOrSecondsLeft =>
        Statistics.Games.Select(game => Level.limit - game.MovesOrSecondsToWin).Where(static left => left >= 0).DefaultIfEmpty().Average();

    public double AverageGameSeconds => Statistics.Games.Average(game => Level.limitType == LIMIT.TIME
        ? LevelDifficultyGrader.SlowPlayerSecondsPerMove * game.MoveCount
        : LevelDifficultyGrader.AverageSecondsPerMove * Math.Min(game.MoveCount, Level.limit));
}
