using System.Diagnostics;
using System.Numerics;
using SkiaSharp;
using Tarnvik.Desktop;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>Stands for the window: a world draws on it, and on the graphics card each new picture is copied out as it is there.</summary>
internal sealed class Display : IDisposable
{
    public const int Width = 720, Height = 1280;

    private readonly OffscreenCard? card;
    private readonly KeptPicture? kept;
    private readonly SKSurface buffer;

    private Display(OffscreenCard? card)
    {
        var info = new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        this.card = card;
        buffer = card == null ? SKSurface.Create(info) : SKSurface.Create(card.Context, false, info, 0, GRSurfaceOrigin.BottomLeft);
        kept = card == null ? null : new KeptPicture(card.Context, Width, Height);
    }

    public string Name => card == null ? "memory" : "OpenGL";

    public static Display InMemory() => new(null);

    /// <summary>Null where there is no OpenGL without a window.</summary>
    public static Display? OnCard() => OffscreenCard.Open() is { } card ? new(card) : null;

    public void Show(World world) => world.Stage.Target(kept?.Surface ?? buffer, card?.Context, new Vector2(Width, Height));

    /// <summary>One frame, until its picture is finished: milliseconds.</summary>
    public double Step(World world)
    {
        var start = Stopwatch.GetTimestamp();
        world.Step();
        if (world.Stage.IsNew) kept?.CopyTo(buffer);
        card?.Context.Flush(submit: true, synchronous: true);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    public void Dispose()
    {
        kept?.Dispose();
        buffer.Dispose();
        card?.Dispose();
    }
}
