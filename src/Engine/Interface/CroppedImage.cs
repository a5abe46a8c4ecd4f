using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Shows only a part of an image. The edges of the <see cref="VisibleArea"/> are fractions of the image's size: (0, 0, 1, 1) is the whole image.
/// </summary>
public sealed class CroppedImage(string name, string spriteName) : Element(name)
{
    private readonly Sprite sprite = World.Current.Assets.GetSprite(spriteName);

    public SKRect VisibleArea { get; set; } = new(0, 0, 1, 1);

    public float CornerRadius { get; init; }

    public override Point MeasureContent(float width) => sprite.Size * new Vector2(VisibleArea.Width, VisibleArea.Height);

    protected internal override void Paint(Painter painter)
    {
        if (VisibleArea.Width <= 0 || VisibleArea.Height <= 0) return;
        var fullSize = new Point(Width / VisibleArea.Width, Height / VisibleArea.Height);
        using (painter.Save())
        {
            painter.Clip(new SKRect(0, 0, Width, Height), CornerRadius);
            painter.DrawSprite(sprite, SKRect.Create(-VisibleArea.Left * fullSize.X, -VisibleArea.Top * fullSize.Y, fullSize.X, fullSize.Y), Color.White);
        }
    }
}
