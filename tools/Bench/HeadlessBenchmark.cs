using System.Diagnostics;
using Tarnvik.Board;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>Worlds without a picture, as the tests and the forge run them.</summary>
internal static class HeadlessBenchmark
{
    public static void Measure()
    {
        Console.WriteLine("Faster than life, without a picture");
        Console.WriteLine($"  empty world            {MeasureWorld(_ => { }),8:0}");
        Console.WriteLine($"  81 resting sprites     {MeasureWorld(AddStillSprites),8:0}");
        Console.WriteLine($"  two colour bombs       {MeasureColourBombs(),8:0}");
        Console.WriteLine($"  ten levels played      {MeasurePlayedLevels(),8:0}");
    }

    private static double MeasureWorld(Action<World> furnish)
    {
        const float seconds = 6000;
        using var world = new World();
        using (world.Enter()) furnish(world);
        world.Run(60);
        var start = Stopwatch.GetTimestamp();
        world.Run(seconds);
        return seconds / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    private static void AddStillSprites(World world)
    {
        for (var i = 0; i < 81; i++) world.Scenes.Add(new SceneObject { Components = [new SpriteRenderer()] });
    }

    private static double MeasureColourBombs()
    {
        const int rounds = 20;
        var (lived, taken) = (0.0, TimeSpan.Zero);
        for (var i = -rounds; i < rounds; i++)
        {
            using var board = new BusyBoard(AssetMode.NoPictures);
            board.Swap();
            var (from, start) = (board.World.Clock.RealTime, Stopwatch.GetTimestamp());
            do board.World.Run(0.5f);
            while (!board.IsAtRest && board.World.Clock.RealTime - from < 60);
            if (i < 0) continue;
            lived += board.World.Clock.RealTime - from;
            taken += Stopwatch.GetElapsedTime(start);
        }
        return lived / taken.TotalSeconds;
    }

    private static double MeasurePlayedLevels()
    {
        const int rounds = 10, first = 20_001, last = 20_010;
        var (lived, taken) = (0.0, TimeSpan.Zero);
        for (var round = -rounds; round < rounds; round++)
        {
            for (var level = first; level <= last; level++)
            {
                using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures), Seed = level + round });
                TarnvikGame.Start(world, new LaunchOptions { StartLevel = level });
                world.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing);
                Coroutine play;
                using (world.Enter()) play = world.Coroutines.Start(world.AutoPlayer!(null));
                var (from, start) = (world.Clock.RealTime, Stopwatch.GetTimestamp());
                world.RunUntil(() => play.Done, 600);
                if (round < 0) continue;
                lived += world.Clock.RealTime - from;
                taken += Stopwatch.GetElapsedTime(start);
            }
        }
        return lived / taken.TotalSeconds;
    }
}
