using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A text in the world, centred on its object: scores that float up, numbers on pieces. 100 units of its style are one of the world.</summary>
public sealed class TextRenderer : Renderer
{
    public string Text { get; set; } = "";

    public TextStyle Style { get; set; } = new();

    /// <summary>Takes the place of the style's own colour.</summary>
    public Color? Color { get; set; }

    public override void Draw(Painter painter)
    {
        if (Text.Length == 0) return;
        var layout = TextLayout.Of(Text, TextMode.Persian, Style.Size, Style.LineHeight);
        var half = layout.Size / 2;
        painter.Scale(0.01f, -0.01f);
        TextPainter.Current.Draw(painter, layout, Style, Color ?? Style.Color, new SKRect(-half.X, -half.Y, half.X, half.Y), TextAlign.Centre, 0.5f);
    }
}
