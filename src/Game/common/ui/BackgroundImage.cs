using SkiaSharp;

namespace Tarnvik.Common;

/// <summary>
/// The background image of a screen, designed for 720 x 1280 pixels. In a wide app window, the space beside the image is filled with
/// <see cref="SideDecorations"/> or with mirrored copies of the image's edges.
/// </summary>
public sealed class BackgroundImage : Element
{
    public const float ImageWidth = 720;

    private Sprite sprite = null!;

    public BackgroundImage(string name, string spriteName) : base(name)
    {
        SpriteName = spriteName;
        Anchor = Anchor.StretchToAppWindow;
    }

    public string SpriteName
    {
        get => sprite.Name;
        set => sprite = World.Current.Assets.GetSprite(value);
    }

    /// <summary>How far the image is shifted to the right, in pixels of the 720 x 1280 design.</summary>
    public float OffsetX { get; set; }

    /// <summary>The width that the background fills in a wide app window. If the image is narrower, mirrored copies of its edges fill the rest.</summary>
    public float VisibleWidth { get; init; } = ImageWidth;

    /// <summary>A strip of this width at each edge of the image is mirrored to fill a wide app window.</summary>
    public float MirroredEdgeWidth { get; init; } = 120;

    protected override void Paint(Painter painter)
    {
        var scale = Height / 1280;
        var halfWidth = 360 * scale;
        var edgeWidth = MirroredEdgeWidth * scale;
        var visibleHalfWidth = MathF.Min(Width, VisibleWidth * scale) / 2;
        var centreX = Width / 2 + OffsetX * scale;
        var imageArea = new SKRect(-halfWidth - 0.5f, 0, halfWidth + 0.5f, sprite.Size.Y * scale);
        var originalTransform = painter.Transform;
        painter.Transform = Matrix3x2.CreateTranslation(centreX, 0) * originalTransform;
        painter.DrawSprite(sprite, imageArea, Color.White);
        for (var side = -1; side <= 1; side += 2)
        {
            // Fill the visible width with copies of the strip at the image's edge, alternately mirrored and not mirrored.
            for (var copyIndex = 0; halfWidth + copyIndex * edgeWidth < visibleHalfWidth + MathF.Abs(OffsetX) * scale; copyIndex++)
            {
                var from = halfWidth + copyIndex * edgeWidth;
                painter.Transform = Matrix3x2.CreateScale(side, 1) * Matrix3x2.CreateTranslation(centreX, 0) * originalTransform;
                using var _ = painter.Save();
                painter.Clip(new SKRect(from - 1, 0, from + edgeWidth, imageArea.Bottom));
                var (flip, shift) = copyIndex % 2 == 0 ? (-1, from + halfWidth - 1) : (1, from + edgeWidth - halfWidth);
                painter.Transform = Matrix3x2.CreateScale(flip, 1) * Matrix3x2.CreateTranslation(centreX + side * shift, 0) * originalTransform;
                painter.DrawSprite(sprite, imageArea, Color.White);
            }
        }
        painter.Transform = originalTransform;
    }
}
