namespace Tarnvik.Forge;

/// <summary>Gives a level the limit and the star scores that its games say.</summary>
internal sealed class LimitFitter(LevelGrader grader, LevelData level, int games)
{
    private const int MaxRounds = 3;

    private readonly bool isForBeginners = LevelDifficulty.IsForBeginners(level.levelNum);
    private readonly float targetWinShare = LevelDifficulty.TargetWinShareOf(level);

    public GameStatistics Fit()
    {
        if (level.targets.Find(static goal => goal.targetType == "Stars") is { } stars) return FitScoreGoal(stars.count);
        // Its moves and its star scores are part of it: who solves it as it was laid gets all three.
        if (LevelDifficulty.IsRiddle(level.levelNum)) return PlayGames();
        var report = FitLimit();
        SetStarScores(LevelContents.IsPlayedToLimit(level) ? PlayGames(exactly: level.limit, part: 4)
            : isForBeginners ? PlayGames(LevelGrader.TypicalWithWinGift, exactly: 0)
            : report);
        return report;
    }

    private GameStatistics PlayGames(int exactly = 0, int part = 1) => PlayGames(grader, exactly, part);

    private GameStatistics PlayForLimit(int exactly = 0) => PlayGames(isForBeginners ? LevelGrader.Beginner : grader, exactly);

    private GameStatistics PlayGames(LevelGrader player, int exactly, int part = 1) => player.PlayGames(level, games / part, LevelGrader.FirstMeasuringSeed, exactly);

    /// <summary>The limit has a say in the games that set it: in what is left for the fireworks, and in how soon fruits come.</summary>
    private GameStatistics FitLimit()
    {
        var near = (LevelContents.DropsRandomFruit(level) ? 1 : 2) * (level.limitType == LIMIT.TIME ? 10 : 1);
        for (var round = 1; ; round++)
        {
            var (played, report) = (level.limit, PlayForLimit());
            level.limit = isForBeginners ? report.LimitForWinShare(targetWinShare) : NearestLimit(report);
            if (Math.Abs(level.limit - played) <= near || round == MaxRounds) return isForBeginners ? PlayGames() : report;
        }
    }

    /// <summary>The whole number that comes nearest to the share.</summary>
    private int NearestLimit(GameStatistics report)
    {
        var most = level.limitType == LIMIT.TIME ? LevelGrader.MaxSeconds : LevelGrader.MaxMoves;
        return Enumerable.Range(1, most).MinBy(limit => MathF.Abs(report.WinShareWithin(limit) - targetWinShare));
    }

    /// <summary>The points are the goal: the moves stay, the scores follow from what can be made in them.</summary>
    private GameStatistics FitScoreGoal(int wanted)
    {
        var scores = PlayForLimit(exactly: level.limit).Games.Select(static game => game.Score).Order().ToArray();
        var goal = RoundScore(scores[(int)((1 - targetWinShare) * (scores.Length - 1))]);
        (level.star1, level.star2, level.star3) = wanted switch
        {
            1 => (goal, RoundScore(goal * 1.5f), goal * 2),
            2 => (RoundScore(goal / 2), goal, RoundScore(goal * 1.5f)),
            _ => (RoundScore(goal / 3), RoundScore(goal * 2 / 3), goal),
        };
        return PlayGames();
    }

    /// <summary>The first star is for every win, the second and the third for the shares of them that the marks tell.</summary>
    private void SetStarScores(GameStatistics report)
    {
        var scores = report.Games.Where(game => game.NeededLimit <= level.limit).Select(static game => game.Score).Order().ToArray();
        if (scores.Length == 0) return;
        // Players will meet poorer wins than the poorest of these. Hardly one brings less than half of what nine of ten bring.
        var always = Math.Min(scores[0], scores[scores.Length / 10] / 2);
        int ScoreOf(float share) => share < 1 ? scores[^(int)MathF.Ceiling(share * scores.Length)] : always;
        var (second, third) = (ScoreOf(LevelDifficulty.TwoStarShareOf(level.levelNum)), ScoreOf(LevelDifficulty.ThreeStarShareOf(level.levelNum)));
        level.star1 = RoundScore(Math.Min(always, second / 2));
        level.star2 = Math.Max(level.star1 + 100, RoundScore(second));
        level.star3 = Math.Max(level.star2 + 100, RoundScore(third));
    }

    private static int RoundScore(float score) => Math.Max(100, (int)MathF.Round(score / 50) * 50);
}
