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
    private readonly SKSurface surface;

    private Display(OffscreenCard? card)
    {
        this.card = card;
        kept = card == null ? null : new KeptPicture(card.Context, OffscreenCard.GetProcAddress);
        kept?.Resize(Width, Height);
        surface = kept?.Surface ?? SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
    }

    public string Name => card == null ? "memory" : "OpenGL";

    public static Display InMemory() => new(null);

    /// <summary>Null where there is no OpenGL without a window.</summary>
    public static Display? OnCard() => OffscreenCard.Open(Width, Height) is { } card ? new(card) : null;

    public void Show(World world) => world.Stage.Target(surface, card?.Context, new Vector2(Width, Height));

    /// <summary>Frames that don't count: the first pictures of a scene bring its sheets to the card.</summary>
    public void Settle(World world)
    {
        for (var i = 0; i < 30; i++) Step(world);
    }

    /// <summary>One frame, until its picture is finished: milliseconds.</summary>
    public double Step(World world)
    {
        var start = Stopwatch.GetTimestamp();
        world.Step();
        if (world.Stage.IsNew) kept?.CopyToWindow();
        card?.Context.Flush(submit: true, synchronous: true);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    public void Dispose()
    {
        kept?.Dispose();
        surface.Dispose();
        card?.Dispose();
    }
}
