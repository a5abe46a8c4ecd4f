using System.ComponentModel;
using System.Diagnostics;
using Tarnvik.Tours;

namespace Tarnvik.Bench;

/// <summary>The game as players get it, in its window: how soon it is seen, and its memory.</summary>
/// <param name="program">The packed game.</param>
internal sealed class StartedGame(string program)
{
    /// <summary>From the garden over the map through a level, a look into the shop, and back.</summary>
    private const string Round = """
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

    private const int RoundsOfHour = 76;

    /// <param name="First">Seconds until the first picture.</param>
    /// <param name="Memory">In MB, twenty times a second.</param>
    /// <param name="Said">Its last line, or why the script failed.</param>
    private sealed record Run(double? First, List<long> Memory, bool Passed, string Said);

    public void TellStart()
    {
        const int rounds = 7;
        var times = Enumerable.Range(0, rounds).Select(_ => Play(["quit"], ["--won", "30"]).First).Order().ToList();
        Console.WriteLine(times[rounds / 2] is { } time ? $"From the start to the first picture: {time:0.00} s" : "No window can be opened here");
    }

    /// <summary>The tours know the way to every screen. A window can't restart, so they end there.</summary>
    public void TellScreens()
    {
        Console.WriteLine("The most memory on each tour, in MB");
        var walks = Directory.GetFiles("tests/tours", "*.txt").AsParallel().WithDegreeOfParallelism(4).Select(file =>
        {
            var tour = new Tour(file);
            var steps = File.ReadLines(file).TakeWhile(step => !step.StartsWith("restart"))
                .Select(step => step.StartsWith("shot") ? "wait 0.2" : step);
            var run = Play([.. steps, "quit"], [.. tour.Options, "--hurry", "30"]);
            return (Name: run.Passed ? tour.Name : $"{tour.Name} (broke off)", Most: run.Memory.Max());
        });
        foreach (var row in walks.OrderByDescending(walk => walk.Most).Chunk(4))
        {
            Console.WriteLine(string.Concat(row.Select(walk => $"  {walk.Most,4} {walk.Name,-24}")).TrimEnd());
        }
    }

    public void TellHour()
    {
        // No window shall open by itself: not for a contest, not for Friday's challenge, not for a chapter.
        string[] player =
        [
            "--won", "40", "--clock", "2026-03-20T09:00", "--set", $"{Progression.Chapters.Key}=99",
            "--setting", "Contests.opensByItself=false", "--setting", "DailyChallenge.bordCH=999",
        ];
        var run = Play(Enumerable.Repeat(Round, RoundsOfHour).Append("quit"), [.. player, "--hurry", "200"]);
        var sixths = run.Memory.Chunk(run.Memory.Count / 6 + 1).Select(sixth => sixth.Max());
        Console.WriteLine($"The most memory in each sixth of a long game ({run.Said}): {string.Join(' ', sixths)} MB");
    }

    private Run Play(IEnumerable<string> steps, string[] options)
    {
        var data = Directory.CreateTempSubdirectory("tarnvik-bench-").FullName;
        try
        {
            var script = Path.Combine(data, "script.txt");
            File.WriteAllLines(script, steps);
            File.WriteAllText(Path.Combine(data, "device"), Tour.Device);
            return Watch(["--size", "720x1280", "--data", data, "--script", script, .. options]);
        }
        finally
        {
            Directory.Delete(data, recursive: true);
        }
    }

    private Run Watch(string[] arguments)
    {
        var start = Stopwatch.GetTimestamp();
        using var game = Process.Start(new ProcessStartInfo(program, arguments)
        {
            Environment = { ["SDL_AUDIO_DRIVER"] = "dummy" },
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
        double? first = null;
        var said = "";
        game.OutputDataReceived += (_, line) =>
        {
            said = line.Data ?? said;
            if (said.StartsWith("first picture", StringComparison.Ordinal)) first ??= Stopwatch.GetElapsedTime(start).TotalSeconds;
        };
        game.BeginOutputReadLine();
        var errors = game.StandardError.ReadToEndAsync();
        var memory = new List<long> { 0 };
        while (!game.WaitForExit(50)) memory.Add(Memory(game));
        game.WaitForExit();
        return new Run(first, memory, game.ExitCode == 0, game.ExitCode == 0 ? said : errors.Result.Trim().Split('\n')[^1]);
    }

    /// <summary>0 once it has ended.</summary>
    private static long Memory(Process game)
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
