using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// What is large and lies at the back costs as much as all that flies about before it. While it stays the same, one picture of it
/// takes its place.
/// </summary>
internal sealed class BackgroundCache(GRContext? context, Vector2 pixels) : IDisposable
{
    /// <summary>Of the whole picture.</summary>
    private const float LargeFrameShare = 0.25f;

    /// <summary>A trembling board rests for some pictures between two jolts: that is no time to take it in.</summary>
    private const int CalmFramesToWait = 5;

    /// <summary>The first busy pictures have enough to do, as when a window opens, and may be the only ones.</summary>
    private const int BusyFramesToWait = 3;

    /// <summary>Fingerprints of the large strokes at the back: of this sketch, of the one before, and of those that are kept as a picture.</summary>
    private List<ulong> currentFingerprints = [], previousFingerprints = [], cachedFingerprints = [];

    private int calmFrames;

    /// <summary>Null while there is none that fits.</summary>
    public SKSurface? Surface { get; private set; }

    /// <summary>So many strokes are on it.</summary>
    public int CommandCount => Surface == null ? 0 : cachedFingerprints.Count;

    private SKSurface? surface;

    /// <param name="busyFor">Of so many pictures most has changed. For less, making a new ground isn't worth it.</param>
    public void Update(DisplayList sketch, Rasterizer brush, int busyFor)
    {
        (currentFingerprints, previousFingerprints) = (previousFingerprints, currentFingerprints);
        currentFingerprints.Clear();
        foreach (ref readonly var stroke in CollectionsMarshal.AsSpan(sketch.Commands))
        {
            if (!IsLarge(stroke)) break;
            currentFingerprints.Add(stroke.Fingerprint);
        }
        var prints = CollectionsMarshal.AsSpan(currentFingerprints);
        var still = prints[..prints.CommonPrefixLength(CollectionsMarshal.AsSpan(previousFingerprints))];
        calmFrames = still.Length > cachedFingerprints.Count ? calmFrames + 1 : 0;
        var fits = cachedFingerprints.Count > 0 && prints.StartsWith(CollectionsMarshal.AsSpan(cachedFingerprints));
        if (busyFor > BusyFramesToWait && !still.IsEmpty && (!fits || calmFrames > CalmFramesToWait))
        {
            surface ??= RenderTarget.CreateSurface(context, pixels);
            brush.Draw(surface.Canvas, sketch, ..still.Length, new SKRectI(0, 0, (int)pixels.X, (int)pixels.Y), null);
            cachedFingerprints.Clear();
            cachedFingerprints.AddRange(still);
            fits = true;
        }
        Surface = fits ? surface : null;
    }

    private bool IsLarge(in DrawCommand stroke) =>
        stroke.Kind is DrawCommandKind.SpritePart or DrawCommandKind.Mesh or DrawCommandKind.Box
        && stroke.PixelBounds.Width * stroke.PixelBounds.Height > LargeFrameShare * pixels.X * pixels.Y;

    /// <summary>The next busy picture makes a new one.</summary>
    public void Invalidate()
    {
        Surface = null;
        cachedFingerprints.Clear();
    }

    public void Dispose() => surface?.Dispose();
}
