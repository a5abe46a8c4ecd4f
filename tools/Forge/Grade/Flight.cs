using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>Escape levels: a number of red hearts in the time of the flight is freedom, whatever the level's own clock says.</summary>
internal static class Flight
{
    private const int Hearts = 50;

    /// <summary>So many players get away.</summary>
    private const float Share = 0.7f;

    public static bool Is(int level) => level is >= 10_002 and <= 10_010;

    /// <summary>How long the flight has to be, and who gets away in the times that the road gives.</summary>
    public static string Measure(LevelData level, int games)
    {
        level.targets = [new TargetObject { targetType = "Hearts", count = Hearts }];
        (level.limitType, level.limit) = (LIMIT.MOVES, Grader.MostMoves);
        var report = Grader.Play(level, games, 1);
        var within = string.Join(", ", new[] { 90, 100, 110 }.Select(seconds => string.Create(CultureInfo.InvariantCulture, $"{report.WonWithin((int)(seconds / Grader.SecondsForMove)):0.00} in {seconds} s")));
        return string.Create(CultureInfo.InvariantCulture, $"{level.levelNum} {Share:0%} get away in {report.LimitFor(Share) * Grader.SecondsForMove:0} s ({within})");
    }
}
