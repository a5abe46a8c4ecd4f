namespace Tarnvik.Common;

public static class UiFactory
{
    public static Image CreateIcon(string spriteName, float size) => CreateIcon(spriteName, spriteName, size);

    public static Image CreateIcon(string name, string spriteName, float size) => new(name, spriteName) { Size = (size, size), KeepsAspectRatio = true };

    public static Image CreatePanelImage(PanelStyle style, float width, float height, string name = "box") =>
        new(name, style.SpriteName) { Size = (width, height), ScalesBordersWithHeight = style.ScalesBordersWithHeight };

    public static Image CreateLightRays(float size, float alpha = 0.6f) => CreateLightRays(size, Palette.LightRays.WithAlpha(alpha));

    /// <summary>Creates light rays that rotate slowly behind something important, such as a prize.</summary>
    public static Image CreateLightRays(float size, Color color) => new("rays", "shine_rays")
    {
        Size = (size, size), Color = color, IsTouchable = false, Components = [new SpinAnimation()],
    };

    public static Label CreateWrappedLabel(string text, TextStyle style, float width, float height, string name = "txt") =>
        new(name, text, style) { Size = (width, height), WrapsLines = true, MinFontSize = 19 };

    public static Button CreateIconButton(string name, PanelStyle style, string iconSpriteName, float width, Action click, float? iconSize = null) =>
        new(name, style)
        {
            // Slightly taller than wide, because the image has a thick lower edge.
            Size = (width, width * 1.04f), OnClicked = { click },
            Children = [new Image("icon", iconSpriteName) { Size = new Vector2(iconSize ?? width * 0.68f), Offset = (0, -3) }],
        };

    /// <summary>
    /// Returns an area that reaches beyond both sides of the window, for backgrounds. The interface itself fills only a column in the middle.
    /// </summary>
    public static SkiaSharp.SKRect CreateFullWidthArea(Point columnSize, float top, float bottom) => new(-5 * columnSize.X, top, 6 * columnSize.X, bottom);

    public static T PopIn<T>(this T element, float delaySeconds = 0) where T : Element
    {
        element.Scale = Vector2.Zero;
        element.ScaleTo(1, 0.3f).WithEase(Easings.OutBack).WithDelay(delaySeconds).UseRealTime();
        return element;
    }
}
