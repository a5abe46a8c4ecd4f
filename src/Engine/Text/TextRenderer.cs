using System.Numerics;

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
        painter.Scale(0.01f, -0.01f);
        painter.Text(Text, Style, Vector2.Zero, color: Color);
    }
}
