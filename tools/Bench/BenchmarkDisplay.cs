using System.Diagnostics;
using System.Numerics;
using SkiaSharp;
using Tarnvik.Desktop;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>Stands for the window: a world draws on it, and on the graphics card each new picture is copied out as it is there.</summary>
internal sealed class BenchmarkDisplay : IDisposable
{
    public const int Width = 720, Height = 1280;

    private readonly OffscreenOpenGL? openGL;
    private readonly PersistentFramebuffer? framebuffer;
    private readonly SKSurface surface;
    private readonly Vector2 pixelSize;

    private BenchmarkDisplay(OffscreenOpenGL? openGL, int width = Width, int height = Height)
    {
        this.openGL = openGL;
        pixelSize = new Vector2(width, height);
        framebuffer = openGL == null ? null : new PersistentFramebuffer(openGL.Context, OffscreenOpenGL.GetProcAddress);
        framebuffer?.Resize(Width, Height);
        surface = framebuffer?.Surface ?? SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
    }

    public string Name => openGL == null ? "memory" : "OpenGL";

    public static BenchmarkDisplay CreateInMemory() => new(null);

    /// <summary>Costs next to nothing, and every part of the game takes part in it.</summary>
    public static BenchmarkDisplay CreateSmall() => new(null, Width / 10, Height / 10);

    /// <summary>Null where there is no OpenGL without a window.</summary>
    public static BenchmarkDisplay? TryCreateOnOpenGL() => OffscreenOpenGL.TryCreate(Width, Height) is { } openGL ? new(openGL) : null;

    public void ShowWorld(World world) => world.WorldRenderer.SetSurface(surface, openGL?.Context, pixelSize);

    /// <summary>Frames that don't count: the first pictures of a scene bring its sheets to the card.</summary>
    public void RunWarmUpFrames(World world)
    {
        for (var i = 0; i < 30; i++) MeasureFrame(world);
    }

    /// <summary>One frame, until its picture is finished: milliseconds.</summary>
    public double MeasureFrame(World world)
    {
        var start = Stopwatch.GetTimestamp();
        world.RunFrame();
        if (world.WorldRenderer.HasNewFrame) framebuffer?.CopyToWindow();
        openGL?.Context.Flush(submit: true, synchronous: true);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    public void Dispose()
    {
        framebuffer?.Dispose();
        surface.Dispose();
        openGL?.Dispose();
    }
}
