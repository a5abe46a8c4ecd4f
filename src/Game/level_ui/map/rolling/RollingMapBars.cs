/*
 * Builds a title bar and a status bar, and gives the margin that keeps the map clear of both. The
 * caller creates the status label first, passes it to Footer and keeps it to change its text
 * later.
 */
namespace Tarnvik.LevelUi;

/// <summary>The bars above and below a rolling map that is shown by itself.</summary>
internal static class RollingMapBars
{
    /// <summary>
    /// MapMargin and the bars share these heights, so changing one moves the map's edge along with
    /// its bar.
    /// </summary>
    private const float HeaderHeight = 127, FooterHeight = 94;

    private static readonly Color barColor = Color.Hex("#623B40");
    private static readonly TextStyle titleStyle = new() { Size = 30, Color = Color.Hex("#FFE7A6") };

    /// <summary>What they leave of the window.</summary>
    public static Border MapMargin => new(0, HeaderHeight, 0, FooterHeight);

    /// <summary>
    /// The margins alone place the two lines: the title gets the upper 75 units of 127, the
    /// subtitle the lower 69.
    /// </summary>
    public static Element Header() => Bar("Demo Header - removable", Anchor.TopEdge, HeaderHeight,
        TextLine("title", "CINDRAL BRENMAR", titleStyle, new(0, 0, 0, 52)),
        TextLine("subtitle", "THE BRENMAR VALLEY", titleStyle with { Size = 16, Color = Color.Hex("#F1C7B9") }, new(0, 58, 0, 0)));

    public static Element Footer(Label status) => Bar("Demo Footer - removable", Anchor.BottomEdge, FooterHeight, status);

    public static Label StatusLabel() => TextLine("status", "DRAG TO EXPLORE  /  TAP A LEVEL", titleStyle with { Size = 19 }, default);

    private static Label TextLine(string name, string text, TextStyle style, Border margin) =>
        new(name, text, style) { Anchor = Anchor.Stretch, Margin = margin, Mode = TextMode.Shaped };

    /// <summary>
    /// The ground comes first among the children so that the text is drawn over it.
    /// </summary>
    private static Element Bar(string name, Anchor edge, float height, params SceneObject[] lines) => new(name)
    {
        Anchor = edge, Size = (Element.Auto, height), BlocksTouches = true,
        Children = [new CustomDrawing("ground", static (painter, size) => painter.Rect(new(0, 0, size.X, size.Y), barColor)) { Anchor = Anchor.Stretch }, .. lines],
    };
}
