using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Draws the text of an opening or closing window only once, as an image at its normal size, and scales this image during the animation. Otherwise, Skia would
/// rasterise the letters again at each size.
/// </summary>
internal sealed class TextImageCache(GRContext? context, Vector2 frameSize) : IDisposable
{
    /// <summary>
    /// The size of the image that contains all cached texts. Half the frame is enough for any window of the game. Text that doesn't fit isn't cached.
    /// </summary>
    private readonly Vector2 surfaceSize = new(frameSize.X, MathF.Ceiling(frameSize.Y / 2));

    /// <summary>
    /// The cached image of a text isn't used if its scale differs from the text's final scale by more than this fraction, as the text would look blurred.
    /// </summary>
    private const float MaxDifferenceFromCachedScale = 0.08f;

    /// <summary>The margin around each text. It keeps texture filtering from blending in the neighbouring text.</summary>
    private const float TextMarginPixels = 1;

    private readonly Dictionary<ulong, (SKRect Area, float Scale)> cachedTextAreas = [];
    private readonly SKPaint paint = new();
    private SKSurface? cacheSurface;
    private SKImage? surfaceSnapshot;
    private bool isGlyphCacheAllocated;

    /// <summary>The place for the next text in the cache image, which is filled row by row, from left to right.</summary>
    private float nextTextLeft, nextTextTop, currentRowBottom;

    /// <summary>Call this after Skia has freed its glyph cache, so that <see cref="AllocateCacheMemory"/> allocates it again.</summary>
    public void MarkGlyphCachePurged() => isGlyphCacheAllocated = false;

    /// <summary>
    /// Allocates the surface and Skia's glyph cache, which takes longer than drawing text. Call this in a frame with little else to do,
    /// as during a scene transition.
    /// </summary>
    public void AllocateCacheMemory()
    {
        CreateSurfaceIfMissing();
        if (isGlyphCacheAllocated || cachedTextAreas.Count > 0) return;
        isGlyphCacheAllocated = true;
        DisposeSurfaceSnapshot();
        // Draw any letter, so that Skia allocates its glyph cache now. Otherwise, the allocation would slow down a later frame.
        TextPainter.Current.DrawGlyphs(
            cacheSurface.Canvas, new TextDrawData(TextLayout.GetOrCreate("0", TextMode.Persian, 28), new TextStyle(), Color.White, 1, 0, TextAlign.Left, 1));
    }

    /// <summary>Call this before drawing on the surface. Otherwise, Skia first copies the whole surface to preserve the snapshot.</summary>
    private void DisposeSurfaceSnapshot()
    {
        surfaceSnapshot?.Dispose();
        surfaceSnapshot = null;
    }

    [MemberNotNull(nameof(cacheSurface))]
    private void CreateSurfaceIfMissing() => cacheSurface ??= RenderTarget.CreateOffscreenSurface(context, surfaceSize);

    /// <summary>Caches the texts that an animation is currently scaling, as long as there is space. If there are none, clears the cache.</summary>
    public void CacheText(DisplayList displayList)
    {
        var isAnyTextAnimated = false;
        foreach (ref readonly var command in CollectionsMarshal.AsSpan(displayList.Commands))
        {
            if (command.Kind != DrawCommandKind.Text || displayList.Texts[command.DataIndex] is not { ScaleAtAnimationEnd: > 0 } text) continue;
            isAnyTextAnimated = true;
            if (!cachedTextAreas.ContainsKey(text.AppearanceHash) && AllocateTextArea(text) is { } textArea) CacheText(text, textArea);
        }
        if (isAnyTextAnimated)
        {
            surfaceSnapshot ??= cacheSurface?.Snapshot();
            return;
        }
        cachedTextAreas.Clear();
        nextTextLeft = nextTextTop = currentRowBottom = 0;
    }

    /// <summary>
    /// Draws the cached image of a text. Returns false if there is no image at a suitable scale, or if the text isn't being scaled by an animation.
    /// </summary>
    public bool TryDrawCachedText(SKCanvas canvas, in TextDrawData text)
    {
        if (text.ScaleAtAnimationEnd == 0 || !cachedTextAreas.TryGetValue(text.AppearanceHash, out var cachedText)
            || MathF.Abs(text.ScaleAtAnimationEnd / cachedText.Scale - 1) > MaxDifferenceFromCachedScale) return false;
        paint.Color = SKColors.White.WithAlpha((byte)(text.Alpha * 255));
        var (width, height) = (cachedText.Area.Width / cachedText.Scale, cachedText.Area.Height / cachedText.Scale);
        canvas.DrawImage(surfaceSnapshot, cachedText.Area, SKRect.Create(text.Area.Left, text.Area.Top, width, height), Rasterizer.ImageSampling, paint);
        return true;
    }

    private SKRect? AllocateTextArea(in TextDrawData text)
    {
        var (width, height) = (MathF.Ceiling(text.Area.Width * text.ScaleAtAnimationEnd), MathF.Ceiling(text.Area.Height * text.ScaleAtAnimationEnd));
        if (nextTextLeft + width + 2 * TextMarginPixels > surfaceSize.X) (nextTextLeft, nextTextTop) = (0, currentRowBottom);
        if (width + 2 * TextMarginPixels > surfaceSize.X || nextTextTop + height + 2 * TextMarginPixels > surfaceSize.Y) return null;
        var textArea = SKRect.Create(nextTextLeft + TextMarginPixels, nextTextTop + TextMarginPixels, width, height);
        (nextTextLeft, currentRowBottom) = (textArea.Right + TextMarginPixels, MathF.Max(currentRowBottom, textArea.Bottom + TextMarginPixels));
        return textArea;
    }

    private void CacheText(in TextDrawData text, SKRect textArea)
    {
        cachedTextAreas.Add(text.AppearanceHash, (textArea, text.ScaleAtAnimationEnd));
        DisposeSurfaceSnapshot();
        CreateSurfaceIfMissing();
        var canvas = cacheSurface.Canvas;
        canvas.Save();
        canvas.ClipRect(SKRect.Inflate(textArea, TextMarginPixels, TextMarginPixels));
        canvas.Clear();
        canvas.Translate(textArea.Left, textArea.Top);
        canvas.Scale(text.ScaleAtAnimationEnd);
        canvas.Translate(-text.Area.Left, -text.Area.Top);
        TextPainter.Current.DrawGlyphs(canvas, text with { Alpha = 1 });
        canvas.Restore();
    }

    public void Dispose()
    {
        surfaceSnapshot?.Dispose();
        cacheSurface?.Dispose();
        paint.Dispose();
    }
}
