using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Displays a text. Without a requested size, the label is as large as its text.</summary>
public class Label : Element
{
    /// <summary>Null while <c>row</c> holds the text instead.</summary>
    private string? text;

    private DigitLayout? row;
    private TextStyle style;
    private TextMode mode;
    private bool wraps;
    private float minFontSize;
    private TextLayout? layout;
    private float layoutWidth;

    /// <summary>
    /// The last frame that showed the previous text. If the label was visible, <see cref="TextBudget"/> doesn't delay its new text.
    /// </summary>
    private int lastDrawnFrame;

    public Label(string text, TextStyle style) : base("")
    {
        this.text = text ?? "";
        this.style = style;
    }

    public Label(string name, string text, TextStyle style) : this(text, style) => Name = name;

    public string Text
    {
        get => text ??= row!.Text.ToString();
        set => SetProperty(ref text, value ?? "");
    }

    public TextStyle Style
    {
        get => style;
        set => SetProperty(ref style, value);
    }

    public TextMode Mode
    {
        get => mode;
        set => SetProperty(ref mode, value);
    }

    /// <summary>
    /// For text that changes often: <c>label.SetText($"{minutes}:{seconds:D2}")</c>.
    /// Allocates no memory if the text is unchanged, or if it has only digits and colons and keeps its length.
    /// </summary>
    public void SetText(ref DefaultInterpolatedStringHandler words)
    {
        var now = words.Text;
        if (!now.SequenceEqual(text == null ? row!.Text : text))
        {
            if (!wraps && DigitLayout.CanShow(now)) SetDigits(now);
            else Text = now.ToString();
        }
        words.Clear();
    }

    /// <summary>Wraps the text between words at the width of the label.</summary>
    public bool Wraps
    {
        get => wraps;
        set => SetProperty(ref wraps, value);
    }

    /// <summary>If the text doesn't fit, it shrinks down to this font size. 0 means that it never shrinks.</summary>
    public float MinFontSize
    {
        get => minFontSize;
        set => SetProperty(ref minFontSize, value);
    }

    public TextAlign Align { get; set; } = TextAlign.Centre;

    /// <summary>The position of the text in a label that is higher: 0 for the top, 1 for the bottom.</summary>
    public float VerticalAlign { get; set; } = 0.5f;

    /// <summary>Overrides the colour of the style, unless null.</summary>
    public Color? Color { get; set; }

    /// <summary>True for text that must not appear late, such as that of buttons. <see cref="TextBudget"/> may delay other small text.</summary>
    internal bool IsDrawnAtOnce { get; init; }

    public override Point NaturalSize(float width) => LayOut(style.Size, width).Size;

    protected internal override void Paint(Painter painter)
    {
        if (text is "") return;
        var size = Size;
        // Small text may appear some frames late, see TextBudget. Reserving it here prevents that.
        if (IsDrawnAtOnce) painter.TryReserveText(CurrentLayout, mayWait: false);
        TextPainter.Current.Draw(painter, CurrentLayout, style, Color ?? style.Color, new SKRect(0, 0, size.X, size.Y), Align, VerticalAlign, FitScale);
    }

    /// <summary>The area that the letters cover, in the label's own coordinates. Excludes the empty space above and below the lines.</summary>
    internal SKRect InkBounds
    {
        get
        {
            var lines = CurrentLayout.Size * FitScale;
            var free = Size - lines;
            var ink = SKRect.Create(free.X * TextPainter.AlignmentFactor(Align), free.Y * VerticalAlign, lines.X, lines.Y);
            ink.Inflate(0, -CurrentLayout.FontSize * FitScale * (style.LineHeight - 0.8f) / 2);
            return ink;
        }
    }

    /// <summary>Computes and caches the layout before the text is first drawn.</summary>
    internal void PrepareLayout() => _ = CurrentLayout;

    private TextLayout CurrentLayout
    {
        get
        {
            if (layout != null && layoutWidth == Width) return layout;
            ClearCachedLayout();
            layoutWidth = Width;
            layout = BalanceLines(Fit(Size));
            layout.LastDrawnFrame = Math.Max(layout.LastDrawnFrame, lastDrawnFrame);
            return layout;
        }
    }

    private float FitScale => minFontSize > 0 && !wraps ? Math.Clamp(Width / CurrentLayout.Size.X, minFontSize / style.Size, 1) : 1;

    private TextLayout LayOut(float size, float width) =>
        text == null && !wraps ? row!.LayOut(size, style.LineHeight) : TextLayout.Of(Text, mode, size, style.LineHeight, wraps ? width : Auto);

    private void SetDigits(ReadOnlySpan<char> figures)
    {
        row ??= new DigitLayout();
        row.SetText(figures);
        text = null;
        InvalidateText();
    }

    private TextLayout Fit(Point box)
    {
        var whole = LayOut(style.Size, box.X);
        if (!wraps || minFontSize <= 0) return whole;
        var size = style.Size;
        while (size > minFontSize && (whole.Size.Y > box.Y + 0.5f || whole.Size.X > box.X + 0.5f))
        {
            size = MathF.Max(size - 1, minFontSize);
            whole = LayOut(size, box.X);
        }
        return whole;
    }

    private TextLayout BalanceLines(TextLayout whole)
    {
        if (!wraps || whole.Lines.Length < 2 || Align != TextAlign.Centre) return whole;
        var paragraphs = Text.Split('\n');
        return paragraphs.Length == whole.Lines.Length ? whole : new LineBalancer(mode, whole.FontSize, style.LineHeight, Width).Of(paragraphs);
    }

    private void SetProperty<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        InvalidateText();
    }

    private void InvalidateText()
    {
        ClearCachedLayout();
        RequestLayout();
    }

    private void ClearCachedLayout()
    {
        lastDrawnFrame = layout?.LastDrawnFrame ?? lastDrawnFrame;
        layout = null;
    }
}
