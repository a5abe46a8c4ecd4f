/*
 * Prints how long it takes to start a level, and then the slowest frame while each tab, window or
 * scene opens, with the sheets of pictures that this brings in. Measure has the openings run
 * without a display, for the work alone, and again on OpenGL if there is one, and joins the two
 * results by name. MeasureOpenings does one round in a single world: it taps a button, measures
 * the frames that follow, and returns to the page before the next button.
 */
using System.Diagnostics;
using Tarnvik.Board;
using Tarnvik.Engine;
using Tarnvik.MainPage;

namespace Tarnvik.Bench;

/// <summary>What it costs to open a scene, a tab or a window. Each is built anew in a fresh world, by code that has run before.</summary>
internal static class OpeningBenchmark
{
    /// <summary>
    /// The fastest of these rounds counts for each name, which keeps chance delays out of the
    /// result.
    /// </summary>
    private const int Rounds = 5;

    /// <summary>Long enough for a tap, the motion, and the answer of the local server.</summary>
    private const int FramesPerOpening = 60;

    private static readonly TimeSpan FrameDuration = TimeSpan.FromSeconds(Clock.FrameSeconds);

    private const string PageAtRest = "the page at rest";

    /// <param name="SlowestFrameMilliseconds">Of its slowest frame, in ms.</param>
    /// <param name="NewSheets">The pictures that the page didn't have, and how much of each is seen.</param>
    /// <param name="SheetsLoadedOnDemand">Those that its button doesn't name.</param>
    private sealed record Opening(string Name, double SlowestFrameMilliseconds, (Sheet Sheet, float Share)[] NewSheets, Sheet[] SheetsLoadedOnDemand);

    public static void Measure()
    {
        Console.WriteLine($"The work of opening a level, without its waits and pictures: {MeasureLevelStart():0} ms");
        using var card = BenchmarkDisplay.TryCreateOnOpenGL();
        var (work, seen) = (FastestOpenings(null), card == null ? [] : FastestOpenings(card));
        var rest = seen.GetValueOrDefault(PageAtRest)?.SlowestFrameMilliseconds ?? double.NaN;
        Console.WriteLine($"The slowest frame of opening, in ms: the work alone, and with its picture; in frames of the page at rest ({rest:0.0} ms)");
        Console.WriteLine("MB of sheets that it needs besides those of the page, which of them are read for a small part, and which not ahead");
        foreach (var (name, opening) in work)
        {
            if (name == PageAtRest) continue;
            // Without OpenGL, or if no drawn round gave a result for this name, the times print as
            // NaN and the sheets as 0 MB.
            var (time, sheets, missed) = seen.TryGetValue(name, out var drawn) ? (drawn.SlowestFrameMilliseconds, drawn.NewSheets, drawn.SheetsLoadedOnDemand) : (double.NaN, [], []);
            var notes = string.Join(", ", sheets.Where(IsMostlyUnused).Select(static one => $"{one.Sheet.Name} ({MegabytesOf(one.Sheet):0.0} MB for {one.Share:P0})")
                .Concat(missed.Select(static one => $"{one.Name} ({MegabytesOf(one):0.0} MB late)")));
            Console.WriteLine($"  {name,-32} {opening.SlowestFrameMilliseconds,6:0.0} {time,6:0.0} {time / rest,6:0.0} {sheets.Sum(static one => MegabytesOf(one.Sheet)),6:0.0} MB  {notes}".TrimEnd());
        }
    }

    /// <summary>
    /// Four bytes per pixel, in millions of bytes: a sheet of 2048 x 2048 comes to 16.8 MB.
    /// </summary>
    private static double MegabytesOf(Sheet sheet) => sheet.Width * sheet.Height * 4e-6;

    /// <summary>
    /// A sheet of 1024 x 1024 (4.2 MB) that is seen for 20 % gets a note. One of 256 x 256 (0.3 MB)
    /// gets none, however little of it is seen.
    /// </summary>
    private static bool IsMostlyUnused((Sheet Sheet, float Share) one) => one.Share < 0.3 && MegabytesOf(one.Sheet) > 0.5;

