using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A text in the world, centred on its object: scores that float up, numbers on pieces. 100 units of its style are one of the world.</summary>
public sealed class TextRenderer : Renderer
{
    private string text = "";
    private TextStyle style = new();
    private TextMode mode;
    private TextLayout? layout;

    public string Text
    {
        get => text;
        set
        {
            if (text == value) return;
            text = value;
            layout = null;
        }
    }

    public TextStyle Style
    {
        get => style;
        set
        {
            if (ReferenceEquals(style, value)) return;
            style = value;
            layout = null;
        }
    }

    public TextMode Mode
    {
        get => mode;
        set
        {
            if (mode == value) return;
            mode = value;
            layout = null;
        }
    }

    /// <summary>Takes the place of the style's own colour.</summary>
    public Color? Color { get; set; }

    /// <summary>Fades letters and outline together.</summary>
    public float Alpha { get; set; } = 1;

    public override void Draw(Painter painter)
    {
        if (text.Length == 0 || Alpha <= 0) return;
        layout ??= TextLayout.Of(text, mode, style.Size, style.LineHeight);
        var half = layout.Size / 2;
        painter.Scale(0.01f, -0.01f);
        painter.Fade(Alpha);
        TextPainter.Current.Draw(painter, layout, style, Color ?? style.Color, new SKRect(-half.X, -half.Y, half.X, half.Y), TextAlign.Centre, 0.5f);
    }
}
