using SkiaSharp;

namespace Tarnvik.Common;

/// <summary>
/// A picture of 720 x 1280 behind a screen. In a wider window it goes on, mirrored, to both sides, and in a higher one
/// it grows.
/// </summary>
public sealed class Scenery : Element
{
    private readonly Sprite picture;

    public Scenery(string name, string picture) : base(name)
    {
        this.picture = World.Current.Assets.Sprite(picture);
        Anchor = Anchor.Window;
    }

    /// <summary>How far the picture stands to the right, in its own units.</summary>
    public float Shift { get; set; }

    protected override void Paint(Painter painter)
    {
        var scale = MathF.Max(1, Height / 1280);
        var (width, height) = (720 * scale, picture.Size.Y * scale);
        var middle = Width / 2 + Shift * scale;
        var own = painter.Transform;
        var last = (int)MathF.Ceiling((Width / 2 + MathF.Abs(Shift) * scale) / width - 0.5f);
        for (var i = -last; i <= last; i++)
        {
            var flip = i % 2 == 0 ? 1 : -1;
            painter.Transform = Matrix3x2.CreateScale(flip, 1) * Matrix3x2.CreateTranslation(middle + i * width, 0) * own;
            painter.Sprite(picture, new SKRect(-width / 2 - 0.5f, 0, width / 2 + 0.5f, height), Color.White);
        }
        painter.Transform = own;
    }
}
