using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Draws the commands of a <see cref="DisplayList"/> on a canvas.</summary>
internal sealed partial class Rasterizer(LayerBuffer veil, TextImageCache letters) : IDisposable
{
    public static readonly SKSamplingOptions Sampling = new(SKFilterMode.Linear, SKMipmapMode.None);

    private readonly SKPaint batchPaint = new();
    private readonly SKPaint imagePaint = new();
    private readonly SKPaint shapePaint = new() { IsAntialias = true };
    private readonly SKPaint layerPaint = new();
    private readonly SKPaint overwritePaint = new() { BlendMode = SKBlendMode.Src };
    private readonly SKRoundRect roundRect = new();

    private readonly SKColorFilter greyFilter = SKColorFilter.CreateColorMatrix(
    [
        0.30f, 0.59f, 0.11f, 0, 0,
        0.30f, 0.59f, 0.11f, 0, 0,
        0.30f, 0.59f, 0.11f, 0, 0,
        0, 0, 0, 1, 0,
    ]);

    /// <summary>
    /// One entry for the region that is being drawn, and one for each open clip or layer in it:
    /// the canvas, and its save count to return to.
    /// </summary>
    private readonly Stack<(SKCanvas Canvas, int Saves)> openGroups = new(16);

    private SKCanvas canvas = null!;
    private SKRect? appliedClip;

    /// <summary>Allocates memory that later frames will need. Call this in a frame with little else to do.</summary>
    public void Prepare() => letters.Prepare();

    /// <summary>Call this after textures were freed, because Skia may have dropped its glyphs with them.</summary>
    public void OnGlyphsPurged() => letters.OnGlyphsPurged();

    /// <summary>True if a sprite had to be drawn before its half-size texture was ready. The next frame then draws everything again.</summary>
    public bool NeedsRedraw { get; private set; }

    /// <summary>Prepares the text images and the layer snapshot, which several parts of the frame may need.</summary>
    /// <param name="mayWait">True if slow work may be left to later frames.</param>
    /// <param name="isSudden">True if most of the frame has just changed, as when a window opens. Slow work is then left to later frames.</param>
    public void Begin(DisplayList sketch, bool mayWait, bool isSudden)
    {
        NeedsRedraw = false;
        halvingsLeft = !mayWait ? int.MaxValue : isSudden ? 0 : MaxHalvingsPerFrame;
        letters.Render(sketch);
        CaptureSnapshot(sketch);
    }

    private void DrawRegion(SKCanvas canvas, DisplayList sketch, Range range, SKRect part, SKSurface? ground)
    {
        this.canvas = canvas;
        var outside = canvas.Save();
        canvas.ClipRect(part);
        var strokes = CollectionsMarshal.AsSpan(sketch.Commands)[range];
        var floor = FindForemostOpaque(part, strokes, sketch);
        if (floor == null && ground == null) canvas.Clear(SKColors.Black);
        else if (floor == null) ground!.Draw(canvas, 0, 0, overwritePaint);
        Open();
        // The sprite is opaque, so it can overwrite the pixels behind it without blending.
        if (floor is { } first) DrawLarge(strokes[first], sketch.SpriteParts[strokes[first].Index], SKBlendMode.Src);
        Draw(strokes[(floor + 1 ?? 0)..], sketch, part);
        Close();
        canvas.RestoreToCount(outside);
    }

    private void Draw(ReadOnlySpan<DrawCommand> strokes, DisplayList sketch, SKRect part)
    {
        // The number of open clips and layers that are skipped with their content: they lie outside the part, or a snapshot replaces them.
        var passed = 0;
        foreach (ref readonly var stroke in strokes)
        {
            if (stroke.Kind == DrawCommandKind.End && passed > 0) passed--;
            else if (stroke.Kind == DrawCommandKind.End) Close();
            else if (passed == 0 && stroke.PixelBounds.IntersectsWith(part) && !OpacityIn(part, stroke, sketch).IsClear && !DrawSnapshot(stroke, sketch))
            {
                Draw(stroke, sketch);
            }
            else if (stroke.Kind is DrawCommandKind.Clip or DrawCommandKind.Layer) passed++;
        }
    }

    /// <summary>The index of the frontmost command that hides everything behind it in this part of the frame. Null if there is none.</summary>
    private static int? FindForemostOpaque(SKRect part, ReadOnlySpan<DrawCommand> strokes, DisplayList sketch)
    {
        var within = 0;
        for (var i = strokes.Length - 1; i >= 0; i--)
        {
            if (strokes[i].Kind == DrawCommandKind.End) within++;
            else if (strokes[i].Kind is DrawCommandKind.Clip or DrawCommandKind.Layer) within--;
            else if (within == 0 && OpacityIn(part, strokes[i], sketch).IsSolid) return i;
        }
        return null;
    }

