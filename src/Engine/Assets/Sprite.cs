using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>How wide the edges are that keep their size when a sprite is stretched, in 1x pixels.</summary>
public readonly record struct Border(float Left, float Top, float Right, float Bottom)
{
    public bool IsEmpty => this == default;
}

/// <summary>
/// A picture, or a piece of a sheet. Compared by identity: goals ask "is it this very sprite?".
/// A headless world has the same sprites, only their sheets are never read.
/// </summary>
public sealed class Sprite
{
    private Sprite(string name, Vector2 size, float pixelsPerUnit, Vector2 pivot, Border border, Sheet? sheet, SKRectI source)
    {
        Name = name;
        Size = size;
        PixelsPerUnit = pixelsPerUnit;
        Pivot = pivot;
        Border = border;
        Sheet = sheet;
        Source = source;
    }

    public string Name { get; }

    /// <summary>As drawn, in 1x pixels.</summary>
    public Vector2 Size { get; }

    public float PixelsPerUnit { get; }

    /// <summary>0..1 from the lower left.</summary>
    public Vector2 Pivot { get; }

    public Border Border { get; }

    /// <summary>Where the pixels lie; null when no picture is wanted.</summary>
    public Sheet? Sheet { get; }

    /// <summary>The sprite's place in pixels of the sheet as it is loaded, which may be more or fewer than <see cref="Size"/>.</summary>
    public SKRectI Source { get; }

    /// <summary>The place on the sheet, for meshes, of a point given in shares of the sprite from its lower left corner.</summary>
    public Vector2 Uv(Vector2 share)
    {
        if (Sheet == null) return default;
        var source = Source;
        return new Vector2(source.Left + share.X * source.Width, source.Bottom - share.Y * source.Height) / new Vector2(Sheet.Width, Sheet.Height);
    }

    /// <summary>The size in world units.</summary>
    public Vector2 WorldSize => Size / PixelsPerUnit;

    /// <param name="source">The place in pixels of the sheet; the whole sheet when left out.</param>
    public static Sprite Make(
        string name,
        Vector2 size,
        float pixelsPerUnit = 100,
        Vector2? pivot = null,
        Border border = default,
        Sheet? sheet = null,
        SKRectI? source = null) =>
        new(name, size, pixelsPerUnit, pivot ?? new(0.5f), border, sheet, source ?? new(0, 0, sheet?.Width ?? 0, sheet?.Height ?? 0));

    /// <summary>A part of this sprite.</summary>
    /// <param name="part">In 1x pixels from the upper left corner; what lies outside is left away.</param>
    public Sprite Cut(SKRect part, string? name = null)
    {
        part.Intersect(SKRect.Create(Size.X, Size.Y));
        int X(float x) => Source.Left + (int)MathF.Round(x * Source.Width / Size.X);
        int Y(float y) => Source.Top + (int)MathF.Round(y * Source.Height / Size.Y);
        var source = new SKRectI(X(part.Left), Y(part.Top), X(part.Right), Y(part.Bottom));
        return new(name ?? Name, new(part.Width, part.Height), PixelsPerUnit, new(0.5f), default, Sheet, source);
    }

    public override string ToString() => Name;
}
