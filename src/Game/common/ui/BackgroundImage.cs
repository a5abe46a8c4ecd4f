using SkiaSharp;

namespace Tarnvik.Common;

/// <summary>
/// The background image of a screen, designed for 720 x 1280 and scaled to the height of the app window.
/// In a wide app window, <see cref="SideBorders"/> fill the space on both sides.
/// </summary>
public sealed class BackgroundImage : Element
{
    /// <summary>The width of the image without its mirrored edges.</summary>
    public const float ImageWidth = 720;

    private Sprite sprite = null!;

    public BackgroundImage(string name, string picture) : base(name)
    {
        Picture = picture;
        Anchor = Anchor.Window;
    }

    public string Picture
    {
        get => sprite.Name;
        set => sprite = World.Current.Assets.Sprite(value);
    }

    /// <summary>How far the image is shifted to the right, in its own units.</summary>
    public float OffsetX { get; set; }

    /// <summary>The width to fill in a wide app window. If it is larger than the image, mirrored copies of its edges fill the rest.</summary>
    public float VisibleWidth { get; init; } = ImageWidth;

    /// <summary>The width of the strip at each edge that is copied to fill the rest. Whatever is further inside appears only once.</summary>
    public float MirroredWidth { get; init; } = 120;

    protected override void Paint(Painter painter)
    {
        var scale = Height / 1280;
        var half = 360 * scale;
        var rim = MirroredWidth * scale;
        var reach = MathF.Min(Width, VisibleWidth * scale) / 2;
        var middle = Width / 2 + OffsetX * scale;
        var whole = new SKRect(-half - 0.5f, 0, half + 0.5f, sprite.Size.Y * scale);
        var own = painter.Transform;
        painter.Transform = Matrix3x2.CreateTranslation(middle, 0) * own;
        painter.Sprite(sprite, whole, Color.White);
        for (var side = -1; side <= 1; side += 2)
        {
            // Draw the strip at the edge again and again, every second time mirrored, until the visible width is filled.
            for (var fold = 0; half + fold * rim < reach + MathF.Abs(OffsetX) * scale; fold++)
            {
                var from = half + fold * rim;
                painter.Transform = Matrix3x2.CreateScale(side, 1) * Matrix3x2.CreateTranslation(middle, 0) * own;
                using var _ = painter.Save();
                painter.Clip(new SKRect(from - 1, 0, from + rim, whole.Bottom));
                var (flip, shift) = fold % 2 == 0 ? (-1, from + half - 1) : (1, from + rim - half);
                painter.Transform = Matrix3x2.CreateScale(flip, 1) * Matrix3x2.CreateTranslation(middle + side * shift, 0) * own;
                painter.Sprite(sprite, whole, Color.White);
            }
        }
        painter.Transform = own;
    }
}
