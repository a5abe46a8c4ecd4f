using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// What leaves, as a view behind a tab, moves on below what comes, and would be drawn anew for each picture of its fading. It is drawn
/// once instead, and fades as it was then. There is room for one such thing at a time.
/// </summary>
internal sealed partial class Brush
{
    private void TakeStill(Sketch sketch)
    {
        var strokes = CollectionsMarshal.AsSpan(sketch.Strokes);
        for (var i = 0; i < strokes.Length; i++)
        {
            if (StillOf(strokes[i], sketch) is not (not 0 and var still)) continue;
            if (still == veil.Still) return;
            canvas = veil.Keep(still);
            var outside = canvas.Save();
            Open();
            Draw(UpToEnd(strokes[(i + 1)..]), sketch, strokes[i].Reach);
            Close();
            canvas.RestoreToCount(outside);
            return;
        }
        veil.Forget();
    }

    private static int StillOf(in Stroke stroke, Sketch sketch) => stroke.Kind == StrokeKind.Layer ? sketch.Boxes[stroke.Index].Still : 0;

    /// <summary>What lies in a layer that has just begun.</summary>
    private static ReadOnlySpan<Stroke> UpToEnd(ReadOnlySpan<Stroke> strokes)
    {
        var open = 1;
        for (var i = 0; i < strokes.Length; i++)
        {
            if (strokes[i].Kind is StrokeKind.Hole or StrokeKind.Layer) open++;
            else if (strokes[i].Kind == StrokeKind.End && --open == 0) return strokes[..i];
        }
        return strokes;
    }

    /// <summary>False for what isn't kept.</summary>
    private bool LayStill(in Stroke stroke, Sketch sketch)
    {
        if (StillOf(stroke, sketch) is not (not 0 and var still) || still != veil.Still) return false;
        Flush();
        ApplyClip(stroke.Clip);
        veil.Lay(canvas, sketch.Boxes[stroke.Index].Color);
        return true;
    }
}
