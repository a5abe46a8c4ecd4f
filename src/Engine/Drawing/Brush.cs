using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Draws parts of a sketch on a canvas.</summary>
internal sealed partial class Brush(Veil veil, Letters letters) : IDisposable
{
    public static readonly SKSamplingOptions Sampling = new(SKFilterMode.Linear, SKMipmapMode.None);

    private readonly SKPaint plain = new();
    private readonly SKPaint single = new();
    private readonly SKPaint shape = new() { IsAntialias = true };
    private readonly SKPaint layer = new();
    private readonly SKPaint replacing = new() { BlendMode = SKBlendMode.Src };
    private readonly SKRoundRect round = new();

    private readonly SKColorFilter grey = SKColorFilter.CreateColorMatrix(
    [
        0.30f, 0.59f, 0.11f, 0, 0,
        0.30f, 0.59f, 0.11f, 0, 0,
        0.30f, 0.59f, 0.11f, 0, 0,
        0, 0, 0, 1, 0,
    ]);

    /// <summary>The canvas and its count of saves for the part, and for each hole and layer that is open in it.</summary>
    private readonly Stack<(SKCanvas Canvas, int Saves)> levels = new(16);

    private SKCanvas canvas = null!;
    private SKRect? applied;

    /// <summary>For a picture that has little else to do.</summary>
    public void Prepare() => letters.Prepare();

    /// <summary>Sheets have gone, and perhaps all letters with them.</summary>
    public void Forget() => letters.Forget();

    /// <summary>Something is only roughly drawn, and has to be drawn again.</summary>
    public bool IsUnfinished { get; private set; }

    /// <summary>Prepares what several parts of a sketch may need.</summary>
    /// <param name="mayWait">What takes long may be left to the next pictures.</param>
    /// <param name="isSudden">Most is new after a quiet picture, as when a window opens: that is enough to do.</param>
    public void Begin(Sketch sketch, bool mayWait, bool isSudden)
    {
        IsUnfinished = false;
        halvings = !mayWait ? int.MaxValue : isSudden ? 0 : MostHalvingsAtOnce;
        letters.Write(sketch);
        TakeStill(sketch);
    }

    private void DrawField(SKCanvas canvas, Sketch sketch, Range range, SKRect part, SKSurface? ground)
    {
        this.canvas = canvas;
        var outside = canvas.Save();
        canvas.ClipRect(part);
        var strokes = CollectionsMarshal.AsSpan(sketch.Strokes)[range];
        var floor = FloorOf(part, strokes, sketch);
        if (floor == null && ground == null) canvas.Clear(SKColors.Black);
        else if (floor == null) ground!.Draw(canvas, 0, 0, replacing);
        Open();
        // Nothing shines through a floor, so it needn't be blended with what was there.
        if (floor is { } first) DrawLarge(strokes[first], sketch.Pieces[strokes[first].Index], SKBlendMode.Src);
        Draw(strokes[(floor + 1 ?? 0)..], sketch, part);
        Close();
        canvas.RestoreToCount(outside);
    }

    private void Draw(ReadOnlySpan<Stroke> strokes, Sketch sketch, SKRect part)
    {
        // Holes and layers that lie beside the part, or are drawn already, with all that is in them.
        var passed = 0;
        foreach (ref readonly var stroke in strokes)
        {
            if (stroke.Kind == StrokeKind.End && passed > 0) passed--;
            else if (stroke.Kind == StrokeKind.End) Close();
            else if (passed == 0 && stroke.Reach.IntersectsWith(part) && !CoverOf(part, stroke, sketch).IsClear && !LayStill(stroke, sketch))
            {
                Draw(stroke, sketch);
            }
            else if (stroke.Kind is StrokeKind.Hole or StrokeKind.Layer) passed++;
        }
    }

    /// <summary>The foremost stroke that hides all that is behind it in the part.</summary>
    private static int? FloorOf(SKRect part, ReadOnlySpan<Stroke> strokes, Sketch sketch)
    {
        var within = 0;
        for (var i = strokes.Length - 1; i >= 0; i--)
        {
            if (strokes[i].Kind == StrokeKind.End) within++;
            else if (strokes[i].Kind is StrokeKind.Hole or StrokeKind.Layer) within--;
            else if (within == 0 && CoverOf(part, strokes[i], sketch).IsSolid) return i;
        }
        return null;
    }

