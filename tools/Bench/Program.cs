using System.Diagnostics;
using System.Numerics;
using SkiaSharp;
using Tarnvik.Bench;
using Tarnvik.Engine;

var size = new Vector2(720, 1280);
var info = new SKImageInfo(720, 1280, SKColorType.Rgba8888, SKAlphaType.Premul);
var pictures = args.Contains("--pictures");

Console.WriteLine($"Frames of {size.X} x {size.Y} pixels, the median and the fastest tenth of 200");
using (var card = OffscreenCard.Open())
{
    if (card == null) Console.WriteLine("  OpenGL without a window: not on this machine");
    else
    {
        using var surface = SKSurface.Create(card.Context, false, info, 0, GRSurfaceOrigin.TopLeft);
        Frames("OpenGL", surface, card.Context);
    }
}
using (var surface = SKSurface.Create(info)) Frames("in memory", surface, null);

Console.WriteLine("Faster than life, without a picture");
Console.WriteLine($"  empty world        {Speed(_ => { }),8:0}");
Console.WriteLine($"  81 resting sprites {Speed(Rest),8:0}");

void Frames(string where, SKSurface surface, GRContext? context)
{
    using var world = new World(new WorldSetup { Assets = Assets.Open(Assets.Folder, AssetMode.Pictures1x | AssetMode.Strict) });
    Show show;
    using (world.Enter())
    {
        world.Stage.Target(surface, context, size);
        world.Scenes.Add(new SceneObject("eye")).Add(new Camera { Size = 10 });
        world.Scenes.Add(new SceneObject("show")).Add(show = new Show());
    }
    Tell($"{Show.Sprites} sprites, {Show.Labels} labels, {Show.Fragments} fragments");
    show.Moves = false;
    Tell("the same, nothing moves");
    if (pictures) world.Stage.Shot($"bench-{where.Replace(' ', '-')}.png");

    void Tell(string what)
    {
        var times = new List<double>(200);
        var garbage = 0L;
        for (var i = -30; i < 200; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            world.Step();
            context?.Flush(submit: true, synchronous: true);
            if (i < 0) continue;
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            garbage += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        times.Sort();
        Console.WriteLine($"  {where,-9} {what,-41} {times[100],6:0.0} {times[20],6:0.0} ms {garbage / 200,6} B");
    }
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
