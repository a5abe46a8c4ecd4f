/*
 * Runs the command line of the forge and returns its exit code, 0 or 1. Run enters a world, and
 * Execute turns the arguments into level numbers and picks the command. "make" and "grade" pass
 * their work to ProcessLevels, which examines levels in parallel and returns the findings sorted
 * by level, and a fault in one finding is enough for exit code 1. Bad input travels as
 * FormatException or LevelException: Run prints the message and returns 1, while inside
 * ProcessLevels it only marks that level as refused.
 */
using System.Collections.Concurrent;
using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>What "./forge" does. A command fails when it finds a fault.</summary>
internal static class Commands
{
    private const string Usage = """
        forge make [LEVELS]            levels from their sketches, tried out on the quick rules
        forge grade [LEVELS [GAMES]]   limits and star scores from the game itself, the table, and the sheets
        forge sheets [LEVELS]          small pictures of the boards, in out/sheets
        forge road [LEVELS]            what the levels owe each other
        forge figures [LEVELS]         the figures that no level near these has
        Levels are named like 12 or 40-60,99; all without it.
        """;

    /// <summary>
    /// "make" plays the first number of games per level. The second is only the default for
    /// "grade", where a third argument replaces it.
    /// </summary>
    private const int SimulatedGameCount = 1000, RealGameCount = 400;

    private static readonly LevelFiles levelFiles = new("content/levels");

