using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// While a window grows in its opening animation, its text has a different size in each frame, and Skia would rasterise all letters anew
/// for each size. So the text is drawn once at its final size, and that image is scaled until the animation ends.
/// </summary>
internal sealed class TextImageCache(GRContext? context, Vector2 pixels) : IDisposable
{
    /// <summary>The size of the cache image. It holds the text of the fullest window. Text that doesn't fit is drawn anew in each frame.</summary>
    private readonly Vector2 size = new(pixels.X, MathF.Ceiling(pixels.Y / 2));

    /// <summary>If a text also changes its own scale by more than this, its cached image would look blurred and isn't used.</summary>
    private const float MaxStretch = 0.08f;

    /// <summary>The margin around each text, in pixels, because scaling an image also reads pixels just outside it.</summary>
    private const float Gap = 1;

    private readonly Dictionary<ulong, (SKRect Area, float Scale)> cachedAreas = [];
    private readonly SKPaint paint = new();
    private SKSurface? surface;
    private SKImage? cachedImage;
    private bool isGlyphCacheWarm;

    /// <summary>The position for the next text, and the bottom of the current row.</summary>
    private float left, top, rowBottom;

    /// <summary>Call this after Skia has freed its glyph cache.</summary>
    public void OnGlyphsPurged() => isGlyphCacheWarm = false;

    /// <summary>
    /// Allocates the surface and Skia's glyph cache, which takes longer than drawing text. Call this in a frame with little else to do,
    /// as during a scene transition.
    /// </summary>
    public void Prepare()
    {
        EnsureSurface();
        if (isGlyphCacheWarm || cachedAreas.Count > 0) return;
        isGlyphCacheWarm = true;
        Release();
        // Drawing any letter makes Skia allocate its glyph cache.
        TextPainter.Current.DrawGlyphs(surface.Canvas, new DrawnText(TextLayout.Of("0", TextMode.Persian, 28), new TextStyle(), Color.White, 1, 0, TextAlign.Left, 1));
    }

    /// <summary>Call this before drawing on the surface: as long as a snapshot of it exists, Skia first copies the whole surface.</summary>
    private void Release()
    {
        cachedImage?.Dispose();
        cachedImage = null;
    }

    [MemberNotNull(nameof(surface))]
    private void EnsureSurface() => surface ??= RenderTarget.CreateSurface(context, size);

    /// <summary>Draws all text that is being scaled by an animation, unless it is already cached. Clears the cache if there is none.</summary>
    public void Render(DisplayList sketch)
    {
        var isAnyGrowing = false;
        foreach (ref readonly var stroke in CollectionsMarshal.AsSpan(sketch.Commands))
        {
            if (stroke.Kind != DrawCommandKind.Text || sketch.Texts[stroke.Index] is not { FinalScale: > 0 } words) continue;
            isAnyGrowing = true;
            if (!cachedAreas.ContainsKey(words.Fingerprint) && AllocateArea(words) is { } place) Render(words, place);
        }
        if (isAnyGrowing)
        {
            cachedImage ??= surface?.Snapshot();
            return;
        }
        cachedAreas.Clear();
        left = top = rowBottom = 0;
    }

    /// <summary>Draws the cached image of a text. Returns false if there is none, or if the text isn't being scaled by an animation.</summary>
    public bool Draw(SKCanvas canvas, in DrawnText words)
    {
        if (words.FinalScale == 0 || !cachedAreas.TryGetValue(words.Fingerprint, out var place) || MathF.Abs(words.FinalScale / place.Scale - 1) > MaxStretch) return false;
        paint.Color = SKColors.White.WithAlpha((byte)(words.Alpha * 255));
        var (width, height) = (place.Area.Width / place.Scale, place.Area.Height / place.Scale);
        canvas.DrawImage(cachedImage, place.Area, SKRect.Create(words.Area.Left, words.Area.Top, width, height), Rasterizer.Sampling, paint);
        return true;
    }

    private SKRect? AllocateArea(in DrawnText words)
    {
        var (width, height) = (MathF.Ceiling(words.Area.Width * words.FinalScale), MathF.Ceiling(words.Area.Height * words.FinalScale));
        if (left + width + 2 * Gap > size.X) (left, top) = (0, rowBottom);
        if (width + 2 * Gap > size.X || top + height + 2 * Gap > size.Y) return null;
        var place = SKRect.Create(left + Gap, top + Gap, width, height);
        (left, rowBottom) = (place.Right + Gap, MathF.Max(rowBottom, place.Bottom + Gap));
        return place;
    }

    private void Render(in DrawnText words, SKRect place)
    {
        cachedAreas.Add(words.Fingerprint, (place, words.FinalScale));
        Release();
        EnsureSurface();
        var canvas = surface.Canvas;
        canvas.Save();
        canvas.ClipRect(SKRect.Inflate(place, Gap, Gap));
        canvas.Clear();
        canvas.Translate(place.Left, place.Top);
        canvas.Scale(words.FinalScale);
        canvas.Translate(-words.Area.Left, -words.Area.Top);
        TextPainter.Current.DrawGlyphs(canvas, words with { Alpha = 1 });
        canvas.Restore();
    }

    public void Dispose()
    {
        cachedImage?.Dispose();
        surface?.Dispose();
        paint.Dispose();
    }
}
