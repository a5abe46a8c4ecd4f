namespace Tarnvik.Forge;

/// <summary>A level with its limit and star scores set, the games that set them, and other games that check them.</summary>
/// <param name="BeginnerStatistics">Other games, too; null where no beginner sets the limit.</param>
/// <param name="WinGiftStatistics">The same with the gift for the wins before.</param>
internal sealed record GradedLevel(LevelData Level, GameStatistics Statistics, GameStatistics CheckStatistics, GameStatistics? BeginnerStatistics, GameStatistics? WinGiftStatistics)
{
    private const int CheckGameCount = 200;

    public static GradedLevel Grade(LevelData level, LevelGrader grader, int games)
    {
        var report = new LimitFitter(grader, level, games).Fit();
        GameStatistics Check(LevelGrader player) => player.PlayGames(level, CheckGameCount, LevelGrader.FirstCheckingSeed);
        var isForBeginners = LevelDifficulty.IsForBeginners(level.levelNum);
        return new GradedLevel(level, report, Check(grader), isForBeginners ? Check(LevelGrader.Beginner) : null, isForBeginners ? Check(LevelGrader.TypicalWithWinGift) : null);
    }

    public float WinShare => Statistics.WinShareWithin(Level.limit);
    public float CheckWinShare => CheckStatistics.WinShareWithin(Level.limit);
    public float? BeginnerWinShare => BeginnerStatistics?.WinShareWithin(Level.limit);
    public float? TwoStarShare => WinGiftStatistics?.TwoStarShare(Level);

    /// <summary>Of the wins, the share that remains when the level comes back with fewer moves.</summary>
    public float ReplayWinShare =>
        Level.limitType == LIMIT.MOVES && WinShare > 0 ? Statistics.WinShareWithin(Level.limit - LoadingManager.GetCupMoveReduction(Level.limit)) / WinShare : 1;

    public float DeadStretchShare => Statistics.DeadStretchShareWithin(Level.limit);
    public float FarLossShare => Statistics.FarLossShareWithin(Level.limit);
    public float BombLossShare => Statistics.ExplodedWithin(Level.limit);

    /// <summary>Moves or seconds that winners have to spare.</summary>
    public double AverageLimitLeft => Statistics.Games.Select(game => Level.limit - game.NeededLimit).Where(static left => left >= 0).DefaultIfEmpty().Average();

    /// <summary>How long a game takes, won or lost.</summary>
    public double AverageGameSeconds => Statistics.Games.Average(game => Level.limitType == LIMIT.TIME
        ? LevelGrader.SlowSecondsPerMove * game.MoveCount
        : LevelGrader.SecondsPerMove * Math.Min(game.MoveCount, Level.limit));
}
