using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Combines the large background images of a scene into one cached image. Without this cache, drawing them would take as long as drawing everything that moves.
/// </summary>
internal sealed class BackgroundCache(GRContext? context, Vector2 frameSize) : IDisposable
{
    /// <summary>An image must cover more than this fraction of the frame to be cached as part of the background.</summary>
    private const float MinCoveredScreenFraction = 0.25f;

    /// <summary>Once the background is cached, an image must stay unchanged for this number of frames before it is added to the cache.</summary>
    private const int UnchangedFramesToWait = 5;

    /// <summary>
    /// The background is cached after most of the screen has changed in this number of frames in a row. Caching it earlier would delay the first frames of a
    /// new scene.
    /// </summary>
    private const int RedrawnFramesBeforeCaching = 3;

    /// <summary>Hashes of the background's draw commands: in this frame, in the previous frame, and in the cached image.</summary>
    private List<ulong> currentCommandHashes = [], previousCommandHashes = [], cachedCommandHashes = [];

    private int unchangedFrameCount;

    /// <summary>The cached image of the background. Null if it doesn't match the current frame.</summary>
    public SKSurface? Surface { get; private set; }

    /// <summary>The cached image replaces this number of commands at the start of the display list. They draw the background.</summary>
    public int CachedDrawCommandCount => Surface == null ? 0 : cachedCommandHashes.Count;

    private SKSurface? surface;

    /// <param name="consecutiveLargeChangeCount">The number of frames in a row in which most pixels have changed.</param>
    public void Update(DisplayList displayList, Rasterizer rasterizer, int consecutiveLargeChangeCount)
    {
        (currentCommandHashes, previousCommandHashes) = (previousCommandHashes, currentCommandHashes);
        currentCommandHashes.Clear();
        foreach (ref readonly var command in CollectionsMarshal.AsSpan(displayList.Commands))
        {
            if (!IsBackgroundCommand(command)) break;
            currentCommandHashes.Add(command.AppearanceHash);
        }
        var hashes = CollectionsMarshal.AsSpan(currentCommandHashes);
        var unchangedHashes = hashes[..hashes.CommonPrefixLength(CollectionsMarshal.AsSpan(previousCommandHashes))];
        unchangedFrameCount = unchangedHashes.Length > cachedCommandHashes.Count ? unchangedFrameCount + 1 : 0;
        var isCacheValid = cachedCommandHashes.Count > 0 && hashes.StartsWith(CollectionsMarshal.AsSpan(cachedCommandHashes));
        // Wait a few frames before adding another image to a valid cache. A shaking board, for example, may stop only for a moment.
        if (consecutiveLargeChangeCount > RedrawnFramesBeforeCaching && !unchangedHashes.IsEmpty
            && (!isCacheValid || unchangedFrameCount > UnchangedFramesToWait))
        {
            surface ??= RenderTarget.CreateOffscreenSurface(context, frameSize);
            rasterizer.Draw(surface.Canvas, displayList, ..unchangedHashes.Length, new SKRectI(0, 0, (int)frameSize.X, (int)frameSize.Y), null);
            cachedCommandHashes.Clear();
            cachedCommandHashes.AddRange(unchangedHashes);
            isCacheValid = true;
        }
        Surface = isCacheValid ? surface : null;
    }

    private bool IsBackgroundCommand(in DrawCommand command) =>
        command.Kind is DrawCommandKind.SpritePart or DrawCommandKind.Mesh or DrawCommandKind.Box
        && command.PixelBounds.Width * command.PixelBounds.Height > MinCoveredScreenFraction * frameSize.X * frameSize.Y;

    public void Invalidate()
    {
        Surface = null;
        cachedCommandHashes.Clear();
    }

    public void Dispose() => surface?.Dispose();
}
