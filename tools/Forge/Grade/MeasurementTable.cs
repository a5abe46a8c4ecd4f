/*
 * Keeps the measurements of levels in a text file, one line of blank-separated words for each
 * level, with the level's number first. A graded level is formatted into a line, which then
 * replaces that level's old line in the file; later the lines are read back as measurements by
 * level number. Both ways into the file share ReadLines, which skips whatever doesn't start with a
 * number. The averages by mark come straight from graded levels, not from the file.
 */
using System.Globalization;
using static System.FormattableString;

namespace Tarnvik.Forge;

/// <summary>What was measured, a line for each level.</summary>
internal static class MeasurementTable
{
    public const string HeaderLine = "level mark   limit  won others  needed  left  game shuffles idle again dead  far bombs beginners stars";

    /// <summary>
    /// LevelMeasurements splits lines at blanks and picks words by position, so no value may
    /// contain a blank. Counted from 0, CheckWinShare is word 4 and DeadStretchShare word 11.
    /// </summary>
    public static string FormatLine(GradedLevel graded)
    {
        var (level, report) = (graded.Level, graded.Statistics);
        // Limits for a tenth and nine tenths of the games, such as 12..19, or 12.. if the upper
        // one is NeverWon.
        var needed = $"{report.LimitForWinShare(0.1f)}..{(report.LimitForWinShare(0.9f) is var most and < GameRecord.NeverWon ? most : "")}";
        var unit = level.limitType == LIMIT.TIME ? 's' : ' ';
        return Invariant($"{level.levelNum,5} {LevelDifficulty.MarkNameOf(level.levelNum),-6} {level.limit,4}{unit}")
            + Invariant($" {graded.WinShare:0.00} {graded.CheckWinShare,6:0.00} {needed,7}")
            + Invariant($" {graded.AverageLimitLeft,5:0.0} {graded.AverageGameSeconds,4:0}s {report.AverageShuffles,8:0.0} {report.IdleMoveShare:0.00} {graded.ReplayWinShare,5:0.00}")
            + Invariant($" {graded.DeadStretchShare:0.00} {graded.FarLossShare:0.00} {graded.BombLossShare,5:0.00}")
            + (graded is { BeginnerWinShare: { } won, TwoStarShare: { } stars } ? Invariant($" {won,9:0.00} {stars,5:0.00}") : "");
    }

    /// <summary>How often each mark is won in the games that set no limit.</summary>
    public static IEnumerable<string> AverageLines(IEnumerable<GradedLevel> all) =>
        from graded in all
        let number = graded.Level.levelNum
        where !LevelDifficulty.IsForBeginners(number)
        group graded by (Name: LevelDifficulty.IsChapterOpening(number) ? "opening" : LevelDifficulty.MarkNameOf(number), Share: LevelDifficulty.TargetWinShareOf(graded.Level)) into mark
        orderby mark.Key.Share descending
        let won = mark.Average(static graded => graded.CheckWinShare)
        select Invariant($"{mark.Key.Name,-7} {mark.Count(),3} levels, won {won:0.000}, wanted {mark.Key.Share:0.00}");

    /// <summary>The table of all levels stays with the design; what was measured anew takes the place of the old line.</summary>
    public static void ReplaceLine(string file, int measured, string newLine)
    {
        // The new line goes in first, so that TryAdd refuses the old one of the same level.
        var all = new SortedDictionary<int, string> { [measured] = newLine };
        foreach (var (level, line) in ReadLines(file)) all.TryAdd(level, line);
        File.WriteAllLines(file, [HeaderLine, .. all.Values]);
    }

    /// <summary>
    /// ToDictionary throws if a level has two lines; ReplaceLine leaves only one.
    /// </summary>
    public static Dictionary<int, LevelMeasurements> Read(string file) =>
        ReadLines(file).Where(static one => one.Level <= RoadReview.LevelCount && LevelMeasurements.ParseLine(one.Line) != null)
            .ToDictionary(static one => one.Level, static one => LevelMeasurements.ParseLine(one.Line)!);

    private static IEnumerable<(int Level, string Line)> ReadLines(string file)
    {
        foreach (var line in File.Exists(file) ? File.ReadAllLines(file) : [])
        {
            // Numbers are padded to five places: without TrimStart, the first word of "    7"
            // would be empty.
            if (int.TryParse(line.TrimStart().Split(' ')[0], CultureInfo.InvariantCulture, out var level)) yield return (level, line);
        }
    }
}
