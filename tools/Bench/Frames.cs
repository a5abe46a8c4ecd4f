/*
 * Prints a table of frame costs for a series of scenes, first on an OpenGL display, where there is
 * one, and then on one in memory. A scene shows its world on the display, lets it settle and hands
 * it to the private Tell, which steps it for a given number of frames and prints one line. A
 * scene's world is disposed before the next scene starts.
 */
using Tarnvik.Board;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>What a frame costs, with its picture.</summary>
internal sealed class Frames(Display display)
{
    public static void Tell()
    {
        Console.WriteLine($"Frames of {Display.Width} x {Display.Height} pixels: median, slowest tenth, all cores together; garbage, frames with any");
        // The OpenGL display is released before the one in memory is made. A using that holds null
        // disposes nothing, so without OpenGL only the message appears.
        using (var card = Display.OnCard())
        {
            if (card == null) Console.WriteLine("  OpenGL without a window: not on this machine");
            else new Frames(card).TellAll();
        }
        using var memory = Display.InMemory();
        new Frames(memory).TellAll();
    }

    private void TellAll()
    {
        TellShow();
        using (var page = new FullPage(display)) Tell("the full main page at rest", page.World, 300);
        TellMap();
        using (var quiet = new BusyBoard(AssetMode.Pictures1x, display.Show, bombs: false))
        {
            display.Settle(quiet.World);
            Tell("a board at rest, with its mascot", quiet.World, 300);
            quiet.World.Do(() => LevelManager.THIS.levelData!.limit = 3);
            Tell("the same, the mascot frets", quiet.World, 300);
        }
        TellBombs();
    }

    private void TellShow()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Pictures1x | AssetMode.Strict) });
        display.Show(world);
        world.Do(() => world.Scenes.Add(new SceneObject("eye")).Add(new Camera { Size = 10 }));
        var show = world.Do(() => world.Scenes.Add(new SceneObject("show")).Add(new Show()));
        display.Settle(world);
        Tell($"{Show.Sprites} sprites, {Show.Labels} labels, {Show.Fragments} fragments", world, 100);
        // The world stays the same, so the difference between the two lines is what the motion
        // costs.
        show.Moves = false;
        Tell("the same, nothing moves", world, 100);
    }

    private void TellMap()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Pictures1x) });
        TarnvikGame.Start(world, new LaunchOptions { Won = 44 });
        world.Do(() => world.Scenes.Load("game"));
        world.Run(3);
        display.Show(world);
        display.Settle(world);
        Tell("the living map", world, 300);
    }

    /// <summary>The first time includes what the driver makes once. The published game is compiled, and so the code has run before here, too.</summary>
    private void TellBombs()
    {
        // The rehearsal has a display of its own, so the code has run, but the measured display
        // still meets the colour bombs for the first time.
        using (var small = Display.Small())
        using (var rehearsal = new BusyBoard(AssetMode.Pictures1x, small.Show))
        {
            rehearsal.Practise();
        }

        using var board = new BusyBoard(AssetMode.Pictures1x, display.Show);
        display.Settle(board.World);
        Tell("two breathing bombs and the mascot", board.World, 200);
        board.Swap();
        Tell("two colour bombs, the first time", board.World, 120);
        board.Renew();
        board.Practise();
        display.Settle(board.World);
        board.Swap();
        Tell("two colour bombs clear 81 cells", board.World, 120);
    }

    private void Tell(string what, World world, int frames)
    {
        var times = new double[frames];
        var garbage = new long[frames];
        // This is the processor time of the whole process, on all threads, so the work per frame
        // can exceed the median time. The garbage below is that of this thread alone.
        var worked = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < frames; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            times[i] = display.Step(world);
            garbage[i] = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        var work = (Environment.CpuUsage.TotalTime - worked).TotalMilliseconds / frames;
        Array.Sort(times);
        // Of 300 sorted frames the median is at index 150, and the slowest tenth starts at index
        // 270. The share of frames with garbage is rounded down: 2 of 300 print as 0 %, 3 as 1 %.
        Console.WriteLine($"  {display.Name} {what,-42} {times[frames / 2],6:0.0} {times[frames * 9 / 10],6:0.0} {work,6:0.0} ms"
            + $" {garbage.Average(),7:0} B {100 * garbage.Count(bytes => bytes > 0) / frames,3} %");
    }
}
