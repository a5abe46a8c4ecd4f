using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// While a window grows, its words have another size on each picture, and for each size Skia makes all their letters anew.
/// So they are written once, as large as they will stay, and that is stretched until they have come to rest.
/// </summary>
internal sealed class TextImageCache(GRContext? context, Vector2 pixels) : IDisposable
{
    /// <summary>Enough for the fullest window. What finds no room in it is written anew each time.</summary>
    private readonly Vector2 size = new(pixels.X, MathF.Ceiling(pixels.Y / 2));

    /// <summary>Beside what the window does. Beyond that it would be seen.</summary>
    private const float MaxStretch = 0.08f;

    /// <summary>All round the words: what is stretched reads a little beyond its edges.</summary>
    private const float Gap = 1;

    private readonly Dictionary<ulong, (SKRect Area, float Scale)> cachedAreas = [];
    private readonly SKPaint paint = new();
    private SKSurface? surface;
    private SKImage? cachedImage;
    private bool isGlyphCacheWarm;

    /// <summary>Where the next words go, and the foot of the row in which they stand.</summary>
    private float left, top, rowBottom;

    /// <summary>Skia has let go of all letters, and of the room for them.</summary>
    public void OnGlyphsPurged() => isGlyphCacheWarm = false;

    /// <summary>To fetch memory takes longer than to write, so this is for a picture that has little else to do, as behind a curtain.</summary>
    public void Prepare()
    {
        EnsureSurface();
        if (isGlyphCacheWarm || cachedAreas.Count > 0) return;
        isGlyphCacheWarm = true;
        Release();
        // Any letter will do.
        TextPainter.Current.DrawGlyphs(surface.Canvas, new DrawnText(TextLayout.Of("0", TextMode.Persian, 28), new TextStyle(), Color.White, 1, 0, TextAlign.Left, 1));
    }

    /// <summary>Before more is written: Skia copies what somebody still holds a picture of.</summary>
    private void Release()
    {
        cachedImage?.Dispose();
        cachedImage = null;
    }

    [MemberNotNull(nameof(surface))]
    private void EnsureSurface() => surface ??= RenderTarget.CreateSurface(context, size);

    /// <summary>Writes the growing words of a sketch that aren't written yet.</summary>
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

    /// <summary>False for words that have come to rest, for those that found no room, and for those that also grow by themselves.</summary>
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
