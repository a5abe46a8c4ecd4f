using SkiaSharp;
using Tarnvik.Bench;

namespace Tarnvik.Game.Tests.Scenes;

public class IdleTests
{
    /// <summary>A small picture costs little, and every element takes part in it.</summary>
    private static readonly Vector2 pixels = new(72, 128);

    [Theory]
    [InlineData("main")]
    [InlineData("map")]
    [InlineData("level")]
    public void A_scene_in_which_nothing_happens_leaves_no_garbage(string scene)
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Pictures1x) });
        using var surface = SKSurface.Create(new SKImageInfo((int)pixels.X, (int)pixels.Y));
        world.Do(() =>
        {
            TarnvikGame.Start(world, new LaunchOptions { Won = 20, Level = scene == "level" ? 12 : null });
            if (scene == "map") world.Scenes.Load("game");
        });
        world.Run(14);
        world.Stage.Target(surface, null, pixels);
        world.Run(2);

        // Clocks go on, clouds pass, and a move is hinted again and again.
        var before = GC.GetAllocatedBytesForCurrentThread();
        world.Run(10);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>What stays is the swap itself, the matches that follow, a word of praise, and sheets that are first drawn small.</summary>
    [Fact]
    public void Two_colour_bombs_clear_a_board_and_leave_hardly_any_garbage()
    {
        // What the program makes only once doesn't count.
        ClearBoard();
        // Frames, not bytes: tests that run beside this one let the lists grow that all worlds of a process share.
        Assert.InRange(ClearBoard().Count(static bytes => bytes > 0), 1, 24);
    }

    /// <summary>The garbage of each frame.</summary>
    private static long[] ClearBoard()
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)pixels.X, (int)pixels.Y));
        using var board = new BusyBoard(AssetMode.Pictures1x, world => world.Stage.Target(surface, null, pixels));
        board.World.Run(1);
        board.Swap();
        var garbage = new long[120];
        for (var frame = 0; frame < garbage.Length; frame++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            board.World.Step();
            garbage[frame] = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        return garbage;
    }
}
