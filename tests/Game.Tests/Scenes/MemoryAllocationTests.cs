using SkiaSharp;
using Tarnvik.Bench;

namespace Tarnvik.Game.Tests.Scenes;

public class MemoryAllocationTests
{
    /// <summary>The size of the drawn image, in pixels. A small image is drawn faster, and still contains every element.</summary>
    private static readonly Vector2 screenSize = new(72, 128);

    [Theory]
    [InlineData("main")]
    [InlineData("map")]
    [InlineData("level")]
    public void An_idle_scene_allocates_no_memory(string sceneName)
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.Images1x) });
        using var surface = SKSurface.Create(new SKImageInfo((int)screenSize.X, (int)screenSize.Y));
        world.RunAsCurrentWorld(() =>
        {
            GameLauncher.Start(world, new LaunchOptions { HighestWonLevel = 20, StartLevel = sceneName == "level" ? 12 : null });
            if (sceneName == "map") world.Scenes.LoadScene("game");
        });
        world.RunForSeconds(14);
        world.WorldRenderer.SetSurface(surface, null, screenSize);
        world.RunForSeconds(2);

        // The scene must not allocate memory while only animations and timers are running.
        // Take the lowest of three measurements, because a server response or an image that arrives late also allocates memory.
        Assert.Equal(0, Enumerable.Range(0, 3).Min(_ => MeasureBytesAllocatedWhileIdle(world)));
    }

    private static long MeasureBytesAllocatedWhileIdle(World world)
    {
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        world.RunForSeconds(10);
        return GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
    }

    /// <summary>The .NET runtime itself allocates a little memory to format numbers, until the JIT compiler has fully optimised its methods.</summary>
    private const int MaxBytesAllocatedByDotNetRuntime = 500;

    /// <summary>New pieces may match by chance, which allocates memory. So the test takes the lowest of several measurements.</summary>
    [Fact]
    public void Swapping_two_colour_bombs_allocates_almost_no_memory()
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)screenSize.X, (int)screenSize.Y));
        using var board = new ColourBombTestLevel(AssetLoadingMode.Images1x, world => world.WorldRenderer.SetSurface(surface, null, screenSize));
        board.World.RunForSeconds(1);
        board.RunWarmUpSwaps();
        Assert.InRange(Enumerable.Range(0, 4).Min(_ => MeasureBytesAllocatedByColourBombs(board)), 0, MaxBytesAllocatedByDotNetRuntime);
    }

    private static long MeasureBytesAllocatedByColourBombs(ColourBombTestLevel board)
    {
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        board.Swap();
        for (var frame = 0; frame < 120; frame++) board.World.RunFrame();
        var allocatedBytes = GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
        board.ResetBoard();
        return allocatedBytes;
    }
}
