using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Draws the commands of a <see cref="DisplayList"/> on a canvas.</summary>
internal sealed partial class Rasterizer(LayerBuffer layerBuffer, TextImageCache textImages) : IDisposable
{
    public static readonly SKSamplingOptions ImageSampling = new(SKFilterMode.Linear, SKMipmapMode.None);

    private readonly SKPaint batchPaint = new();
    private readonly SKPaint imagePaint = new();
    private readonly SKPaint shapePaint = new() { IsAntialias = true };
    private readonly SKPaint layerPaint = new();
    private readonly SKPaint backgroundPaint = new() { BlendMode = SKBlendMode.Src };
    private readonly SKRoundRect roundedClipArea = new();

    private readonly SKColorFilter greyFilter = SKColorFilter.CreateColorMatrix(
    [
        0.30f, 0.59f, 0.11f, 0, 0,
        0.30f, 0.59f, 0.11f, 0, 0,
        0.30f, 0.59f, 0.11f, 0, 0,
        0, 0, 0, 1, 0,
    ]);

    /// <summary>
    /// The canvas state at the start of the current region and of each open clip or layer, to restore this state later. <c>Saves</c> is the canvas's
    /// <c>SaveCount</c>.
    /// </summary>
    private readonly Stack<(SKCanvas Canvas, int Saves)> canvasStates = new(16);

    private SKCanvas canvas = null!;
    private SKRect? currentClip;

    /// <summary>Allocates memory that later frames will need. Call this in a frame with little else to do.</summary>
    public void AllocateCacheMemory() => textImages.AllocateCacheMemory();

    /// <summary>Call this after textures were freed, because Skia may have freed its cached letters at the same time.</summary>
    public void MarkGlyphCachePurged() => textImages.MarkGlyphCachePurged();

    /// <summary>
    /// True if some small sprites were drawn with a larger texture, because their half-size texture isn't ready yet. To correct this, the next frame draws
    /// everything again.
    /// </summary>
    public bool NeedsFullRedraw { get; private set; }

    /// <summary>Call this before drawing a frame. It updates the cached images of animated texts and fading layers.</summary>
    /// <param name="canDelayTextures">True if the half-size textures of small sprites may be created in later frames. False if they must be created now, as for
    /// a screenshot.</param>
    /// <param name="hasMostOfFrameJustChanged">True if this frame is slow to draw because most of it has changed. Textures that can be delayed are then created
    /// later.</param>
    public void PrepareFrame(DisplayList displayList, bool canDelayTextures, bool hasMostOfFrameJustChanged)
    {
        NeedsFullRedraw = false;
        remainingNewHalfSizeTextures = !canDelayTextures ? int.MaxValue : hasMostOfFrameJustChanged ? 0 : MaxNewHalfSizeTexturesPerFrame;
        textImages.CacheText(displayList);
        CaptureLayerSnapshot(displayList);
    }

    private void DrawRegion(SKCanvas canvas, DisplayList displayList, Range range, SKRect frameArea, SKSurface? background)
    {
        this.canvas = canvas;
        var outerSaveCount = canvas.Save();
        canvas.ClipRect(frameArea);
        var commands = CollectionsMarshal.AsSpan(displayList.Commands)[range];
        var backmostIndex = FindFrontmostOpaqueCommand(frameArea, commands, displayList);
        if (backmostIndex == null && background == null) canvas.Clear(SKColors.Black);
        else if (backmostIndex == null) background!.Draw(canvas, 0, 0, backgroundPaint);
        PushCanvasState();
        // Start with the opaque sprite that hides everything behind it. It can overwrite the old pixels without blending.
        if (backmostIndex is { } firstIndex) DrawLargeSprite(commands[firstIndex], displayList.SpriteParts[commands[firstIndex].DataIndex], SKBlendMode.Src);
        Draw(commands[(backmostIndex + 1 ?? 0)..], displayList, frameArea);
        PopCanvasState();
        canvas.RestoreToCount(outerSaveCount);
    }

    private void Draw(ReadOnlySpan<DrawCommand> commands, DisplayList displayList, SKRect frameArea)
    {
        // While this number is above 0, the loop is inside a clip or layer whose content it skips.
        var skippedGroupCount = 0;
        foreach (ref readonly var command in commands)
        {
            if (command.Kind == DrawCommandKind.End && skippedGroupCount > 0) skippedGroupCount--;
            else if (command.Kind == DrawCommandKind.End) PopCanvasState();
            else if (skippedGroupCount == 0 && command.PixelBounds.IntersectsWith(frameArea) && !GetOpacityIn(frameArea, command, displayList).IsTransparent
                && !TryDrawLayerSnapshot(command, displayList))
            {
                Draw(command, displayList);
            }
            else if (command.Kind is DrawCommandKind.Clip or DrawCommandKind.Layer) skippedGroupCount++;
        }
    }

    /// <summary>Returns the index of the frontmost command that hides everything behind it in this area of the frame. Null if there is none.</summary>
    private static int? FindFrontmostOpaqueCommand(SKRect frameArea, ReadOnlySpan<DrawCommand> commands, DisplayList displayList)
    {
        var nestingDepth = 0;
        for (var i = commands.Length - 1; i >= 0; i--)
        {
            if (commands[i].Kind == DrawCommandKind.End) nestingDepth++;
            else if (commands[i].Kind is DrawCommandKind.Clip or DrawCommandKind.Layer) nestingDepth--;
            else if (nestingDepth == 0 && GetOpacityIn(frameArea, commands[i], displayList).IsOpaque) return i;
        }
        return null;
    }

