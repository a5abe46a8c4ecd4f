using System.Diagnostics;
using Tarnvik.Board;
using Tarnvik.Engine;
using Tarnvik.MainPage;

namespace Tarnvik.Bench;

/// <summary>What it costs to open a scene, a tab or a window. Each is built anew in a fresh world, by code that has run before.</summary>
internal static class Openings
{
    private const int Rounds = 3;

    /// <summary>Long enough for a tap, the motion, and the answer of the local server.</summary>
    private const int FramesOfOpening = 60;

    public static void Tell()
    {
        Console.WriteLine($"The work of opening a level, without its waits and pictures: {Level():0} ms");
        Console.WriteLine("The slowest frame of opening, in ms: the work alone, and with its picture");
        using var card = Display.OnCard();
        var (work, seen) = (Least(null), card == null ? [] : Least(card));
        foreach (var (name, time) in work)
        {
            Console.WriteLine($"  {name,-32} {time,6:0.0} {seen.GetValueOrDefault(name, double.NaN),6:0.0}");
        }
    }

    private static Dictionary<string, double> Least(Display? display) => Enumerable.Range(0, Rounds)
        .SelectMany(_ => OpenAll(display))
        .GroupBy(one => one.Name, one => one.Time)
        .ToDictionary(times => times.Key, times => times.Min());

    private static IEnumerable<(string Name, double Time)> OpenAll(Display? display)
    {
        using var page = new FullPage(display);
        var world = page.World;
        foreach (var name in world.Do(() => Ways(page.Page)))
        {
            var tap = Script.Read($"tap {name}", name);
            world.Do(() => world.Routines.Start(tap.Run()));
            var time = Slowest(world, display);
            if (tap is { Ended: true, Failure: null }) yield return (name, time);
            world.RunUntil(() => tap.Ended);
            page.GoHome();
        }
        world.Do(() => world.Scenes.Load("game"));
        // Frame by frame, or their pictures would still be waiting when the clock starts.
        Slowest(world, display);
        var start = Stopwatch.GetTimestamp();
        world.Do(() => world.Scenes.Load("main"));
        yield return ("the full main page", Stopwatch.GetElapsedTime(start).TotalMilliseconds + Slowest(world, display));
    }

    /// <summary>The buttons of the tabs and the garden, but for the one that leaves the page.</summary>
    private static string[] Ways(Page page) =>
    [
        .. page.Views.Bar.Tree().Concat(page.main_form.Tree()).Concat(page.Counters.Tree())
            .Where(one => one is Button { ActiveInHierarchy: true, Name: not "btnStart" })
            .Select(one => one.Name).Distinct(),
    ];

    private static double Slowest(World world, Display? display) => Enumerable.Range(0, FramesOfOpening).Max(_ =>
    {
        if (display != null) return display.Step(world);
        var start = Stopwatch.GetTimestamp();
        world.Step();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    });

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
