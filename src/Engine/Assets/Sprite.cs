using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// The widths of the edges that keep their size when a nine-slice sprite is stretched. They have the same unit as <see cref="Sprite.Size"/>.
/// </summary>
public readonly record struct Border(float Left, float Top, float Right, float Bottom)
{
    public bool IsEmpty => this == default;
}

/// <summary>
/// An image that can be drawn, usually a part of a larger sheet. If no images are loaded, as in most tests, sprites still have a name and a size, but no
/// sheet. Sprites are compared by reference, for example when a level goal counts the pieces that show its sprite.
/// </summary>
public sealed class Sprite
{
    private Sprite(string name, Vector2 size, float pixelsPerUnit, Vector2 pivot, Border border, SpriteSheet? sheet, SKRectI sheetArea)
    {
        Name = name;
        Size = size;
        PixelsPerUnit = pixelsPerUnit;
        Pivot = pivot;
        Border = border;
        Sheet = sheet;
        SheetArea = sheetArea;
    }

    public string Name { get; }

    /// <summary>The size in units of the original drawing. A unit isn't always a pixel: each sprite sheet has its own resolution.</summary>
    public Vector2 Size { get; }

    public float PixelsPerUnit { get; }

    /// <summary>The point of the sprite that is placed at the object's position, from (0, 0) at the lower left corner to (1, 1).</summary>
    public Vector2 Pivot { get; }

    public Border Border { get; }

    /// <summary>The sheet that contains the sprite's pixels. Null if images aren't loaded.</summary>
    public SpriteSheet? Sheet { get; }

    /// <summary>
    /// The sprite's rectangle on the sheet, in pixels of the loaded image. Its width and height can differ from <see cref="Size"/>, which isn't in pixels.
    /// </summary>
    public SKRectI SheetArea { get; }

    /// <summary>Returns the texture coordinates of a point on the sprite, for meshes.</summary>
    /// <param name="relativePosition">From (0, 0) at the sprite's lower left corner to (1, 1).</param>
    public Vector2 GetTextureCoordinates(Vector2 relativePosition)
    {
        if (Sheet == null) return default;
        var sheetArea = SheetArea;
        return new Vector2(sheetArea.Left + relativePosition.X * sheetArea.Width, sheetArea.Bottom - relativePosition.Y * sheetArea.Height)
            / new Vector2(Sheet.Width, Sheet.Height);
    }

    public Vector2 WorldSize => Size / PixelsPerUnit;

    /// <param name="sheetArea">The sprite's rectangle on the sheet, in pixels. Null for the whole sheet.</param>
    public static Sprite Create(
        string name,
        Vector2 size,
        float pixelsPerUnit = 100,
        Vector2? pivot = null,
        Border border = default,
        SpriteSheet? sheet = null,
        SKRectI? sheetArea = null) =>
        new(name, size, pixelsPerUnit, pivot ?? new(0.5f), border, sheet, sheetArea ?? new(0, 0, sheet?.Width ?? 0, sheet?.Height ?? 0));

    /// <param name="area">In the same unit as <see cref="Size"/>, from the upper left corner. Anything outside the sprite is ignored.</param>
    public Sprite Crop(SKRect area, string? name = null)
    {
        area.Intersect(SKRect.Create(Size.X, Size.Y));
        int X(float x) => SheetArea.Left + (int)MathF.Round(x * SheetArea.Width / Size.X);
        int Y(float y) => SheetArea.Top + (int)MathF.Round(y * SheetArea.Height / Size.Y);
        var sheetArea = new SKRectI(X(area.Left), Y(area.Top), X(area.Right), Y(area.Bottom));
        return new(name ?? Name, new(area.Width, area.Height), PixelsPerUnit, new(0.5f), default, Sheet, sheetArea);
    }

    public override string ToString() => Name;
}
