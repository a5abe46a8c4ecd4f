namespace Tarnvik.Common;

/// <summary>Elements that several windows share.</summary>
internal static class MenuParts
{
    /// <summary>The usual width of a window. It leaves a margin on both sides of the screen.</summary>
    public const float Width = 656;

    private static readonly TextStyle mainButtonText = TextStyles.MainButton with { Size = 62 };

    public static Button CloseButton(Action close) => new("btn_close", Skin.CloseButton)
    {
        Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (32, 26), Clicked = { close },
    };

    /// <summary>The button for a window's main action. It overlaps the window's lower edge.</summary>
    public static Button MainButton(string name, string text, Action click, params Element[] icons)
    {
        var button = new Button(name, Skin.MainButton with { TextStyle = mainButtonText }, text)
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -16), Size = (448, 150), Clicked = { click },
        };
        foreach (var icon in icons) button.Add(icon);
        return button;
    }

    /// <summary>The main button of a window that sells something for coins.</summary>
    public static Button BuyButton(string name, string text, Action click, Label price)
    {
        var button = MainButton(name, text, click, new Image("coin", "coin") { Offset = (-50, -6), Size = (62, 62) }, price);
        button.Label.Offset = (90, -6);
        button.TakesMoney = true;
        return button;
    }

    public static Label Price() => new("price", "", TextStyles.MainButton with { Size = 46, Color = Palette.Sunlight }) { Offset = (-128, -6) };

    public static Image ForwardIcon() => new("forward", "arrow_left") { Anchor = Anchor.Left, Offset = (26, -6), Size = (66, 66) };

    public static Image Ribbon(Label title, float width = 584, float top = 34) => new("ribbon", Skin.Ribbon.SpriteName)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, top), Size = (width, 116), Children = [title],
    };

    public static Label RibbonTitle(string text = "") =>
        new("title", text, TextStyles.PinkTitle) { Offset = (0, -16), Size = (440, 70), MinFontSize = 30 };

    public static Image Rays(Point place, float size, Color color) => UiParts.Rays(size, color).FromTop(place.X, place.Y);

    /// <summary>A round button with its caption below it.</summary>
    public static Element RoundButton(string name, PanelStyle look, string icon, string text, Action click) => new(name + "_place")
    {
        Size = (150, 132),
        Children =
        [
            new Button(name, look)
            {
                Anchor = Anchor.Top,
                Size = (84, 87),
                Clicked = { click },
                Children = [new Image("icon", icon) { Size = (54, 54), Offset = (0, -3) }],
            },
            new Label(text, TextStyles.Heading with { Size = 24, Outline = 3 }) { Anchor = Anchor.Bottom },
        ],
    };

    public static Element GoalTile(Sprite? picture, string amount, Point size) => new Image("goal", Skin.Tray.SpriteName)
    {
        Size = size,
        Children =
        [
            new Image("icon", picture) { Anchor = Anchor.Stretch, Margin = new(14, 10, 14, 16), KeepAspect = true },
            new Label("count", amount, TextStyles.Number with { Size = size.Y * 0.34f }) { Anchor = Anchor.BottomRight, Offset = (-6, 4) },
        ],
    };

    /// <summary>A heart for the button that starts a level. It shows that playing costs one heart.</summary>
    public static Image HeartCost()
    {
        var price = new Label("-1", TextStyles.Number with { Size = 28, OutlineColor = Palette.OnRed }) { Offset = (0, -3) };
        var heart = new Image("heart", "heart_life") { Anchor = Anchor.Right, Offset = (-36, -8), Size = (74, 74), Children = [price] };
        // Infinite hearts may begin or end while the button is visible.
        heart.Add(new ValueWatcher<bool>(static () => Hearts.IsInfinite, isInfinite =>
        {
            heart.Sprite = World.Current.Assets.Sprite(isInfinite ? "heart_infinite" : "heart_life");
            price.Active = !isInfinite;
        }));
        return heart;
    }
}
