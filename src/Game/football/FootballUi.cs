/*
 * Builds labels, pictures and buttons whose sizes and offsets already fit together. The methods
 * keep no state: each Create method returns a new element that the caller places, while
 * WithCaption adds to the button it is given. Larger pieces are made from smaller ones, so a
 * change to CreateTextLine also reaches badges and level stars, and one to CreateWideButton
 * reaches price buttons.
 */
namespace Tarnvik.Football;

/// <summary>Creates UI elements for the football screens. Positions refer to a design area of 720 x 1280 units.</summary>
internal static class FootballUi
{
    public static readonly TextStyle SmallTextStyle = TextStyles.Heading with { FontSize = 24, OutlineWidth = 3 };
    public static readonly TextStyle TextOnGrassStyle = TextStyles.Heading with { FontSize = 38, OutlineWidth = 4.4f, OutlineColor = Palette.OutlineOnGreen };

    public static Element CreateLayoutArea(string name = "stage") => new(name) { Size = (720, 1280) };

    /// <summary>Creates the image of a footballer or the coach, with the feet at the given position.</summary>
    public static Image CreateCharacterImage(string spriteName, float x, float y, float size) => new("figure", spriteName)
    {
        Anchor = Anchor.TopLeft, Offset = (x, y), Pivot = (0.5f, 322 / 336f), Size = (272 * size, 336 * size),
        Components = [new PulseAnimation { MaxScale = 1.02f, PeriodSeconds = 1.5f + x % 7 / 10 }],
    };

    /// <summary>
    /// The pivot lies 46/160 down the picture. A character image created with the same x and y
    /// therefore has its feet at this point of the podium, not at its upper edge.
    /// </summary>
    public static Image CreatePodium(float x, float y, float size) => new("podium", "fb_podium")
    {
        Anchor = Anchor.TopLeft, Offset = (x, y), Pivot = (0.5f, 46 / 160f), Size = (400 * size, 160 * size),
    };

    public static Label CreateTextLine(string text, TextStyle style, float width, string name = "txt") =>
        new(name, text, style) { Size = (width, style.FontSize * 1.5f), MinFontSize = style.FontSize * 0.5f };

    /// <summary>Creates a line with a player's name. If the name is too long, it is shrunk, and also cut off if it still doesn't fit.</summary>
    public static Label CreatePlayerNameLine(string playerName, TextStyle style, float width, string name = "txt")
    {
        var line = PlayerWrittenTextFormatter.CreateSingleLineLabel(name, playerName, style, width, minFontSize: style.FontSize * 0.5f);
        // Gives the line the same height as CreateTextLine does, so that names and other texts
        // line up: a font size of 38 makes it 57 high.
        line.Size = (width, style.FontSize * 1.5f);
        return line;
    }

    public static Image CreateRibbon(Label title, float width, float height = 108)
    {
        // Moves the caller's own label up from the middle of the ribbon, by about 15 units at the
        // usual height of 108.
        title.Offset = (0, -height * 0.14f);
        return UiFactory.CreatePanelImage(Skin.TitleRibbon, width, height, "ribbon").WithChildren(title);
    }

    public static Button WithCaption(this Button button, string caption) =>
        button.WithChildren(new Label(
            "word", caption, SmallTextStyle)
        { Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, 14), BlocksTouches = true });

    public static Button CreateWideButton(string name, PanelStyle style, string text, Action onClicked, float width = 270) =>
        new(name, style, text) { Size = (width, 84), OnClicked = { onClicked } };

    public static Button CreatePriceButton(string name, PanelStyle style, int price, string currencyIcon, Action onClicked, float width = 270)
    {
        var button = CreateWideButton(name, style, NumberAndTimeFormat.FormatThousands(price), onClicked, width);
        // Makes room for the currency icon on the right. At a width of 270 the icon sits 79 right
        // of the centre, which is 56 from the edge at any width. Its 37 from the top is 5 above
        // the middle of the 84 high button, level with the label.
        button.Label.Offset = (-24, -5);
        button.HasCost = true;
        return button.WithChildren(UiFactory.CreateIcon(currencyIcon, 50).WithOffsetFromTopCentre(width / 2 - 56, 37));
    }

    public static Image CreateBadge(string text) =>
        UiFactory.CreatePanelImage(Skin.RedBadge, 44, 46, "badge").WithChildren(CreateTextLine(text, TextStyles.CounterNumber, 36, "count"));

    /// <summary>
    /// The number grows with the star, but its outline stays 3 wide: a star of 52 gets a font size
    /// of about 24.
    /// </summary>
    public static Image CreateLevelStar(int level, float size) => UiFactory.CreateIcon("star", size).WithChildren(
        CreateTextLine($"{level}", TextStyles.Number with { FontSize = size * 0.46f, OutlineWidth = 3, OutlineColor = Palette.OutlineOnGold }, size * 0.7f,
            "level"));
}
