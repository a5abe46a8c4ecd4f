using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// What lies behind everything and keeps still is drawn once and kept as one picture. While it moves after all, it is drawn as usual.
/// </summary>
internal sealed class StillGround : IDisposable
{
    private static readonly SKSamplingOptions PixelForPixel = new(SKFilterMode.Nearest);

    /// <summary>Frames for which it must have stood still: a board that only holds its breath between two jolts isn't worth a new picture.</summary>
    private const int Patience = 10;

    private readonly SKPaint replacing = new() { BlendMode = SKBlendMode.Src };
    private readonly List<(Renderer Who, Matrix3x2 Place)> noted = [];
    private (Vector2 Pixels, Matrix3x2 View) seen;
    private int rested;

    /// <summary>Null until somebody draws it.</summary>
    public SKImage? Picture { get; private set; }

    /// <summary>Another for each picture.</summary>
    public int Number { get; private set; }

    /// <summary>Those of the renderers that stand still behind all others.</summary>
    public static ReadOnlySpan<Renderer> Of(ReadOnlySpan<Renderer> all)
    {
        var count = 0;
        while (count < all.Length && all[count].Still) count++;
        return all[..count];
    }

    /// <summary>Nothing has moved for a while.</summary>
    public bool IsAtRest(ReadOnlySpan<Renderer> ground, in Matrix3x2 view, Vector2 pixels)
    {
        var same = noted.Count == ground.Length && seen == (pixels, view);
        for (var i = 0; same && i < ground.Length; i++) same = noted[i] == (ground[i], PlaceOf(ground[i]));
        if (same) return ++rested >= Patience;

        Forget();
        seen = (pixels, view);
        foreach (var one in ground) noted.Add((one, PlaceOf(one)));
        return false;
    }

    public void Keep(SKImage picture)
    {
        Picture = picture;
        Number++;
    }

    public void Draw(SKCanvas canvas) => canvas.DrawImage(Picture, 0, 0, PixelForPixel, replacing);

    private void Forget()
    {
        Picture?.Dispose();
        Picture = null;
        rested = 0;
        noted.Clear();
    }

    private static Matrix3x2 PlaceOf(Renderer one) => one.OnScreen ? Matrix3x2.Identity : one.Place;

    public void Dispose()
    {
        Forget();
        replacing.Dispose();
    }
}
