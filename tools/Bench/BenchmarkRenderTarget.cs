using System.Diagnostics;
using System.Numerics;
using SkiaSharp;
using Tarnvik.Desktop;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>During measurements, the game draws its frames here instead of in the app window.</summary>
internal sealed class BenchmarkRenderTarget : IDisposable
{
    public const int Width = 720, Height = 1280;

    private readonly OffscreenOpenGL? openGL;
    private readonly PersistentFramebuffer? framebuffer;
    private readonly SKSurface surface;
    private readonly Vector2 sizeInPixels;

    private BenchmarkRenderTarget(OffscreenOpenGL? openGL, int width = Width, int height = Height)
    {
        this.openGL = openGL;
        sizeInPixels = new Vector2(width, height);
        framebuffer = openGL == null ? null : new PersistentFramebuffer(openGL.Context, OffscreenOpenGL.GetProcAddress);
        framebuffer?.Resize(Width, Height);
        surface = framebuffer?.Surface ?? SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
    }

    public string DrawingMethodName => openGL == null ? "memory" : "OpenGL";

    public static BenchmarkRenderTarget CreateInMemory() => new(null);

    /// <summary>Creates a display so small that drawing takes almost no time. The game still runs all of its code.</summary>
    public static BenchmarkRenderTarget CreateWithTinyImage() => new(null, Width / 10, Height / 10);

    /// <summary>Returns null if this machine can't use OpenGL without a window.</summary>
    public static BenchmarkRenderTarget? TryCreateOnOpenGL() => OffscreenOpenGL.TryCreate(Width, Height) is { } openGL ? new(openGL) : null;

    public void ShowWorld(World world) => world.WorldRenderer.SetSurface(surface, openGL?.Context, sizeInPixels);

    /// <summary>Runs frames that aren't measured. The first frames of a scene are slow, because they load its images onto the graphics card.</summary>
    public void RunWarmUpFrames(World world)
    {
        for (var i = 0; i < 30; i++) MeasureFrame(world);
    }

    /// <summary>Runs one frame and waits until it is completely drawn. Returns the time in milliseconds.</summary>
    public double MeasureFrame(World world)
    {
        var start = Stopwatch.GetTimestamp();
        world.RunFrame();
        // Include the time for copying the frame, because the app window copies each new frame, too.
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
