/*
 * Creates the elements of one credit page on its first display and finds them again on later ones.
 * The helpers for pictures, labels, buttons and cards all go through Element, which builds a key
 * from kind, name and a running count and calls the factory only for a new key.
 * PrepareToReuseElements must therefore run before each refill. Whatever a factory sets stays as
 * first created; changing values are written after the lookup.
 */
using Tarnvik.Net;
using static Tarnvik.Account.PrizeCreditWindowStyle;

namespace Tarnvik.Account;

/// <summary>
/// One page of the window about the player's prize bonus. The page reuses its elements when it is shown again. Elements with the same name are matched by their
/// order, so always add them in the same order.
/// </summary>
internal sealed class PrizeCreditWindowPage : Element
{
    /// <summary>
    /// Keys look like "Image:Card#2", the third card on the page.
    /// </summary>
    private readonly Dictionary<string, Element> elements = [];
    /// <summary>
    /// Counts how often each kind and name was added since the last reset.
    /// </summary>
    private readonly Dictionary<string, int> counters = [];

    public PrizeCreditWindowPage(string name) : base(name) => Anchor = Anchor.Stretch;

    public void PrepareToReuseElements() => counters.Clear();

    /// <summary>
    /// On reuse, the sprite and rectangle passed in are ignored. Only the crest keeps its
    /// proportions; other sprites fill the rectangle.
    /// </summary>
    public Image Pic(string name, string spriteName, PrizeCreditWindowRect rect) =>
        Element("Image", name, rect, () => new Image(name, spriteName) { KeepsAspectRatio = spriteName == CrestSpriteName });

    public Image Card(PrizeCreditWindowRect rect) => Pic("Card", PalePanelSpriteName, rect);

    public Label AddStaticLabel(
        string name, string text, PrizeCreditWindowRect rect, float size, Color color, TextAlign align = TextAlign.Centre,
        string backgroundSpriteName = PalePanelSpriteName) =>
        Element("Text", name, rect, () =>
        {
            var label = CreatePersianLabel(name, size, color, backgroundSpriteName);
            label.HorizontalAlign = align;
            CreditText.Write(label, text);
            return label;
        });

    /// <summary>Adds a label, or updates its text if the label already exists. <see cref="AddStaticLabel"/> alone would keep the old text.</summary>
    public Label AddOrUpdateLabel(string name, string value, PrizeCreditWindowRect rect, float size, Color color)
    {
        var label = AddStaticLabel(name, value, rect, size, color);
        CreditText.Write(label, value);
        return label;
    }

    /// <summary>
    /// The text, sprite and click action of the first call are kept, so the action must read
    /// current state when it runs instead of capturing values from one visit.
    /// </summary>
    public void Button(string name, string spriteName, string text, PrizeCreditWindowRect rect, Action click, float size = 27) =>
        Element("Button", name, rect, () =>
    {
        var label = StretchLabelOverButton(CreatePersianLabel(name + "Label", size, spriteName == PalePanelSpriteName ? Brown : Color.White, spriteName));
        CreditText.Write(label, text);
        return new Button(name, spriteName) { OnClicked = { click }, Children = [label] };
    });

    /// <summary>Adds a progress bar, which fills from left to right. <paramref name="amount"/> is between 0 and 1.</summary>
    public void Fill(string name, PrizeCreditWindowRect barArea, float amount)
    {
        Pic(name + "Background", BarBackgroundSpriteName, barArea);
        // The fill is inset by 2 on each side, so the background shows as a border.
        var fillImage = Pic(name + "Fill", BarFillSpriteName, (barArea.X + 2, barArea.Y + 2, barArea.Width - 4, barArea.Height - 4));
        fillImage.FillOrigin = FillOrigin.Left;
        fillImage.VisibleFraction = Math.Clamp(amount, 0, 1);
    }

    /// <summary>
    /// The label is created even when hidden, which lets a later call find it and switch it either
    /// way.
    /// </summary>
    public void SetAckNotice(bool visible) =>
        AddStaticLabel("AckNotice", "ثبت مشاهده انجام نشد؛ دفعهٔ بعد دوباره نمایش داده میشود", (60, 846, 480, 30), 16, Brown).Active = visible;

