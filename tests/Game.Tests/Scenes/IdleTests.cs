using SkiaSharp;
using Tarnvik.Bench;

namespace Tarnvik.Game.Tests.Scenes;

public class IdleTests
{
    /// <summary>A small picture costs little, and every element takes part in it.</summary>
    private static readonly Vector2 screenSize = new(72, 128);

    [Theory]
    [InlineData("main")]
    [InlineData("map")]
    [InlineData("level")]
    public void A_scene_in_which_nothing_happens_leaves_no_garbage(string scene)
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Pictures1x) });
        using var surface = SKSurface.Create(new SKImageInfo((int)screenSize.X, (int)screenSize.Y));
        world.Do(() =>
        {
            TarnvikGame.Start(world, new LaunchOptions { WonLevels = 20, StartLevel = scene == "level" ? 12 : null });
            if (scene == "map") world.Scenes.Load("game");
        });
        world.Run(14);
        world.Stage.SetTarget(surface, null, screenSize);
        world.Run(2);

        // Clocks go on, clouds pass, and a move is hinted again and again. On a busy machine the last answers and sheets come late.
        Assert.Equal(0, Enumerable.Range(0, 3).Min(_ => AllocatedWhileIdle(world)));
    }

    private static long AllocatedWhileIdle(World world)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        world.Run(10);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    /// <summary>In bytes: until the runtime has compiled its own methods for good, they box the numbers on the counters.</summary>
    private const int RuntimeAllocationBytes = 500;

    /// <summary>Of several times, since the sweets that follow may match by chance: special ones and words of praise are made anew.</summary>
    [Fact]
    public void Two_colour_bombs_clear_a_board_and_leave_no_garbage()
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)screenSize.X, (int)screenSize.Y));
        using var board = new BusyBoard(AssetMode.Pictures1x, world => world.Stage.SetTarget(surface, null, screenSize));
        board.World.Run(1);
        board.WarmUp();
        Assert.InRange(Enumerable.Range(0, 4).Min(_ => AllocatedByColourBombs(board)), 0, RuntimeAllocationBytes);
    }

    private static long AllocatedByColourBombs(BusyBoard board)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        board.Swap();
        for (var frame = 0; frame < 120; frame++) board.World.Step();
        var garbage = GC.GetAllocatedBytesForCurrentThread() - before;
        board.ResetBoard();
        return garbage;
    }
}
