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

    private const int QuickGames = 1000, RealGames = 400;

    private static readonly Shelf shelf = new("content/levels");

    public static int Run(string[] args)
    {
        using var world = NewWorld();
        using var _ = world.Enter();
        try
        {
            return Obey(args);
        }
        catch (Exception error) when (error is FormatException or LevelException)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    private static int Obey(string[] args)
    {
        int[] levels = args.Length > 1 ? [.. args[1].Split(',').SelectMany(Range)] : [.. Enumerable.Range(1, Road.Length)];
        var games = args.Length > 2 ? NumberIn(args[2]) : RealGames;
        switch (args.FirstOrDefault())
        {
            case "make":
                return Make(levels);
            case "grade":
                return Grade(Present(levels), games) | Draw(Present(levels));
            case "sheets":
                return Draw(Present(levels));
            case "road":
                return ShowRoad([.. Present(levels).Select(shelf.Read)]);
            case "figures":
                return ShowFigures(levels);
            case null or "--help" or "-h":
                Console.WriteLine(Usage);
                return 0;
            case var unknown:
                throw new FormatException($"{unknown} is not known. There are:\n{Usage}");
        }
    }

    private static int Make(int[] levels)
    {
        var maker = new Maker(shelf.ReadFigures());
        var sketches = shelf.ReadSketches().Where(sketch => levels.Contains(sketch.Level)).ToDictionary(static sketch => sketch.Level);
        if (sketches.Count == 0) throw new FormatException("There is no sketch of that level.");
        Console.WriteLine(Table.Head);
        return Show(ForEach(sketches.Keys, number =>
        {
            var graded = Graded.Of(maker.Make(sketches[number]), Grader.Quick, QuickGames);
            shelf.Write(graded.Level, sketches[number].Idea);
            return new Finding(Table.LineOf(graded), [.. Review.Faults(graded)]);
        }));
    }

    private static int Grade(int[] levels, int games)
    {
        var all = new ConcurrentBag<Graded>();
        Console.WriteLine(Table.Head);
        var findings = ForEach(levels, number =>
        {
            if (Flight.Is(number)) return Flight.Measure(shelf.Read(number), games);
            var graded = Graded.Of(shelf.Read(number), Grader.Real, games);
            shelf.WriteLimits(graded.Level);
            all.Add(graded);
            return new Finding(Table.LineOf(graded), [.. Review.Faults(graded)]);
        }, static (number, finding) =>
        {
            // All levels take long: whoever stops halfway keeps what was measured until then.
            Table.Keep(shelf.Table, number, finding.Line);
            Console.WriteLine(finding);
        });
        foreach (var line in Table.Averages(all)) Console.WriteLine(line);
        return ResultOf(findings);
    }

    private static int ShowRoad(LevelData[] levels)
    {
        string[] faults = [.. Road.Faults(levels), .. Rhythm.Faults(levels, Table.Read(shelf.Table))];
        Console.WriteLine(faults.Length > 0 ? string.Join('\n', faults) : "No faults.");
        return faults.Length > 0 ? 1 : 0;
    }

    private static int Draw(int[] levels)
    {
        foreach (var file in Sheets.Draw(levels, shelf, "out/sheets")) Console.WriteLine(file);
        return 0;
    }

    private static int ShowFigures(int[] levels)
    {
        bool IsNear(int other) => levels.Any(level => other != level && Math.Abs(other - level) < Road.BoardsApart);

        var near = Enumerable.Range(1, Road.Length).Where(shelf.Has).Where(IsNear);
        var taken = near.SelectMany(static level => shelf.Read(level).fields).Select(Contents.OutlineOf).ToHashSet();
        var free = shelf.ReadFigures().All.Where(figure => !taken.Contains(Contents.OutlineOf(figure.Board([]))));
        foreach (var group in free.GroupBy(static figure => figure.Group))
        {
            Console.WriteLine($"{group.Key}: {string.Join(' ', group.Select(static figure => figure.Name))}");
        }
        return 0;
    }

    private static int[] Present(int[] levels) =>
        Array.FindAll(levels, shelf.Has) is { Length: > 0 } present ? present : throw new FormatException("There is no such level.");

    private static IEnumerable<int> Range(string text)
    {
        var ends = Array.ConvertAll(text.Split('-'), NumberIn);
        return ends[^1] >= ends[0] ? Enumerable.Range(ends[0], ends[^1] - ends[0] + 1) : throw new FormatException($"{text} ends before it begins.");
    }

    private static int NumberIn(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number > 0 ? number : throw new FormatException($"\"{text}\" is no number.");

    /// <summary>Each thread reads levels in a world of its own.</summary>
    /// <param name="tell">Hears of each finding as it comes, one at a time.</param>
    private static SortedDictionary<int, Finding> ForEach(IEnumerable<int> levels, Func<int, Finding> examine, Action<int, Finding>? tell = null)
    {
        var findings = new ConcurrentDictionary<int, Finding>();
        var oneByOne = Partitioner.Create(levels, EnumerablePartitionerOptions.NoBuffering);
        Parallel.ForEach(oneByOne, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, NewWorld, (level, _, world) =>
        {
            using var entered = world.Enter();
            try
            {
                findings[level] = examine(level);
            }
            catch (Exception error) when (error is FormatException or LevelException)
            {
                findings[level] = new Finding($"{level,5} refused", [error.Message]);
            }
            lock (findings) tell?.Invoke(level, findings[level]);
            return world;
        }, static world => world.Dispose());
        return new(findings);
    }

    private static World NewWorld()
    {
        var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        world.Assets.Warn = static _ => { };
        return world;
    }

    private static int Show(SortedDictionary<int, Finding> findings)
    {
        foreach (var finding in findings.Values) Console.WriteLine(finding);
        return ResultOf(findings);
    }

    private static int ResultOf(SortedDictionary<int, Finding> findings) => findings.Values.Any(static finding => finding.Faults.Length > 0) ? 1 : 0;
}

/// <summary>What was found out about one level.</summary>
internal sealed record Finding(string Line, string[] Faults)
{
    public override string ToString() => Line + string.Concat(Faults.Select(static fault => $"  ! {fault.ReplaceLineEndings(" ")}"));
}
