using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Shows a part of an image. <see cref="VisiblePart"/> is in fractions of the image's size, and moving it scrolls the image.</summary>
public sealed class CroppedImage(string name, string picture) : Element(name)
{
    private readonly Sprite sprite = World.Current.Assets.Sprite(picture);

    public SKRect VisiblePart { get; set; } = new(0, 0, 1, 1);

    public float CornerRadius { get; init; }

    public override Point NaturalSize(float width) => sprite.Size * new Vector2(VisiblePart.Width, VisiblePart.Height);

    protected internal override void Paint(Painter painter)
    {
        if (VisiblePart.Width <= 0 || VisiblePart.Height <= 0) return;
        var whole = new Point(Width / VisiblePart.Width, Height / VisiblePart.Height);
        using (painter.Save())
        {
            painter.Clip(new SKRect(0, 0, Width, Height), CornerRadius);
            painter.Sprite(sprite, SKRect.Create(-VisiblePart.Left * whole.X, -VisiblePart.Top * whole.Y, whole.X, whole.Y), Color.White);
        }
    }
}
