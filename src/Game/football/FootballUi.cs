namespace Tarnvik.Football;

/// <summary>What the football screens are put together from. Places are those of the drawings' notes, on a stage of 720 x 1280.</summary>
internal static class FootballUi
{
    public static readonly TextStyle Small = TextStyles.Heading with { Size = 24, Outline = 3 };
    public static readonly TextStyle OnGrass = TextStyles.Heading with { Size = 38, Outline = 4.4f, OutlineColor = Palette.OnGreen };

    public static Element DesignArea(string name = "stage") => new(name) { Size = (720, 1280) };

    /// <summary>A player or the coach, standing with both feet on the place.</summary>
    public static Image CharacterImage(string picture, float x, float y, float size) => new("figure", picture)
    {
        Anchor = Anchor.TopLeft, Offset = (x, y), Pivot = (0.5f, 322 / 336f), Size = (272 * size, 336 * size),
        Components = [new PulseAnimation { MaxScale = 1.02f, Seconds = 1.5f + x % 7 / 10 }],
    };

    /// <summary>The cake that a player stands on.</summary>
    public static Image Podium(float x, float y, float size) => new("podium", "fb_podium")
    {
        Anchor = Anchor.TopLeft, Offset = (x, y), Pivot = (0.5f, 46 / 160f), Size = (400 * size, 160 * size),
    };

    /// <summary>One line that shrinks when it is too long.</summary>
    public static Label TextLine(string text, TextStyle style, float width, string name = "txt") =>
        new(name, text, style) { Size = (width, style.Size * 1.5f), MinFontSize = style.Size * 0.5f };

    public static Image Ribbon(Label title, float width, float height = 108)
    {
        title.Offset = (0, -height * 0.14f);
        return UiParts.Box(Skin.Ribbon, width, height, "ribbon").With(title);
    }

    /// <summary>With a word below it.</summary>
    public static Button WithCaption(this Button button, string word) =>
        button.With(new Label("word", word, Small) { Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, 14), BlocksTouches = true });

    public static Button WideButton(string name, PanelStyle look, string text, Action click, float width = 270) =>
        new(name, look, text) { Size = (width, 84), Clicked = { click } };

    /// <summary>A button that says what it costs.</summary>
    public static Button PriceButton(string name, PanelStyle look, int price, string currency, Action click, float width = 270)
    {
        var button = WideButton(name, look, NumberFormat.Grouped(price), click, width);
        button.Label.Offset = (-24, -5);
        button.TakesMoney = true;
        return button.With(UiParts.Icon(currency, 50).FromTop(width / 2 - 56, 37));
    }

    public static Image Badge(string text) => UiParts.Box(Skin.RedBadge, 44, 46, "badge").With(TextLine(text, TextStyles.Counter, 36, "count"));

    public static Image LevelStar(int level, float size) => UiParts.Icon("star", size).With(
        TextLine($"{level}", TextStyles.Number with { Size = size * 0.46f, Outline = 3, OutlineColor = Palette.OnGold }, size * 0.7f, "level"));
}
