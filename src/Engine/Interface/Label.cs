using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A text. Without a size it is as large as its words.</summary>
public class Label : Element
{
    /// <summary>Null while the row shows it.</summary>
    private string? text;

    private FigureRow? row;
    private TextStyle style;
    private TextMode mode;
    private bool wraps;
    private float smallestSize;
    private TextLayout? layout;
    private float laidOutFor;

    /// <summary>When the words before were last seen. Others that take their place don't wait as <see cref="FreshWords"/> do.</summary>
    private int seenOn;

    public Label(string text, TextStyle style) : base("")
    {
        this.text = text ?? "";
        this.style = style;
    }

    public Label(string name, string text, TextStyle style) : this(text, style) => Name = name;

    public string Text
    {
        get => text ??= row!.Text.ToString();
        set => Renew(ref text, value ?? "");
    }

    public TextStyle Style
    {
        get => style;
        set => Renew(ref style, value);
    }

    public TextMode Mode
    {
        get => mode;
        set => Renew(ref mode, value);
    }

    /// <summary>
    /// For what changes again and again: <c>label.Write($"{minutes}:{seconds:D2}")</c>. As long as it is the same, or consists
    /// of figures and colons, it makes no garbage.
    /// </summary>
    public void Write(ref DefaultInterpolatedStringHandler words)
    {
        var now = words.Text;
        if (!now.SequenceEqual(text == null ? row!.Text : text))
        {
            if (!wraps && FigureRow.Takes(now)) WriteOver(now);
            else Text = now.ToString();
        }
        words.Clear();
    }

    /// <summary>Breaks between words where the label ends.</summary>
    public bool Wraps
    {
        get => wraps;
        set => Renew(ref wraps, value);
    }

    /// <summary>When the text doesn't fit, its letters shrink, down to this size. 0: they keep their size.</summary>
    public float SmallestSize
    {
        get => smallestSize;
        set => Renew(ref smallestSize, value);
    }

    public TextAlign Align { get; set; } = TextAlign.Centre;

    /// <summary>Where the lines stand in a label that is higher: 0 at its top, 1 at its foot.</summary>
    public float Upright { get; set; } = 0.5f;

    /// <summary>Takes the place of the style's own colour.</summary>
    public Color? Color { get; set; }

    /// <summary>These words are seen first: they never come late, however small.</summary>
    internal bool IsPrompt { get; init; }

    public override Point Natural(float width) => Lay(style.Size, width).Size;

    protected internal override void Paint(Painter painter)
    {
        if (text is "") return;
        var size = Size;
        // What was taken already doesn't wait when it is drawn.
        if (IsPrompt) painter.Takes(Laid, mayWait: false);
        TextPainter.Current.Draw(painter, Laid, style, Color ?? style.Color, new SKRect(0, 0, size.X, size.Y), Align, Upright, Shrunk);
    }

    /// <summary>Where the letters stand, from the upper left corner, without the air above and below the lines.</summary>
    internal SKRect Ink
    {
        get
        {
            var lines = Laid.Size * Shrunk;
            var free = Size - lines;
            var ink = SKRect.Create(free.X * TextPainter.Share(Align), free.Y * Upright, lines.X, lines.Y);
            ink.Inflate(0, -Laid.FontSize * Shrunk * (style.LineHeight - 0.8f) / 2);
            return ink;
        }
    }

    /// <summary>Finds the places of the letters before they are drawn.</summary>
    internal void Set() => _ = Laid;

    private TextLayout Laid
    {
        get
        {
            if (layout != null && laidOutFor == Width) return layout;
            Forget();
            laidOutFor = Width;
            layout = Evened(Fit(Size));
            layout.SeenOn = Math.Max(layout.SeenOn, seenOn);
            return layout;
        }
    }

    private float Shrunk => smallestSize > 0 && !wraps ? Math.Clamp(Width / Laid.Size.X, smallestSize / style.Size, 1) : 1;

    private TextLayout Lay(float size, float width) =>
        text == null && !wraps ? row!.Lay(size, style.LineHeight) : TextLayout.Of(Text, mode, size, style.LineHeight, wraps ? width : Auto);

    private void WriteOver(ReadOnlySpan<char> figures)
    {
        row ??= new FigureRow();
        row.Write(figures);
        text = null;
        Renewed();
    }

    private TextLayout Fit(Point box)
    {
        var whole = Lay(style.Size, box.X);
        if (!wraps || smallestSize <= 0) return whole;
        var size = style.Size;
        while (size > smallestSize && (whole.Size.Y > box.Y + 0.5f || whole.Size.X > box.X + 0.5f))
        {
            size = MathF.Max(size - 1, smallestSize);
            whole = Lay(size, box.X);
        }
        return whole;
    }

    private TextLayout Evened(TextLayout whole)
    {
        if (!wraps || whole.Lines.Length < 2 || Align != TextAlign.Centre) return whole;
        var paragraphs = Text.Split('\n');
        return paragraphs.Length == whole.Lines.Length ? whole : new CentredLines(mode, whole.FontSize, style.LineHeight, Width).Of(paragraphs);
    }

    private void Renew<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Renewed();
    }

    private void Renewed()
    {
        Forget();
        Reshape();
    }

    private void Forget()
    {
        seenOn = layout?.SeenOn ?? seenOn;
        layout = null;
    }
}
