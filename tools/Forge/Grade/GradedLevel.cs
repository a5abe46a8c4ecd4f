namespace Tarnvik.Forge;

/// <summary>A level with its final limit and star scores, and the statistics of the games that simulated players have played in it.</summary>
/// <param name="Statistics">The games from which the limit was calculated.</param>
/// <param name="VerificationStatistics">Other games, which show whether the limit is right.</param>
/// <param name="BeginnerStatistics">Games of a beginner. Only the first levels have them, because their limit is made for beginners. Otherwise null.</param>
/// <param name="WinGiftStatistics">Games that start with the gift for several wins in a row. Null like <paramref name="BeginnerStatistics"/>.</param>
internal sealed record GradedLevel(LevelData Level, GameStatistics Statistics, GameStatistics VerificationStatistics, GameStatistics? BeginnerStatistics, GameStatistics? WinGiftStatistics)
{
    private const int VerificationGameCount = 200;

    public static GradedLevel GradeLevel(LevelData level, LevelGrader grader, int gameCount)
    {
        var statistics = new LevelLimitFitter(grader, level, gameCount).Fit();
        GameStatistics PlayVerificationGames(LevelGrader playerGrader) => playerGrader.PlayGames(level, VerificationGameCount, LevelGrader.FirstVerificationSeed);
        var isForBeginners = LevelDifficulty.IsBeginnerLevel(level.levelNum);
        return new GradedLevel(level, statistics, PlayVerificationGames(grader), isForBeginners ? PlayVerificationGames(LevelGrader.BeginnerInRealGame) : null, isForBeginners ? PlayVerificationGames(LevelGrader.TypicalPlayerWithWinGift) : null);
    }

    public float WinRate => Statistics.GetWinRate(Level.limit);
    public float VerificationWinRate => VerificationStatistics.GetWinRate(Level.limit);
    public float? BeginnerWinRate => BeginnerStatistics?.GetWinRate(Level.limit);
    public float? TwoStarRate => WinGiftStatistics?.GetTwoStarRate(Level);

    /// <summary>Players who have won all levels play some of them again with fewer moves. This is the share of wins that would still be wins then.</summary>
    public float ReplayWinRate =>
        Level.limitType == LIMIT.MOVES && WinRate > 0 ? Statistics.GetWinRate(Level.limit - LoadingManager.GetCupMoveReduction(Level.limit)) / WinRate : 1;

    public float UselessStreakRate => Statistics.GetUselessStreakRate(Level.limit);
    public float FarFromWinLossRate => Statistics.GetFarFromWinLossRate(Level.limit);
    public float BombLossRate => Statistics.LostByBombWithin(Level.limit);

    /// <summary>The number of moves or seconds that players have left after a win, on average.</summary>
    public double AverageMovesOrSecondsLeft => Statistics.Games.Select(game => Level.limit - game.MovesOrSecondsToWin).Where(static left => left >= 0).DefaultIfEmpty().Average();

    /// <summary>The average length of a game, whether it is won or lost.</summary>
    public double AverageGameSeconds => Statistics.Games.Average(game => Level.limitType == LIMIT.TIME
        ? LevelGrader.SlowPlayerSecondsPerMove * game.MoveCount
        : LevelGrader.AverageSecondsPerMove * Math.Min(game.MoveCount, Level.limit));
}
