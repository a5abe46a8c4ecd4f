namespace Tarnvik.Engine;

/// <summary>The background of a window, a button or a text field. Touches on the panel don't reach what is behind it.</summary>
public class Panel : Image
{
    public Panel(string name, PanelStyle panelStyle) : base(name, panelStyle.SpriteName)
    {
        ScalesBordersWithHeight = panelStyle.ScalesBordersWithHeight;
        BlocksTouches = true;
    }
}
