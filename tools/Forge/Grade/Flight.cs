using static System.FormattableString;

namespace Tarnvik.Forge;

/// <summary>Escape levels: a number of plain red hearts in the time of the flight is freedom, whatever the level's own clock says.</summary>
internal static class Flight
{
    /// <summary>So many players get away, and so far it may be off.</summary>
    private const float Share = 0.65f, MostOff = 0.08f;

    public static bool Is(int level) => EscapeRules.IsEscape(level);

    public static Finding Measure(LevelData level, int games)
    {
        level.targets[0].count = EscapeRules.Hearts;
        level.limitType = LIMIT.MOVES;
        level.limit = Grader.MostMoves;
        var flight = EscapeRules.TimesOf(level.levelNum).Seconds;
        var away = Grader.Real.Play(level, games, Grader.MeasuringSeed).WonWithin((int)(flight / Grader.SecondsForMove));
        string[] faults = MathF.Abs(away - Share) > MostOff ? [Invariant($"{Share:0.00} should get away")] : [];
        return new Finding(Invariant($"{level.levelNum,5} escape {flight,4}s {away:0.00}"), faults);
    }
}
