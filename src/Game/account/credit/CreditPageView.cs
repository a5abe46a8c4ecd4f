/*
 * Builds a page of the credit window from cards, texts, bars and buttons at fixed design
 * coordinates. A showing starts with BeginUpdate; the row methods then combine the smaller pieces,
 * and every piece goes through Element, which keeps the built elements. On later showings only the
 * values given to D, the amount of a bar and the visibility of a notice take effect. Boxes,
 * pictures, colours, fixed texts and click actions stay as they were first given.
 */
using Tarnvik.Net;
using static Tarnvik.Account.CreditStyle;

namespace Tarnvik.Account;

/// <summary>
/// One page of the credit window. A page says all that is on it at each showing: the first showing builds its elements, and later
/// ones find them again by kind, name and count, and only rewrite values. So it must say the same things in the same order each time.
/// </summary>
internal sealed class CreditPageView : Element
{
    private readonly Dictionary<string, Element> elements = [];
    private readonly Dictionary<string, int> counters = [];

    public CreditPageView(string name) : base(name) => Anchor = Anchor.Stretch;

    /// <summary>
    /// Must come before the first piece of each showing. Without it the counts would run on, and a
    /// second showing would build new elements over the old ones.
    /// </summary>
    public void BeginUpdate() => counters.Clear();

    public Image Pic(string name, string picture, DesignRect box) =>
        Element("Image", name, box, () => new Image(name, picture) { KeepAspect = picture == CrestImage });

    public Image Card(DesignRect box) => Pic("Card", PalePanelImage, box);

    /// <summary>A text that never changes.</summary>
    public Label T(string name, string text, DesignRect box, float size, Color color, TextAlign align = TextAlign.Centre, string ground = PalePanelImage) =>
        Element("Text", name, box, () =>
        {
            var label = ShapedLabel(name, size, color, ground);
            label.Align = align;
            CreditText.Write(label, text);
            return label;
        });

    /// <summary>A value.</summary>
    public Label D(string name, string value, DesignRect box, float size, Color color)
    {
        // T writes the value only when it builds the label, so the Write below brings in later
        // values. On the first showing that Write changes nothing, because CreditText skips a text
        // equal to its last one.
        var label = T(name, value, box, size, color);
        CreditText.Write(label, value);
        return label;
    }

    public void Button(string name, string picture, string text, DesignRect box, Action click, float size = 27) => Element("Button", name, box, () =>
    {
        var label = StretchOverButton(ShapedLabel(name + "Label", size, picture == PalePanelImage ? Brown : Color.White, picture));
        CreditText.Write(label, text);
        return new Button(name, picture) { Clicked = { click }, Children = [label] };
    });

    /// <summary>A groove and what fills it, from the left.</summary>
    public void Fill(string name, DesignRect groove, float amount)
    {
        Pic(name + "Background", BarBackgroundImage, groove);
        // The filling lies 2 units inside the groove on each side: a groove of 350 x 14 gets a
        // filling of 346 x 10.
        var filling = Pic(name + "Fill", BarFillImage, (groove.X + 2, groove.Y + 2, groove.Width - 4, groove.Height - 4));
        filling.FillFrom = FillFrom.Left;
        filling.Fill = Math.Clamp(amount, 0, 1);
    }

    /// <summary>
    /// The label is built even while hidden, so the notice can come and go without changing the set
    /// of elements.
    /// </summary>
    public void SetAckNotice(bool visible) =>
        T("AckNotice", "ثبت مشاهده انجام نشد؛ دفعهٔ بعد دوباره نمایش داده میشود", (60, 846, 480, 30), 16, Brown).Active = visible;

    /// <summary>The local server has no money to give, and the pages say so.</summary>
    public static bool HasPrizeNotice => ServerAddress.IsLocal;

    public void SetPrizeNotice(bool visible) =>
        T("PrizeNotice", CreditTexts.NoCashPrizeText, (60, 846, 480, 30), 17, Pink).Active = visible && HasPrizeNotice;

    // ---- rows, by their upper edges

    public void Row(string name, string label, int value, float y)
    {
        Card((63, y, 474, 64));
        T(name, label, (188, y + 8, 330, 45), 21, Brown, TextAlign.Right);
        D(name + "Value", CreditTexts.N(value), (77, y + 8, 107, 45), 27, Green);
    }

    public void GrowthProgress(string name, string icon, string title, int points, int cap, float y)
    {
        Card((63, y, 474, 100));
        Pic(name, icon, (452, y + 9, 72, 72));
        T("Category", title, (208, y + 10, 240, 36), 21, Brown);
        D(name + "Points", CreditTexts.JoinNumbers(points, cap), (78, y + 12, 126, 36), 24, Green);
        // A cap below 1 gives an empty bar instead of a division by zero. 48 of 100 points fill
        // 0.48, and points above the cap are clamped to a full bar.
        Fill(name, (88, y + 70, 350, 14), cap < 1 ? 0 : (float)points / cap);
    }

    /// <summary>
    /// The names are the same for each row, so only the call order ties a value to its title. If
    /// two rows swapped places later, their values would move but their titles would stay.
    /// </summary>
    public void RuleRow(string title, string value, string note, float y)
    {
        Card((63, y, 474, 92));
        T("RuleTitle", title, (228, y + 8, 292, 33), 18, Brown);
        D("RuleValue", value, (77, y + 8, 145, 33), 22, Green);
        T("RuleNote", note, (78, y + 49, 444, 29), 15, Brown);
    }

    public void RuleCard(string key, string title, string note, string reward, float y, float rewardSize = 26)
    {
        Card((63, y, 474, 111));
        Element("Line", key, (225, y + 15, 1, 81), () => new CustomDrawing(key + "Divider", static (painter, size) =>
            painter.Rect(new SkiaSharp.SKRect(0, 0, size.X, size.Y), Divider)));
        // Without a note the title moves down from 10 to 32, near the middle of the card. The
        // empty note is still built.
        T(key + "Title", title, (238, y + (note.Length == 0 ? 32 : 10), 281, 39), 23, Brown, TextAlign.Right);
        T(key + "Note", note, (237, y + 53, 282, 49), 18, Brown, TextAlign.Right);
        D(key + "Reward", reward, (74, y + 9, 139, 94), rewardSize, Green);
    }

    private TKind Element<TKind>(string kind, string name, DesignRect box, Func<TKind> build) where TKind : Element
    {
        // The second card of a showing has the use "Image:Card" and the count 1, so its key is
        // "Image:Card#1". The kind keeps a picture and a text of the same name apart, which the
        // cast below relies on.
        var use = $"{kind}:{name}";
        var count = counters.GetValueOrDefault(use);
        counters[use] = count + 1;
        var key = $"{use}#{count}";
        if (!elements.TryGetValue(key, out var element)) Add(elements[key] = element = box.ApplyTo(build()));
        return (TKind)element;
    }
}
