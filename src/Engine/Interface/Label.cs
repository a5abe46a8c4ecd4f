using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Displays text. Without a requested size, the label is as large as its text.</summary>
public class Label : Element
{
    /// <summary>Null while <see cref="digitLayout"/> holds the text instead. The text then has only digits and colons, for example in a countdown.</summary>
    private string? text;

    private DigitLayout? digitLayout;
    private TextStyle style;
    private TextMode mode;
    private bool wrapsLines;
    private float minFontSize;
    private TextLayout? layout;
    private float layoutWidth;

    /// <summary>The last frame that showed the old text. If it was recent, the new text is drawn at once, so that the label isn't empty for a moment.</summary>
    private int lastFrameOfOldText;

    public Label(string text, TextStyle style) : base("")
    {
        this.text = text ?? "";
        this.style = style;
    }

    public Label(string name, string text, TextStyle style) : this(text, style) => Name = name;

    public string Text
    {
        get => text ??= digitLayout!.Text.ToString();
        set => SetTextProperty(ref text, value ?? "");
    }

    public TextStyle Style
    {
        get => style;
        set => SetTextProperty(ref style, value);
    }

    public TextMode Mode
    {
        get => mode;
        set => SetTextProperty(ref mode, value);
    }

    /// <summary>
    /// Sets a text that changes often: <c>label.SetText($"{minutes}:{seconds:D2}")</c>. Allocates no memory if the text is unchanged, or if it has only digits
    /// and colons and keeps its length.
    /// </summary>
    public void SetText(ref DefaultInterpolatedStringHandler interpolatedText)
    {
        var newText = interpolatedText.Text;
        if (!newText.SequenceEqual(text == null ? digitLayout!.Text : text))
        {
            if (!wrapsLines && DigitLayout.ContainsOnlyDigitsAndColons(newText)) SetDigits(newText);
            else Text = newText.ToString();
        }
        interpolatedText.Clear();
    }

    public bool WrapsLines
    {
        get => wrapsLines;
        set => SetTextProperty(ref wrapsLines, value);
    }

    /// <summary>If the text doesn't fit, it shrinks down to this font size. 0 means that it never shrinks.</summary>
    public float MinFontSize
    {
        get => minFontSize;
        set => SetTextProperty(ref minFontSize, value);
    }

    public TextAlign HorizontalAlign { get; set; } = TextAlign.Centre;

    /// <summary>The vertical position of the text if the label is taller than its text: 0 for the top, 1 for the bottom.</summary>
    public float VerticalAlign { get; set; } = 0.5f;

    /// <summary>Null to use the colour of the style.</summary>
    public Color? Color { get; set; }

    /// <summary>
    /// True if the text must appear at once, as on buttons. By default, <see cref="PerFrameTextLimiter"/> may delay new text for a few frames, because drawing
    /// it is slow.
    /// </summary>
    internal bool IsNeverDelayed { get; init; }

    public override Point MeasureContent(float width) => LayOutText(style.FontSize, width).Size;

    protected internal override void Paint(Painter painter)
    {
        if (text is "") return;
        var size = Size;
        // PerFrameTextLimiter may delay small text for some frames. This call makes sure that the text is drawn now.
        if (IsNeverDelayed) painter.TryAddTextToFrame(CurrentLayout, canDelayText: false);
        TextPainter.Current.Draw(
            painter, CurrentLayout, style, Color ?? style.Color, new SKRect(0, 0, size.X, size.Y), HorizontalAlign, VerticalAlign, ScaleToFitWidth);
    }

    /// <summary>The area that the letters cover, in the label's own coordinates. Excludes the empty space above and below the lines.</summary>
    internal SKRect VisibleTextBounds
    {
        get
        {
            var textSize = CurrentLayout.Size * ScaleToFitWidth;
            var freeSpace = Size - textSize;
            var bounds = SKRect.Create(freeSpace.X * TextPainter.GetAlignmentFactor(HorizontalAlign), freeSpace.Y * VerticalAlign, textSize.X, textSize.Y);
            bounds.Inflate(0, -CurrentLayout.FontSize * ScaleToFitWidth * (style.LineHeightRatio - 0.8f) / 2);
            return bounds;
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
            layout = BalanceLines(ShrinkTextToFit(Size));
            layout.LastDrawnFrame = Math.Max(layout.LastDrawnFrame, lastFrameOfOldText);
            return layout;
        }
    }

    private float ScaleToFitWidth => minFontSize > 0 && !wrapsLines ? Math.Clamp(Width / CurrentLayout.Size.X, minFontSize / style.FontSize, 1) : 1;

    private TextLayout LayOutText(float fontSize, float maxWidth) =>
        text == null && !wrapsLines
            ? digitLayout!.UpdateLayout(fontSize, style.LineHeightRatio)
            : TextLayout.GetOrCreate(Text, mode, fontSize, style.LineHeightRatio, wrapsLines ? maxWidth : AutoSize);

    private void SetDigits(ReadOnlySpan<char> digits)
    {
        digitLayout ??= new DigitLayout();
        digitLayout.SetText(digits);
        text = null;
        InvalidateText();
    }

    private TextLayout ShrinkTextToFit(Point availableSize)
    {
        var textLayout = LayOutText(style.FontSize, availableSize.X);
        if (!wrapsLines || minFontSize <= 0) return textLayout;
        var fontSize = style.FontSize;
        while (fontSize > minFontSize && (textLayout.Size.Y > availableSize.Y + 0.5f || textLayout.Size.X > availableSize.X + 0.5f))
        {
            fontSize = MathF.Max(fontSize - 1, minFontSize);
            textLayout = LayOutText(fontSize, availableSize.X);
        }
        return textLayout;
    }

    private TextLayout BalanceLines(TextLayout textLayout)
    {
        if (!wrapsLines || textLayout.Lines.Length < 2 || HorizontalAlign != TextAlign.Centre) return textLayout;
        var paragraphs = Text.Split('\n');
        return paragraphs.Length == textLayout.Lines.Length
            ? textLayout
            : new LineBreakBalancer(mode, textLayout.FontSize, style.LineHeightRatio, Width).LayOutParagraphs(paragraphs);
    }

    private void SetTextProperty<T>(ref T field, T value)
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
        lastFrameOfOldText = layout?.LastDrawnFrame ?? lastFrameOfOldText;
        layout = null;
    }
}