    /// <summary>Whether a large sprite is fully transparent or fully opaque in this part of the frame. Both are false for small sprites.</summary>
    private static (bool IsClear, bool IsSolid) OpacityIn(SKRect part, in DrawCommand stroke, DisplayList sketch)
    {
        if (!IsLarge(stroke)) return default;
        var (sheet, source, tint, _) = sketch.SpriteParts[stroke.Index];
        var area = PixelRectOf(stroke);
        var (x, y) = (source.Width / area.Width, source.Height / area.Height);
        var seen = SKRect.Intersect(area, part);
        if (seen.IsEmpty) return default;
        var (left, top) = (source.Left + (seen.Left - area.Left) * x, source.Top + (seen.Top - area.Top) * y);
        var (clear, solid) = sheet.OpacityMap!.Of(SKRect.Create(left, top, seen.Width * x, seen.Height * y));
        // A tinted sprite may be drawn from a half-size texture, whose filtering also reads pixels farther away.
        return tint == SKColors.White ? (clear, solid && area.Contains(part)) : default;
    }

    private void Draw(in DrawCommand stroke, DisplayList sketch)
    {
        if (stroke.Kind == DrawCommandKind.SpritePart)
        {
            AddToBatch(stroke, sketch.SpriteParts[stroke.Index]);
            return;
        }
        Flush();
        ApplyClip(stroke.Clip);
        var m = stroke.Transform;
        canvas.SetMatrix(new SKMatrix(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1));
        switch (stroke.Kind)
        {
            case DrawCommandKind.Box:
                Fill(sketch.Boxes[stroke.Index]);
                break;
            case DrawCommandKind.Mesh:
                Draw(sketch.Meshes[stroke.Index], sketch);
                break;
            case DrawCommandKind.Text:
                if (!letters.Draw(canvas, sketch.Texts[stroke.Index])) TextPainter.Current.DrawGlyphs(canvas, sketch.Texts[stroke.Index]);
                break;
            case DrawCommandKind.Clip:
                OpenClip(sketch.Boxes[stroke.Index]);
                break;
            case DrawCommandKind.Layer:
                OpenLayer(sketch.Boxes[stroke.Index], stroke.PixelBounds);
                break;
        }
    }

    private void Fill(Box box)
    {
        shapePaint.Color = box.Color;
        if (box.Radius > 0) canvas.DrawRoundRect(box.Area, box.Radius, box.Radius, shapePaint);
        else canvas.DrawRect(box.Area, shapePaint);
    }

    private void Draw(DrawnMesh mesh, DisplayList sketch)
    {
        if (mesh.UsesScreenBlend) batchPaint.BlendMode = SKBlendMode.Screen;
        DrawTriangles(
            mesh.Texture?.Shader,
            CollectionsMarshal.AsSpan(sketch.Positions)[mesh.Vertices],
            CollectionsMarshal.AsSpan(sketch.Uvs)[mesh.Vertices],
            CollectionsMarshal.AsSpan(sketch.Colors)[mesh.Vertices],
            CollectionsMarshal.AsSpan(sketch.Indices)[mesh.Indices]);
        batchPaint.BlendMode = SKBlendMode.SrcOver;
    }

    private void OpenClip(Box box)
    {
        canvas.Save();
        roundRect.SetRect(box.Area, box.Radius, box.Radius);
        canvas.ClipRoundRect(roundRect, SKClipOperation.Intersect, antialias: true);
        Open();
    }

    private void OpenLayer(Box box, SKRect reach)
    {
        layerPaint.Color = box.Color;
        if (veil.BeginDrawing(SKRectI.Intersect(canvas.DeviceClipBounds, SKRectI.Ceiling(reach)), box.Color) is { } raised) canvas = raised;
        else canvas.SaveLayer(box.Area, layerPaint);
        Open();
    }

    private void Open()
    {
        openGroups.Push((canvas, canvas.SaveCount));
        appliedClip = null;
    }

    private void Close()
    {
        Flush();
        openGroups.Pop();
        if (openGroups.TryPeek(out var level))
        {
            if (canvas != level.Canvas) veil.FinishOnto(canvas = level.Canvas);
            canvas.RestoreToCount(level.Saves);
        }
        appliedClip = null;
    }

    /// <summary>Sets the clip rectangle, and resets the canvas to pixel coordinates.</summary>
    private void ApplyClip(SKRect? wanted)
    {
        if (wanted != appliedClip) canvas.RestoreToCount(openGroups.Peek().Saves);
        canvas.ResetMatrix();
        if (wanted != appliedClip && wanted is { } clip)
        {
            canvas.Save();
            canvas.ClipRect(clip);
        }
        appliedClip = wanted;
    }

    public void Dispose()
    {
        veil.Dispose();
        letters.Dispose();
        batchPaint.Dispose();
        imagePaint.Dispose();
        shapePaint.Dispose();
        layerPaint.Dispose();
        overwritePaint.Dispose();
        roundRect.Dispose();
        greyFilter.Dispose();
    }
}
