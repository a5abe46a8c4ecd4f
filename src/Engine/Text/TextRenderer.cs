using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>Draws a text in the world, such as a level number on the map, centred on its object. A font size of 100 is one world unit.</summary>
public sealed class TextRenderer : Renderer
{
    public string Text { get; set; } = "";

    public TextStyle Style { get; set; } = new();

    /// <summary>Null to use the colour of the style.</summary>
    public Color? Color { get; set; }

    public override void Draw(Painter painter)
    {
        if (Text.Length == 0) return;
        painter.Scale(0.01f, -0.01f);
        painter.DrawText(Text, Style, Vector2.Zero, color: Color);
    }
}
