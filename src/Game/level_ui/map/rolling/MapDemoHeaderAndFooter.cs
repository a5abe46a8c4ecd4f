namespace Tarnvik.LevelUi;

/// <summary>Two bars for demos of the level map. The upper bar shows the map's name, and the lower bar says which level was tapped.</summary>
internal static class MapDemoHeaderAndFooter
{
    private const float HeaderHeight = 127, FooterHeight = 94;

    private static readonly Color barColor = Color.FromHex("#623B40");
    private static readonly TextStyle titleStyle = new() { FontSize = 30, Color = Color.FromHex("#FFE7A6") };

    /// <summary>The space above and below the map that the two bars need.</summary>
    public static Border MapMargin => new(0, HeaderHeight, 0, FooterHeight);

    public static Element CreateHeader() => CreateBar("Demo Header - removable", Anchor.StretchAlongTop, HeaderHeight,
        CreateTextLabel("title", "CINDRAL BRENMAR", titleStyle, new(0, 0, 0, 52)),
        CreateTextLabel("subtitle", "THE BRENMAR VALLEY", titleStyle with { FontSize = 16, Color = Color.FromHex("#F1C7B9") }, new(0, 58, 0, 0)));

    public static Element CreateFooter(Label statusLabel) => CreateBar("Demo Footer - removable", Anchor.StretchAlongBottom, FooterHeight, statusLabel);

    public static Label CreateStatusLabel() => CreateTextLabel("status", "DRAG TO EXPLORE  /  TAP A LEVEL", titleStyle with { FontSize = 19 }, default);

    private static Label CreateTextLabel(string name, string text, TextStyle style, Border margin) =>
        new(name, text, style) { Anchor = Anchor.Stretch, Margin = margin, Mode = TextMode.Shaped };

    private static Element CreateBar(string name, Anchor edge, float height, params SceneObject[] children) => new(name)
    {
        Anchor = edge, Size = (Element.AutoSize, height), BlocksTouches = true,
        Children = [new CustomDrawing("ground", static (painter, size) => painter.DrawRect(new(0, 0, size.X, size.Y), barColor)) { Anchor = Anchor.Stretch },
            .. children],
    };
}
