using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Large things at the back cost as much to draw as everything that moves in front of them. While they stay the same,
/// one image of them is drawn instead.
/// </summary>
internal sealed class BackgroundCache(GRContext? context, Vector2 pixels) : IDisposable
{
    /// <summary>Only commands that cover a larger share of the frame belong to the background.</summary>
    private const float LargeFrameShare = 0.25f;

    /// <summary>The image is extended only after this many frames without a change: a shaking board also rests briefly between jolts.</summary>
    private const int CalmFramesToWait = 5;

    /// <summary>The image is drawn only after this many busy frames. The first ones have enough to do, as when a window opens.</summary>
    private const int BusyFramesToWait = 3;

    /// <summary>Fingerprints of the large commands at the back: in this frame, in the previous one, and in the cached image.</summary>
    private List<ulong> currentFingerprints = [], previousFingerprints = [], cachedFingerprints = [];

    private int calmFrames;

    /// <summary>The image of the background. Null if none matches the current frame.</summary>
    public SKSurface? Surface { get; private set; }

    /// <summary>The number of commands, counted from the back, that the image replaces.</summary>
    public int CommandCount => Surface == null ? 0 : cachedFingerprints.Count;

    private SKSurface? surface;

    /// <param name="busyFor">The number of frames in a row in which most pixels have changed. Only then is a new image worth its cost.</param>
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

    public void Invalidate()
    {
        Surface = null;
        cachedFingerprints.Clear();
    }

    public void Dispose() => surface?.Dispose();
}
