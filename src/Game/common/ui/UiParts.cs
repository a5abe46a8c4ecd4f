namespace Tarnvik.Common;

/// <summary>Small interface elements that all modules use.</summary>
public static class UiParts
{
    public static Image Icon(string picture, float side) => Icon(picture, picture, side);

    public static Image Icon(string name, string picture, float side) => new(name, picture) { Size = (side, side), KeepAspect = true };

    public static Image Box(PanelStyle look, float width, float height, string name = "box") =>
        new(name, look.SpriteName) { Size = (width, height), ScalesWithHeight = look.ScalesWithHeight };

    public static Image Rays(float size, float alpha = 0.6f) => Rays(size, Palette.Sunlight.WithAlpha(alpha));

    /// <summary>Light rays that rotate slowly behind something important.</summary>
    public static Image Rays(float size, Color color) => new("rays", "shine_rays")
    {
        Size = (size, size), Color = color, Touchable = false, Components = [new SpinAnimation()],
    };

    /// <summary>Wraps the text, and shrinks it if it doesn't fit.</summary>
    public static Label WrappedLabel(string text, TextStyle style, float width, float height, string name = "txt") =>
        new(name, text, style) { Size = (width, height), Wraps = true, MinFontSize = 19 };

    /// <summary>A button with an icon instead of text. It is slightly higher than wide, because its image has a lip at the bottom.</summary>
    /// <param name="sign">The size of the icon. By default, about two thirds of the button's.</param>
    public static Button IconButton(string name, PanelStyle look, string icon, float side, Action click, float? sign = null) => new(name, look)
    {
        Size = (side, side * 1.04f), Clicked = { click },
        Children = [new Image("icon", icon) { Size = new Vector2(sign ?? side * 0.68f), Offset = (0, -3) }],
    };

    /// <summary>The area of a bar that extends beyond the interface column to both edges of the app window, however wide that is.</summary>
    public static SkiaSharp.SKRect FullWidthArea(Point column, float top, float bottom) => new(-5 * column.X, top, 6 * column.X, bottom);

    /// <summary>Scales the element up from nothing, with a slight bounce.</summary>
    public static T PopIn<T>(this T element, float delay = 0) where T : Element
    {
        element.Scale = Vector2.Zero;
        element.ScaleTo(1, 0.3f).WithEase(Eases.OutBack).WithDelay(delay).InRealTime();
        return element;
    }
}
