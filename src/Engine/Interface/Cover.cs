using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>One colour over the whole window; a clear one still stops touches.</summary>
public sealed class Cover : Element
{
    private readonly Color color;

    public Cover(string name, Color color) : base(name)
    {
        this.color = color;
        Anchor = Anchor.Window;
        BlocksTouches = true;
    }

    protected internal override void Paint(Painter painter)
    {
        if (color.A > 0) painter.Rect(new SKRect(0, 0, Width, Height), color);
    }
}
