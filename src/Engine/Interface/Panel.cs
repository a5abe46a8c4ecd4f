namespace Tarnvik.Engine;

/// <summary>A box that blocks touches to what is behind it.</summary>
public class Panel : Image
{
    public Panel(string name, PanelStyle panelStyle) : base(name, panelStyle.SpriteName)
    {
        ScalesBordersWithHeight = panelStyle.ScalesBordersWithHeight;
        BlocksTouches = true;
    }
}
