using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// What fades as a whole is drawn by itself first, and then laid over the rest. For much of a picture Skia would fetch nearly twice
/// the memory that it takes, and fetch it anew for most fades, which costs more than the drawing. So there is one room for all.
/// </summary>
internal sealed class LayerBuffer(GRContext? context, Vector2 pixels) : IDisposable
{
    /// <summary>Of the whole picture. For less, Skia does well.</summary>
    private const float LargeFrameShare = 0.25f;

    private readonly SKPaint paint = new();
    private SKSurface? surface;
    private SKRectI area;
    private SKColor color;
    private bool isInUse;

    /// <summary>Whose picture is kept for as long as that fades; 0 for nobody's.</summary>
    public int SnapshotId { get; private set; }

    /// <summary>Where to draw until it falls. Null for what is small, and for what fades while the room is taken.</summary>
    /// <param name="reach">In pixels.</param>
    public SKCanvas? BeginDrawing(SKRectI reach, SKColor color)
    {
        if (isInUse || SnapshotId != 0 || reach.Width * reach.Height < LargeFrameShare * pixels.X * pixels.Y) return null;
        (isInUse, area, this.color) = (true, reach, color);
        EnsureSurface();
        surface.Canvas.Save();
        surface.Canvas.ClipRect(area);
        surface.Canvas.Clear();
        return surface.Canvas;
    }

    /// <summary>Lays it over what is on the canvas.</summary>
    public void FinishOnto(SKCanvas canvas)
    {
        isInUse = false;
        surface!.Canvas.RestoreToCount(1);
        canvas.Save();
        canvas.ResetMatrix();
        canvas.ClipRect(area);
        DrawOnto(canvas, color);
        canvas.Restore();
    }

    /// <summary>Where to draw what will be laid over several pictures.</summary>
    public SKCanvas BeginSnapshot(int still)
    {
        SnapshotId = still;
        EnsureSurface();
        surface.Canvas.Clear();
        return surface.Canvas;
    }

    /// <summary>The room is free for others.</summary>
    public void DropSnapshot() => SnapshotId = 0;

    /// <summary>Lays all that is on it over a canvas that stands in pixels.</summary>
    public void DrawOnto(SKCanvas canvas, SKColor color)
    {
        paint.Color = color;
        surface!.Draw(canvas, 0, 0, paint);
    }

    [MemberNotNull(nameof(surface))]
    private void EnsureSurface() => surface ??= RenderTarget.CreateSurface(context, pixels);

    public void Dispose()
    {
        surface?.Dispose();
        paint.Dispose();
    }
}
