using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Large things at the back cost as much to draw as everything that moves in front of them. While they stay the same,
/// one image of them is drawn instead.
/// </summary>
internal sealed class BackgroundCache(GRContext? context, Vector2 frameSize) : IDisposable
{
    /// <summary>Only commands that cover a larger share of the frame belong to the background.</summary>
    private const float MinCoveredFrameFraction = 0.25f;

    /// <summary>The image is extended only after this many frames without a change: a shaking board also rests briefly between jolts.</summary>
    private const int UnchangedFramesToWait = 5;

    /// <summary>The image is drawn only after this many busy frames. The first ones have enough to do, as when a window opens.</summary>
    private const int MostlyChangedFramesToWait = 3;

    /// <summary>Fingerprints of the large commands at the back: in this frame, in the previous one, and in the cached image.</summary>
    private List<ulong> currentCommandHashes = [], previousCommandHashes = [], cachedCommandHashes = [];

    private int unchangedFrameCount;

    /// <summary>The image of the background. Null if none matches the current frame.</summary>
    public SKSurface? Surface { get; private set; }

    /// <summary>The number of commands, counted from the back, that the image replaces.</summary>
    public int CachedCommandCount => Surface == null ? 0 : cachedCommandHashes.Count;

    private SKSurface? surface;

    /// <param name="mostlyChangedFrames">The number of frames in a row in which most pixels have changed. Only then is a new image worth its cost.</param>
    public void Update(DisplayList displayList, Rasterizer rasterizer, int mostlyChangedFrames)
    {
        (currentCommandHashes, previousCommandHashes) = (previousCommandHashes, currentCommandHashes);
        currentCommandHashes.Clear();
        foreach (ref readonly var command in CollectionsMarshal.AsSpan(displayList.Commands))
        {
            if (!CoversLargeArea(command)) break;
            currentCommandHashes.Add(command.AppearanceHash);
        }
        var hashes = CollectionsMarshal.AsSpan(currentCommandHashes);
        var unchangedHashes = hashes[..hashes.CommonPrefixLength(CollectionsMarshal.AsSpan(previousCommandHashes))];
        unchangedFrameCount = unchangedHashes.Length > cachedCommandHashes.Count ? unchangedFrameCount + 1 : 0;
        var isCacheValid = cachedCommandHashes.Count > 0 && hashes.StartsWith(CollectionsMarshal.AsSpan(cachedCommandHashes));
        if (mostlyChangedFrames > MostlyChangedFramesToWait && !unchangedHashes.IsEmpty && (!isCacheValid || unchangedFrameCount > UnchangedFramesToWait))
        {
            surface ??= RenderTarget.CreateOffscreenSurface(context, frameSize);
            rasterizer.Draw(surface.Canvas, displayList, ..unchangedHashes.Length, new SKRectI(0, 0, (int)frameSize.X, (int)frameSize.Y), null);
            cachedCommandHashes.Clear();
            cachedCommandHashes.AddRange(unchangedHashes);
            isCacheValid = true;
        }
        Surface = isCacheValid ? surface : null;
    }

    private bool CoversLargeArea(in DrawCommand command) =>
        command.Kind is DrawCommandKind.SpritePart or DrawCommandKind.Mesh or DrawCommandKind.Box
        && command.PixelBounds.Width * command.PixelBounds.Height > MinCoveredFrameFraction * frameSize.X * frameSize.Y;

    public void Invalidate()
    {
        Surface = null;
        cachedCommandHashes.Clear();
    }

    public void Dispose() => surface?.Dispose();
}
