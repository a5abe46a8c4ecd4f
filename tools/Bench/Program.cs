using System.Diagnostics;
using System.Numerics;
using SkiaSharp;
using Tarnvik;
using Tarnvik.Bench;
using Tarnvik.Board;
using Tarnvik.Desktop;
using Tarnvik.Engine;

CLibrary.Prepare();
var size = new Vector2(720, 1280);
var info = new SKImageInfo(720, 1280, SKColorType.Rgba8888, SKAlphaType.Premul);
var pictures = args.Contains("--pictures");

Console.WriteLine("The game as it is started: time and memory");
StartedGame.Tell(args[0]);

Console.WriteLine($"Frames of {size.X} x {size.Y} pixels: median, slowest tenth, garbage");
using (var card = OffscreenCard.Open())
{
    if (card == null) Console.WriteLine("  OpenGL without a window: not on this machine");
    else
    {
        using var surface = SKSurface.Create(card.Context, false, info, 0, GRSurfaceOrigin.TopLeft);
        Frames("OpenGL", surface, card.Context);
    }
}
using (var surface = SKSurface.Create(info)) Frames("memory", surface, null);

Console.WriteLine($"The work of opening a level, without its waits and pictures: {Opening():0} ms");

Console.WriteLine("Faster than life, without a picture");
Console.WriteLine($"  empty world            {Speed(_ => { }),8:0}");
Console.WriteLine($"  81 resting sprites     {Speed(Rest),8:0}");
Console.WriteLine($"  two colour bombs       {BusySpeed(),8:0}");
Console.WriteLine($"  ten levels played      {PlayedSpeed(),8:0}");

void Frames(string where, SKSurface surface, GRContext? context)
{
    using (var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Pictures1x | AssetMode.Strict) }))
    {
        Show show;
        using (world.Enter())
        {
            world.Stage.Target(surface, context, size);
            world.Scenes.Add(new SceneObject("eye")).Add(new Camera { Size = 10 });
            world.Scenes.Add(new SceneObject("show")).Add(show = new Show());
        }
        world.Run(0.5f);
        Tell($"{Show.Sprites} sprites, {Show.Labels} labels, {Show.Fragments} fragments", world, context, 200);
        show.Moves = false;
        Tell("the same, nothing moves", world, context, 200);
        if (pictures) world.Stage.Shot($"bench-{where}.png");
    }

    using (var quiet = new BusyBoard(AssetMode.Pictures1x, world => world.Stage.Target(surface, context, size), bombs: false))
    {
        Tell("a board at rest, with its mascot", quiet.World, context, 300);
        quiet.World.Do(() => LevelManager.THIS.levelData!.limit = 3);
        Tell("the same, the mascot frets", quiet.World, context, 300);
    }

    using (var map = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Pictures1x) }))
    {
        map.Do(() => map.Stage.Target(surface, context, size));
        TarnvikGame.Start(map, new LaunchOptions { Won = 44 });
        map.Do(() => map.Scenes.Load("game"));
        map.Run(3);
        Tell("the living map", map, context, 300);
    }

    using var board = new BusyBoard(AssetMode.Pictures1x, world => world.Stage.Target(surface, context, size));
    Tell("a board with two breathing bombs", board.World, context, 100);
    board.Swap();
    Tell("two colour bombs clear 81 cells", board.World, context, 120);
}

void Tell(string what, World world, GRContext? context, int frames)
{
    var times = new List<double>(frames);
    var garbage = 0L;
    for (var i = 0; i < frames; i++)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        world.Step();
        context?.Flush(submit: true, synchronous: true);
        times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        garbage += GC.GetAllocatedBytesForCurrentThread() - before;
    }
    times.Sort();
    Console.WriteLine($"  {(context == null ? "memory" : "OpenGL")} {what,-42} {times[frames / 2],6:0.0} {times[frames * 9 / 10],6:0.0} ms {garbage / frames,7} B");
}

double Opening()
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

double Speed(Action<World> furnish)
{
    const float seconds = 6000;
    using var world = new World();
    using (world.Enter()) furnish(world);
    world.Run(60);
    var start = Stopwatch.GetTimestamp();
    world.Run(seconds);
    return seconds / Stopwatch.GetElapsedTime(start).TotalSeconds;
}

void Rest(World world)
{
    for (var i = 0; i < 81; i++) world.Scenes.Add(new SceneObject { Components = [new SpriteRenderer()] });
}

double BusySpeed()
{
    const int rounds = 20;
    var (lived, taken) = (0.0, TimeSpan.Zero);
    for (var i = -rounds; i < rounds; i++)
    {
        using var board = new BusyBoard(AssetMode.NoPictures);
        board.Swap();
        var (from, start) = (board.World.Clock.RealTime, Stopwatch.GetTimestamp());
        do board.World.Run(0.5f);
        while (!board.AtRest && board.World.Clock.RealTime - from < 60);
        if (i < 0) continue;
        lived += board.World.Clock.RealTime - from;
        taken += Stopwatch.GetElapsedTime(start);
    }
    return lived / taken.TotalSeconds;
}

double PlayedSpeed()
{
    const int rounds = 10, first = 20_001, last = 20_010;
    var (lived, taken) = (0.0, TimeSpan.Zero);
    for (var round = -rounds; round < rounds; round++)
    {
        for (var level = first; level <= last; level++)
        {
            using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures), Seed = level + round });
            TarnvikGame.Start(world, new LaunchOptions { Level = level });
            world.RunUntil(() => LevelManager.GetGameStatus == GameState.Playing);
            Routine play;
            using (world.Enter()) play = world.Routines.Start(world.AutoPlayer!(null));
            var (from, start) = (world.Clock.RealTime, Stopwatch.GetTimestamp());
            world.RunUntil(() => play.Done, 600);
            if (round < 0) continue;
            lived += world.Clock.RealTime - from;
            taken += Stopwatch.GetElapsedTime(start);
        }
    }
    return lived / taken.TotalSeconds;
}
