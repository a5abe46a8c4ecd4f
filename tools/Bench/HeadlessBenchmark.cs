/*
 * Prints how many seconds of game time pass in one second of real time, for four kinds of world
 * that draw nothing. Each measurement first runs its kind of work uncounted, and then divides the
 * game time that has passed by the time on the stopwatch. Creating and launching worlds stays
 * outside the counted time.
 */
using System.Diagnostics;
using Tarnvik.Board;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>Measures how fast games run without drawing, as they do in tests. A result of 100 means that 100 seconds of the game take one second.</summary>
internal static class HeadlessBenchmark
{
    public static void MeasureAndPrintSpeeds()
    {
        Console.WriteLine("Speed without drawing, as a multiple of real time");
        Console.WriteLine($"  empty world            {MeasureSpeedWithObjects(_ => { }),8:0}");
        Console.WriteLine($"  81 still sprites       {MeasureSpeedWithObjects(AddStillSprites),8:0}");
        Console.WriteLine($"  two colour bombs       {MeasureSpeedDuringExplosions(),8:0}");
        Console.WriteLine($"  ten levels played      {MeasureLevelPlaySpeed(),8:0}");
    }

    private static double MeasureSpeedWithObjects(Action<World> addObjects)
    {
        const float seconds = 6000;
        using var world = new World();
        using (world.Enter()) addObjects(world);
        // The first 60 game seconds don't count. If the 6000 that follow take 3 seconds, the
        // result is 2000.
        world.RunForSeconds(60);
        var start = Stopwatch.GetTimestamp();
        world.RunForSeconds(seconds);
        return seconds / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    private static void AddStillSprites(World world)
    {
        for (var i = 0; i < 81; i++) world.Scenes.Add(new SceneObject { Components = [new SpriteRenderer()] });
    }

    private static double MeasureSpeedDuringExplosions()
    {
        const int repetitions = 20;
        var (gameSeconds, measuredTime) = (0.0, TimeSpan.Zero);
        for (var i = -repetitions; i < repetitions; i++)
        {
            using var board = new ColourBombTestLevel(AssetLoadingMode.NoImages);
            board.Swap();
            var (startGameTime, start) = (board.World.Clock.RealTime, Stopwatch.GetTimestamp());
            // Half a second passes before the first question whether the board is at rest, so the
            // swap has time to begin. A board that doesn't come to rest is given up after 60 game
            // seconds.
            do board.World.RunForSeconds(0.5f);
            while (!board.IsAtRest && board.World.Clock.RealTime - startGameTime < 60);
            if (i < 0) continue;
            gameSeconds += board.World.Clock.RealTime - startGameTime;
            measuredTime += Stopwatch.GetElapsedTime(start);
        }
        // Dividing the sums gives slow runs their full weight: 10 game seconds in 0.1 s and 10 in
        // 0.3 s make 50, not the mean of 100 and 33.
        return gameSeconds / measuredTime.TotalSeconds;
    }

    private static double MeasureLevelPlaySpeed()
    {
        const int rounds = 10, first = 20_001, last = 20_010;
        var (gameSeconds, measuredTime) = (0.0, TimeSpan.Zero);
        for (var round = -rounds; round < rounds; round++)
        {
            for (var level = first; level <= last; level++)
            {
                // The seed changes with the round but not between benchmarks: the counted rounds
                // play level 20001 with the seeds 20001 to 20010.
                using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages), RandomSeed = level + round });
                GameLauncher.Start(world, new LaunchOptions { StartLevel = level });
                world.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing);
                Coroutine play;
                // PlayMovesAutomatically must be set by the time the game is playing, or this
                // throws.
                using (world.Enter()) play = world.Coroutines.Start(world.PlayMovesAutomatically!(null));
                var (startGameTime, start) = (world.Clock.RealTime, Stopwatch.GetTimestamp());
                world.RunUntil(() => play.IsDone, 600);
                if (round < 0) continue;
                gameSeconds += world.Clock.RealTime - startGameTime;
                measuredTime += Stopwatch.GetElapsedTime(start);
            }
        }
        return gameSeconds / measuredTime.TotalSeconds;
    }
}
