namespace Tarnvik.Engine;

/// <summary>A text. Without a size it is as large as its words.</summary>
public class Label : Element
{
    private string text;
    private TextStyle style;
    private TextMode mode;
    private bool wraps;

    public Label(string text, TextStyle style) : base("")
    {
        this.text = text;
        this.style = style;
    }

    public Label(string name, string text, TextStyle style) : this(text, style) => Name = name;

    public string Text
    {
        get => text;
        set => Change(ref text, value ?? "");
    }

    public TextStyle Style
    {
        get => style;
        set => Change(ref style, value);
    }

    public TextMode Mode
    {
        get => mode;
        set => Change(ref mode, value);
    }

    /// <summary>Breaks between words where the label ends.</summary>
    public bool Wraps
    {
        get => wraps;
        set => Change(ref wraps, value);
    }

    public TextAlign Align { get; set; } = TextAlign.Centre;

    /// <summary>Where the lines stand in a label that is higher: 0 at the top, 1 at the foot.</summary>
    public float Upright { get; set; } = 0.5f;

    /// <summary>When the text doesn't fit its letters shrink, down to this size. 0: they keep their size.</summary>
    public float SmallestSize { get; set; }

    /// <summary>Takes the place of the style's own colour.</summary>
    public Color? Color { get; set; }
}
