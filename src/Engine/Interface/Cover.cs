using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>One colour over the whole window; a clear one still stops touches.</summary>
public sealed class Cover : Element
{
    public Cover(string name, Color color) : base(name)
    {
        Color = color;
        Anchor = Anchor.Window;
        IsTarget = true;
    }

    public Color Color { get; set; }

    protected internal override void Paint(Painter painter)
    {
        if (Color.A > 0) painter.Rect(new SKRect(0, 0, Width, Height), Color);
    }
}
