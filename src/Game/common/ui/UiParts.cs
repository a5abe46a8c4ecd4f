namespace Tarnvik.Common;

/// <summary>Small things that screens of every room are put together from.</summary>
public static class UiParts
{
    public static Image Icon(string picture, float side) => Icon(picture, picture, side);

    public static Image Icon(string name, string picture, float side) => new(name, picture) { Size = (side, side), KeepAspect = true };

    public static Image Box(PanelStyle look, float width, float height, string name = "box") =>
        new(name, look.SpriteName) { Size = (width, height), ScalesWithHeight = look.ScalesWithHeight };

    public static Image Rays(float size, float alpha = 0.6f) => Rays(size, Palette.Sunlight.WithAlpha(alpha));

    /// <summary>Light that turns slowly behind what matters.</summary>
    public static Image Rays(float size, Color color) => new("rays", "shine_rays")
    {
        Size = (size, size), Color = color, Touchable = false, Components = [new SpinAnimation()],
    };

    /// <summary>Wrapped. A text that is too long shrinks.</summary>
    public static Label WrappedLabel(string text, TextStyle style, float width, float height, string name = "txt") =>
        new(name, text, style) { Size = (width, height), Wraps = true, MinFontSize = 19 };

    /// <summary>A button with a sign in the place of a word. Its lip makes it a little higher than wide.</summary>
    /// <param name="sign">The side of the sign, where it isn't about two thirds of the button's.</param>
    public static Button IconButton(string name, PanelStyle look, string icon, float side, Action click, float? sign = null) => new(name, look)
    {
        Size = (side, side * 1.04f), Clicked = { click },
        Children = [new Image("icon", icon) { Size = new Vector2(sign ?? side * 0.68f), Offset = (0, -3) }],
    };

    /// <summary>The area of a bar that goes on beyond the column of the interface, to the edges of a window however wide.</summary>
    public static SkiaSharp.SKRect FullWidthArea(Point column, float top, float bottom) => new(-5 * column.X, top, 6 * column.X, bottom);

    /// <summary>Springs out of nothing.</summary>
    public static T PopIn<T>(this T element, float delay = 0) where T : Element
    {
        element.Scale = Vector2.Zero;
        element.ScaleTo(1, 0.3f).WithEase(Eases.OutBack).WithDelay(delay).InRealTime();
        return element;
    }
}
