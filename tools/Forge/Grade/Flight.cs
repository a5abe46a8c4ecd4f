using static System.FormattableString;

namespace Tarnvik.Forge;

/// <summary>Escape levels: a number of red hearts in the time of the flight is freedom, whatever the level's own clock says.</summary>
internal static class Flight
{
    private const int Hearts = 50, First = 10_002;

    /// <summary>So many players get away, and so far it may be off.</summary>
    private const float Share = 0.7f, MostOff = 0.08f;

    /// <summary>How long each flight lasts.</summary>
    private static readonly int[] seconds = [100, 90, 100, 90, 100, 90, 110, 90, 100];

    public static bool Is(int level) => level >= First && level < First + seconds.Length;

    public static Finding Measure(LevelData level, int games)
    {
        level.targets = [new TargetObject { targetType = "Hearts", count = Hearts }];
        (level.limitType, level.limit) = (LIMIT.MOVES, Grader.MostMoves);
        var flight = seconds[level.levelNum - First];
        var away = Grader.Real.Play(level, games, Grader.MeasuringSeed).WonWithin((int)(flight / Grader.SecondsForMove));
        return new Finding(Invariant($"{level.levelNum,5} escape {flight,4}s {away:0.00}"), MathF.Abs(away - Share) > MostOff ? [Invariant($"{Share:0.00} should get away")] : []);
    }
}
