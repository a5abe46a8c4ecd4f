using System.Diagnostics;
using Tarnvik.Board;
using Tarnvik.Engine;
using Tarnvik.MainPage;

namespace Tarnvik.Bench;

/// <summary>
/// Measures the slowest frame while a scene, a tab or a window opens. Repeats this several times in the same process and keeps the best result, because the
/// first run includes JIT compilation.
/// </summary>
internal static class ScreenOpeningBenchmark
{
    private const int RepetitionCount = 5;

    /// <summary>The number of frames that are measured after a tap. They are enough for the animation and for the response of the local server.</summary>
    private const int FramesPerMeasurement = 60;

    private static readonly TimeSpan FrameDuration = TimeSpan.FromSeconds(Clock.FrameSeconds);

    private const string IdleMainPageLabel = "the idle main page";

    /// <summary>The measured times of opening one scene, tab or window.</summary>
    /// <param name="NewSheets">The sprite sheets that weren't in use before, and how much of each sheet the game draws, from 0 to 1.</param>
    /// <param name="SheetsLoadedOnDemand">The sprite sheets for which a frame had to wait, because they weren't preloaded.</param>
    private sealed record OpeningMeasurement(
        string Name, double SlowestFrameMilliseconds, (SpriteSheet Sheet, float UsedRatio)[] NewSheets, SpriteSheet[] SheetsLoadedOnDemand);

    public static void MeasureAndPrintOpeningTimes()
    {
        Console.WriteLine($"Processor time for opening a level, without waiting and drawing: {MeasureLevelStartMilliseconds():0} ms");
        using var card = BenchmarkRenderTarget.TryCreateOnOpenGL();
        var (undrawnOpenings, drawnOpenings) = (MeasureFastestScreenOpenings(null), card == null ? [] : MeasureFastestScreenOpenings(card));
        var restingFrameMilliseconds = drawnOpenings.GetValueOrDefault(IdleMainPageLabel)?.SlowestFrameMilliseconds ?? double.NaN;
        Console.WriteLine($"The slowest frame while something opens: in ms without and with drawing, and as a multiple of a frame of the idle main page ({restingFrameMilliseconds:0.0} ms)");
        Console.WriteLine("MB of additional sheets that it needs. Notes: sheets of which only a small part is used, and sheets that aren't preloaded (late)");
        foreach (var (name, opening) in undrawnOpenings)
        {
            if (name == IdleMainPageLabel) continue;
            var (time, sheets, lateSheets) = drawnOpenings.TryGetValue(name, out var drawn)
                ? (drawn.SlowestFrameMilliseconds, drawn.NewSheets, drawn.SheetsLoadedOnDemand)
                : (double.NaN, [], []);
            var notes = string.Join(", ",
                sheets.Where(IsSpriteSheetMostlyUnused)
                    .Select(static sheet => $"{sheet.Sheet.Name} ({CalculateMegabytes(sheet.Sheet):0.0} MB for {sheet.UsedRatio:P0})")
                .Concat(lateSheets.Select(static sheet => $"{sheet.Name} ({CalculateMegabytes(sheet):0.0} MB late)")));
            Console.WriteLine($"  {name,-32} {opening.SlowestFrameMilliseconds,6:0.0} {time,6:0.0} {time / restingFrameMilliseconds,6:0.0} {sheets.Sum(static sheet => CalculateMegabytes(sheet.Sheet)),6:0.0} MB  {notes}".TrimEnd());
        }
    }

    private static double CalculateMegabytes(SpriteSheet sheet) => sheet.Width * sheet.Height * 4e-6;

    private static bool IsSpriteSheetMostlyUnused((SpriteSheet Sheet, float UsedRatio) sheetUsage) =>
        sheetUsage.UsedRatio < 0.3 && CalculateMegabytes(sheetUsage.Sheet) > 0.5;

