namespace Tarnvik.Common;

public static class WindowBuilder
{
    private const float MessageTextWidth = 548, MessageTextHeight = 150;

    private static readonly PanelStyle mainButtonStyle = Skin.MainButton with { TextStyle = TextStyles.MainButton with { FontSize = 46 } };

    public static Window CreateMessageWindow(string name, string title, string text) =>
        CreateQuestionWindow(name, title, text, new Button("btn_ok", Skin.GreenButton, "باشه"));

    /// <summary>Creates a window with a question and a button for each answer. Every answer closes the window. The back key presses the last button.</summary>
    public static Window CreateQuestionWindow(string name, string title, string text, params Button[] answerButtons) =>
        CreateQuestionWindow(name, title,
            new Label("txt", text, TextStyles.Heading) { Size = (MessageTextWidth, MessageTextHeight), WrapsLines = true, MinFontSize = 20 }, answerButtons);

    /// <summary>Creates a window that grows with its text up to a limit. A longer text scrolls.</summary>
    public static Window CreateLongMessageWindow(string name, string title, string text)
    {
        const float MaxHeight = 720;
        const int MaxLength = 2_000;
        if (text.Length > MaxLength) text = string.Concat(text.EnumerateRunes().Take(MaxLength)) + "…";
        var label = new Label("txt", text, TextStyles.Heading) { WrapsLines = true };
        var height = Math.Clamp(label.MeasureContent(MessageTextWidth).Y, MessageTextHeight, MaxHeight);
        return CreateQuestionWindow(name, title, new ScrollView("words", "scroll_thumb") { Size = (MessageTextWidth, height), Content = label },
            new Button("btn_ok", Skin.GreenButton, "باشه"));
    }

    private static Window CreateQuestionWindow(string name, string title, Element message, params Button[] answerButtons)
    {
        var window = new Window(name, Skin.WindowPanel)
        {
            Size = (WindowParts.DefaultWindowWidth, message.Size.Y + 230), Offset = (0, -20), BackKeyAction = answerButtons[^1].ClickIfUsable,
            Children =
            [
                CreateTitlePlaque(title, 460),
                message.WithAnchor(Anchor.Top, (0, 86)),
                new Row("answers") { Anchor = Anchor.Bottom, Offset = (0, -48), ChildSpacing = 20, IsRightToLeft = true, Children = answerButtons },
            ],
        };
        foreach (var answerButton in answerButtons)
        {
            answerButton.Size = (270, 84);
            answerButton.OnClicked.Add(window.Close);
        }
        return window;
    }

    /// <summary>Creates a window with a close button, and with its title on a plaque. A height of up to 1130 fits on the screen.</summary>
    public static Window CreateWindow(string name, string title, Point size, params Element[] children)
    {
        var window = new Window(name, Skin.WindowPanel) { Size = size, Children = [CreateTitlePlaque(title), .. children] };
        window.Add(WindowParts.CreateCloseButton(window.Close));
        return window;
    }

    /// <summary>
    /// Creates the button for a window's main action. It overlaps the window's lower edge, and is a smaller version of
    /// <see cref="WindowParts.CreateMainButton"/>.
    /// </summary>
    public static Button CreateMainButton(string name, string text, Action click) => new(name, mainButtonStyle, text)
    {
        Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Size = (448, 116), OnClicked = { click },
    };

    /// <summary>Creates the view for a tab of the main page: a panel of 688 x 1000 that fits between the counters and the tab bar.</summary>
    public static Element CreateTabView(string name, string title, params Element[] children) =>
        CreateFramedTabView(name, 1000, [CreateTitlePlaque(title), .. children]);

    /// <summary>Like <see cref="CreateTabView"/>, but taller, for a view that has its own header instead of a title plaque.</summary>
    public static Element CreateTallTabView(string name, params Element[] children) => CreateFramedTabView(name, 1044, children);

    private static Element CreateFramedTabView(string name, float height, Element[] children) => new(name)
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            new FullScreenCover("ground", Palette.DarkBackdrop.WithAlpha(0.6f)) { Components = [new BackdropFadeIn()] },
            new Panel("frame", Skin.WindowPanel)
            {
                Size = (688, height), Offset = (0, 488 - height / 2), Children = children, Components = [new SlideInAnimation()]
            },
        ],
    };

    /// <summary>
    /// Creates the light panel behind a window's content.
    /// <paramref name="top"/> and <paramref name="bottom"/> are its distances from the window's upper and lower edges.
    /// </summary>
    public static Image CreateInnerPanel(float top, float bottom, params Element[] children) =>
        new("field", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Stretch, Margin = new(32, top, 32, bottom), Children = children };

    public static Image CreateTitlePlaque(string title, float width = 380) => new("plaque", Skin.TitlePlaque.SpriteName)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 14), Size = (width, 94), ScalesBordersWithHeight = true,
        Children = [new Label("title", title, Skin.TitlePlaque.TextStyle with { FontSize = 42 })
        {
            Offset = (0, -3), Size = (width - 80, 64), MinFontSize = 24
        }],
    };

    public static Image CreateTitleRibbon(string title, float width = 584, float top = 34) =>
        WindowParts.CreateTitleRibbon(WindowParts.CreateRibbonLabel(title), width, top);
}
