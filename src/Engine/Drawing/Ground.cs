using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// What is large and lies at the back costs as much as all that flies about before it. While it stays the same, one picture of it
/// takes its place.
/// </summary>
internal sealed class Ground(GRContext? context, Vector2 pixels) : IDisposable
{
    /// <summary>Of the whole picture.</summary>
    private const float LargeShare = 0.25f;

    /// <summary>A trembling board rests for some pictures between two jolts: that is no time to take it in.</summary>
    private const int Patience = 5;

    /// <summary>The first busy pictures have enough to do, as when a window opens, and may be the only ones.</summary>
    private const int FullHands = 3;

    /// <summary>Fingerprints of the large strokes at the back: of this sketch, of the one before, and of those that are kept as a picture.</summary>
    private List<ulong> now = [], before = [], kept = [];

    private int calm;

    /// <summary>Null while there is none that fits.</summary>
    public SKSurface? Picture { get; private set; }

    /// <summary>So many strokes are on it.</summary>
    public int Strokes => Picture == null ? 0 : kept.Count;

    private SKSurface? surface;

    /// <param name="busyFor">Of so many pictures most has changed. For less, making a new ground isn't worth it.</param>
    public void Follow(Sketch sketch, Brush brush, int busyFor)
    {
        (now, before) = (before, now);
        now.Clear();
        foreach (ref readonly var stroke in CollectionsMarshal.AsSpan(sketch.Strokes))
        {
            if (!IsLarge(stroke)) break;
            now.Add(stroke.Print);
        }
        var prints = CollectionsMarshal.AsSpan(now);
        var still = prints[..prints.CommonPrefixLength(CollectionsMarshal.AsSpan(before))];
        calm = still.Length > kept.Count ? calm + 1 : 0;
        var fits = kept.Count > 0 && prints.StartsWith(CollectionsMarshal.AsSpan(kept));
        if (busyFor > FullHands && !still.IsEmpty && (!fits || calm > Patience))
        {
            surface ??= Easel.MakeSurface(context, pixels);
            brush.Draw(surface.Canvas, sketch, ..still.Length, new SKRectI(0, 0, (int)pixels.X, (int)pixels.Y), null);
            kept.Clear();
            kept.AddRange(still);
            fits = true;
        }
        Picture = fits ? surface : null;
    }

    private bool IsLarge(in Stroke stroke) =>
        stroke.Kind is StrokeKind.Piece or StrokeKind.Triangles or StrokeKind.Box
        && stroke.Reach.Width * stroke.Reach.Height > LargeShare * pixels.X * pixels.Y;

    /// <summary>The next busy picture makes a new one.</summary>
    public void Forget()
    {
        Picture = null;
        kept.Clear();
    }

    public void Dispose() => surface?.Dispose();
}
