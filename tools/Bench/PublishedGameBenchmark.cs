using System.ComponentModel;
using System.Diagnostics;
using Tarnvik.Tours;

namespace Tarnvik.Bench;

/// <summary>Measures the game as players get it, in its app window: the time until its first frame, and its memory.</summary>
/// <param name="gameProgram">The path of the game, which the script ./pack has compiled.</param>
internal sealed class PublishedGameBenchmark(string gameProgram)
{
    /// <summary>A script that plays one round of the game: from the main page to the map, through a level, into the shop, and back.</summary>
    private const string GameRoundScript = """
        tap btnStart
        tap btn_play
        play win
        until MenuComplete
        wait 3
        tap btn_next
        wait 10
        tap tab_shop
        wait 2
        key Escape
        wait 2

        """;

    /// <summary>The number of rounds that take about an hour at the game's normal speed. The benchmark plays them much faster.</summary>
    private const int LongGameRoundCount = 76;

    /// <param name="FirstFrameSeconds">The time from the start of the program until its first frame. Null if the program couldn't open a window.</param>
    /// <param name="MemorySamples">The used memory in MB, measured 20 times per second.</param>
    /// <param name="LastOutputLine">The last line that the game printed. If the script failed, the last line of the error message.</param>
    private sealed record GameRun(double? FirstFrameSeconds, List<long> MemorySamples, bool Passed, string LastOutputLine);

    public void MeasureStartTime()
    {
        const int rounds = 7;
        var times = Enumerable.Range(0, rounds).Select(_ => RunScript(["quit"], ["--won", "30"]).FirstFrameSeconds).Order().ToList();
        Console.WriteLine(times[rounds / 2] is { } time ? $"Time until the first frame: {time:0.00} s" : "Can't open an app window here");
    }

    /// <summary>Measures the memory on every screen of the game, by running the test scripts that open them.</summary>
    public void MeasureMemoryPerScreen()
    {
        Console.WriteLine("Highest memory of each tour, in MB");
        var tourRuns = ScreenshotTour.FindScriptFiles().AsParallel().WithDegreeOfParallelism(4).Select(file =>
        {
            var tour = new ScreenshotTour(file);
            // In an app window, a script can't restart the game, so stop before the first restart.
            var steps = File.ReadLines(file).TakeWhile(step => !step.StartsWith("restart"))
                .Select(step => step.StartsWith("shot") ? "wait 0.2" : step);
            var run = RunScript([.. steps, "quit"], [.. tour.GameCommandLineOptions, "--hurry", "30"]);
            return (Name: run.Passed ? tour.Name : $"{tour.Name} (failed)", MaxMegabytes: run.MemorySamples.Max());
        });
        foreach (var row in tourRuns.OrderByDescending(tourRun => tourRun.MaxMegabytes).Chunk(4))
        {
            Console.WriteLine(string.Concat(row.Select(tourRun => $"  {tourRun.MaxMegabytes,4} {tourRun.Name,-24}")).TrimEnd());
        }
    }

    public void MeasureLongGameMemory()
    {
        // Turn off the windows that open automatically: new story chapters, contests, and the finished daily challenge.
        string[] player =
        [
            "--won", "40", "--clock", "2026-03-20T09:00", "--set", $"{Progression.StoryChapters.NewestShownChapterKey}=99",
            "--setting", "Contests.opensByItself=false", "--setting", "DailyChallenge.bordCH=999",
        ];
        var run = RunScript(Enumerable.Repeat(GameRoundScript, LongGameRoundCount).Append("quit"), [.. player, "--hurry", "200"]);
        var maxMegabytesBySixth = run.MemorySamples.Chunk(run.MemorySamples.Count / 6 + 1).Select(sixth => sixth.Max());
        Console.WriteLine($"Highest memory in each sixth of a long game ({run.LastOutputLine}): {string.Join(' ', maxMegabytesBySixth)} MB");
    }

    private GameRun RunScript(IEnumerable<string> steps, string[] options)
    {
        var dataFolder = Directory.CreateTempSubdirectory("tarnvik-bench-").FullName;
        try
        {
            var script = Path.Combine(dataFolder, "script.txt");
            File.WriteAllLines(script, steps);
            File.WriteAllText(Path.Combine(dataFolder, "device"), ScreenshotTour.TestDeviceId);
            return RunProcess(["--size", "720x1280", "--data", dataFolder, "--script", script, .. options]);
        }
        finally
        {
            Directory.Delete(dataFolder, recursive: true);
        }
    }

    private GameRun RunProcess(string[] arguments)
    {
        var start = Stopwatch.GetTimestamp();
        using var game = Process.Start(new ProcessStartInfo(gameProgram, arguments)
        {
            Environment = { ["SDL_AUDIO_DRIVER"] = "dummy" },
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
        double? firstFrameSeconds = null;
        var lastOutputLine = "";
        game.OutputDataReceived += (_, line) =>
        {
            lastOutputLine = line.Data ?? lastOutputLine;
            if (lastOutputLine.StartsWith("first frame", StringComparison.Ordinal)) firstFrameSeconds ??= Stopwatch.GetElapsedTime(start).TotalSeconds;
        };
        game.BeginOutputReadLine();
        var errors = game.StandardError.ReadToEndAsync();
        var memory = new List<long> { 0 };
        while (!game.WaitForExit(50)) memory.Add(GetUsedMegabytes(game));
        game.WaitForExit();
        return new GameRun(firstFrameSeconds, memory, game.ExitCode == 0, game.ExitCode == 0 ? lastOutputLine : errors.Result.Trim().Split('\n')[^1]);
    }

    /// <summary>Returns 0 if the game has already ended.</summary>
    private static long GetUsedMegabytes(Process game)
    {
        try
        {
            game.Refresh();
            return game.WorkingSet64 >> 20;
        }
        catch (Exception error) when (error is InvalidOperationException or Win32Exception)
        {
            return 0;
        }
    }
}
