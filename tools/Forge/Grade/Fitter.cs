namespace Tarnvik.Forge;

/// <summary>Gives a level the limit and the star scores that its games say.</summary>
internal static class Fitter
{
    private const int MostLeftovers = 5;

    /// <summary>So far the share may be off for the sake of who plays the level again.</summary>
    private const float MostOff = 0.045f;

    private static TargetObject? StarsOf(LevelData level) => level.targets.Find(static goal => goal.targetType == "Stars");

    public static Report Fit(LevelData level, int games, ulong firstSeed, float share)
    {
        if (StarsOf(level) is { } stars) return FitStars(level, stars.count, games, firstSeed, share);
        var report = Grader.Play(level, games, firstSeed);
        if (!Marks.IsRiddle(level.levelNum)) level.limit = LimitOf(level, report, share);
        if (HasFruitToCome(level) && !Marks.IsRiddle(level.levelNum))
        {
            // Fruits come the sooner the fewer moves are left: the limit has a say in how long the level takes.
            report = Grader.Play(level, games, firstSeed);
            level.limit = LimitOf(level, report, share);
        }
        SetStars(level, report);
        return report;
    }

    private static int LimitOf(LevelData level, Report report, float share) =>
        (int)MathF.Round(Nearest(report, share, level.limitType == LIMIT.TIME) * Marks.KindnessOf(level.levelNum));

    private static bool HasFruitToCome(LevelData level) => level.targets.Exists(static goal => goal.targetType is "Cherries" or "Pistachios");

    /// <summary>
    /// The whole number of moves that comes nearest to the share. One or two beside it serve as well when the level, played again with
    /// fewer moves, is then still won by half as many.
    /// </summary>
    private static int Nearest(Report report, float share, bool timed)
    {
        var limit = Math.Min(report.LimitFor(share), timed ? Grader.MostSeconds : Grader.MostMoves);
        if (timed) return limit;
        return new[] { limit, limit - 1, limit + 1, limit - 2 }.Where(static moves => moves > 0)
            .MinBy(moves => MathF.Abs(report.WonWithin(moves) - share) + (ShareAgain(report, moves) < 0.5f ? MostOff : 0));
    }

    /// <summary>Of the games that are won within the limit, the share that is still won when the level comes back with fewer moves.</summary>
    public static float ShareAgain(Report report, int limit) => report.WonWithin(limit) is var won and > 0 ? report.WonWithin(limit - LoadingManager.CupCut(limit)) / won : 1;

    /// <summary>The points are the goal: the moves stay, the scores follow from what can be made in them.</summary>
    private static Report FitStars(LevelData level, int wanted, int games, ulong firstSeed, float share)
    {
        var scores = Grader.Play(level, games, firstSeed, exactly: level.limit).Games.Select(static game => game.Score).Order().ToArray();
        var goal = Round((int)(scores[(int)((1 - share) * (scores.Length - 1))] / Marks.KindnessOf(level.levelNum)));
        (level.star1, level.star2, level.star3) = wanted switch
        {
            1 => (goal, goal * 3 / 2, goal * 2),
            2 => (Round(goal / 2), goal, goal * 3 / 2),
            _ => (Round(goal / 3), Round(goal * 2 / 3), goal),
        };
        return Grader.Play(level, games, firstSeed);
    }

    /// <summary>Every win brings the first star, half of them the second, a third the third. Moves that are left become points.</summary>
    private static void SetStars(LevelData level, Report report)
    {
        var random = new RandomStream((ulong)level.levelNum);
        var scores = report.Games.Where(game => game.Needed <= level.limit).Select(game => game.Score + Leftover(level, game, random)).Order().ToArray();
        if (scores.Length == 0) return;
        level.star1 = Math.Max(100, Round(scores[scores.Length / 10] / 2));
        var kindness = Marks.KindnessOf(level.levelNum);
        level.star2 = Math.Max(level.star1 + 100, Round((int)(scores[scores.Length / 2] / kindness)));
        level.star3 = Math.Max(level.star2 + 100, Round((int)(scores[scores.Length * 2 / 3] / kindness)));
    }

    private static int Leftover(LevelData level, GameRecord game, RandomStream random) =>
        Math.Min(MostLeftovers, level.limit - game.Needed) * random.Range(500, 3000) / level.colorLimit;

    private static int Round(int score) => Math.Max(100, (score + 25) / 50 * 50);
}