    private static Dictionary<string, OpeningMeasurement> MeasureFastestScreenOpenings(BenchmarkRenderTarget? display) => Enumerable.Range(0, RepetitionCount)
        .SelectMany(_ => MeasureScreenOpenings(display))
        .GroupBy(static opening => opening.Name)
        .ToDictionary(static rounds => rounds.Key, static rounds => rounds.MinBy(static round => round.SlowestFrameMilliseconds)!);

    private static IEnumerable<OpeningMeasurement> MeasureScreenOpenings(BenchmarkRenderTarget? display)
    {
        using var page = new MainPageTestGame(display);
        var world = page.World;
        if (display != null)
            yield return new OpeningMeasurement(
                IdleMainPageLabel, Enumerable.Range(0, 100).Select(_ => display.MeasureFrame(world)).Order().ElementAt(50), [], []);
        foreach (var name in world.RunAsCurrentWorld(() => FindButtonNames(page.Page)))
        {
            var tap = AutomationScript.Parse($"tap {name}", name);
            world.RunAsCurrentWorld(() => world.Coroutines.Start(tap.RunSteps()));
            var opening = MeasureSlowestFrame(name, world, display);
            if (tap is { HasEnded: true, FailureReason: null }) yield return opening;
            world.RunUntil(() => tap.HasEnded);
            page.ReturnToMainPage();
        }
        world.RunAsCurrentWorld(() => world.Scenes.LoadScene("game"));
        // Ignore this result. The call only lets the map's images finish loading, so that they don't slow down the next measurement.
        MeasureSlowestFrame("the map", world, display);
        world.RunAsCurrentWorld(() => world.Scenes.LoadScene("main"));
        yield return MeasureSlowestFrame("the full main page", world, display);
    }

    /// <summary>Returns the names of all buttons on the main page, except the one that leaves the page.</summary>
    private static string[] FindButtonNames(MainPageController page) =>
    [
        .. page.TabSwitcher.TabBar.GetSelfAndDescendants().Concat(page.main_form.GetSelfAndDescendants()).Concat(page.CurrencyBar.GetSelfAndDescendants())
            .Where(descendant => descendant is Button { IsActiveInHierarchy: true, Name: not "btnStart" })
            .Select(descendant => descendant.Name).Distinct(),
    ];

    private static OpeningMeasurement MeasureSlowestFrame(string name, World world, BenchmarkRenderTarget? display)
    {
        var (previousSheetUsage, knownLateSheets) = (world.WorldRenderer.DrawnAreaFractionBySheet, world.WorldRenderer.SpriteSheetsLoadedOnDemand.ToHashSet());
        var slowest = 0.0;
        for (var i = 0; i < FramesPerMeasurement; i++)
        {
            var start = Stopwatch.GetTimestamp();
            if (display == null) world.RunFrame();
            else display.MeasureFrame(world);
            var time = Stopwatch.GetElapsedTime(start);
            slowest = Math.Max(slowest, time.TotalMilliseconds);
            // Wait until the next frame is due. Otherwise, sprite sheets would have less time to load in the background than in the real game.
            if (display != null && time < FrameDuration) Thread.Sleep(FrameDuration - time);
        }
        return new OpeningMeasurement(
            name, slowest, [.. world.WorldRenderer.DrawnAreaFractionBySheet.Where(sheet => !previousSheetUsage.ContainsKey(sheet.Key))
                .Select(static sheet => (sheet.Key, sheet.Value))],
            [.. world.WorldRenderer.SpriteSheetsLoadedOnDemand.Except(knownLateSheets)]);
    }

    private static double MeasureLevelStartMilliseconds()
    {
        const int rounds = 21;
        var times = new double[rounds];
        for (var i = -rounds; i < rounds; i++)
        {
            var start = Stopwatch.GetTimestamp();
            using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });
            GameLauncher.Start(world, new LaunchOptions { StartLevel = 30 });
            world.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing);
            if (i >= 0) times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        return times[rounds / 2];
    }
}
