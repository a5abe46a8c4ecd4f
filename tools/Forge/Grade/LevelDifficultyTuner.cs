namespace Tarnvik.Forge;

/// <summary>Calculates a level's limit (its number of moves or seconds) and its star scores from simulated games.</summary>
internal sealed class LevelDifficultyTuner(LevelDifficultyGrader grader, LevelData level, int gameCount)
{
    private const int MaxCalculationRounds = 3;

    private readonly bool isBeginnerLevel = LevelDifficultyPlan.IsBeginnerLevel(level.levelNum);
    private readonly float targetWinRate = LevelDifficultyPlan.GetTargetWinRate(level);
    private readonly int maxLimit = level.limitType == LIMIT.TIME ? LevelDifficultyGrader.MaxSecondsPerGame : LevelDifficultyGrader.MaxMovesPerGame;

    public SimulatedGameStatistics TuneLevel()
    {
        if (level.targets.Find(static goal => goal.targetType == "Stars") is { } stars) return TuneScoresForStarGoal(stars.count);
        // Riddles are levels with a prepared solution. Keep their number of moves and their star scores, which fit this solution.
        if (LevelDifficultyPlan.HasPreparedSolution(level.levelNum)) return PlayGames();
        var statistics = TuneMoveOrTimeLimit();
        SetStarScores(LevelContentInspector.IsPlayedUntilMovesRunOut(level) ? PlayGames(exactMoveCount: CountMovesWithinLimit(), gameCountDivisor: 4)
            : isBeginnerLevel ? PlayGames(LevelDifficultyGrader.GraderForPlayersOnWinStreak, exactMoveCount: 0)
            : statistics);
        return statistics;
    }

    private SimulatedGameStatistics PlayGames(int exactMoveCount = 0, int gameCountDivisor = 1) => PlayGames(grader, exactMoveCount, gameCountDivisor);

    private SimulatedGameStatistics PlayTuningGames(int exactMoveCount = 0) =>
        PlayGames(isBeginnerLevel ? LevelDifficultyGrader.BeginnerGrader : grader, exactMoveCount);

    private SimulatedGameStatistics PlayGames(LevelDifficultyGrader playerGrader, int exactMoveCount, int gameCountDivisor = 1) =>
        playerGrader.PlayGames(level, gameCount / gameCountDivisor, LevelDifficultyGrader.FirstRandomSeedForLevelTuning, exactMoveCount);

    /// <summary>
    /// Determines the limit in several rounds, because changing the limit also changes how the games go. For example, more fruit appears when few moves are
    /// left.
    /// </summary>
    private SimulatedGameStatistics TuneMoveOrTimeLimit()
    {
        var tolerance = (LevelContentInspector.HasRandomFruitDrops(level) ? 1 : 2) * (level.limitType == LIMIT.TIME ? 10 : 1);
        for (var round = 1; ; round++)
        {
            var (previousLimit, statistics) = (level.limit, PlayTuningGames());
            level.limit = isBeginnerLevel ? Math.Min(statistics.GetLimitForWinRate(targetWinRate), maxLimit) : FindLimitForTargetWinRate(statistics);
            if (Math.Abs(level.limit - previousLimit) <= tolerance || round == MaxCalculationRounds) return isBeginnerLevel ? PlayGames() : statistics;
        }
    }

    /// <summary>Returns the number of moves that the level allows. In a level with a time limit, this is the average number of moves made in this time.</summary>
    private int CountMovesWithinLimit() => level.limitType == LIMIT.MOVES
        ? level.limit
        : (int)PlayTuningGames(exactMoveCount: LevelDifficultyGrader.MaxMovesPerGame).Games
            .Average(game => game.MoveRecords.Count(move => move.UsedMovesOrSeconds <= level.limit));

    private int FindLimitForTargetWinRate(SimulatedGameStatistics statistics) =>
        Enumerable.Range(1, maxLimit).MinBy(limit => MathF.Abs(statistics.GetWinRate(limit) - targetWinRate));

    /// <summary>Sets how many points each star needs, so that the intended share of players earns the required stars and wins the level.</summary>
    private SimulatedGameStatistics TuneScoresForStarGoal(int requiredStars)
    {
        var scores = PlayTuningGames(exactMoveCount: CountMovesWithinLimit()).Games.Select(static game => game.Score).Order().ToArray();
        var goalScore = RoundScore(scores[(int)((1 - targetWinRate) * (scores.Length - 1))]);
        (level.star1, level.star2, level.star3) = requiredStars switch
        {
            1 => (goalScore, RoundScore(goalScore * 1.5f), goalScore * 2),
            2 => (RoundScore(goalScore / 2), goalScore, RoundScore(goalScore * 1.5f)),
            _ => (RoundScore(goalScore / 3), RoundScore(goalScore * 2 / 3), goalScore),
        };
        return PlayGames();
    }

    /// <summary>
    /// Sets how many points each star requires. Every win earns one star, and <see cref="LevelDifficultyPlan"/> defines what share of the wins earns two or
    /// three.
    /// </summary>
    private void SetStarScores(SimulatedGameStatistics statistics)
    {
        var scores = statistics.Games.Where(game => game.MovesOrSecondsToWin <= level.limit).Select(static game => game.Score).Order().ToArray();
        if (scores.Length == 0) return;
        // Leave a margin, because some players will win with fewer points than in any of these games.
        var lowestScore = Math.Min(scores[0], scores[scores.Length / 10] / 2);
        int GetScoreForRate(float rate) => rate < 1 ? scores[^(int)MathF.Ceiling(rate * scores.Length)] : lowestScore;
        var (twoStarScore, threeStarScore) = (GetScoreForRate(LevelDifficultyPlan.GetTargetTwoStarRate(level.levelNum)),
            GetScoreForRate(LevelDifficultyPlan.GetTargetThreeStarRate(level.levelNum)));
        level.star1 = RoundScore(Math.Min(lowestScore, twoStarScore / 2));
        level.star2 = Math.Max(level.star1 + 100, RoundScore(twoStarScore));
        level.star3 = Math.Max(level.star2 + 100, RoundScore(threeStarScore));
    }

    private static int RoundScore(float score) => Math.Max(100, (int)MathF.Round(score / 50) * 50);
}
