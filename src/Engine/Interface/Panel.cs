namespace Tarnvik.Engine;

/// <summary>A box that stops touches.</summary>
public class Panel : Image
{
    public Panel(string name, PanelStyle look) : base(name, look.SpriteName)
    {
        ScalesWithHeight = look.ScalesWithHeight;
        BlocksTouches = true;
    }
}
