namespace Tarnvik.Engine;

/// <summary>A box that blocks touches to what is behind it.</summary>
public class Panel : Image
{
    public Panel(string name, PanelStyle look) : base(name, look.SpriteName)
    {
        ScalesWithHeight = look.ScalesWithHeight;
        BlocksTouches = true;
    }
}
