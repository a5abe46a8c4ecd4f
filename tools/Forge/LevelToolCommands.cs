/*
 * Runs one command of the level tool and returns its exit code: 0, or 1 if a check finds problems
 * or the input is refused. Run enters a world, then ExecuteCommand parses the numbers and picks
 * the command, which works on the levels through the shared levelFiles. Making and grading go
 * through ProcessLevelsInParallel, which gives each worker its own world and collects one
 * LevelCheckResult per level. Grading saves its measurements in the difficulty table, which the
 * road command reads, so grade levels before you check their order.
 */
using System.Collections.Concurrent;
using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>The commands of "./forge", the tool that creates, plays and grades levels. A command fails if it finds a mistake in a level.</summary>
internal static class LevelToolCommands
{
    private const string UsageText = """
        forge make [LEVELS]            creates levels from their sketches and tests them with a fast simulation
        forge grade [LEVELS [GAMES]]   plays levels in the real game, sets their limits and star scores, and updates the table and the sheets
        forge sheets [LEVELS]          draws small images of the boards, in out/sheets
        forge road [LEVELS]            checks the order of the levels and their variety
        forge figures [LEVELS]         lists the board shapes that no level near these uses
        LEVELS are numbers such as 12 or 40-60,99. Without them, a command applies to all levels.
        """;

    private const int SimulatedGamesPerLevel = 1000, RealGamesPerLevel = 400;

    private static readonly LevelFiles levelFiles = new("content/levels");

