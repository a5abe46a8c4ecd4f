using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A part of a picture, given in shares of it from the upper left: moving it scrolls the picture.</summary>
public sealed class CutImage(string name, string picture) : Element(name)
{
    private readonly Sprite sprite = World.Current.Assets.Sprite(picture);

    public SKRect Part { get; set; } = new(0, 0, 1, 1);

    /// <summary>How round its corners are.</summary>
    public float Corner { get; init; }

    public override Point Natural(float width) => sprite.Size * new Vector2(Part.Width, Part.Height);

    protected internal override void Paint(Painter painter)
    {
        if (Part.Width <= 0 || Part.Height <= 0) return;
        var whole = new Point(Width / Part.Width, Height / Part.Height);
        using (painter.Save())
        {
            painter.Clip(new SKRect(0, 0, Width, Height), Corner);
            painter.Sprite(sprite, SKRect.Create(-Part.Left * whole.X, -Part.Top * whole.Y, whole.X, whole.Y), Color.White);
        }
    }
}
