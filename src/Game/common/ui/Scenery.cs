using SkiaSharp;

namespace Tarnvik.Common;

/// <summary>
/// A picture of 720 x 1280 behind a screen. In a wider window it goes on, mirrored, to both sides, and in a higher one
/// it grows.
/// </summary>
public sealed class Scenery : Element
{
    /// <summary>What keeps within this width stays off the dimmed sides and their golden edges.</summary>
    public const float Breadth = 720;

    private readonly Sprite picture;

    public Scenery(string name, string picture) : base(name)
    {
        this.picture = World.Current.Assets.Sprite(picture);
        Anchor = Anchor.Window;
    }

    /// <summary>How far the picture stands to the right, in its own units.</summary>
    public float Shift { get; set; }

    /// <summary>How much of each edge goes on to the sides: what stands further in is there only once.</summary>
    public float Rim { get; init; } = 360;

    /// <summary>Darkens what a wide window shows beside the picture.</summary>
    public static void DimSides(Painter painter, Point size)
    {
        const float Edge = 5;
        var side = (size.X - Breadth * MathF.Max(1, size.Y / 1280)) / 2;
        if (side < 1) return;
        painter.Rect(new SKRect(0, 0, side, size.Y), night);
        painter.Rect(new SKRect(size.X - side, 0, size.X, size.Y), night);
        painter.Rect(new SKRect(side - Edge, 0, side, size.Y), gold);
        painter.Rect(new SKRect(size.X - side, 0, size.X - side + Edge, size.Y), gold);
    }

    private static readonly Color night = Palette.Night.WithAlpha(0.7f), gold = Color.Hex("#FFCB3E");

    protected override void Paint(Painter painter)
    {
        var scale = MathF.Max(1, Height / 1280);
        var half = 360 * scale;
        var rim = Rim * scale;
        var middle = Width / 2 + Shift * scale;
        var whole = new SKRect(-half - 0.5f, 0, half + 0.5f, picture.Size.Y * scale);
        var own = painter.Transform;
        painter.Transform = Matrix3x2.CreateTranslation(middle, 0) * own;
        painter.Sprite(picture, whole, Color.White);
        for (var side = -1; side <= 1; side += 2)
        {
            // The rim is folded outwards again and again, like a screen of paper.
            for (var fold = 0; half + fold * rim < Width / 2 + MathF.Abs(Shift) * scale; fold++)
            {
                var from = half + fold * rim;
                painter.Transform = Matrix3x2.CreateScale(side, 1) * Matrix3x2.CreateTranslation(middle, 0) * own;
                using var _ = painter.Save();
                painter.Clip(new SKRect(from - 1, 0, from + rim, whole.Bottom));
                var (flip, shift) = fold % 2 == 0 ? (-1, from + half - 1) : (1, from + rim - half);
                painter.Transform = Matrix3x2.CreateScale(flip, 1) * Matrix3x2.CreateTranslation(middle + side * shift, 0) * own;
                painter.Sprite(picture, whole, Color.White);
            }
        }
        painter.Transform = own;
    }
}