    public static int Run(string[] args)
    {
        // Some commands read levels on this thread, so it needs a world too. The using
        // declarations end in reverse order: the thread leaves the world before the world is
        // disposed.
        using var world = CreateWorld();
        using var _ = world.Enter();
        try
        {
            return ExecuteCommand(args);
        }
        catch (Exception error) when (error is FormatException or InvalidLevelException)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    private static int ExecuteCommand(string[] args)
    {
        // The numbers are parsed before the command is chosen, so a malformed one is refused
        // whatever the command is. With or without a list, the levels are in ascending order,
        // which the road command relies on.
        int[] levelNumbers = args.Length > 1 ? ParseLevelNumbers(args[1]) : [.. Enumerable.Range(1, LevelOrderChecker.MapLevelCount)];
        var gameCount = args.Length > 2 ? ParseNumber(args[2]) : RealGamesPerLevel;
        switch (args.FirstOrDefault())
        {
            case "make":
                return MakeLevels(levelNumbers);
            case "grade":
                // The | runs both sides, left first, so the sheets are drawn after the levels are
                // updated, even if grading found problems. A 1 from either side remains: 1 | 0 is
                // 1.
                return GradeDifficultyOfLevels(GetExistingLevels(levelNumbers), gameCount) | DrawOverviewSheets(GetExistingLevels(levelNumbers));
            case "sheets":
                return DrawOverviewSheets(GetExistingLevels(levelNumbers));
            case "road":
                return PrintLevelOrderProblems([.. GetExistingLevels(levelNumbers).Select(levelFiles.ReadLevel)]);
            case "figures":
                // The numbers aren't filtered here, so you can ask for shapes for a level that
                // doesn't exist yet.
                return PrintUnusedBoardShapes(levelNumbers);
            case null or "--help" or "-h":
                Console.WriteLine(UsageText);
                return 0;
            case var unknown:
                throw new FormatException($"{unknown} is unknown. Possible commands:\n{UsageText}");
        }
    }

    private static int MakeLevels(int[] levelNumbers)
    {
        var builder = new LevelBuilder(levelFiles.ReadBoardShapes());
        // Levels without a sketch are left out silently. ToDictionary needs at most one sketch per
        // level.
        var sketches = levelFiles.ReadLevelSketches().Where(sketch => levelNumbers.Contains(sketch.Level)).ToDictionary(static sketch => sketch.Level);
        if (sketches.Count == 0) throw new FormatException("There are no sketches of these levels.");
        Console.WriteLine(LevelDifficultyTable.HeaderLine);
        return PrintLevelResults(ProcessLevelsInParallel(sketches.Keys, number =>
        {
            var graded = DifficultyGradedLevel.GradeLevel(
                builder.BuildLevel(sketches[number]), LevelDifficultyGrader.GraderUsingSimplifiedRules, SimulatedGamesPerLevel);
            // The level is saved before its problems are looked for, so a level with problems is
            // written too. If building or grading throws, this line isn't reached.
            levelFiles.WriteLevel(graded.Level, sketches[number].Description);
            return new LevelCheckResult(LevelDifficultyTable.FormatLevelLine(graded), [.. LevelQualityChecker.FindProblems(graded)]);
        }));
    }

    private static int GradeDifficultyOfLevels(int[] levelNumbers, int gameCount)
    {
        // Workers add to this bag in parallel. Escape levels and refused levels don't get into it,
        // so the win rates leave them out.
        var gradedLevels = new ConcurrentBag<DifficultyGradedLevel>();
        Console.WriteLine(LevelDifficultyTable.HeaderLine);
        // The second function also runs for refused levels, so their line in the table is replaced
        // too. Its calls don't overlap, so two workers can't rewrite the table at once.
        var results = ProcessLevelsInParallel(levelNumbers, number =>
        {
            if (AnimalEscapeLevelGrader.IsEscapeLevel(number)) return AnimalEscapeLevelGrader.GradeEscapeLevel(levelFiles.ReadLevel(number), gameCount);
            var graded = DifficultyGradedLevel.GradeLevel(levelFiles.ReadLevel(number), LevelDifficultyGrader.GraderUsingHeadlessGame, gameCount);
            levelFiles.UpdateMoveOrTimeLimitAndStarScores(graded.Level);
            gradedLevels.Add(graded);
            return new LevelCheckResult(LevelDifficultyTable.FormatLevelLine(graded), [.. LevelQualityChecker.FindProblems(graded)]);
        }, static (number, result) =>
        {
            // Save each result at once, because grading takes long and the user may stop the program.
            LevelDifficultyTable.ReplaceLevelLine(levelFiles.DifficultyTablePath, number, result.MeasurementLine);
            Console.WriteLine(result);
        });
        foreach (var line in LevelDifficultyTable.FormatWinRatesByDifficulty(gradedLevels)) Console.WriteLine(line);
        return GetExitCode(results);
    }

    private static int PrintLevelOrderProblems(LevelData[] levelsInOrder)
    {
        // The pacing check plays no games here. It uses the measurements in the table, so it is
        // only as recent as the last grading.
        string[] problems = [.. LevelOrderChecker.FindProblems(levelsInOrder),
            .. LevelPacingChecker.FindProblems(levelsInOrder, LevelDifficultyTable.ReadMeasurements(levelFiles.DifficultyTablePath))];
        Console.WriteLine(problems.Length > 0 ? string.Join('\n', problems) : "No problems.");
        return problems.Length > 0 ? 1 : 0;
    }

    private static int DrawOverviewSheets(int[] levelNumbers)
    {
        foreach (var file in BoardOverviewRenderer.DrawOverviewImages(levelNumbers, levelFiles, "out/sheets")) Console.WriteLine(file);
        return 0;
    }

    private static int PrintUnusedBoardShapes(int[] levelNumbers)
    {
        // A level isn't near itself: for 12 alone, the shape of level 12 doesn't count as used.
        // For 12,13 each of the two is compared with the other.
        bool IsNear(int other) => levelNumbers.Any(level => other != level && Math.Abs(other - level) < LevelOrderChecker.MinLevelsBetweenSameBoards);

        var nearbyLevels = Enumerable.Range(1, LevelOrderChecker.MapLevelCount).Where(levelFiles.HasLevel).Where(IsNear);
        var usedShapeKeys = nearbyLevels.SelectMany(static level => levelFiles.ReadLevel(level).fields).Select(LevelContentInspector.GetBoardShapeKey)
            .ToHashSet();
        // Shapes are compared by key, not by name. To get the key of a shape in the catalogue, an
        // empty board is made from it first.
        var unusedShapes = levelFiles.ReadBoardShapes().AllShapes.Where(
            shape => !usedShapeKeys.Contains(LevelContentInspector.GetBoardShapeKey(shape.CreateEmptyBoard([]))));
        foreach (var group in unusedShapes.GroupBy(static shape => shape.GroupName))
        {
            Console.WriteLine($"{group.Key}: {string.Join(' ', group.Select(static shape => shape.Name))}");
        }
        return 0;
    }

    /// <summary>
    /// Missing levels are dropped as long as one is left: if only 12 exists, 12-14 gives 12.
    /// </summary>
    private static int[] GetExistingLevels(int[] levelNumbers) =>
        Array.FindAll(levelNumbers, levelFiles.HasLevel) is { Length: > 0 } existing ? existing : throw new FormatException("These levels don't exist.");

    /// <summary>Reads a list of levels such as "40-60,99". Returns each level once, in ascending order.</summary>
    internal static int[] ParseLevelNumbers(string text) => [.. text.Split(',').SelectMany(ParseLevelRange).Distinct().Order()];

    /// <summary>
    /// In "12" the first and the last element are the same, so the range has one number. "40-60"
    /// includes both ends and gives 60 - 40 + 1 = 21 numbers.
    /// </summary>
    private static IEnumerable<int> ParseLevelRange(string text)
    {
        var firstAndLast = Array.ConvertAll(text.Split('-'), ParseNumber);
        return firstAndLast[^1] >= firstAndLast[0]
            ? Enumerable.Range(firstAndLast[0], firstAndLast[^1] - firstAndLast[0] + 1)
            : throw new FormatException($"{text} isn't a range, because its end is before its start.");
    }

    /// <summary>
    /// NumberStyles.None allows only digits, so signs and spaces are refused, as in "12, 13". So
    /// are zero and numbers too large for an int.
    /// </summary>
    private static int ParseNumber(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number > 0
            ? number
            : throw new FormatException($"\"{text}\" isn't a positive number.");

    /// <summary>Processes several levels in parallel. Each thread needs its own world (a running game) to read levels.</summary>
    /// <param name="onResult">Called after each level, by one thread at a time.</param>
    private static SortedDictionary<int, LevelCheckResult> ProcessLevelsInParallel(
        IEnumerable<int> levelNumbers, Func<int, LevelCheckResult> processLevel, Action<int, LevelCheckResult>? onResult = null)
    {
        var results = new ConcurrentDictionary<int, LevelCheckResult>();
        // NoBuffering hands out one level at a time, so that no level waits in the batch of a
        // worker that is busy with a slow one.
        var partitioner = Partitioner.Create(levelNumbers, EnumerablePartitionerOptions.NoBuffering);
        // CreateWorld runs once per worker task. Returning the world passes it on to the task's
        // next level, and the last function disposes it. The calling thread can be a worker too,
        // and then enters this world inside the one from Run.
        Parallel.ForEach(partitioner, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, CreateWorld, (level, _, world) =>
        {
            using var activeWorld = world.Enter();
            try
            {
                results[level] = processLevel(level);
            }
            catch (Exception error) when (error is FormatException or InvalidLevelException)
            {
                // A refused level becomes a result with one problem, so the other levels go on and
                // the exit code is still 1.
                results[level] = new LevelCheckResult($"{level,5} refused", [error.Message]);
            }
            lock (results) onResult?.Invoke(level, results[level]);
            return world;
        }, static world => world.Dispose());
        return new(results);
    }

    /// <summary>
    /// The caller must dispose the world. The empty handler means that a missing asset causes no
    /// reaction here.
    /// </summary>
    private static World CreateWorld()
    {
        var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });
        world.Assets.OnMissingAsset = static _ => { };
        return world;
    }

    private static int PrintLevelResults(SortedDictionary<int, LevelCheckResult> results)
    {
        foreach (var result in results.Values) Console.WriteLine(result);
        return GetExitCode(results);
    }

    private static int GetExitCode(SortedDictionary<int, LevelCheckResult> results) => results.Values.Any(static result => result.Problems.Length > 0) ? 1 : 0;
}

/// <summary>
/// The outcome of one level. An empty Problems array means that it passed.
/// </summary>
internal sealed record LevelCheckResult(string MeasurementLine, string[] Problems)
{
    /// <summary>
    /// Line breaks in a problem become spaces, so that each level stays on one line, such as "   12
    /// refused  ! unknown board shape boat".
    /// </summary>
    public override string ToString() => MeasurementLine + string.Concat(Problems.Select(static problem => $"  ! {problem.ReplaceLineEndings(" ")}"));
}
