/*
 * Prints how long frames take, how much processor time they cost and what they allocate, for a
 * series of scenes. The static Measure goes through the series on OpenGL, if available, and then
 * in memory, with a new instance for each display. The scene methods bring a world into the wanted
 * state and hand it to the other Measure, which runs the frames and prints one line.
 */
using Tarnvik.Board;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>
/// The caller owns the display and disposes it after the last scene.
/// </summary>
internal sealed class FrameBenchmark(BenchmarkRenderTarget display)
{
    public static void Measure()
    {
        Console.WriteLine($"Time for a frame of {BenchmarkRenderTarget.Width} x {BenchmarkRenderTarget.Height} pixels: median, slowest tenth, sum of all cores; allocated memory, frames that allocate any");
        using (var openGLDisplay = BenchmarkRenderTarget.TryCreateOnOpenGL())
        {
            if (openGLDisplay == null) Console.WriteLine("  OpenGL without an app window: not available on this machine");
            else new FrameBenchmark(openGLDisplay).MeasureAllScenes();
        }
        using var memoryDisplay = BenchmarkRenderTarget.CreateInMemory();
        new FrameBenchmark(memoryDisplay).MeasureAllScenes();
    }

    private void MeasureAllScenes()
    {
        MeasureSprites();
        using (var page = new MainPageTestGame(display)) Measure("the full main page, idle", page.World, 300);
        MeasureMap();
        using (var quietBoard = new ColourBombTestLevel(AssetLoadingMode.Images1x, display.ShowWorld, hasBombs: false))
        {
            display.RunWarmUpFrames(quietBoard.World);
            Measure("an idle board with the mascot", quietBoard.World, 300);
            // Changes the limit in the level that is already running, so both measurements use the
            // same board.
            quietBoard.World.RunAsCurrentWorld(() => LevelManager.THIS.levelData!.limit = 3);
            Measure("the same, with a worried mascot", quietBoard.World, 300);
        }
        MeasureColourBombs();
    }

    private void MeasureSprites()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.Images1x | AssetLoadingMode.ThrowIfMissing) });
        display.ShowWorld(world);
        world.RunAsCurrentWorld(() => world.Scenes.Add(new SceneObject("eye")).Add(new Camera { HalfHeight = 10 }));
        var testScene = world.RunAsCurrentWorld(() => world.Scenes.Add(new SceneObject("show")).Add(new AnimatedTestScene()));
        display.RunWarmUpFrames(world);
        Measure($"{AnimatedTestScene.SpriteCount} sprites, {AnimatedTestScene.LabelCount} labels, {AnimatedTestScene.PieceFragmentCount} fragments", world,
            100);
        // Keeps the same world and objects, so the difference between the two lines comes from the
        // movement.
        testScene.IsAnimated = false;
        Measure("the same, but nothing moves", world, 100);
    }

    private void MeasureMap()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.Images1x) });
        GameLauncher.Start(world, new LaunchOptions { HighestWonLevel = 44 });
        world.RunAsCurrentWorld(() => world.Scenes.LoadScene("game"));
        // These three seconds pass before the display is attached, so they don't count in the
        // measurement.
        world.RunForSeconds(3);
        display.ShowWorld(world);
        display.RunWarmUpFrames(world);
        Measure("the living map", world, 300);
    }

    private void MeasureColourBombs()
    {
        // Let the JIT compile the code before measuring, because the published game is already compiled.
        using (var smallDisplay = BenchmarkRenderTarget.CreateWithTinyImage())
        using (var warmUpBoard = new ColourBombTestLevel(AssetLoadingMode.Images1x, smallDisplay.ShowWorld))
        {
            warmUpBoard.RunWarmUpSwaps();
        }

        using var board = new ColourBombTestLevel(AssetLoadingMode.Images1x, display.ShowWorld);
        display.RunWarmUpFrames(board.World);
        Measure("two pulsing bombs and the mascot", board.World, 200);
        board.Swap();
        // Measure the first swap separately, because it includes work that the graphics driver only does once.
        Measure("two colour bombs, the first time", board.World, 120);
        // The swap has used up the bombs. They must be laid out again before the warm-up, which
        // begins with a swap and leaves a fresh board behind.
        board.ResetBoard();
        board.RunWarmUpSwaps();
        display.RunWarmUpFrames(board.World);
        board.Swap();
        Measure("two colour bombs clear 81 cells", board.World, 120);
    }

    /// <summary>
    /// Does no warm-up itself, and needs at least one frame, because it reads the median from the
    /// array.
    /// </summary>
    private void Measure(string description, World world, int frameCount)
    {
        var frameMilliseconds = new double[frameCount];
        var allocatedBytes = new long[frameCount];
        // Counts the processor time of the whole process, so the result per frame can exceed the
        // frame's duration when several threads work.
        var processorTimeBefore = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < frameCount; i++)
        {
            // Sees only what this thread allocates; other threads' allocations are left out.
            var allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
            frameMilliseconds[i] = display.MeasureFrame(world);
            allocatedBytes[i] = GC.GetAllocatedBytesForCurrentThread() - allocatedBefore;
        }
        var processorMilliseconds = (Environment.CpuUsage.TotalTime - processorTimeBefore).TotalMilliseconds / frameCount;
        Array.Sort(frameMilliseconds);
        // After sorting 300 frames, index 150 is the median and index 270 the fastest of the
        // slowest 30. The percentage is cut to a whole number: 2 allocating frames of 300 print as
        // 0 %.
        Console.WriteLine($"  {display.DrawingMethodName} {description,-42} {frameMilliseconds[frameCount / 2],6:0.0} {frameMilliseconds[frameCount * 9 / 10],6:0.0} {processorMilliseconds,6:0.0} ms"
            + $" {allocatedBytes.Average(),7:0} B {100 * allocatedBytes.Count(bytes => bytes > 0) / frameCount,3} %");
    }
}