    public static int Run(string[] args)
    {
        // Both using declarations end in reverse order, so the world is left before it is
        // disposed.
        using var world = CreateWorld();
        using var _ = world.Enter();
        try
        {
            return Execute(args);
        }
        catch (Exception error) when (error is FormatException or LevelException)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    private static int Execute(string[] args)
    {
        // "40-42,99" becomes 40, 41, 42, 99. Order and duplicates are kept.
        int[] levels = args.Length > 1 ? [.. args[1].Split(',').SelectMany(ParseRange)] : [.. Enumerable.Range(1, RoadReview.LevelCount)];
        var games = args.Length > 2 ? ParseNumber(args[2]) : RealGameCount;
        switch (args.FirstOrDefault())
        {
            case "make":
                return MakeLevels(levels);
            case "grade":
                // The single | evaluates both sides, so the sheets are drawn after the grading
                // even when it found faults, and 1 | 0 still returns 1.
                return GradeLevels(ExistingLevels(levels), games) | DrawSheets(ExistingLevels(levels));
            case "sheets":
                return DrawSheets(ExistingLevels(levels));
            case "road":
                return PrintRoadFaults([.. ExistingLevels(levels).Select(levelFiles.ReadLevel)]);
            case "figures":
                // These numbers aren't filtered by ExistingLevels, so figures can be listed for a
                // level that has no file yet.
                return PrintUnusedShapes(levels);
            case null or "--help" or "-h":
                Console.WriteLine(Usage);
                return 0;
            case var unknown:
                throw new FormatException($"{unknown} is not known. There are:\n{Usage}");
        }
    }

    private static int MakeLevels(int[] levels)
    {
        var maker = new LevelMaker(levelFiles.ReadBoardShapes());
        // Each chosen level may have only one sketch, because ToDictionary throws on a duplicate
        // key. Numbers without a sketch are dropped silently unless none is left.
        var sketches = levelFiles.ReadSketches().Where(sketch => levels.Contains(sketch.Level)).ToDictionary(static sketch => sketch.Level);
        if (sketches.Count == 0) throw new FormatException("There is no sketch of that level.");
        Console.WriteLine(MeasurementTable.HeaderLine);
        return PrintResults(ProcessLevels(sketches.Keys, number =>
        {
            var graded = GradedLevel.Grade(maker.Make(sketches[number]), LevelGrader.Simulation, SimulatedGameCount);
            // The level is written before its faults are looked for, so a level with faults is
            // saved too. If making or grading throws, nothing is written.
            levelFiles.WriteLevel(graded.Level, sketches[number].Description);
            return new LevelResult(MeasurementTable.FormatLine(graded), [.. LevelReview.FindFaults(graded)]);
        }));
    }

    private static int GradeLevels(int[] levels, int games)
    {
        // Several threads add to this at once. Escape levels and refused levels never get in, so
        // the averages leave them out.
        var all = new ConcurrentBag<GradedLevel>();
        Console.WriteLine(MeasurementTable.HeaderLine);
        var findings = ProcessLevels(levels, number =>
        {
            if (EscapeLevels.IsEscape(number)) return EscapeLevels.Measure(levelFiles.ReadLevel(number), games);
            var graded = GradedLevel.Grade(levelFiles.ReadLevel(number), LevelGrader.RealGame, games);
            levelFiles.WriteLimits(graded.Level);
            all.Add(graded);
            return new LevelResult(MeasurementTable.FormatLine(graded), [.. LevelReview.FindFaults(graded)]);
        }, static (number, finding) =>
        {
            // All levels take long: whoever stops halfway keeps what was measured until then.
            MeasurementTable.ReplaceLine(levelFiles.MeasurementsPath, number, finding.TableLine);
            Console.WriteLine(finding);
        });
        foreach (var line in MeasurementTable.AverageLines(all)) Console.WriteLine(line);
        return ExitCodeOf(findings);
    }

    private static int PrintRoadFaults(LevelData[] levels)
    {
        // The pacing review uses the measurements that "grade" stored, so its result depends on
        // the last grading.
        string[] faults = [.. RoadReview.FindFaults(levels), .. PacingReview.FindFaults(levels, MeasurementTable.Read(levelFiles.MeasurementsPath))];
        Console.WriteLine(faults.Length > 0 ? string.Join('\n', faults) : "No faults.");
        return faults.Length > 0 ? 1 : 0;
    }

    private static int DrawSheets(int[] levels)
    {
        foreach (var file in BoardSheets.DrawAll(levels, levelFiles, "out/sheets")) Console.WriteLine(file);
        return 0;
    }

    private static int PrintUnusedShapes(int[] levels)
    {
        // A level is not near itself, but it can be near another requested one: for "12,13", the
        // figures of 12 count as taken because of 13, if the minimum distance is above 1.
        bool IsNear(int other) => levels.Any(level => other != level && Math.Abs(other - level) < RoadReview.MinLevelsBetweenSameBoards);

        var near = Enumerable.Range(1, RoadReview.LevelCount).Where(levelFiles.HasLevel).Where(IsNear);
        // A level can have several boards, and each of them takes its figure. Figures are turned
        // into boards below, so that both sides are compared by the same outline key.
        var taken = near.SelectMany(static level => levelFiles.ReadLevel(level).fields).Select(LevelContents.OutlineKeyOf).ToHashSet();
        var free = levelFiles.ReadBoardShapes().All.Where(figure => !taken.Contains(LevelContents.OutlineKeyOf(figure.CreateBoard([]))));
        foreach (var group in free.GroupBy(static figure => figure.Group))
        {
            Console.WriteLine($"{group.Key}: {string.Join(' ', group.Select(static figure => figure.Name))}");
        }
        return 0;
    }

    /// <summary>
    /// Drops numbers without a level file and throws only when none is left, so callers get at
    /// least one level.
    /// </summary>
    private static int[] ExistingLevels(int[] levels) =>
        Array.FindAll(levels, levelFiles.HasLevel) is { Length: > 0 } present ? present : throw new FormatException("There is no such level.");

    private static IEnumerable<int> ParseRange(string text)
    {
        // A single number has the same first and last end, so "12" gives just 12. "40-42" gives 42
        // - 40 + 1 = 3 numbers.
        var ends = Array.ConvertAll(text.Split('-'), ParseNumber);
        return ends[^1] >= ends[0] ? Enumerable.Range(ends[0], ends[^1] - ends[0] + 1) : throw new FormatException($"{text} ends before it begins.");
    }

    /// <summary>
    /// NumberStyles.None allows digits only, without signs or spaces. Zero and numbers too large
    /// for an int are refused as well.
    /// </summary>
    private static int ParseNumber(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number > 0 ? number : throw new FormatException($"\"{text}\" is no number.");

    /// <summary>Each thread reads levels in a world of its own.</summary>
    /// <param name="tell">Hears of each finding as it comes, one at a time.</param>
    private static SortedDictionary<int, LevelResult> ProcessLevels(IEnumerable<int> levels, Func<int, LevelResult> examine, Action<int, LevelResult>? tell = null)
    {
        var findings = new ConcurrentDictionary<int, LevelResult>();
        // Without buffering, a thread takes one level at a time, so a slow level doesn't hold back
        // others already reserved by its thread.
        var oneByOne = Partitioner.Create(levels, EnumerablePartitionerOptions.NoBuffering);
        Parallel.ForEach(oneByOne, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, CreateWorld, (level, _, world) =>
        {
            using var entered = world.Enter();
            try
            {
                findings[level] = examine(level);
            }
            catch (Exception error) when (error is FormatException or LevelException)
            {
                // A refused level becomes a finding with one fault, so the other levels go on and
                // the exit code is still 1.
                findings[level] = new LevelResult($"{level,5} refused", [error.Message]);
            }
            // The lock only keeps the calls of tell apart, since they write to the table file and
            // the console. They come in the order in which levels finish.
            lock (findings) tell?.Invoke(level, findings[level]);
            return world;
        }, static world => world.Dispose());
        return new(findings);
    }

    /// <summary>
    /// The caller owns the world and must dispose it.
    /// </summary>
    private static World CreateWorld()
    {
        var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        world.Assets.Warn = static _ => { };
        return world;
    }

    /// <summary>
    /// Prints in level order once all levels are done, unlike "grade", which prints each finding as
    /// it comes.
    /// </summary>
    private static int PrintResults(SortedDictionary<int, LevelResult> findings)
    {
        foreach (var finding in findings.Values) Console.WriteLine(finding);
        return ExitCodeOf(findings);
    }

    private static int ExitCodeOf(SortedDictionary<int, LevelResult> findings) => findings.Values.Any(static finding => finding.Faults.Length > 0) ? 1 : 0;
}

/// <summary>What was found out about one level.</summary>
internal sealed record LevelResult(string TableLine, string[] Faults)
{
    /// <summary>
    /// Line breaks inside a fault become spaces to keep a finding on one line, such as "   12
    /// refused  ! message".
    /// </summary>
    public override string ToString() => TableLine + string.Concat(Faults.Select(static fault => $"  ! {fault.ReplaceLineEndings(" ")}"));
}
