using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// While a window grows, its words have another size on each picture, and for each size Skia makes all their letters anew.
/// So they are written once, as large as they will stay, and that is stretched until they have come to rest.
/// </summary>
internal sealed class Letters(GRContext? context, Vector2 pixels) : IDisposable
{
    /// <summary>Enough for the fullest window. What finds no room in it is written anew each time.</summary>
    private readonly Vector2 size = new(pixels.X, MathF.Ceiling(pixels.Y / 2));

    /// <summary>Beside what the window does. Beyond that it would be seen.</summary>
    private const float MostStretch = 0.08f;

    /// <summary>All round the words: what is stretched reads a little beyond its edges.</summary>
    private const float Gap = 1;

    private readonly Dictionary<ulong, (SKRect Area, float Scale)> places = [];
    private readonly SKPaint paint = new();
    private SKSurface? surface;
    private SKImage? written;
    private bool isSkiaReady;

    /// <summary>Where the next words go, and the foot of the row in which they stand.</summary>
    private float left, top, foot;

    /// <summary>Skia has let go of all letters, and of the room for them.</summary>
    public void Forget() => isSkiaReady = false;

    /// <summary>To fetch memory takes longer than to write, so this is for a picture that has little else to do, as behind a curtain.</summary>
    public void Prepare()
    {
        MakeRoom();
        if (isSkiaReady || places.Count > 0) return;
        isSkiaReady = true;
        Release();
        // Any letter will do.
        TextPainter.Current.Write(surface.Canvas, new Words(TextLayout.Of("0", TextMode.Persian, 28), new TextStyle(), Color.White, 1, 0, TextAlign.Left, 1));
    }

    /// <summary>Before more is written: Skia copies what somebody still holds a picture of.</summary>
    private void Release()
    {
        written?.Dispose();
        written = null;
    }

    [MemberNotNull(nameof(surface))]
    private void MakeRoom() => surface ??= Easel.MakeSurface(context, size);

    /// <summary>Writes the growing words of a sketch that aren't written yet.</summary>
    public void Write(Sketch sketch)
    {
        var isAnyGrowing = false;
        foreach (ref readonly var stroke in CollectionsMarshal.AsSpan(sketch.Strokes))
        {
            if (stroke.Kind != StrokeKind.Words || sketch.Texts[stroke.Index] is not { Settled: > 0 } words) continue;
            isAnyGrowing = true;
            if (!places.ContainsKey(words.Print) && FindPlace(words) is { } place) Write(words, place);
        }
        if (isAnyGrowing)
        {
            written ??= surface?.Snapshot();
            return;
        }
        places.Clear();
        left = top = foot = 0;
    }

    /// <summary>False for words that have come to rest, for those that found no room, and for those that also grow by themselves.</summary>
    public bool Draw(SKCanvas canvas, in Words words)
    {
        if (words.Settled == 0 || !places.TryGetValue(words.Print, out var place) || MathF.Abs(words.Settled / place.Scale - 1) > MostStretch) return false;
        paint.Color = SKColors.White.WithAlpha((byte)(words.Alpha * 255));
        var (width, height) = (place.Area.Width / place.Scale, place.Area.Height / place.Scale);
        canvas.DrawImage(written, place.Area, SKRect.Create(words.Area.Left, words.Area.Top, width, height), Brush.Sampling, paint);
        return true;
    }

    private SKRect? FindPlace(in Words words)
    {
        var (width, height) = (MathF.Ceiling(words.Area.Width * words.Settled), MathF.Ceiling(words.Area.Height * words.Settled));
        if (left + width + 2 * Gap > size.X) (left, top) = (0, foot);
        if (width + 2 * Gap > size.X || top + height + 2 * Gap > size.Y) return null;
        var place = SKRect.Create(left + Gap, top + Gap, width, height);
        (left, foot) = (place.Right + Gap, MathF.Max(foot, place.Bottom + Gap));
        return place;
    }

    private void Write(in Words words, SKRect place)
    {
        places.Add(words.Print, (place, words.Settled));
        Release();
        MakeRoom();
        var canvas = surface.Canvas;
        canvas.Save();
        canvas.ClipRect(SKRect.Inflate(place, Gap, Gap));
        canvas.Clear();
        canvas.Translate(place.Left, place.Top);
        canvas.Scale(words.Settled);
        canvas.Translate(-words.Area.Left, -words.Area.Top);
        TextPainter.Current.Write(canvas, words with { Alpha = 1 });
        canvas.Restore();
    }

    public void Dispose()
    {
        written?.Dispose();
        surface?.Dispose();
        paint.Dispose();
    }
}
