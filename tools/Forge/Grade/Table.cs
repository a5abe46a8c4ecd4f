using System.Globalization;
using static System.FormattableString;

namespace Tarnvik.Forge;

/// <summary>What was measured, a line for each level.</summary>
internal static class Table
{
    public const string Head = "level mark   limit  won others  needed  left  game shuffles idle again";

    public static string LineOf(Graded graded)
    {
        var (level, report) = (graded.Level, graded.Report);
        var needed = $"{report.LimitFor(0.1f)}..{(report.LimitFor(0.9f) is var most and < GameRecord.Never ? most : "")}";
        var unit = level.limitType == LIMIT.TIME ? 's' : ' ';
        return Invariant($"{level.levelNum,5} {Marks.NameOf(level.levelNum),-6} {level.limit,4}{unit}")
            + Invariant($" {graded.Won:0.00} {graded.WonInOthers,6:0.00} {needed,7}")
            + Invariant($" {graded.Left,5:0.0} {graded.Seconds,4:0}s {report.Shuffles,8:0.0} {report.Idle:0.00} {graded.Again,5:0.00}");
    }

    /// <summary>How often each mark is won in the games that set no limit.</summary>
    public static IEnumerable<string> Averages(IEnumerable<Graded> all) =>
        from graded in all
        let number = graded.Level.levelNum
        where Marks.KindnessOf(number) == 1
        group graded by (Name: Marks.IsOpening(number) ? "opening" : Marks.NameOf(number), Share: Marks.ShareOf(number)) into mark
        orderby mark.Key.Share descending
        let won = mark.Average(static graded => graded.WonInOthers)
        select Invariant($"{mark.Key.Name,-7} {mark.Count(),3} levels, won {won:0.000}, wanted {mark.Key.Share:0.00}");

    /// <summary>The table of all levels stays with the design; what was measured anew takes the place of the old line.</summary>
    public static void Keep(string file, IReadOnlyDictionary<int, string> measured)
    {
        var all = new SortedDictionary<int, string>(measured.ToDictionary());
        foreach (var line in File.Exists(file) ? File.ReadLines(file) : [])
        {
            if (int.TryParse(line.TrimStart().Split(' ')[0], CultureInfo.InvariantCulture, out var level)) all.TryAdd(level, line);
        }
        File.WriteAllLines(file, [Head, .. all.Values]);
    }
}