    /// <summary>Only large pieces are worth the question.</summary>
    private static (bool IsClear, bool IsSolid) CoverOf(SKRect part, in Stroke stroke, Sketch sketch)
    {
        if (!IsLarge(stroke)) return default;
        var (sheet, source, tint, _) = sketch.Pieces[stroke.Index];
        var area = AreaOf(stroke);
        var (x, y) = (source.Width / area.Width, source.Height / area.Height);
        var seen = SKRect.Intersect(area, part);
        if (seen.IsEmpty) return default;
        var (left, top) = (source.Left + (seen.Left - area.Left) * x, source.Top + (seen.Top - area.Top) * y);
        var (clear, solid) = sheet.Coverage!.Of(SKRect.Create(left, top, seen.Width * x, seen.Height * y));
        // A tinted one may be averaged, which reads further.
        return tint == SKColors.White ? (clear, solid && area.Contains(part)) : default;
    }

    private void Draw(in Stroke stroke, Sketch sketch)
    {
        if (stroke.Kind == StrokeKind.Piece)
        {
            Gather(stroke, sketch.Pieces[stroke.Index]);
            return;
        }
        Flush();
        ApplyClip(stroke.Clip);
        var m = stroke.Place;
        canvas.SetMatrix(new SKMatrix(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1));
        switch (stroke.Kind)
        {
            case StrokeKind.Box:
                Fill(sketch.Boxes[stroke.Index]);
                break;
            case StrokeKind.Triangles:
                Draw(sketch.Meshes[stroke.Index], sketch);
                break;
            case StrokeKind.Words:
                if (!letters.Draw(canvas, sketch.Texts[stroke.Index])) TextPainter.Current.Write(canvas, sketch.Texts[stroke.Index]);
                break;
            case StrokeKind.Hole:
                OpenHole(sketch.Boxes[stroke.Index]);
                break;
            case StrokeKind.Layer:
                OpenLayer(sketch.Boxes[stroke.Index], stroke.Reach);
                break;
        }
    }

    private void Fill(Box box)
    {
        shape.Color = box.Color;
        if (box.Radius > 0) canvas.DrawRoundRect(box.Area, box.Radius, box.Radius, shape);
        else canvas.DrawRect(box.Area, shape);
    }

    private void Draw(Triangles mesh, Sketch sketch)
    {
        if (mesh.Shines) plain.BlendMode = SKBlendMode.Screen;
        DrawTriangles(
            mesh.Sheet?.Shader,
            CollectionsMarshal.AsSpan(sketch.Positions)[mesh.Corners],
            CollectionsMarshal.AsSpan(sketch.Uvs)[mesh.Corners],
            CollectionsMarshal.AsSpan(sketch.Colors)[mesh.Corners],
            CollectionsMarshal.AsSpan(sketch.Indices)[mesh.Indices]);
        plain.BlendMode = SKBlendMode.SrcOver;
    }

    private void OpenHole(Box box)
    {
        canvas.Save();
        round.SetRect(box.Area, box.Radius, box.Radius);
        canvas.ClipRoundRect(round, SKClipOperation.Intersect, antialias: true);
        Open();
    }

    private void OpenLayer(Box box, SKRect reach)
    {
        layer.Color = box.Color;
        if (veil.Raise(SKRectI.Intersect(canvas.DeviceClipBounds, SKRectI.Ceiling(reach)), box.Color) is { } raised) canvas = raised;
        else canvas.SaveLayer(box.Area, layer);
        Open();
    }

    private void Open()
    {
        levels.Push((canvas, canvas.SaveCount));
        applied = null;
    }

    private void Close()
    {
        Flush();
        levels.Pop();
        if (levels.TryPeek(out var level))
        {
            if (canvas != level.Canvas) veil.Fall(canvas = level.Canvas);
            canvas.RestoreToCount(level.Saves);
        }
        applied = null;
    }

    /// <summary>Leaves the canvas in pixels.</summary>
    private void ApplyClip(SKRect? wanted)
    {
        if (wanted != applied) canvas.RestoreToCount(levels.Peek().Saves);
        canvas.ResetMatrix();
        if (wanted != applied && wanted is { } clip)
        {
            canvas.Save();
            canvas.ClipRect(clip);
        }
        applied = wanted;
    }

    public void Dispose()
    {
        veil.Dispose();
        letters.Dispose();
        plain.Dispose();
        single.Dispose();
        shape.Dispose();
        layer.Dispose();
        replacing.Dispose();
        round.Dispose();
        grey.Dispose();
    }
}