    /// <summary>Whether a large sprite is fully transparent or fully opaque in this part of the frame. Both are false for small sprites.</summary>
    private static (bool IsTransparent, bool IsOpaque) GetOpacityIn(SKRect frameArea, in DrawCommand command, DisplayList displayList)
    {
        if (!IsLargeSprite(command)) return default;
        var (sheet, source, tint, _) = displayList.SpriteParts[command.DataIndex];
        var area = GetPixelRect(command);
        var (x, y) = (source.Width / area.Width, source.Height / area.Height);
        var visibleArea = SKRect.Intersect(area, frameArea);
        if (visibleArea.IsEmpty) return default;
        var (left, top) = (source.Left + (visibleArea.Left - area.Left) * x, source.Top + (visibleArea.Top - area.Top) * y);
        var (isTransparent, isOpaque) = sheet.OpacityMap!.GetOpacityOf(SKRect.Create(left, top, visibleArea.Width * x, visibleArea.Height * y));
        // A tinted sprite may use a half-size texture, which blends in neighbouring pixels. So treat the sprite as neither fully transparent nor fully opaque.
        return tint == SKColors.White ? (isTransparent, isOpaque && area.Contains(frameArea)) : default;
    }

    private void Draw(in DrawCommand command, DisplayList displayList)
    {
        if (command.Kind == DrawCommandKind.SpritePart)
        {
            AddSpriteToBatch(command, displayList.SpriteParts[command.DataIndex]);
            return;
        }
        DrawBatch();
        ApplyClip(command.Clip);
        var m = command.Transform;
        canvas.SetMatrix(new SKMatrix(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1));
        switch (command.Kind)
        {
            case DrawCommandKind.Box:
                FillBox(displayList.Boxes[command.DataIndex]);
                break;
            case DrawCommandKind.Mesh:
                Draw(displayList.Meshes[command.DataIndex], displayList);
                break;
            case DrawCommandKind.Text:
                if (!textImages.TryDrawCachedText(canvas, displayList.Texts[command.DataIndex]))
                    TextPainter.Current.DrawGlyphs(canvas, displayList.Texts[command.DataIndex]);
                break;
            case DrawCommandKind.Clip:
                BeginClip(displayList.Boxes[command.DataIndex]);
                break;
            case DrawCommandKind.Layer:
                BeginLayer(displayList.Boxes[command.DataIndex], command.PixelBounds);
                break;
        }
    }

    private void FillBox(Box box)
    {
        shapePaint.Color = box.Color;
        if (box.CornerRadius > 0) canvas.DrawRoundRect(box.Area, box.CornerRadius, box.CornerRadius, shapePaint);
        else canvas.DrawRect(box.Area, shapePaint);
    }

    private void Draw(MeshDrawData mesh, DisplayList displayList)
    {
        if (mesh.UsesScreenBlend) batchPaint.BlendMode = SKBlendMode.Screen;
        DrawTriangles(
            mesh.Texture?.Shader,
            CollectionsMarshal.AsSpan(displayList.VertexPositions)[mesh.VertexRange],
            CollectionsMarshal.AsSpan(displayList.VertexTextureCoordinates)[mesh.VertexRange],
            CollectionsMarshal.AsSpan(displayList.VertexColors)[mesh.VertexRange],
            CollectionsMarshal.AsSpan(displayList.VertexIndices)[mesh.IndexRange]);
        batchPaint.BlendMode = SKBlendMode.SrcOver;
    }

    private void BeginClip(Box box)
    {
        canvas.Save();
        roundedClipArea.SetRect(box.Area, box.CornerRadius, box.CornerRadius);
        canvas.ClipRoundRect(roundedClipArea, SKClipOperation.Intersect, antialias: true);
        PushCanvasState();
    }

    private void BeginLayer(Box box, SKRect pixelBounds)
    {
        layerPaint.Color = box.Color;
        if (layerBuffer.BeginLayer(SKRectI.Intersect(canvas.DeviceClipBounds, SKRectI.Ceiling(pixelBounds)), box.Color) is { } layerCanvas)
            canvas = layerCanvas;
        else canvas.SaveLayer(box.Area, layerPaint);
        PushCanvasState();
    }

    private void PushCanvasState()
    {
        canvasStates.Push((canvas, canvas.SaveCount));
        currentClip = null;
    }

    private void PopCanvasState()
    {
        DrawBatch();
        canvasStates.Pop();
        if (canvasStates.TryPeek(out var outerState))
        {
            if (canvas != outerState.Canvas) layerBuffer.EndLayer(canvas = outerState.Canvas);
            canvas.RestoreToCount(outerState.Saves);
        }
        currentClip = null;
    }

    private void ApplyClip(SKRect? newClip)
    {
        if (newClip != currentClip) canvas.RestoreToCount(canvasStates.Peek().Saves);
        canvas.ResetMatrix();
        if (newClip != currentClip && newClip is { } clip)
        {
            canvas.Save();
            canvas.ClipRect(clip);
        }
        currentClip = newClip;
    }

    public void Dispose()
    {
        layerBuffer.Dispose();
        textImages.Dispose();
        batchPaint.Dispose();
        imagePaint.Dispose();
        shapePaint.Dispose();
        layerPaint.Dispose();
        backgroundPaint.Dispose();
        roundedClipArea.Dispose();
        greyFilter.Dispose();
    }
}
