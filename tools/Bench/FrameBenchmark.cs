using Tarnvik.Board;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>What a frame costs, with its picture.</summary>
internal sealed class FrameBenchmark(BenchmarkDisplay display)
{
    public static void Measure()
    {
        Console.WriteLine($"Frames of {BenchmarkDisplay.Width} x {BenchmarkDisplay.Height} pixels: median, slowest tenth, all cores together; garbage, frames with any");
        using (var card = BenchmarkDisplay.TryCreateOnOpenGL())
        {
            if (card == null) Console.WriteLine("  OpenGL without a window: not on this machine");
            else new FrameBenchmark(card).MeasureAll();
        }
        using var memory = BenchmarkDisplay.CreateInMemory();
        new FrameBenchmark(memory).MeasureAll();
    }

    private void MeasureAll()
    {
        MeasureSprites();
        using (var page = new FullMainPage(display)) Measure("the full main page at rest", page.World, 300);
        MeasureMap();
        using (var quiet = new BusyBoard(AssetMode.Pictures1x, display.AttachTo, bombs: false))
        {
            display.RunWarmUpFrames(quiet.World);
            Measure("a board at rest, with its mascot", quiet.World, 300);
            quiet.World.Do(() => LevelManager.THIS.levelData!.limit = 3);
            Measure("the same, the mascot frets", quiet.World, 300);
        }
        MeasureBombs();
    }

    private void MeasureSprites()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Pictures1x | AssetMode.Strict) });
        display.AttachTo(world);
        world.Do(() => world.Scenes.Add(new SceneObject("eye")).Add(new Camera { Size = 10 }));
        var show = world.Do(() => world.Scenes.Add(new SceneObject("show")).Add(new AnimatedTestScene()));
        display.RunWarmUpFrames(world);
        Measure($"{AnimatedTestScene.SpriteCount} sprites, {AnimatedTestScene.LabelCount} labels, {AnimatedTestScene.FragmentCount} fragments", world, 100);
        show.IsAnimated = false;
        Measure("the same, nothing moves", world, 100);
    }

    private void MeasureMap()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Pictures1x) });
        TarnvikGame.Start(world, new LaunchOptions { WonLevels = 44 });
        world.Do(() => world.Scenes.Load("game"));
        world.Run(3);
        display.AttachTo(world);
        display.RunWarmUpFrames(world);
        Measure("the living map", world, 300);
    }

    /// <summary>The first time includes what the driver makes once. The published game is compiled, and so the code has run before here, too.</summary>
    private void MeasureBombs()
    {
        using (var small = BenchmarkDisplay.CreateSmall())
        using (var rehearsal = new BusyBoard(AssetMode.Pictures1x, small.AttachTo))
        {
            rehearsal.WarmUp();
        }

        using var board = new BusyBoard(AssetMode.Pictures1x, display.AttachTo);
        display.RunWarmUpFrames(board.World);
        Measure("two breathing bombs and the mascot", board.World, 200);
        board.Swap();
        Measure("two colour bombs, the first time", board.World, 120);
        board.ResetBoard();
        board.WarmUp();
        display.RunWarmUpFrames(board.World);
        board.Swap();
        Measure("two colour bombs clear 81 cells", board.World, 120);
    }

    private void Measure(string what, World world, int frames)
    {
        var times = new double[frames];
        var garbage = new long[frames];
        var worked = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < frames; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            times[i] = display.MeasureFrame(world);
            garbage[i] = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        var work = (Environment.CpuUsage.TotalTime - worked).TotalMilliseconds / frames;
        Array.Sort(times);
        Console.WriteLine($"  {display.Name} {what,-42} {times[frames / 2],6:0.0} {times[frames * 9 / 10],6:0.0} {work,6:0.0} ms"
            + $" {garbage.Average(),7:0} B {100 * garbage.Count(bytes => bytes > 0) / frames,3} %");
    }
}
