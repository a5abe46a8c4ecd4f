using System.Globalization;

namespace Tarnvik.Forge;

/// <summary>
/// Levels are named like "12" or "40-60,99"; all without it.
/// <code>
/// make [LEVELS]             levels from their recipes, as far as they have one
/// grade [LEVELS [GAMES]]    limits and star scores, and the table
/// check [LEVELS [GAMES]]    a few games of each level in the game itself; cells that stay empty; enough to collect
/// sheets [LEVELS]           small pictures of the levels as they begin, in levels-1.png and so on
/// </code>
/// </summary>
internal static class Commands
{
    private const string Levels = "content/levels", Design = Levels + "/design";
    private const int MeasuringGames = 600, CheckingGames = 200;
    private const ulong MeasureSeed = 1, CheckSeed = 100_001;

    public static int Run(string[] args)
    {
        int[] levels = args.Length > 1 ? [.. args[1].Split(',').SelectMany(Range)] : [.. Enumerable.Range(1, 800)];
        switch (args.FirstOrDefault())
        {
            case "make":
                return Make(levels);
            case "grade":
                return Grade(levels, args.Length > 2 ? int.Parse(args[2], CultureInfo.InvariantCulture) : MeasuringGames);
            case "check":
                return Check(levels, args.Length > 2 ? int.Parse(args[2], CultureInfo.InvariantCulture) : 1);
            case "sheets":
                Sheets.Draw([.. levels.Where(static level => File.Exists(PathOf(level)))], PathOf);
                return 0;
            default:
                Console.Error.WriteLine("forge make|grade|check|sheets [LEVELS]");
                return 2;
        }
    }

    private static IEnumerable<int> Range(string text)
    {
        var ends = text.Split('-').Select(static end => int.Parse(end, CultureInfo.InvariantCulture)).ToArray();
        return Enumerable.Range(ends[0], ends[^1] - ends[0] + 1);
    }

    private static string PathOf(int level) => $"{Levels}/Level_{level}.txt";

    private static int Cores => Math.Max(1, int.TryParse(Environment.GetEnvironmentVariable("FORGE_CORES"), out var cores) ? cores : Environment.ProcessorCount);

    /// <summary>Each thread reads levels in a world of its own.</summary>
    private static void ForEach<T>(IEnumerable<T> all, Action<T> action) =>
        Parallel.ForEach(all, new ParallelOptions { MaxDegreeOfParallelism = Cores }, NewWorld, (one, _, world) =>
        {
            using var entered = world.Enter();
            action(one);
            return world;
        }, static world => world.Dispose());

    private static World NewWorld()
    {
        var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        world.Assets.Warn = static _ => { };
        return world;
    }

    private static int Make(int[] levels)
    {
        var maker = new Maker(new Figures($"{Design}/boards.txt"));
        var recipes = Recipe.ReadAll($"{Design}/levels.txt").Where(recipe => Array.IndexOf(levels, recipe.Level) >= 0).ToArray();
        var lines = new SortedDictionary<int, string>();
        ForEach(recipes, recipe =>
        {
            try
            {
                var (level, report, fault) = maker.Make(recipe);
                File.WriteAllText(PathOf(recipe.Level), $"; {recipe.Idea}\n{LevelText.Write(level)}");
                lock (lines) lines[recipe.Level] = $"{Describe(level, report)} {(fault >= 0.5f ? $"FAULT {fault:0.0}" : "")}";
            }
            catch (Exception error)
            {
                lock (lines) lines[recipe.Level] = $"{recipe.Level,4} FAILED {error.Message.ReplaceLineEndings(" ")} {(error is FormatException ? "" : error.StackTrace?.Split('\n')[0])}";
            }
        });
        foreach (var line in lines.Values) Console.WriteLine(line);
        return lines.Values.Any(static line => line.Contains("FAILED")) ? 1 : 0;
    }

