namespace Tarnvik.Common;

/// <summary>Creates windows and views in the common style of the game.</summary>
public static class Panels
{
    private const float TextWidth = 548, TextHeight = 150;

    private static readonly PanelStyle action = Skin.MainButton with { TextStyle = TextStyles.MainButton with { Size = 46 } };

    /// <summary>A window with a short text and an OK button.</summary>
    public static Window MessageWindow(string name, string title, string text) => QuestionWindow(name, title, text, new Button("btn_ok", Skin.GreenButton, "باشه"));

    /// <summary>A window with a question. Each answer runs its action and closes the window. The back key presses the last answer.</summary>
    public static Window QuestionWindow(string name, string title, string text, params Button[] answers) =>
        QuestionWindow(name, title, new Label("txt", text, TextStyles.Heading) { Size = (TextWidth, TextHeight), Wraps = true, MinFontSize = 20 }, answers);

    /// <summary>A window for a long text. It grows with the text up to a limit, then the text scrolls. Extremely long texts are cut off.</summary>
    public static Window LongMessageWindow(string name, string title, string text)
    {
        const float Highest = 720;
        const int Longest = 2_000;
        if (text.Length > Longest) text = string.Concat(text.EnumerateRunes().Take(Longest)) + "…";
        var words = new Label("txt", text, TextStyles.Heading) { Wraps = true };
        var height = Math.Clamp(words.NaturalSize(TextWidth).Y, TextHeight, Highest);
        return QuestionWindow(name, title, new ScrollView("words", "scroll_thumb") { Size = (TextWidth, height), Content = words },
            new Button("btn_ok", Skin.GreenButton, "باشه"));
    }

    private static Window QuestionWindow(string name, string title, Element words, params Button[] answers)
    {
        var window = new Window(name, Skin.WindowPanel)
        {
            Size = (MenuParts.Width, words.Size.Y + 230), Offset = (0, -20), Back = answers[^1].Press,
            Children =
            [
                Plaque(title, 460),
                words.Anchored(Anchor.Top, (0, 86)),
                new Row("answers") { Anchor = Anchor.Bottom, Offset = (0, -48), Gap = 20, FromRight = true, Children = answers },
            ],
        };
        foreach (var answer in answers)
        {
            answer.Size = (270, 84);
            answer.Clicked.Add(window.Close);
        }
        return window;
    }

    /// <summary>A window with its title on a plaque and a close button. The screen has room for a height of up to 1130.</summary>
    public static Window Window(string name, string title, Point size, params Element[] parts)
    {
        var window = new Window(name, Skin.WindowPanel) { Size = size, Children = [Plaque(title), .. parts] };
        window.Add(MenuParts.CloseButton(window.Close));
        return window;
    }

    /// <summary>The button for a window's main action. It overlaps the lower edge, and is flatter than <see cref="MenuParts.MainButton"/>.</summary>
    public static Button MainButton(string name, string text, Action click) => new(name, action, text)
    {
        Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Size = (448, 116), Clicked = { click },
    };

    /// <summary>The view of a main page tab: a panel of 688 x 1000 between the counters and the tab bar, in front of the darkened garden.</summary>
    public static Element View(string name, string title, params Element[] parts) => FramedView(name, 1000, [Plaque(title), .. parts]);

    /// <summary>A tab view with a header of its own instead of the plaque. Its panel is higher by the space that the plaque would take.</summary>
    public static Element TallView(string name, params Element[] parts) => FramedView(name, 1044, parts);

    private static Element FramedView(string name, float height, Element[] parts) => new(name)
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            new Cover("ground", Palette.Night.WithAlpha(0.6f)) { Components = [new BackdropFade()] },
            new Panel("frame", Skin.WindowPanel) { Size = (688, height), Offset = (0, 488 - height / 2), Children = parts, Components = [new SlideInAnimation()] },
        ],
    };

    /// <summary>A light area that fills a window between the given distances from its top and bottom.</summary>
    public static Image Field(float top, float foot, params Element[] parts) =>
        new("field", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Stretch, Margin = new(32, top, 32, foot), Children = parts };

    /// <summary>A plaque with a window's title. It overlaps the window's upper edge.</summary>
    public static Image Plaque(string title, float width = 380) => new("plaque", Skin.Plaque.SpriteName)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 14), Size = (width, 94), ScalesWithHeight = true,
        Children = [new Label("title", title, Skin.Plaque.TextStyle with { Size = 42 }) { Offset = (0, -3), Size = (width - 80, 64), MinFontSize = 24 }],
    };

    /// <summary>A ribbon with a window's title, as an alternative to the plaque.</summary>
    public static Image Ribbon(string title, float width = 584, float top = 34) => MenuParts.Ribbon(MenuParts.RibbonTitle(title), width, top);
}
