namespace Tarnvik.Forge;

/// <summary>A level with its limit and star scores set, the games that set them, and other games that check them.</summary>
/// <param name="Beginners">Other games, too; null where no beginner sets the limit.</param>
/// <param name="Winners">The same with the gift for the wins before.</param>
internal sealed record Graded(LevelData Level, Report Report, Report Others, Report? Beginners, Report? Winners)
{
    private const int OtherGames = 200;

    public static Graded Of(LevelData level, Grader grader, int games)
    {
        var report = new Fitter(grader, level, games).Fit();
        Report Check(Grader player) => player.Play(level, OtherGames, Grader.CheckingSeed);
        var isForBeginners = Marks.IsForBeginners(level.levelNum);
        return new Graded(level, report, Check(grader), isForBeginners ? Check(Grader.Beginner) : null, isForBeginners ? Check(Grader.Winner) : null);
    }

    public float Won => Report.WonWithin(Level.limit);
    public float WonInOthers => Others.WonWithin(Level.limit);
    public float? WonByBeginners => Beginners?.WonWithin(Level.limit);
    public float? WithTwoStars => Winners?.WithTwoStars(Level);

    /// <summary>Of the wins, the share that remains when the level comes back with fewer moves.</summary>
    public float Again =>
        Level.limitType == LIMIT.MOVES && Won > 0 ? Report.WonWithin(Level.limit - LoadingManager.CupCut(Level.limit)) / Won : 1;

    public float Dead => Report.DeadWithin(Level.limit);
    public float Far => Report.FarWithin(Level.limit);
    public float Exploded => Report.ExplodedWithin(Level.limit);

    /// <summary>Moves or seconds that winners have to spare.</summary>
    public double Left => Report.Games.Select(game => Level.limit - game.Needed).Where(static left => left >= 0).DefaultIfEmpty().Average();

    /// <summary>How long a game takes, won or lost.</summary>
    public double Seconds => Report.Games.Average(game => Level.limitType == LIMIT.TIME
        ? Grader.SlowSecondsForMove * game.Moves
        : Grader.SecondsForMove * Math.Min(game.Moves, Level.limit));
}
