using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

public sealed partial class Painter
{
    /// <summary>Draws a text centred on a point. The y axis must point down.</summary>
    /// <param name="color">Null to use the colour of the style.</param>
    public void DrawText(string text, TextStyle style, Vector2 centre, float scale = 1, Color? color = null)
    {
        var layout = TextLayout.GetOrCreate(text, TextMode.Persian, style.FontSize, style.LineHeightRatio);
        var halfSize = layout.Size / 2;
        using var _ = Save();
        Translate(centre.X, centre.Y);
        Scale(scale, scale);
        TextPainter.Current.Draw(
            this, layout, style, color ?? style.Color, new SKRect(-halfSize.X, -halfSize.Y, halfSize.X, halfSize.Y), TextAlign.Centre, 0.5f);
    }
}
