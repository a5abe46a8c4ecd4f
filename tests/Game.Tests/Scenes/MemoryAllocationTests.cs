using SkiaSharp;
using Tarnvik.Bench;

namespace Tarnvik.Game.Tests.Scenes;

public class MemoryAllocationTests
{
    /// <summary>A small picture costs little, and every element takes part in it.</summary>
    private static readonly Vector2 screenSize = new(72, 128);

    [Theory]
    [InlineData("main")]
    [InlineData("map")]
    [InlineData("level")]
    public void An_idle_scene_allocates_no_memory(string sceneName)
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetMode.Images1x) });
        using var surface = SKSurface.Create(new SKImageInfo((int)screenSize.X, (int)screenSize.Y));
        world.RunInWorld(() =>
        {
            TarnvikGame.Start(world, new LaunchOptions { WonLevels = 20, StartLevel = sceneName == "level" ? 12 : null });
            if (sceneName == "map") world.Scenes.LoadScene("game");
        });
        world.RunForSeconds(14);
        world.WorldRenderer.SetSurface(surface, null, screenSize);
        world.RunForSeconds(2);

        // Clocks go on, clouds pass, and a move is hinted again and again. On a busy machine the last answers and sheets come late.
        Assert.Equal(0, Enumerable.Range(0, 3).Min(_ => MeasureBytesAllocatedWhileIdle(world)));
    }

    private static long MeasureBytesAllocatedWhileIdle(World world)
    {
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        world.RunForSeconds(10);
        return GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
    }

    /// <summary>In bytes: until the runtime has compiled its own methods for good, they box the numbers on the counters.</summary>
    private const int MaxRuntimeAllocationBytes = 500;

    /// <summary>Of several times, since the sweets that follow may match by chance: special ones and words of praise are made anew.</summary>
    [Fact]
    public void Swapping_two_colour_bombs_allocates_almost_no_memory()
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)screenSize.X, (int)screenSize.Y));
        using var board = new BusyBoard(AssetMode.Images1x, world => world.WorldRenderer.SetSurface(surface, null, screenSize));
        board.World.RunForSeconds(1);
        board.WarmUp();
        Assert.InRange(Enumerable.Range(0, 4).Min(_ => MeasureBytesAllocatedByColourBombs(board)), 0, MaxRuntimeAllocationBytes);
    }

    private static long MeasureBytesAllocatedByColourBombs(BusyBoard board)
    {
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        board.Swap();
        for (var frame = 0; frame < 120; frame++) board.World.RunFrame();
        var allocatedBytes = GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
        board.ResetBoard();
        return allocatedBytes;
    }
}
