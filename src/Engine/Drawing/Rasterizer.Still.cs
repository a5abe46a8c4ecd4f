using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// An element that fades out, such as the previous tab, may still be moving and would be redrawn in every frame.
/// Instead, it is drawn once into a snapshot, and only that fades. There is one snapshot at a time.
/// </summary>
internal sealed partial class Rasterizer
{
    private void CaptureSnapshot(DisplayList sketch)
    {
        var strokes = CollectionsMarshal.AsSpan(sketch.Commands);
        for (var i = 0; i < strokes.Length; i++)
        {
            if (SnapshotIdOf(strokes[i], sketch) is not (not 0 and var still)) continue;
            if (still == veil.SnapshotId) return;
            canvas = veil.BeginSnapshot(still);
            var outside = canvas.Save();
            Open();
            Draw(ContentsOfLayer(strokes[(i + 1)..]), sketch, strokes[i].PixelBounds);
            Close();
            canvas.RestoreToCount(outside);
            return;
        }
        veil.DropSnapshot();
    }

    private static int SnapshotIdOf(in DrawCommand stroke, DisplayList sketch) => stroke.Kind == DrawCommandKind.Layer ? sketch.Boxes[stroke.Index].SnapshotId : 0;

    /// <summary>Returns the commands up to the end of the layer that begins just before them.</summary>
    private static ReadOnlySpan<DrawCommand> ContentsOfLayer(ReadOnlySpan<DrawCommand> strokes)
    {
        var open = 1;
        for (var i = 0; i < strokes.Length; i++)
        {
            if (strokes[i].Kind is DrawCommandKind.Clip or DrawCommandKind.Layer) open++;
            else if (strokes[i].Kind == DrawCommandKind.End && --open == 0) return strokes[..i];
        }
        return strokes;
    }

    /// <summary>Draws the snapshot in place of a layer. Returns false if the command isn't a layer with a snapshot.</summary>
    private bool DrawSnapshot(in DrawCommand stroke, DisplayList sketch)
    {
        if (SnapshotIdOf(stroke, sketch) is not (not 0 and var still) || still != veil.SnapshotId) return false;
        Flush();
        ApplyClip(stroke.Clip);
        veil.DrawOnto(canvas, sketch.Boxes[stroke.Index].Color);
        return true;
    }
}
