using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A text. Without a size it is as large as its words.</summary>
public partial class Label : Element
{
    /// <summary>As a share of the longest.</summary>
    private const float ShortLine = 0.4f;

    /// <summary>Null while the row shows it.</summary>
    private string? text;

    private FigureRow? row;
    private TextStyle style;
    private TextMode mode;
    private bool wraps;
    private float smallestSize;
    private TextLayout? layout;
    private float laidOutFor;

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

    public override Point Natural(float width) => Lay(style.Size, width).Size;

    protected internal override void Paint(Painter painter)
    {
        if (text is "") return;
        var size = Size;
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
            laidOutFor = Width;
            return layout = Evened(Fit(Size));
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

    /// <summary>The centred lines of a paragraph break between sentences or clauses, or are made about equally long: no word stands alone under the others.</summary>
    private TextLayout Evened(TextLayout whole)
    {
        if (!wraps || whole.Lines.Length < 2 || Align != TextAlign.Centre) return whole;
        var paragraphs = Text.Split('\n');
        if (paragraphs.Length == whole.Lines.Length) return whole;
        var even = new TextLayout[paragraphs.Length];
        for (var i = 0; i < even.Length; i++) even[i] = Evened(paragraphs[i], whole.FontSize);
        return even.Length == 1 ? even[0] : TextLayout.Stacked(even);
    }

    private TextLayout Evened(string paragraph, float size)
    {
        var whole = Lay(paragraph, Width);
        var lines = whole.Lines;
        if (lines.Length < 2) return whole;
        if ((Apart(SentenceEnd()) ?? Apart(ClauseEnd())) is { } apart) return apart;
        if (lines[^1].Width > ShortLine * whole.Size.X) return whole;
        var mean = lines.Average(static line => line.Width);
        for (var width = mean + size; width < whole.Size.X; width += size)
        {
            // Narrower than its longest word, a line would break within that.
            if (width < Width / 2) continue;
            var even = Lay(paragraph, width);
            if (even.Lines.Length == lines.Length) return even;
        }
        return whole;

        TextLayout Lay(string words, float width) => TextLayout.Of(words, mode, size, style.LineHeight, width);

        // Whole parts fill the lines, if that makes no more lines and no short one. Shaped texts are in another order.
        TextLayout? Apart(Regex end)
        {
            if (mode == TextMode.Shaped) return null;
            var rows = new List<string>();
            foreach (var part in end.Split(paragraph))
            {
                if (rows.Count > 0 && Lay($"{rows[^1]} {part}", Width).Lines.Length == 1) rows[^1] += " " + part;
                else rows.Add(part);
            }
            if (rows.Count < 2) return null;
            var layout = TextLayout.Stacked([.. rows.Select(row => Evened(row, size))]);
            return layout.Lines.Length == lines.Length && layout.Lines.Min(static line => line.Width) > ShortLine * layout.Size.X ? layout : null;
        }
    }

    [GeneratedRegex("(?<=[.!?؟؛]) ")]
    private static partial Regex SentenceEnd();

    [GeneratedRegex("(?<=،) ")]
    private static partial Regex ClauseEnd();

    private void Renew<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Renewed();
    }

    private void Renewed()
    {
        layout = null;
        Reshape();
    }
}
