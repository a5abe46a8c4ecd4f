namespace Tarnvik.Common;

/// <summary>The frames that the windows and views of the page share.</summary>
public static class Panels
{
    private const float TextWidth = 548, TextHeight = 150;

    private static readonly PanelStyle action = Skin.MainButton with { TextStyle = TextStyles.MainButton with { Size = 46 } };

    /// <summary>A word, and a button that closes it.</summary>
    public static Window MessageWindow(string name, string title, string text) => QuestionWindow(name, title, text, new Button("btn_ok", Skin.GreenButton, "باشه"));

    /// <summary>A question. Every answer closes it after it has acted; the last one is that of the back key.</summary>
    public static Window QuestionWindow(string name, string title, string text, params Button[] answers) =>
        QuestionWindow(name, title, new Label("txt", text, TextStyles.Heading) { Size = (TextWidth, TextHeight), Wraps = true, MinFontSize = 20 }, answers);

    /// <summary>A text of any length: the window grows with it as far as the page allows, and then the text scrolls. What nobody would read is cut.</summary>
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

    /// <summary>A window with its name on a plaque and a button that closes it. A higher one than 1130 doesn't fit.</summary>
    public static Window Window(string name, string title, Point size, params Element[] parts)
    {
        var window = new Window(name, Skin.WindowPanel) { Size = size, Children = [Plaque(title), .. parts] };
        window.Add(MenuParts.CloseButton(window.Close));
        return window;
    }

    /// <summary>The one main action, astride the lower edge of its window, and flatter than that of a level.</summary>
    public static Button MainButton(string name, string text, Action click) => new(name, action, text)
    {
        Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Size = (448, 116), Clicked = { click },
    };

    /// <summary>The view of a tab: a frame of 688 x 1000 between the counters and the bar, before the darkened garden.</summary>
    public static Element View(string name, string title, params Element[] parts) => FramedView(name, 1000, [Plaque(title), .. parts]);

    /// <summary>The same for a view with a head of its own, which takes the room of the plaque.</summary>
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

    /// <summary>A light field that fills a window, from here down and up to some room at its foot.</summary>
    public static Image Field(float top, float foot, params Element[] parts) =>
        new("field", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Stretch, Margin = new(32, top, 32, foot), Children = parts };

    /// <summary>The name of a window, astride its upper edge.</summary>
    public static Image Plaque(string title, float width = 380) => new("plaque", Skin.Plaque.SpriteName)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 14), Size = (width, 94), ScalesWithHeight = true,
        Children = [new Label("title", title, Skin.Plaque.TextStyle with { Size = 42 }) { Offset = (0, -3), Size = (width - 80, 64), MinFontSize = 24 }],
    };

    /// <summary>The same on a ribbon, for windows that tell of something festive.</summary>
    public static Image Ribbon(string title, float width = 584, float top = 34) => MenuParts.Ribbon(MenuParts.RibbonTitle(title), width, top);
}
