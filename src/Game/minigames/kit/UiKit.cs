using SkiaSharp;

namespace Tarnvik.Minigames;

/// <summary>
/// What the screens of the games on the map are built from. They are laid out for 1080 x 1920 (<see cref="MinigameScreen"/>);
/// a place is the element's <see cref="SceneObject.Position"/>: from the middle of its parent, y up. Only buttons take touches.
/// </summary>
public abstract class UiKit
{
    /// <summary>How much larger things are here than on a canvas of 720 x 1280.</summary>
    private const float BorderScale = 1.5f;

    private const float LineHeight = 1.3f;

    public static Sprite Rounded => ShapeSprites.Rounded;
    public static Sprite Star => ShapeSprites.Star;

    public static Element Rect(string name, float x, float y, float width, float height) => SetBounds(new Element(name), x, y, width, height);

    /// <summary>A flat box with round corners.</summary>
    public static Image Panel(string name, float x, float y, float width, float height, Color color) =>
        SetBounds(new Image(name, Rounded) { Color = color }, x, y, width, height);

    /// <summary>A box of the game's own <see cref="Skin"/>.</summary>
    public static Image Panel(string name, float x, float y, float width, float height, PanelStyle look) =>
        SetBounds(look.ScalesWithHeight ? new Image(name, look.SpriteName) { ScalesWithHeight = true } : new ScaledBorderImage(name, look), x, y, width, height);

    public static Image Picture(string name, float x, float y, float width, float height, Sprite? sprite) =>
        SetBounds(new Image(name, sprite) { KeepAspect = true }, x, y, width, height);

    public static Image Picture(string name, float x, float y, float width, float height, string picture) =>
        Picture(name, x, y, width, height, World.Current.Assets.Sprite(picture));

    /// <summary>Centred and wrapped. A text that is too long shrinks.</summary>
    public static Label Label(string name, float x, float y, float width, float height, int size, TextStyle style, string text = "") =>
        FitText(SetBounds(new Label(name, text, style), x, y, width, height), size);

    public static Button Button(string name, float x, float y, float width, float height, PanelStyle look, string text, Action click)
    {
        var button = SetBounds(new Button(name, look, text) { Clicked = { click } }, x, y, width, height);
        button.Label.Name = "Label";
        button.Label.Size = (width - 20, height - 8);
        FitText(button.Label, (int)(height * 0.44f)).Wraps = false;
        return button;
    }

    /// <summary>The name of a window, astride its upper edge as on all other screens.</summary>
    public static Image TitlePlaque(Label title) => Panel("Plaque", 0, 0, title.Size.X + 110, 132, Skin.Plaque).FromTop(0, 20).With(title);

    /// <summary>A round button with two bars, which the typeface doesn't have.</summary>
    public static Button PauseButton(float x, float y, float side, Action click) =>
        Button("Pause", x, y, side, side, Skin.RoundBlueButton, "", click).With(
            Panel("Left Bar", -side * 0.11f, 2, side * 0.15f, side * 0.42f, Color.White),
            Panel("Right Bar", side * 0.11f, 2, side * 0.15f, side * 0.42f, Color.White));

    protected static Sprite? FindSprite(string sheet, string name) => World.Current.Assets.FindSprite($"{sheet}/{name}");

    private static T SetBounds<T>(T element, float x, float y, float width, float height) where T : Element
    {
        element.Position = new(x, y);
        element.Size = (width, height);
        return element;
    }

    private static Label FitText(Label label, int size)
    {
        var style = label.Style;
        var by = size / style.Size;
        label.Style = style with { Size = size, Outline = style.Outline * by, ShadowDistance = style.ShadowDistance * by, LineHeight = LineHeight };
        label.Wraps = true;
        label.MinFontSize = size * 0.6f;
        return label;
    }

    /// <summary>Its rims are as thick in the window as those of the other screens.</summary>
    private sealed class ScaledBorderImage(string name, PanelStyle look) : Image(name, look.SpriteName)
    {
        protected override void Paint(Painter painter) => painter.SlicedSprite(Sprite!, new SKRect(0, 0, Width, Height), Color, BorderScale);
    }
}

public sealed class FestivalUiArt : UiKit
{
    public static Sprite? Part(string name) => FindSprite("BrenmarSweetFestival/FestivalAtlas", name);
}

public class RescueUi : UiKit
{
    public static Sprite? Part(string name, string sheet) => FindSprite("BrenmarRescue/" + sheet, name);

    public static Sprite? DuckSprite(DuckPose pose) => Part($"Duck{pose}", "DuckStates");
}

/// <summary>The pins have the same duck.</summary>
public sealed class PinUi : RescueUi;
