using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Shows a part of an image. <see cref="VisibleFraction"/> is the visible rectangle, where (0, 0, 1, 1) stands for the whole image. Moving this rectangle
/// scrolls the image.
/// </summary>
public sealed class CroppedImage(string name, string spriteName) : Element(name)
{
    private readonly Sprite sprite = World.Current.Assets.GetSprite(spriteName);

    public SKRect VisibleFraction { get; set; } = new(0, 0, 1, 1);

    public float CornerRadius { get; init; }

    public override Point MeasureContent(float width) => sprite.Size * new Vector2(VisibleFraction.Width, VisibleFraction.Height);

    protected internal override void Paint(Painter painter)
    {
        if (VisibleFraction.Width <= 0 || VisibleFraction.Height <= 0) return;
        var fullSize = new Point(Width / VisibleFraction.Width, Height / VisibleFraction.Height);
        using (painter.Save())
        {
            painter.Clip(new SKRect(0, 0, Width, Height), CornerRadius);
            painter.DrawSprite(sprite, SKRect.Create(-VisibleFraction.Left * fullSize.X, -VisibleFraction.Top * fullSize.Y, fullSize.X, fullSize.Y), Color.White);
        }
    }
}
