using static System.FormattableString;

namespace Tarnvik.Forge;

/// <summary>Escape levels: a number of plain red hearts in the time of the flight is freedom, whatever the level's own clock says.</summary>
internal static class EscapeLevels
{
    /// <summary>So many players get away, and so far it may be off.</summary>
    private const float TargetWinShare = 0.65f, MaxWinShareError = 0.08f;

    public static bool IsEscape(int level) => EscapeRules.IsEscapeLevel(level);

    public static LevelResult Measure(LevelData level, int games)
    {
        level.targets[0].count = EscapeRules.HeartsToEscape;
        level.limitType = LIMIT.MOVES;
        level.limit = LevelGrader.MaxMoves;
        var flight = EscapeRules.TimesOf(level.levelNum).TotalSeconds;
        var away = LevelGrader.RealGame.PlayGames(level, games, LevelGrader.FirstMeasuringSeed).WinShareWithin((int)(flight / LevelGrader.SecondsPerMove));
        string[] faults = MathF.Abs(away - TargetWinShare) > MaxWinShareError ? [Invariant($"{TargetWinShare:0.00} should get away")] : [];
        return new LevelResult(Invariant($"{level.levelNum,5} escape {flight,4}s {away:0.00}"), faults);
    }
}
