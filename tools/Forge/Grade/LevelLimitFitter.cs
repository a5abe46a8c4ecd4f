namespace Tarnvik.Forge;

/// <summary>Gives a level the limit and the star scores that its games say.</summary>
internal sealed class LevelLimitFitter(LevelGrader grader, LevelData level, int gameCount)
{
    private const int MaxFittingRounds = 3;

    private readonly bool isBeginnerLevel = LevelDifficulty.IsBeginnerLevel(level.levelNum);
    private readonly float targetWinRate = LevelDifficulty.GetTargetWinRate(level);

    public GameStatistics Fit()
    {
        if (level.targets.Find(static goal => goal.targetType == "Stars") is { } stars) return FitScoreGoal(stars.count);
        // Its moves and its star scores are part of it: who solves it as it was laid gets all three.
        if (LevelDifficulty.IsRiddleLevel(level.levelNum)) return PlayGames();
        var statistics = FitMovesOrSeconds();
        SetStarScores(LevelContents.IsPlayedUntilLimit(level) ? PlayGames(exactMoveCount: level.limit, gameCountDivisor: 4)
            : isBeginnerLevel ? PlayGames(LevelGrader.TypicalPlayerWithWinGift, exactMoveCount: 0)
            : statistics);
        return statistics;
    }

    private GameStatistics PlayGames(int exactMoveCount = 0, int gameCountDivisor = 1) => PlayGames(grader, exactMoveCount, gameCountDivisor);

    private GameStatistics PlayGamesForLimit(int exactMoveCount = 0) => PlayGames(isBeginnerLevel ? LevelGrader.BeginnerInRealGame : grader, exactMoveCount);

    private GameStatistics PlayGames(LevelGrader playerGrader, int exactMoveCount, int gameCountDivisor = 1) => playerGrader.PlayGames(level, gameCount / gameCountDivisor, LevelGrader.FirstMeasurementSeed, exactMoveCount);

    /// <summary>The limit has a say in the games that set it: in what is left for the fireworks, and in how soon fruits come.</summary>
    private GameStatistics FitMovesOrSeconds()
    {
        var tolerance = (LevelContents.HasRandomFruitDrops(level) ? 1 : 2) * (level.limitType == LIMIT.TIME ? 10 : 1);
        for (var round = 1; ; round++)
        {
            var (previousLimit, statistics) = (level.limit, PlayGamesForLimit());
            level.limit = isBeginnerLevel ? statistics.GetLimitForWinRate(targetWinRate) : FindLimitForTargetWinRate(statistics);
            if (Math.Abs(level.limit - previousLimit) <= tolerance || round == MaxFittingRounds) return isBeginnerLevel ? PlayGames() : statistics;
        }
    }

    /// <summary>The whole number that comes nearest to the share.</summary>
    private int FindLimitForTargetWinRate(GameStatistics statistics)
    {
        var maxLimit = level.limitType == LIMIT.TIME ? LevelGrader.MaxSecondsPerGame : LevelGrader.MaxMovesPerGame;
        return Enumerable.Range(1, maxLimit).MinBy(limit => MathF.Abs(statistics.GetWinRate(limit) - targetWinRate));
    }

    /// <summary>The points are the goal: the moves stay, the scores follow from what can be made in them.</summary>
    private GameStatistics FitScoreGoal(int requiredStars)
    {
        var scores = PlayGamesForLimit(exactMoveCount: level.limit).Games.Select(static game => game.Score).Order().ToArray();
        var goalScore = RoundScore(scores[(int)((1 - targetWinRate) * (scores.Length - 1))]);
        (level.star1, level.star2, level.star3) = requiredStars switch
        {
            1 => (goalScore, RoundScore(goalScore * 1.5f), goalScore * 2),
            2 => (RoundScore(goalScore / 2), goalScore, RoundScore(goalScore * 1.5f)),
            _ => (RoundScore(goalScore / 3), RoundScore(goalScore * 2 / 3), goalScore),
        };
        return PlayGames();
    }

    /// <summary>The first star is for every win, the second and the third for the shares of them that the marks tell.</summary>
    private void SetStarScores(GameStatistics statistics)
    {
        var scores = statistics.Games.Where(game => game.MovesOrSecondsToWin <= level.limit).Select(static game => game.Score).Order().ToArray();
        if (scores.Length == 0) return;
        // Players will meet poorer wins than the poorest of these. Hardly one brings less than half of what nine of ten bring.
        var lowestScore = Math.Min(scores[0], scores[scores.Length / 10] / 2);
        int GetScoreForRate(float rate) => rate < 1 ? scores[^(int)MathF.Ceiling(rate * scores.Length)] : lowestScore;
        var (twoStarScore, threeStarScore) = (GetScoreForRate(LevelDifficulty.GetTargetTwoStarRate(level.levelNum)), GetScoreForRate(LevelDifficulty.GetTargetThreeStarRate(level.levelNum)));
        level.star1 = RoundScore(Math.Min(lowestScore, twoStarScore / 2));
        level.star2 = Math.Max(level.star1 + 100, RoundScore(twoStarScore));
        level.star3 = Math.Max(level.star2 + 100, RoundScore(threeStarScore));
    }

    private static int RoundScore(float score) => Math.Max(100, (int)MathF.Round(score / 50) * 50);
}
