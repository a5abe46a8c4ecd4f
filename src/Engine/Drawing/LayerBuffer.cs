using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// A reusable surface for large layers that are blended over the frame. Without it, Skia would allocate a new surface for most layers, which takes longer than
/// drawing them.
/// </summary>
internal sealed class LayerBuffer(GRContext? context, Vector2 frameSize) : IDisposable
{
    /// <summary>Layers that cover less than this fraction of the frame don't use the buffer, because Skia itself handles small layers well.</summary>
    private const float MinFrameCoverageToUseBuffer = 0.25f;

    private readonly SKPaint paint = new();
    private SKSurface? bufferSurface;
    private SKRectI layerArea;
    private SKColor layerTint;
    private bool isDrawingLayer;

    /// <summary>The ID of the layer whose content the buffer caches while the layer fades. 0 if no layer is cached.</summary>
    public int LayerSnapshotId { get; private set; }

    /// <summary>Returns the canvas for a layer's content. Null if the layer is small, or if the buffer is in use.</summary>
    /// <param name="area">In pixels.</param>
    public SKCanvas? BeginLayer(SKRectI area, SKColor color)
    {
        if (isDrawingLayer || LayerSnapshotId != 0 || area.Width * area.Height < MinFrameCoverageToUseBuffer * frameSize.X * frameSize.Y) return null;
        (isDrawingLayer, layerArea, this.layerTint) = (true, area, color);
        CreateSurfaceIfMissing();
        bufferSurface.Canvas.Save();
        bufferSurface.Canvas.ClipRect(layerArea);
        bufferSurface.Canvas.Clear();
        return bufferSurface.Canvas;
    }

    public void EndLayer(SKCanvas targetCanvas)
    {
        isDrawingLayer = false;
        bufferSurface!.Canvas.RestoreToCount(1);
        targetCanvas.Save();
        targetCanvas.ResetMatrix();
        targetCanvas.ClipRect(layerArea);
        DrawBufferOnto(targetCanvas, layerTint);
        targetCanvas.Restore();
    }

    /// <summary>Begins a layer whose content is kept for several frames. Returns the canvas on which to draw this content.</summary>
    public SKCanvas BeginLayerSnapshot(int snapshotId)
    {
        LayerSnapshotId = snapshotId;
        CreateSurfaceIfMissing();
        bufferSurface.Canvas.Clear();
        return bufferSurface.Canvas;
    }

    /// <summary>Makes the buffer available for other layers again.</summary>
    public void DiscardLayerSnapshot() => LayerSnapshotId = 0;

    /// <summary>Draws the whole buffer on the canvas. Reset the canvas's transform first, so that its coordinates are pixels.</summary>
    public void DrawBufferOnto(SKCanvas targetCanvas, SKColor color)
    {
        paint.Color = color;
        bufferSurface!.Draw(targetCanvas, 0, 0, paint);
    }

    [MemberNotNull(nameof(bufferSurface))]
    private void CreateSurfaceIfMissing() => bufferSurface ??= RenderTarget.CreateOffscreenSurface(context, frameSize);

    public void Dispose()
    {
        bufferSurface?.Dispose();
        paint.Dispose();
    }
}
