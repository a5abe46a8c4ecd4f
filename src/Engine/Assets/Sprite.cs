using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>The widths of the edges that keep their size when a nine-slice sprite is stretched, in 1x pixels.</summary>
public readonly record struct Border(float Left, float Top, float Right, float Bottom)
{
    public bool IsEmpty => this == default;
}

/// <summary>
/// An image, or a part of a sheet. Sprites are compared by reference, because level goals look for a certain one.
/// Headless worlds have the same sprites, but without sheets.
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

    /// <summary>In 1x pixels, even if the images are loaded at twice that size.</summary>
    public Vector2 Size { get; }

    public float PixelsPerUnit { get; }

    /// <summary>From (0, 0) at the lower left corner to (1, 1).</summary>
    public Vector2 Pivot { get; }

    public Border Border { get; }

    /// <summary>The sheet that contains the sprite's pixels. Null if images aren't loaded.</summary>
    public Sheet? Sheet { get; }

    /// <summary>The sprite's rectangle on the sheet, in pixels of the loaded image. It may be larger than <see cref="Size"/>.</summary>
    public SKRectI Source { get; }

    /// <summary>Returns the texture coordinates of a point on the sprite, for meshes.</summary>
    /// <param name="share">From (0, 0) at the sprite's lower left corner to (1, 1).</param>
    public Vector2 Uv(Vector2 share)
    {
        if (Sheet == null) return default;
        var source = Source;
        return new Vector2(source.Left + share.X * source.Width, source.Bottom - share.Y * source.Height) / new Vector2(Sheet.Width, Sheet.Height);
    }

    public Vector2 WorldSize => Size / PixelsPerUnit;

    /// <param name="source">The sprite's rectangle on the sheet, in pixels. Null for the whole sheet.</param>
    public static Sprite Make(
        string name,
        Vector2 size,
        float pixelsPerUnit = 100,
        Vector2? pivot = null,
        Border border = default,
        Sheet? sheet = null,
        SKRectI? source = null) =>
        new(name, size, pixelsPerUnit, pivot ?? new(0.5f), border, sheet, source ?? new(0, 0, sheet?.Width ?? 0, sheet?.Height ?? 0));

    /// <summary>Creates a sprite from a part of this one.</summary>
    /// <param name="part">In 1x pixels from the upper left corner. Anything outside the sprite is ignored.</param>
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