    /// <summary>
    /// Each round builds its own page. The fastest Opening is kept whole, so its sheets belong to
    /// the same round as its time. A name without a result in any round has no entry.
    /// </summary>
    private static Dictionary<string, Opening> FastestOpenings(BenchmarkDisplay? display) => Enumerable.Range(0, Rounds)
        .SelectMany(_ => MeasureOpenings(display))
        .GroupBy(static one => one.Name)
        .ToDictionary(static rounds => rounds.Key, static rounds => rounds.MinBy(static one => one.SlowestFrameMilliseconds)!);

    private static IEnumerable<Opening> MeasureOpenings(BenchmarkDisplay? display)
    {
        using var page = new FullMainPage(display);
        var world = page.World;
        // The middle one of 100 sorted frames, by which Measure divides the slowest frames of the
        // openings.
        if (display != null) yield return new Opening(PageAtRest, Enumerable.Range(0, 100).Select(_ => display.MeasureFrame(world)).Order().ElementAt(50), [], []);
        // The names are collected before the first tap, because a tap can change the page from
        // which they are read.
        foreach (var name in world.Do(() => FindButtonNames(page.Page)))
        {
            var tap = Script.Read($"tap {name}", name);
            world.Do(() => world.Coroutines.Start(tap.Run()));
            var opening = MeasureSlowestFrame(name, world, display);
            // A tap that fails, or doesn't end within the measured frames, gives no result. It
            // must still end before the page is put back for the next button.
            if (tap is { Ended: true, Failure: null }) yield return opening;
            world.RunUntil(() => tap.Ended);
            page.ReturnToPage();
        }
        // Loading the map leaves the page, so that the load of main below has to build it again.
        // The result for the map is dropped.
        world.Do(() => world.Scenes.Load("game"));
        // Frame by frame, or their pictures would still be waiting when the clock starts.
        MeasureSlowestFrame("the map", world, display);
        world.Do(() => world.Scenes.Load("main"));
        yield return MeasureSlowestFrame("the full main page", world, display);
    }

    /// <summary>The buttons of the tabs and the garden, but for the one that leaves the page.</summary>
    private static string[] FindButtonNames(Page page) =>
    [
        .. page.Views.Bar.SelfAndDescendants().Concat(page.main_form.SelfAndDescendants()).Concat(page.CurrencyBar.SelfAndDescendants())
            .Where(one => one is Button { ActiveInHierarchy: true, Name: not "btnStart" })
            .Select(one => one.Name).Distinct(),
    ];

    private static Opening MeasureSlowestFrame(string name, World world, BenchmarkDisplay? display)
    {
        // Remembers which sheets were there before the first frame, so that only the additions are
        // reported.
        var (before, late) = (world.Stage.SheetUsage, world.Stage.SheetsLoadedOnDemand.ToHashSet());
        var slowest = 0.0;
        for (var i = 0; i < FramesPerOpening; i++)
        {
            var start = Stopwatch.GetTimestamp();
            if (display == null) world.Step();
            else display.MeasureFrame(world);
            // Taken before the sleep, so that the waiting doesn't count as work.
            var time = Stopwatch.GetElapsedTime(start);
            slowest = Math.Max(slowest, time.TotalMilliseconds);
            // At the speed of life, as sheets are read beside the frames.
            if (display != null && time < FrameDuration) Thread.Sleep(FrameDuration - time);
        }
        return new Opening(
            name, slowest, [.. world.Stage.SheetUsage.Where(one => !before.ContainsKey(one.Key)).Select(static one => (one.Key, one.Value))],
            [.. world.Stage.SheetsLoadedOnDemand.Except(late)]);
    }

    private static double MeasureLevelStart()
    {
        const int rounds = 21;
        var times = new double[rounds];
        // The 21 starts with a negative index only warm up the code. The 21 from 0 on fill the
        // array, and after sorting index 10 holds the median.
        for (var i = -rounds; i < rounds; i++)
        {
            var start = Stopwatch.GetTimestamp();
            using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
            TarnvikGame.Start(world, new LaunchOptions { StartLevel = 30 });
            world.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing);
            // The time covers creating the world as well as launching the game, but not disposing
            // the world, which happens at the end of the pass.
            if (i >= 0) times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        return times[rounds / 2];
    }
}
