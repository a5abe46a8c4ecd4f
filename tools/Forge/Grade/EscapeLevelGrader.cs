using static System.FormattableString;

namespace Tarnvik.Forge;

/// <summary>Escape levels: a number of plain red hearts in the time of the flight is freedom, whatever the level's own clock says.</summary>
internal static class EscapeLevelGrader
{
    /// <summary>So many players get away, and so far it may be off.</summary>
    private const float TargetEscapeRate = 0.65f, MaxEscapeRateError = 0.08f;

    public static bool IsEscapeLevel(int level) => EscapeLevelRules.IsEscapeLevel(level);

    public static LevelReviewResult GradeEscapeLevel(LevelData level, int gameCount)
    {
        level.targets[0].count = EscapeLevelRules.HeartsToEscape;
        level.limitType = LIMIT.MOVES;
        level.limit = LevelGrader.MaxMovesPerGame;
        var escapeSeconds = EscapeLevelRules.GetTimes(level.levelNum).TotalSeconds;
        var escapeRate = LevelGrader.TypicalPlayerInRealGame.PlayGames(level, gameCount, LevelGrader.FirstMeasurementSeed).GetWinRate((int)(escapeSeconds / LevelGrader.AverageSecondsPerMove));
        string[] problems = MathF.Abs(escapeRate - TargetEscapeRate) > MaxEscapeRateError ? [Invariant($"{TargetEscapeRate:0.00} should get away")] : [];
        return new LevelReviewResult(Invariant($"{level.levelNum,5} escape {escapeSeconds,4}s {escapeRate:0.00}"), problems);
    }
}
