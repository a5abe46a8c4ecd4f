using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

public sealed partial class Painter
{
    /// <summary>Draws a text centred on a point, in coordinates with y down.</summary>
    /// <param name="color">Overrides the colour of the style, unless null.</param>
    public void Text(string text, TextStyle style, Vector2 middle, float scale = 1, Color? color = null)
    {
        var layout = TextLayout.Of(text, TextMode.Persian, style.Size, style.LineHeight);
        var half = layout.Size / 2;
        using var _ = Save();
        Move(middle.X, middle.Y);
        Scale(scale, scale);
        TextPainter.Current.Draw(this, layout, style, color ?? style.Color, new SKRect(-half.X, -half.Y, half.X, half.Y), TextAlign.Centre, 0.5f);
    }
}