    private static int Grade(int[] levels, int games)
    {
        var lines = new SortedDictionary<int, string>();
        ForEach(levels.Where(static level => File.Exists(PathOf(level))), number =>
        {
            var text = File.ReadAllText(PathOf(number));
            var level = LevelText.Parse(text, number);
            if (Flight.Is(number))
            {
                lock (lines) lines[number] = Flight.Measure(level, games);
                return;
            }
            var report = Fitter.Fit(level, games, MeasureSeed, Marks.ShareOf(number));
            File.WriteAllText(PathOf(number), WithLimits(text, level));
            var check = Grader.Play(level, CheckingGames, CheckSeed);
            lock (lines) lines[number] = $"{Describe(level, report)} check {check.WonWithin(level.limit):0.00}";
        });
        foreach (var line in lines.Values) Console.WriteLine(line);
        Keep(lines);
        return 0;
    }

    /// <summary>The table of all levels stays with the design; what was measured anew takes the place of the old line.</summary>
    private static void Keep(SortedDictionary<int, string> measured)
    {
        const string Table = Design + "/measured.txt";
        var all = new SortedDictionary<int, string>(measured);
        foreach (var line in File.Exists(Table) ? File.ReadLines(Table) : []) all.TryAdd(int.Parse(line.AsSpan().TrimStart()[..line.AsSpan().TrimStart().IndexOf(' ')], CultureInfo.InvariantCulture), line);
        File.WriteAllLines(Table, all.Values);
    }

    /// <summary>Holds the quick rules against the game, and refuses levels that it doesn't like.</summary>
    private static int Check(int[] levels, int games)
    {
        var lines = new SortedDictionary<int, string>();
        var refused = 0;
        ForEach(levels.Where(static level => File.Exists(PathOf(level))), number =>
        {
            var text = File.ReadAllText(PathOf(number));
            var level = LevelText.Parse(text, number);
            level.limit = Grader.MostMoves;
            var (faults, mean) = (Shade.Find(level).ToList(), Grader.Play(level, 100, MeasureSeed).Games.Average(Capped));
            var real = Enumerable.Range(1, games).Select(seed => (double)Math.Min(RealPlay.Play(text, seed, faults), Grader.MostMoves)).DefaultIfEmpty().Average();
            if (faults.Count > 0) Interlocked.Increment(ref refused);
            lock (lines) lines[number] = FormattableString.Invariant($"{number,5} quick {mean:0.0} real {real:0.0} {string.Join(" | ", faults.Distinct().Take(3)).ReplaceLineEndings(" ")}");
        });
        foreach (var line in lines.Values) Console.WriteLine(line);
        using var world = NewWorld();
        using var _ = world.Enter();
        var shortages = Errands.Shortages([.. levels.Where(static level => File.Exists(PathOf(level))).Select(static level => LevelText.Parse(File.ReadAllText(PathOf(level)), level))]).ToList();
        foreach (var shortage in shortages) Console.WriteLine(shortage);
        return refused + shortages.Count == 0 ? 0 : 1;
    }

    private static double Capped(GameRecord game) => Math.Min(game.Moves, Grader.MostMoves);

    /// <summary>The file as it is, with its new limit and star scores.</summary>
    private static string WithLimits(string text, LevelData level)
    {
        var lines = text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            if (lines[i].StartsWith("moves ", StringComparison.Ordinal) || lines[i].StartsWith("seconds ", StringComparison.Ordinal)) lines[i] = $"{lines[i].Split(' ')[0]} {level.limit}";
            else if (lines[i].StartsWith("stars ", StringComparison.Ordinal)) lines[i] = $"stars {level.star1} {level.star2} {level.star3}";
        }
        return string.Join('\n', lines);
    }

    private static string Describe(LevelData level, Report report) => FormattableString.Invariant(
        $"{level.levelNum,4} {Marks.NameOf(level.levelNum),-6} limit {level.limit,3} won {report.WonWithin(level.limit):0.00} ({report.LimitFor(0.1f)}..{report.LimitFor(0.9f)}) shuffles {report.Shuffles:0.0} idle {report.Idle:0.00} again {(level.limitType == LIMIT.MOVES ? Fitter.ShareAgain(report, level.limit) : 1):0.00}");
}
