using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// What fades as a whole is drawn by itself first, and then laid over the rest. For much of a picture Skia would fetch nearly twice
/// the memory that it takes, and fetch it anew for most fades, which costs more than the drawing. So there is one room for all.
/// </summary>
internal sealed class Veil(GRContext? context, Vector2 pixels) : IDisposable
{
    /// <summary>Of the whole picture. For less, Skia does well.</summary>
    private const float LargeShare = 0.25f;

    private readonly SKPaint paint = new();
    private SKSurface? surface;
    private SKRectI area;
    private SKColor color;
    private bool isRaised;

    /// <summary>Whose picture is kept for as long as that fades; 0 for nobody's.</summary>
    public int Still { get; private set; }

    /// <summary>Where to draw until it falls. Null for what is small, and for what fades while the room is taken.</summary>
    /// <param name="reach">In pixels.</param>
    public SKCanvas? Raise(SKRectI reach, SKColor color)
    {
        if (isRaised || Still != 0 || reach.Width * reach.Height < LargeShare * pixels.X * pixels.Y) return null;
        (isRaised, area, this.color) = (true, reach, color);
        MakeRoom();
        surface.Canvas.Save();
        surface.Canvas.ClipRect(area);
        surface.Canvas.Clear();
        return surface.Canvas;
    }

    /// <summary>Lays it over what is on the canvas.</summary>
    public void Fall(SKCanvas canvas)
    {
        isRaised = false;
        surface!.Canvas.RestoreToCount(1);
        canvas.Save();
        canvas.ResetMatrix();
        canvas.ClipRect(area);
        Lay(canvas, color);
        canvas.Restore();
    }

    /// <summary>Where to draw what will be laid over several pictures.</summary>
    public SKCanvas Keep(int still)
    {
        Still = still;
        MakeRoom();
        surface.Canvas.Clear();
        return surface.Canvas;
    }

    /// <summary>The room is free for others.</summary>
    public void Forget() => Still = 0;

    /// <summary>Lays all that is on it over a canvas that stands in pixels.</summary>
    public void Lay(SKCanvas canvas, SKColor color)
    {
        paint.Color = color;
        surface!.Draw(canvas, 0, 0, paint);
    }

    [MemberNotNull(nameof(surface))]
    private void MakeRoom() => surface ??= Easel.MakeSurface(context, pixels);

    public void Dispose()
    {
        surface?.Dispose();
        paint.Dispose();
    }
}
