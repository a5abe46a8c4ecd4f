namespace Tarnvik.Forge;

/// <summary>A level with its limit and star scores set, the games that set them, and other games that check them.</summary>
/// <param name="BeginnerStatistics">Other games, too; null where no beginner sets the limit.</param>
/// <param name="WinGiftStatistics">The same with the gift for the wins before.</param>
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

    /// <summary>Of the wins, the share that remains when the level comes back with fewer moves.</summary>
    public float ReplayWinRate =>
        Level.limitType == LIMIT.MOVES && WinRate > 0 ? Statistics.GetWinRate(Level.limit - LoadingManager.GetCupMoveReduction(Level.limit)) / WinRate : 1;

    public float UselessStreakRate => Statistics.GetUselessStreakRate(Level.limit);
    public float FarFromWinLossRate => Statistics.GetFarFromWinLossRate(Level.limit);
    public float BombLossRate => Statistics.LostByBombWithin(Level.limit);

    /// <summary>Moves or seconds that winners have to spare.</summary>
    public double AverageMovesOrSecondsLeft => Statistics.Games.Select(game => Level.limit - game.MovesOrSecondsToWin).Where(static left => left >= 0).DefaultIfEmpty().Average();

    /// <summary>How long a game takes, won or lost.</summary>
    public double AverageGameSeconds => Statistics.Games.Average(game => Level.limitType == LIMIT.TIME
        ? LevelGrader.SlowPlayerSecondsPerMove * game.MoveCount
        : LevelGrader.AverageSecondsPerMove * Math.Min(game.MoveCount, Level.limit));
}
