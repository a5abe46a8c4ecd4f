/*
 * Turns graded levels into fixed-width text lines and keeps them in a file with one line per
 * level. LineOf builds a line, Keep merges it into the file, and Read turns the lines back into
 * measurements. Keep and Read both go through LinesOf, which knows a line by the number it begins
 * with, so the level number has to stay the first column. Averages works on graded levels alone
 * and doesn't touch the file.
 */
using System.Globalization;
using static System.FormattableString;

namespace Tarnvik.Forge;

/// <summary>What was measured, a line for each level.</summary>
internal static class Table
{
    /// <summary>
    /// The widths follow the columns in LineOf. It doesn't begin with a number, so LinesOf skips
    /// it, and Keep writes it anew each time.
    /// </summary>
    public const string Head = "level mark   limit  won others  needed  left  game shuffles idle again dead  far bombs beginners stars";

    public static string LineOf(Graded graded)
    {
        var (level, report) = (graded.Level, graded.Report);
        // The upper end stays blank if LimitFor gives GameRecord.Never, so "14..22" becomes
        // "14..".
        var needed = $"{report.LimitFor(0.1f)}..{(report.LimitFor(0.9f) is var most and < GameRecord.Never ? most : "")}";
        var unit = level.limitType == LIMIT.TIME ? 's' : ' ';
        return Invariant($"{level.levelNum,5} {Marks.NameOf(level.levelNum),-6} {level.limit,4}{unit}")
            + Invariant($" {graded.Won:0.00} {graded.WonInOthers,6:0.00} {needed,7}")
            + Invariant($" {graded.Left,5:0.0} {graded.Seconds,4:0}s {report.Shuffles,8:0.0} {report.Idle:0.00} {graded.Again,5:0.00}")
            + Invariant($" {graded.Dead:0.00} {graded.Far:0.00} {graded.Exploded,5:0.00}")
            + (graded is { WonByBeginners: { } won, WithTwoStars: { } stars } ? Invariant($" {won,9:0.00} {stars,5:0.00}") : "");
    }

    /// <summary>How often each mark is won in the games that set no limit.</summary>
    public static IEnumerable<string> Averages(IEnumerable<Graded> all) =>
        from graded in all
        let number = graded.Level.levelNum
        where !Marks.IsForBeginners(number)
        group graded by (Name: Marks.IsOpening(number) ? "opening" : Marks.NameOf(number), Share: Marks.ShareOf(graded.Level)) into mark
        orderby mark.Key.Share descending
        let won = mark.Average(static graded => graded.WonInOthers)
        select Invariant($"{mark.Key.Name,-7} {mark.Count(),3} levels, won {won:0.000}, wanted {mark.Key.Share:0.00}");

    /// <summary>The table of all levels stays with the design; what was measured anew takes the place of the old line.</summary>
    public static void Keep(string file, int measured, string newLine)
    {
        // The new line goes in first, because TryAdd leaves a key that is already there: with 3
        // and 7 in the file and 7 measured, 3 keeps its old line and 7 gets the new one.
        var all = new SortedDictionary<int, string> { [measured] = newLine };
        foreach (var (level, line) in LinesOf(file)) all.TryAdd(level, line);
        File.WriteAllLines(file, [Head, .. all.Values]);
    }

    /// <summary>
    /// A second line for the same level would make ToDictionary throw; Keep writes each level once.
    /// A missing file gives an empty dictionary.
    /// </summary>
    public static Dictionary<int, Measured> Read(string file) =>
        LinesOf(file).Where(static one => one.Level <= Road.Length && Measured.Read(one.Line) != null)
            .ToDictionary(static one => one.Level, static one => Measured.Read(one.Line)!);

    private static IEnumerable<(int Level, string Line)> LinesOf(string file)
    {
        foreach (var line in File.Exists(file) ? File.ReadAllLines(file) : [])
        {
            // Short level numbers are padded on the left, so without TrimStart the first part of "
            // 12 ..." would be empty and the line would be lost.
            if (int.TryParse(line.TrimStart().Split(' ')[0], CultureInfo.InvariantCulture, out var level)) yield return (level, line);
        }
    }
}
