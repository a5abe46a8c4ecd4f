using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

public sealed class SpriteRenderer : Renderer
{
    public Sprite? Sprite { get; set; }
    public Color Color { get; set; } = Color.White;
    public bool IsFlippedHorizontally { get; set; }
    public bool IsFlippedVertically { get; set; }

    /// <summary>The size of a nine-slice sprite in world units, before the object's scale is applied. Null draws the sprite at its normal size.</summary>
    public Vector2? NineSliceSize { get; set; }

    /// <summary>
    /// The rectangle that the sprite fills if it isn't flipped, in the object's own coordinates. As y points up there, Top is greater than Bottom.
    /// </summary>
    public SKRect LocalBounds
    {
        get
        {
            if (Sprite == null) return default;
            var size = NineSliceSize ?? Sprite.WorldSize;
            var from = -Sprite.Pivot * size;
            return new SKRect(from.X, from.Y + size.Y, from.X + size.X, from.Y);
        }
    }

    public override void Draw(Painter painter)
    {
        if (Sprite == null) return;
        var area = LocalBounds;
        if (IsFlippedHorizontally) (area.Left, area.Right) = (-area.Left, -area.Right);
        if (IsFlippedVertically) (area.Top, area.Bottom) = (-area.Top, -area.Bottom);
        if (NineSliceSize == null) painter.DrawSprite(Sprite, area, Color);
        else painter.DrawNineSliceSprite(Sprite, area, Color, 1 / Sprite.PixelsPerUnit);
    }
}
