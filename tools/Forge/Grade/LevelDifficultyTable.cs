/*
 * Keeps a text table with one line of measurements per level, and reads it back by level number.
 * FormatLevelLine turns a graded level into such a line, and ReplaceLevelLine puts it into the
 * file by rewriting the whole table. ReplaceLevelLine and ReadMeasurements both go through
 * ReadLevelLines, which recognizes a level's line by the number at its start. The summary by
 * difficulty doesn't use the file: it averages the verification win rates of the graded levels it
 * is given, without the beginner levels.
 */
using System.Globalization;
using static System.FormattableString;

namespace Tarnvik.Forge;

/// <summary>The text file with the measurements of all levels, one line for each level.</summary>
internal static class LevelDifficultyTable
{
    /// <summary>
    /// The column widths match those in FormatLevelLine, so change both together. The first word
    /// isn't a number, so ReadLevelLines skips this line.
    /// </summary>
    public const string HeaderLine = "level mark   limit  won others  needed  left  game shuffles idle again dead  far bombs beginners stars";

    public static string FormatLevelLine(DifficultyGradedLevel gradedLevel)
    {
        var (level, statistics) = (gradedLevel.Level, gradedLevel.Statistics);
        // The range runs from the limit for 10% wins to the one for 90%. If too few games were won
        // for the latter, its end stays empty, as in "12.." instead of "12..30".
        var neededLimits = $"{statistics.GetLimitForWinRate(0.1f)}..{(statistics.GetLimitForWinRate(0.9f) is var highestLimit and < SimulatedGameRecord.MovesOrSecondsIfNotWon ? highestLimit : "")}";
        // The space keeps the later columns aligned when the limit counts moves.
        var unit = level.limitType == LIMIT.TIME ? 's' : ' ';
        // The invariant culture writes a decimal point on every computer. The last two columns
        // appear only if both of their values exist, so other lines are shorter.
        return Invariant($"{level.levelNum,5} {LevelDifficultyPlan.GetDifficultyCategoryName(level.levelNum),-6} {level.limit,4}{unit}")
            + Invariant($" {gradedLevel.WinRate:0.00} {gradedLevel.VerificationWinRate,6:0.00} {neededLimits,7}")
            + Invariant($" {gradedLevel.AverageMovesOrSecondsLeft,5:0.0} {gradedLevel.AverageGameSeconds,4:0}s {statistics.AverageShuffleCount,8:0.0} {statistics.NoProgressMoveRate:0.00} {gradedLevel.ShareOfWinsWithinReplayMoveLimit,5:0.00}")
            + Invariant($" {gradedLevel.BoredPlayerRate:0.00} {gradedLevel.ShareOfLossesFarFromWin:0.00} {gradedLevel.ShareOfGamesLostToBombs,5:0.00}")
            + (gradedLevel is { BeginnerWinRate: { } beginnerWinRate, TwoStarRate: { } twoStarRate }
                ? Invariant($" {beginnerWinRate,9:0.00} {twoStarRate,5:0.00}")
                : "");
    }

    /// <summary>
    /// Compares the levels' actual win rates with the intended ones. Each line covers the levels with the same difficulty category and the same intended win
    /// rate.
    /// </summary>
    public static IEnumerable<string> FormatWinRatesByDifficulty(IEnumerable<DifficultyGradedLevel> gradedLevels) =>
        from gradedLevel in gradedLevels
        let number = gradedLevel.Level.levelNum
        where !LevelDifficultyPlan.IsBeginnerLevel(number)
        group gradedLevel by (Name: LevelDifficultyPlan.IsChapterOpeningLevel(number)
            ? "opening"
            : LevelDifficultyPlan.GetDifficultyCategoryName(number), TargetWinRate: LevelDifficultyPlan.GetTargetWinRate(gradedLevel.Level)) into mark
        orderby mark.Key.TargetWinRate descending
        let won = mark.Average(static gradedLevel => gradedLevel.VerificationWinRate)
        select Invariant($"{mark.Key.Name,-7} {mark.Count(),3} levels, won {won:0.000}, intended {mark.Key.TargetWinRate:0.00}");

    /// <summary>
    /// Creates the file if it doesn't exist. Lines that don't start with a number are dropped, and
    /// the header is written anew.
    /// </summary>
    public static void ReplaceLevelLine(string file, int levelNumber, string newLine)
    {
        // The new line goes in first, because TryAdd below never overwrites: the level's old lines
        // are ignored, and of other duplicates the first one stays. The dictionary also sorts the
        // lines by level.
        var linesByLevel = new SortedDictionary<int, string> { [levelNumber] = newLine };
        foreach (var (level, line) in ReadLevelLines(file)) linesByLevel.TryAdd(level, line);
        File.WriteAllLines(file, [HeaderLine, .. linesByLevel.Values]);
    }

    /// <summary>Reads the measurements of each level. If a level has several lines, which can happen when branches are merged, the first one counts.</summary>
    public static Dictionary<int, LevelMeasurements> ReadMeasurements(string file) =>
        ReadLevelLines(file).DistinctBy(static line => line.Level)
            .Where(static line => line.Level <= LevelOrderChecker.MapLevelCount && LevelMeasurements.ParseTableLine(line.Line) != null)
            .ToDictionary(static line => line.Level, static line => LevelMeasurements.ParseTableLine(line.Line)!);

    /// <summary>
    /// Yields duplicates too, in file order, since both callers keep the first line of a level.
    /// </summary>
    private static IEnumerable<(int Level, string Line)> ReadLevelLines(string file)
    {
        foreach (var line in File.Exists(file) ? File.ReadAllLines(file) : [])
        {
            // Level numbers are padded on the left, so without TrimStart the first part of "   43
            // climb" would be empty and the line would be lost.
            if (int.TryParse(line.TrimStart().Split(' ')[0], CultureInfo.InvariantCulture, out var level)) yield return (level, line);
        }
    }
}
