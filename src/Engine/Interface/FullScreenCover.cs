using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Fills the whole app window with one colour and blocks touches, even if the colour is transparent.</summary>
public sealed class FullScreenCover : Element
{
    private readonly Color color;

    public FullScreenCover(string name, Color color) : base(name)
    {
        this.color = color;
        Anchor = Anchor.StretchToAppWindow;
        BlocksTouches = true;
    }

    protected internal override void Paint(Painter painter)
    {
        if (color.A > 0) painter.DrawRect(new SKRect(0, 0, Width, Height), color);
    }
}
