/*
 * Measures how many seconds of world time pass per second of real time when no picture is drawn.
 * Tell prints one line for each of four loads: an empty world and resting sprites go through
 * Speed, while the busy board and the played levels have their own loops. All of them run
 * unmeasured work first, so that start-up costs such as JIT compilation weigh less on the result.
 */
using System.Diagnostics;
using Tarnvik.Board;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>Worlds without a picture, as the tests and the forge run them.</summary>
internal static class Unseen
{
    public static void Tell()
    {
        Console.WriteLine("Faster than life, without a picture");
        Console.WriteLine($"  empty world            {Speed(_ => { }),8:0}");
        Console.WriteLine($"  81 resting sprites     {Speed(Rest),8:0}");
        Console.WriteLine($"  two colour bombs       {BusySpeed(),8:0}");
        Console.WriteLine($"  ten levels played      {PlayedSpeed(),8:0}");
    }

    private static double Speed(Action<World> furnish)
    {
        const float seconds = 6000;
        using var world = new World();
        using (world.Enter()) furnish(world);
        world.Run(60);
        var start = Stopwatch.GetTimestamp();
        world.Run(seconds);
        // If the 6000 seconds of world time take 2 real seconds, the speed is 3000.
        return seconds / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    private static void Rest(World world)
    {
        for (var i = 0; i < 81; i++) world.Scenes.Add(new SceneObject { Components = [new SpriteRenderer()] });
    }

    private static double BusySpeed()
    {
        const int rounds = 20;
        var (lived, taken) = (0.0, TimeSpan.Zero);
        // Rounds below zero do the same work but aren't counted.
        for (var i = -rounds; i < rounds; i++)
        {
            using var board = new BusyBoard(AssetMode.NoPictures);
            board.Swap();
            var (from, start) = (board.World.Clock.RealTime, Stopwatch.GetTimestamp());
            // Advances in half seconds until the board rests or 60 seconds have passed. The rounds
            // can differ in length, so the time lived is read from the clock.
            do board.World.Run(0.5f);
            while (!board.AtRest && board.World.Clock.RealTime - from < 60);
            if (i < 0) continue;
            lived += board.World.Clock.RealTime - from;
            taken += Stopwatch.GetElapsedTime(start);
        }
        // Dividing the sums weights each round by its length, which an average of the rounds'
        // speeds wouldn't do.
        return lived / taken.TotalSeconds;
    }

    private static double PlayedSpeed()
    {
        const int rounds = 10, first = 20_001, last = 20_010;
        var (lived, taken) = (0.0, TimeSpan.Zero);
        for (var round = -rounds; round < rounds; round++)
        {
            for (var level = first; level <= last; level++)
            {
                // The seed depends on level and round, so a level gets a different seed in each
                // round, but the same ones in every run of the benchmark.
                using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures), Seed = level + round });
                TarnvikGame.Start(world, new LaunchOptions { Level = level });
                world.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing);
                Routine play;
                using (world.Enter()) play = world.Routines.Start(world.AutoPlayer!(null));
                // The clocks are read only now, so that opening the assets and starting the level
                // don't count.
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
