using System.ComponentModel;
using System.Diagnostics;

namespace Tarnvik.Bench;

/// <summary>The game as "play" starts it: how soon it is seen, and its memory.</summary>
internal static class StartedGame
{
    private const int Rounds = 5;

    /// <summary>Up to the map, into a level, and some moves there.</summary>
    private const string Tour = """
        wait 3
        tap 360 700
        wait 4
        tap 360 1000
        wait 8
        play 2
        quit
        """;

    /// <param name="program">The published game.</param>
    public static void Tell(string program)
    {
        var starts = new List<(double Seconds, long Memory)>();
        for (var i = 0; i < Rounds; i++)
        {
            if (Run(program, "quit") is not { } one)
            {
                Console.WriteLine("  no window can be opened here");
                return;
            }
            starts.Add((one.First, one.AtFirst));
        }
        starts.Sort();
        Console.WriteLine($"  first picture         {starts[Rounds / 2].Seconds,9:0.00} s {starts[Rounds / 2].Memory >> 20,4} MB");
        if (Run(program, Tour) is { } tour) Console.WriteLine($"  in a level                        {tour.AtEnd >> 20,4} MB");
    }

    private static (double First, long AtFirst, long AtEnd)? Run(string program, string script)
    {
        var file = Path.GetTempFileName();
        try
        {
            File.WriteAllText(file, script);
            var start = Stopwatch.GetTimestamp();
            using var game = Process.Start(new ProcessStartInfo("dotnet")
            {
                ArgumentList = { program, "--size", "720x1280", "--won", "30", "--script", file },
                Environment = { ["SDL_AUDIO_DRIVER"] = "dummy" },
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
            game.ErrorDataReceived += static (_, _) => { };
            game.BeginErrorReadLine();
            while (game.StandardOutput.ReadLine() is { } line)
            {
                if (!line.StartsWith("first picture", StringComparison.Ordinal)) continue;
                var (first, memory) = (Stopwatch.GetElapsedTime(start).TotalSeconds, Memory(game));
                var last = memory;
                _ = game.StandardOutput.ReadToEndAsync();
                while (!game.WaitForExit(100)) last = Memory(game) is > 0 and var now ? now : last;
                return (first, memory, last);
            }
            return null;
        }
        finally
        {
            File.Delete(file);
        }
    }

    /// <summary>0 once it has ended.</summary>
    private static long Memory(Process game)
    {
        try
        {
            game.Refresh();
            return game.WorkingSet64;
        }
        catch (Exception error) when (error is InvalidOperationException or Win32Exception)
        {
            return 0;
        }
    }
}
