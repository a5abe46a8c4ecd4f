namespace Tarnvik.Forge;

/// <summary>Gives a level the limit and the star scores that its games say.</summary>
internal sealed class Fitter(Grader grader, LevelData level, int games)
{
    private const int MostRounds = 3;

    private readonly bool isForBeginners = Marks.IsForBeginners(level.levelNum);
    private readonly float share = Marks.ShareOf(level);

    public Report Fit()
    {
        if (level.targets.Find(static goal => goal.targetType == "Stars") is { } stars) return FitStars(stars.count);
        // Its moves and its star scores are part of it: who solves it as it was laid gets all three.
        if (Marks.IsRiddle(level.levelNum)) return Play();
        var report = FitLimit();
        SetStars(Contents.IsFeast(level) ? Play(exactly: level.limit, part: 4)
            : isForBeginners ? Play(Grader.Winner, exactly: 0)
            : report);
        return report;
    }

    private Report Play(int exactly = 0, int part = 1) => Play(grader, exactly, part);

    private Report PlayForLimit(int exactly = 0) => Play(isForBeginners ? Grader.Beginner : grader, exactly);

    private Report Play(Grader player, int exactly, int part = 1) => player.Play(level, games / part, Grader.MeasuringSeed, exactly);

    /// <summary>The limit has a say in the games that set it: in what is left for the fireworks, and in how soon fruits come.</summary>
    private Report FitLimit()
    {
        var near = (Contents.HasFruitToCome(level) ? 1 : 2) * (level.limitType == LIMIT.TIME ? 10 : 1);
        for (var round = 1; ; round++)
        {
            var (played, report) = (level.limit, PlayForLimit());
            level.limit = isForBeginners ? report.LimitFor(share) : Nearest(report);
            if (Math.Abs(level.limit - played) <= near || round == MostRounds) return isForBeginners ? Play() : report;
        }
    }

    /// <summary>The whole number that comes nearest to the share.</summary>
    private int Nearest(Report report)
    {
        var most = level.limitType == LIMIT.TIME ? Grader.MostSeconds : Grader.MostMoves;
        return Enumerable.Range(1, most).MinBy(limit => MathF.Abs(report.WonWithin(limit) - share));
    }

    /// <summary>The points are the goal: the moves stay, the scores follow from what can be made in them.</summary>
    private Report FitStars(int wanted)
    {
        var scores = PlayForLimit(exactly: level.limit).Games.Select(static game => game.Score).Order().ToArray();
        var goal = Round(scores[(int)((1 - share) * (scores.Length - 1))]);
        (level.star1, level.star2, level.star3) = wanted switch
        {
            1 => (goal, Round(goal * 1.5f), goal * 2),
            2 => (Round(goal / 2), goal, Round(goal * 1.5f)),
            _ => (Round(goal / 3), Round(goal * 2 / 3), goal),
        };
        return Play();
    }

    /// <summary>The first star is for every win, the second and the third for the shares of them that the marks tell.</summary>
    private void SetStars(Report report)
    {
        var scores = report.Games.Where(game => game.Needed <= level.limit).Select(static game => game.Score).Order().ToArray();
        if (scores.Length == 0) return;
        // Players will meet poorer wins than the poorest of these. Hardly one brings less than half of what nine of ten bring.
        var always = Math.Min(scores[0], scores[scores.Length / 10] / 2);
        int ScoreOf(float share) => share < 1 ? scores[^(int)MathF.Ceiling(share * scores.Length)] : always;
        var (second, third) = (ScoreOf(Marks.ShareOfTwoStars(level.levelNum)), ScoreOf(Marks.ShareOfThreeStars(level.levelNum)));
        level.star1 = Round(Math.Min(always, second / 2));
        level.star2 = Math.Max(level.star1 + 100, Round(second));
        level.star3 = Math.Max(level.star2 + 100, Round(third));
    }

    private static int Round(float score) => Math.Max(100, (int)MathF.Round(score / 50) * 50);
}
