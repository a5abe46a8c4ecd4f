using System.Diagnostics;
using Tarnvik.Board;
using Tarnvik.Engine;
using Tarnvik.MainPage;

namespace Tarnvik.Bench;

/// <summary>What it costs to open a scene, a tab or a window. Each is built anew in a fresh world, by code that has run before.</summary>
internal static class Openings
{
    private const int Rounds = 5;

    /// <summary>Long enough for a tap, the motion, and the answer of the local server.</summary>
    private const int FramesOfOpening = 60;

    private static readonly TimeSpan Frame = TimeSpan.FromSeconds(Clock.Frame);

    private const string Rest = "the page at rest";

    /// <param name="Time">Of its slowest frame, in ms.</param>
    /// <param name="Sheets">The pictures that the page didn't have, and how much of each is seen.</param>
    /// <param name="Late">Those that its button doesn't name.</param>
    private sealed record Opening(string Name, double Time, (Sheet Sheet, float Share)[] Sheets, Sheet[] Late);

    public static void Tell()
    {
        Console.WriteLine($"The work of opening a level, without its waits and pictures: {Level():0} ms");
        using var card = Display.OnCard();
        var (work, seen) = (Least(null), card == null ? [] : Least(card));
        var rest = seen.GetValueOrDefault(Rest)?.Time ?? double.NaN;
        Console.WriteLine($"The slowest frame of opening, in ms: the work alone, and with its picture; in frames of the page at rest ({rest:0.0} ms)");
        Console.WriteLine("MB of sheets that it needs besides those of the page, which of them are read for a small part, and which not ahead");
        foreach (var (name, opening) in work)
        {
            if (name == Rest) continue;
            var (time, sheets, missed) = seen.TryGetValue(name, out var drawn) ? (drawn.Time, drawn.Sheets, drawn.Late) : (double.NaN, [], []);
            var notes = string.Join(", ", sheets.Where(IsWasted).Select(static one => $"{one.Sheet.Name} ({Size(one.Sheet):0.0} MB for {one.Share:P0})")
                .Concat(missed.Select(static one => $"{one.Name} ({Size(one):0.0} MB late)")));
            Console.WriteLine($"  {name,-32} {opening.Time,6:0.0} {time,6:0.0} {time / rest,6:0.0} {sheets.Sum(static one => Size(one.Sheet)),6:0.0} MB  {notes}".TrimEnd());
        }
    }

    private static double Size(Sheet sheet) => sheet.Width * sheet.Height * 4e-6;

    private static bool IsWasted((Sheet Sheet, float Share) one) => one.Share < 0.3 && Size(one.Sheet) > 0.5;

    private static Dictionary<string, Opening> Least(Display? display) => Enumerable.Range(0, Rounds)
        .SelectMany(_ => OpenAll(display))
        .GroupBy(static one => one.Name)
        .ToDictionary(static rounds => rounds.Key, static rounds => rounds.MinBy(static one => one.Time)!);

    private static IEnumerable<Opening> OpenAll(Display? display)
    {
        using var page = new FullPage(display);
        var world = page.World;
        if (display != null) yield return new Opening(Rest, Enumerable.Range(0, 100).Select(_ => display.Step(world)).Order().ElementAt(50), [], []);
        foreach (var name in world.Do(() => Ways(page.Page)))
        {
            var tap = Script.Read($"tap {name}", name);
            world.Do(() => world.Routines.Start(tap.Run()));
            var opening = Slowest(name, world, display);
            if (tap is { Ended: true, Failure: null }) yield return opening;
            world.RunUntil(() => tap.Ended);
            page.GoHome();
        }
        world.Do(() => world.Scenes.Load("game"));
        // Frame by frame, or their pictures would still be waiting when the clock starts.
        Slowest("the map", world, display);
        world.Do(() => world.Scenes.Load("main"));
        yield return Slowest("the full main page", world, display);
    }

    /// <summary>The buttons of the tabs and the garden, but for the one that leaves the page.</summary>
    private static string[] Ways(Page page) =>
    [
        .. page.Views.Bar.Tree().Concat(page.main_form.Tree()).Concat(page.Counters.Tree())
            .Where(one => one is Button { ActiveInHierarchy: true, Name: not "btnStart" })
            .Select(one => one.Name).Distinct(),
    ];

    private static Opening Slowest(string name, World world, Display? display)
    {
        var (before, late) = (world.Stage.SheetsSeen, world.Stage.SheetsLate.ToHashSet());
        var slowest = 0.0;
        for (var i = 0; i < FramesOfOpening; i++)
        {
            var start = Stopwatch.GetTimestamp();
            if (display == null) world.Step();
            else display.Step(world);
            var time = Stopwatch.GetElapsedTime(start);
            slowest = Math.Max(slowest, time.TotalMilliseconds);
            // At the speed of life, as sheets are read beside the frames.
            if (display != null && time < Frame) Thread.Sleep(Frame - time);
        }
        return new Opening(
            name, slowest, [.. world.Stage.SheetsSeen.Where(one => !before.ContainsKey(one.Key)).Select(static one => (one.Key, one.Value))],
            [.. world.Stage.SheetsLate.Except(late)]);
    }

    private static double Level()
    {
        const int rounds = 21;
        var times = new double[rounds];
        for (var i = -rounds; i < rounds; i++)
        {
            var start = Stopwatch.GetTimestamp();
            using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
            TarnvikGame.Start(world, new LaunchOptions { Level = 30 });
            world.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing);
            if (i >= 0) times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        return times[rounds / 2];
    }
}
