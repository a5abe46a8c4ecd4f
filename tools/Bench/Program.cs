using System.Diagnostics;
using System.Numerics;
using SkiaSharp;
using Tarnvik.Bench;
using Tarnvik.Engine;

var size = new Vector2(720, 1280);
var info = new SKImageInfo(720, 1280, SKColorType.Rgba8888, SKAlphaType.Premul);

Console.WriteLine($"Frames of {size.X} x {size.Y} pixels, median of 200:");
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

Console.WriteLine("Faster than life, without a picture:");
Console.WriteLine($"  empty world        {Speed(_ => { }),8:0}");
Console.WriteLine($"  81 resting sprites {Speed(Rest),8:0}");

void Frames(string where, SKSurface surface, GRContext? context)
{
    using var world = new World();
    Show show;
    using (world.Enter())
    {
        world.Stage.Target(surface, context, size);
        world.Scenes.Add(new SceneObject("eye")).Add(new Camera { Size = 6.4f });
        show = new Show { Moves = true };
        world.Scenes.Add(new SceneObject("show")).Add(show);
    }
    Tell($"{Show.Sprites} sprites, {Show.Fragments} fragments");
    show.Moves = false;
    Tell("the same, nothing moves");
    if (Environment.GetCommandLineArgs().Contains("--pictures")) world.Stage.Shot($"bench-{where.Replace(' ', '-')}.png");

    void Tell(string what)
    {
        var times = new List<double>(200);
        long garbage = 0;
        for (var i = 0; i < 230; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            world.Step();
            context?.Flush(submit: true, synchronous: true);
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            if (i < 30) continue;
            times.Add(time);
            garbage += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        times.Sort();
        Console.WriteLine($"  {where,-9} {what,-32} {times[100],6:0.0} ms {garbage / 200,6} B");
    }
}

double Speed(Action<World> furnish)
{
    using var world = new World();
    using (world.Enter()) furnish(world);
    world.Run(60);
    var start = Stopwatch.GetTimestamp();
    world.Run(6000);
    return 6000 / Stopwatch.GetElapsedTime(start).TotalSeconds;
}

void Rest(World world)
{
    for (var i = 0; i < 81; i++) world.Scenes.Add(new SceneObject { Components = [new SpriteRenderer()] });
}
