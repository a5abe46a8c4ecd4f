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
    private readonly Vector2 pixels;

    private Display(OffscreenCard? card, int width = Width, int height = Height)
    {
        this.card = card;
        pixels = new Vector2(width, height);
        kept = card == null ? null : new KeptPicture(card.Context, OffscreenCard.GetProcAddress);
        kept?.Resize(Width, Height);
        surface = kept?.Surface ?? SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
    }

    public string Name => card == null ? "memory" : "OpenGL";

    public static Display InMemory() => new(null);

    /// <summary>Costs next to nothing, and every part of the game takes part in it.</summary>
    public static Display Small() => new(null, Width / 10, Height / 10);

    /// <summary>Null where there is no OpenGL without a window.</summary>
    public static Display? OnCard() => OffscreenCard.Open(Width, Height) is { } card ? new(card) : null;

    public void Show(World world) => world.Stage.Target(surface, card?.Context, pixels);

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