    /// <summary>True on the local server, which pays no cash prizes. The pages must tell the player so.</summary>
    public static bool IsPrizeDisclaimerNeeded => ServerAddress.IsLocalServer;

    public void SetPrizeDisclaimerVisible(bool visible) =>
        AddStaticLabel("PrizeNotice", PrizeCreditTexts.PrizeDisclaimerText, (60, 846, 480, 30), 17, Pink).Active = visible && IsPrizeDisclaimerNeeded;

    // ---- rows: y is their upper edge

    public void Row(string name, string label, int value, float y)
    {
        Card((63, y, 474, 64));
        AddStaticLabel(name, label, (188, y + 8, 330, 45), 21, Brown, TextAlign.Right);
        AddOrUpdateLabel(name + "Value", PrizeCreditTexts.FormatNumber(value), (77, y + 8, 107, 45), 27, Green);
    }

    /// <summary>
    /// The name must be unique on the page for the points and the bar, while "Category" is shared
    /// and matched by order.
    /// </summary>
    public void GrowthProgress(string name, string icon, string title, int points, int cap, float y)
    {
        Card((63, y, 474, 100));
        Pic(name, icon, (452, y + 9, 72, 72));
        AddStaticLabel("Category", title, (208, y + 10, 240, 36), 21, Brown);
        AddOrUpdateLabel(name + "Points", PrizeCreditTexts.FormatNumberList(points, cap), (78, y + 12, 126, 36), 24, Green);
        // A cap below 1 gives an empty bar and avoids dividing by zero. Otherwise 30 of 120 points
        // fill 0.25.
        Fill(name, (88, y + 70, 350, 14), cap < 1 ? 0 : (float)points / cap);
    }

    /// <summary>
    /// Has no name parameter, so rows are identified only by the order of the calls.
    /// </summary>
    public void RuleRow(string title, string value, string note, float y)
    {
        Card((63, y, 474, 92));
        AddStaticLabel("RuleTitle", title, (228, y + 8, 292, 33), 18, Brown);
        AddOrUpdateLabel("RuleValue", value, (77, y + 8, 145, 33), 22, Green);
        AddStaticLabel("RuleNote", note, (78, y + 49, 444, 29), 15, Brown);
    }

    /// <summary>
    /// The key keeps the texts of several cards apart. Only the reward is updated on reuse; the
    /// title and note stay.
    /// </summary>
    public void RuleCard(string key, string title, string note, string reward, float y, float rewardSize = 26)
    {
        Card((63, y, 474, 111));
        Element("Line", key, (225, y + 15, 1, 81), () => new CustomDrawing(key + "Divider", static (painter, size) =>
            painter.DrawRect(new SkiaSharp.SKRect(0, 0, size.X, size.Y), DividerColor)));
        // Without a note, the title starts 32 below the card's edge instead of 10, nearer to the
        // middle.
        AddStaticLabel(key + "Title", title, (238, y + (note.Length == 0 ? 32 : 10), 281, 39), 23, Brown, TextAlign.Right);
        AddStaticLabel(key + "Note", note, (237, y + 53, 282, 49), 18, Brown, TextAlign.Right);
        AddOrUpdateLabel(key + "Reward", reward, (74, y + 9, 139, 94), rewardSize, Green);
    }

    /// <summary>
    /// Returns the next element of this kind and name, creating, placing and adding it if needed.
    /// Use one element type per kind: the kind is part of the key, and that is what makes the final
    /// cast valid.
    /// </summary>
    private TKind Element<TKind>(string kind, string name, PrizeCreditWindowRect rect, Func<TKind> createElement) where TKind : Element
    {
        var elementKind = $"{kind}:{name}";
        var count = counters.GetValueOrDefault(elementKind);
        counters[elementKind] = count + 1;
        var key = $"{elementKind}#{count}";
        if (!elements.TryGetValue(key, out var element)) Add(elements[key] = element = rect.ApplyToElement(createElement()));
        return (TKind)element;
    }
}
