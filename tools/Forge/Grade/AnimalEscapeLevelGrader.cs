using static System.FormattableString;

namespace Tarnvik.Forge;

/// <summary>Grades escape levels, in which the player must match enough red hearts before rising syrup reaches an animal.</summary>
internal static class AnimalEscapeLevelGrader
{
    private const float TargetWinRate = 0.65f, MaxWinRateError = 0.08f;

    public static bool IsEscapeLevel(int level) => EscapeLevelRules.IsEscapeLevel(level);

    public static LevelCheckResult GradeEscapeLevel(LevelData level, int gameCount)
    {
        level.targets[0].count = EscapeLevelRules.HeartsToEscape;
        // Escape levels have a time limit, but the simulation counts moves instead. The time limit is converted to moves below.
        level.limitType = LIMIT.MOVES;
        level.limit = LevelDifficultyGrader.MaxMovesPerGame;
        var escapeSeconds = EscapeLevelRules.GetTimeLimits(level.levelNum).TotalSeconds;
        var winRate = LevelDifficultyGrader.GraderUsingHeadlessGame.PlayGames(level, gameCount, LevelDifficultyGrader.FirstRandomSeedForLevelTuning)
            .GetWinRate((int)(escapeSeconds / LevelDifficultyGrader.AverageSecondsPerMove));
        string[] problems = MathF.Abs(winRate - TargetWinRate) > MaxWinRateError
            ? [Invariant($"{TargetWinRate:0.00} of the animals should escape")]
            : [];
        return new LevelCheckResult(Invariant($"{level.levelNum,5} escape {escapeSeconds,4}s {winRate:0.00}"), problems);
    }
}
