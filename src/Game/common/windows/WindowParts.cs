/*
 * Builds ready-styled elements whose sizes and positions are fixed here, so that windows match.
 * Each method returns a new element, and the caller adds it to a window. Larger parts are
 * assembled from smaller ones: CreateBuyButton extends CreateMainButton with a coin and a price
 * label, and a title ribbon wraps a label that the caller supplies.
 */
namespace Tarnvik.Common;

/// <summary>Creates the parts that many windows need, such as close buttons and main buttons.</summary>
internal static class WindowParts
{
    /// <summary>The usual width of a window. It leaves a margin on both sides of the screen.</summary>
    public const float DefaultWindowWidth = 656;

    private static readonly TextStyle mainButtonTextStyle = TextStyles.MainButton with { FontSize = 62 };

    /// <summary>
    /// The pivot is the button's middle, so that point lies 32 right of and 26 below the window's
    /// top left corner, whatever the button's size.
    /// </summary>
    public static Button CreateCloseButton(Action close) => new("btn_close", Skin.CloseButton)
    {
        Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (32, 26), OnClicked = { close },
    };

    /// <summary>Creates the button for a window's main action. It overlaps the window's lower edge.</summary>
    public static Button CreateMainButton(string name, string text, Action click, params Element[] icons)
    {
        var button = new Button(name, Skin.MainButton with { TextStyle = mainButtonTextStyle }, text)
        {
            // The centre is 16 above the window's edge and half the height is 75, so the button
            // reaches from 91 above the edge to 59 below it.
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -16), Size = (448, 150), OnClicked = { click },
        };
        foreach (var icon in icons) button.Add(icon);
        return button;
    }

    /// <summary>
    /// The price label comes from the caller, who can keep it and change its text later. It must
    /// already have its offset, as CreatePriceLabel sets it.
    /// </summary>
    public static Button CreateBuyButton(string name, string text, Action click, Label price)
    {
        var button = CreateMainButton(name, text, click, new Image("coin", "coin") { Offset = (-50, -6), Size = (62, 62) }, price);
        // Moves the text right to make room for the coin at -50 and the price at -128.
        button.Label.Offset = (90, -6);
        button.HasCost = true;
        return button;
    }

    /// <summary>
    /// The text starts empty, so the caller must fill in the price.
    /// </summary>
    public static Label CreatePriceLabel() => new("price", "", TextStyles.MainButton with { FontSize = 46, Color = Palette.LightRays }) { Offset = (-128, -6) };

    public static Image CreateArrowIcon() => new("forward", "arrow_left") { Anchor = Anchor.Left, Offset = (26, -6), Size = (66, 66) };

    /// <summary>
    /// With the default top of 34, the ribbon spans from 24 above the window's edge to 92 below it.
    /// Content should start lower than that.
    /// </summary>
    public static Image CreateTitleRibbon(Label title, float width = 584, float top = 34) => new("ribbon", Skin.TitleRibbon.SpriteName)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, top), Size = (width, 116), Children = [title],
    };

    public static Label CreateRibbonLabel(string text = "") =>
        new("title", text, TextStyles.TitleOnPink) { Offset = (0, -16), Size = (440, 70), MinFontSize = 30 };

    public static Image CreateLightRays(Point centre, float size, Color color) =>
        UiFactory.CreateLightRays(size, color).WithOffsetFromTopCentre(centre.X, centre.Y);

    /// <summary>Creates a round button with its caption below it.</summary>
    public static Element CreateRoundButton(string name, PanelStyle style, string iconSpriteName, string text, Action click) => new(name + "_place")
    {
        Size = (150, 132),
        Children =
        [
            new Button(name, style)
            {
                // The button takes 87 of the height of 132, which leaves 45 for the caption.
                Anchor = Anchor.Top,
                Size = (84, 87),
                OnClicked = { click },
                Children = [new Image("icon", iconSpriteName) { Size = (54, 54), Offset = (0, -3) }],
            },
            new Label(text, TextStyles.Heading with { FontSize = 24, OutlineWidth = 3 }) { Anchor = Anchor.Bottom },
        ],
    };

    /// <summary>
    /// The amount's font size follows the tile's height: a tile 100 high gets size 34.
    /// </summary>
    public static Element CreateLevelGoalTile(Sprite? sprite, string amount, Point size) => new Image("goal", Skin.GoalBackground.SpriteName)
    {
        Size = size,
        Children =
        [
            new Image("icon", sprite) { Anchor = Anchor.Stretch, Margin = new(14, 10, 14, 16), KeepsAspectRatio = true },
            new Label("count", amount, TextStyles.Number with { FontSize = size.Y * 0.34f }) { Anchor = Anchor.BottomRight, Offset = (-6, 4) },
        ],
    };

    /// <summary>Creates a heart icon for the button that starts a level, to show that playing costs one heart.</summary>
    public static Image CreateHeartCostIcon()
    {
        var price = new Label("-1", TextStyles.Number with { FontSize = 28, OutlineColor = Palette.OutlineOnRed }) { Offset = (0, -3) };
        var heart = new Image("heart", "heart_life") { Anchor = Anchor.Right, Offset = (-36, -8), Size = (74, 74), Children = [price] };
        // Infinite hearts can start or run out while the icon is on screen, so a watcher swaps the
        // sprite and hides the "-1" as long as playing is free.
        heart.Add(new ValueWatcher<bool>(static () => Hearts.AreHeartsInfinite, isInfinite =>
        {
            heart.Sprite = World.Current.Assets.GetSprite(isInfinite ? "heart_infinite" : "heart_life");
            price.Active = !isInfinite;
        }));
        return heart;
    }
}
