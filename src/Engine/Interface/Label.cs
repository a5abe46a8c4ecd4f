using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A text. Without a size it is as large as its words.</summary>
public class Label : Element
{
    /// <summary>Null while the row shows it.</summary>
    private string? text;

    private DigitLayout? row;
    private TextStyle style;
    private TextMode mode;
    private bool wraps;
    private float minFontSize;
    private TextLayout? layout;
    private float layoutWidth;

    /// <summary>When the words before were last seen. Others that take their place don't wait as <see cref="TextBudget"/> do.</summary>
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
    /// For what changes again and again: <c>label.Write($"{minutes}:{seconds:D2}")</c>. As long as it is the same, or consists
    /// of figures and colons, it makes no garbage.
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

    /// <summary>Breaks between words where the label ends.</summary>
    public bool Wraps
    {
        get => wraps;
        set => SetProperty(ref wraps, value);
    }

    /// <summary>When the text doesn't fit, its letters shrink, down to this size. 0: they keep their size.</summary>
    public float MinFontSize
    {
        get => minFontSize;
        set => SetProperty(ref minFontSize, value);
    }

    public TextAlign Align { get; set; } = TextAlign.Centre;

    /// <summary>Where the lines stand in a label that is higher: 0 at its top, 1 at its foot.</summary>
    public float VerticalAlign { get; set; } = 0.5f;

    /// <summary>Takes the place of the style's own colour.</summary>
    public Color? Color { get; set; }

    /// <summary>These words are seen first: they never come late, however small.</summary>
    internal bool IsDrawnAtOnce { get; init; }

    public override Point NaturalSize(float width) => LayOut(style.Size, width).Size;

    protected internal override void Paint(Painter painter)
    {
        if (text is "") return;
        var size = Size;
        // What was taken already doesn't wait when it is drawn.
        if (IsDrawnAtOnce) painter.TryReserveText(CurrentLayout, mayWait: false);
        TextPainter.Current.Draw(painter, CurrentLayout, style, Color ?? style.Color, new SKRect(0, 0, size.X, size.Y), Align, VerticalAlign, FitScale);
    }

    /// <summary>Where the letters stand, from the upper left corner, without the air above and below the lines.</summary>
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

    /// <summary>Finds the places of the letters before they are drawn.</summary>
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
