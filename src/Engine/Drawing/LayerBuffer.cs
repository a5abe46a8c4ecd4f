using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// A reusable surface for large layers, which are drawn separately first and then blended over the frame. Skia would allocate nearly twice
/// the memory needed, and do so again for most layers, which takes longer than the drawing.
/// </summary>
internal sealed class LayerBuffer(GRContext? context, Vector2 pixels) : IDisposable
{
    /// <summary>Layers that cover a smaller share of the frame are left to Skia, which handles them well.</summary>
    private const float LargeFrameShare = 0.25f;

    private readonly SKPaint paint = new();
    private SKSurface? surface;
    private SKRectI area;
    private SKColor color;
    private bool isInUse;

    /// <summary>The ID of the layer whose content is kept while it fades, see <see cref="Painter.Layer"/>. 0 if there is none.</summary>
    public int SnapshotId { get; private set; }

    /// <summary>Returns the canvas for a layer's content. Null if the layer is small, or if the buffer is in use.</summary>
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

    /// <summary>Ends the layer and blends it over the canvas.</summary>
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

    /// <summary>Returns the canvas for a layer's content that is kept for several frames.</summary>
    public SKCanvas BeginSnapshot(int still)
    {
        SnapshotId = still;
        EnsureSurface();
        surface.Canvas.Clear();
        return surface.Canvas;
    }

    /// <summary>Makes the buffer available for other layers again.</summary>
    public void DropSnapshot() => SnapshotId = 0;

    /// <summary>Blends the whole buffer over a canvas, whose transform must be in pixels.</summary>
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
