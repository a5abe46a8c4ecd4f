using SkiaSharp;

namespace Tarnvik.Minigames;

/// <summary>
/// Creates labels, buttons and images for a screen of 1080 x 1920 units. Positions are measured from the parent's centre, with y upwards. Only buttons react to
/// touches.
/// </summary>
public abstract class MinigameUi
{
    /// <summary>The minigames' layout is 1080 units wide, and that of other screens 720. This factor makes borders look equally thick on both.</summary>
    private const float BorderScale = 1.5f;

    private const float LineHeightRatio = 1.3f;

    public static Sprite Rounded => StarAndBoxSprites.Rounded;
    public static Sprite Star => StarAndBoxSprites.Star;

    public static Element Rect(string name, float x, float y, float width, float height) => SetBounds(new Element(name), x, y, width, height);

    public static Image Panel(string name, float x, float y, float width, float height, Color color) =>
        SetBounds(new Image(name, Rounded) { Color = color }, x, y, width, height);

    /// <summary>Creates a box in one of the styles that all windows of the game use (see <see cref="Skin"/>).</summary>
    public static Image Panel(string name, float x, float y, float width, float height, PanelStyle panelStyle) =>
        SetBounds(panelStyle.ScalesBordersWithHeight
            ? new Image(name, panelStyle.SpriteName) { ScalesBordersWithHeight = true }
            : new ScaledBorderImage(name, panelStyle), x, y, width, height);

    public static Image Picture(string name, float x, float y, float width, float height, Sprite? sprite) =>
        SetBounds(new Image(name, sprite) { KeepsAspectRatio = true }, x, y, width, height);

    public static Image Picture(string name, float x, float y, float width, float height, string spriteName) =>
        Picture(name, x, y, width, height, World.Current.Assets.GetSprite(spriteName));

    /// <summary>Creates a centred label that wraps long lines. If the text still doesn't fit, it is shown in a smaller font.</summary>
    public static Label Label(string name, float x, float y, float width, float height, int size, TextStyle style, string text = "") =>
        SetFontSizeAndWrap(SetBounds(new Label(name, text, style), x, y, width, height), size);

    public static Button Button(string name, float x, float y, float width, float height, PanelStyle panelStyle, string text, Action onClick)
    {
        var button = SetBounds(new Button(name, panelStyle, text) { OnClicked = { onClick } }, x, y, width, height);
        button.Label.Name = "Label";
        button.Label.Size = (width - 20, height - 8);
        SetFontSizeAndWrap(button.Label, (int)(height * 0.44f)).WrapsLines = false;
        return button;
    }

    /// <summary>Creates the sign with a window's title. It sits on the window's upper edge, as in other windows of the game.</summary>
    public static Image CreateTitlePlaque(Label title) =>
        Panel("Plaque", 0, 0, title.Size.X + 110, 132, Skin.TitlePlaque).WithOffsetFromTopCentre(0, 20).WithChildren(title);

    /// <summary>Creates a round pause button. Two boxes form the pause symbol, because the font doesn't contain it.</summary>
    public static Button CreatePauseButton(float x, float y, float size, Action onClick)
    {
        var button = Button("Pause", x, y, size, size, Skin.RoundBlueButton, "", onClick).WithChildren(
            Panel("Left Bar", -size * 0.11f, 2, size * 0.15f, size * 0.42f, Color.White),
            Panel("Right Bar", size * 0.11f, 2, size * 0.15f, size * 0.42f, Color.White));
        // Makes the button ignore the second click of a double click, which would continue the game.
        button.IsToggleButton = true;
        return button;
    }

    protected static Sprite? FindSprite(string sheetName, string name) => World.Current.Assets.FindSprite($"{sheetName}/{name}");

    private static T SetBounds<T>(T element, float x, float y, float width, float height) where T : Element
    {
        element.Position = new(x, y);
        element.Size = (width, height);
        return element;
    }

    private static Label SetFontSizeAndWrap(Label label, int fontSize)
    {
        var style = label.Style;
        var scale = fontSize / style.FontSize;
        label.Style = style with
        {
            FontSize = fontSize,
            OutlineWidth = style.OutlineWidth * scale,
            ShadowDistance = style.ShadowDistance * scale,
            LineHeightRatio = LineHeightRatio
        };
        label.WrapsLines = true;
        label.MinFontSize = fontSize * 0.6f;
        return label;
    }

    private sealed class ScaledBorderImage(string name, PanelStyle panelStyle) : Image(name, panelStyle.SpriteName)
    {
        protected override void Paint(Painter painter) => painter.DrawNineSliceSprite(Sprite!, new SKRect(0, 0, Width, Height), Color, BorderScale);
    }
}

public sealed class FestivalUiArt : MinigameUi
{
    public static Sprite? Part(string name) => FindSprite("BrenmarSweetFestival/FestivalAtlas", name);
}

public class RescueUi : MinigameUi
{
    public static Sprite? Part(string name, string sheet) => FindSprite("BrenmarRescue/" + sheet, name);

    public static Sprite? FindDuckSprite(DuckPose pose) => Part($"Duck{pose}", "DuckStates");
}

public sealed class PinUi : RescueUi;
