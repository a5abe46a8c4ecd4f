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
    private bool isRaised;

    /// <summary>Where to draw until it falls. Null for what is small, and for what fades on a veil that is raised already.</summary>
    /// <param name="reach">In pixels.</param>
    public SKCanvas? Raise(SKRectI reach, SKColor color)
    {
        if (isRaised || reach.Width * reach.Height < LargeShare * pixels.X * pixels.Y) return null;
        (isRaised, area, paint.Color) = (true, reach, color);
        surface ??= Easel.MakeSurface(context, pixels);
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
        surface.Draw(canvas, 0, 0, paint);
        canvas.Restore();
    }

    public void Dispose()
    {
        surface?.Dispose();
        paint.Dispose();
    }
}
