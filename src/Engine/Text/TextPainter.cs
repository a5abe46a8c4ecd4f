using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Draws text layouts with outlines, shadows and gradients.</summary>
internal sealed class TextPainter
{
    private static readonly PerWorldValue<TextPainter> current = new(() => new TextPainter());

    private readonly SKPaint letterPaint = new() { IsAntialias = true };
    private readonly SKPaint outlinePaint = new()
    {
        IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeJoin = SKStrokeJoin.Round, StrokeCap = SKStrokeCap.Round
    };
    private readonly Dictionary<(SKColor, SKColor, float), SKShader> gradients = [];

    public static TextPainter Current => current.Value;

    /// <summary>Draws a text into a box. The painter's y axis must point down.</summary>
    /// <param name="verticalAlign">The vertical position of the text in the box: 0 for the top, 1 for the bottom.</param>
    /// <param name="scale">Draws the letters larger or smaller than in the layout.</param>
    public void Draw(Painter painter, TextLayout layout, TextStyle style, Color color, SKRect box, TextAlign align, float verticalAlign, float scale = 1)
    {
        if (!painter.TryAddTextToFrame(layout)) return;
        var top = box.Top + (box.Height - layout.Size.Y * scale) * verticalAlign;
        var margin = style.OutlineWidth + style.ShadowDistance + layout.FontSize * scale * 0.4f;
        var size = layout.Size * scale;
        var left = (box.Width - size.X) * GetAlignmentFactor(align);

        // The outline would show through transparent letters. So draw the letters and the outline opaque, and fade them together as one layer.
        var isTransparent = style.OutlineWidth > 0 && painter.Alpha * color.A < 0.999f;
        using (painter.Save())
        {
            if (isTransparent)
            {
                painter.BeginLayer(new SKRect(box.Left - margin, top - margin, box.Right + margin, top + size.Y + margin), color.A);
                color = color.WithAlpha(1);
            }
            painter.Translate(box.Left, top);
            var text = new TextDrawData(layout, style, color, painter.Alpha, box.Width, align, scale);
            painter.AddText(text, new SKRect(left - margin, -margin, left + size.X + margin, size.Y + margin));
        }
    }

    /// <summary>Draws the letters on a canvas, whose origin must be at the left edge of the text's box, level with the top of the text.</summary>
    public void DrawGlyphs(SKCanvas canvas, in TextDrawData text)
    {
        var (layout, style, color, alpha, width, align, scale) = text;
        canvas.Scale(scale);
        if (style.OutlineWidth > 0)
        {
            outlinePaint.Color = style.OutlineColor.WithAlpha(style.OutlineColor.A * alpha);
            outlinePaint.StrokeWidth = style.OutlineWidth * 2 / scale;
            if (style.ShadowDistance > 0) DrawLines(canvas, layout, width / scale, align, outlinePaint, style.ShadowDistance / scale);
            DrawLines(canvas, layout, width / scale, align, outlinePaint, 0);
        }
        letterPaint.Color = color.WithAlpha(color.A * alpha);
        letterPaint.Shader = style.GradientBottomColor is { } bottom ? GetGradientShader(color, bottom, layout.FontSize) : null;
        DrawLines(canvas, layout, width / scale, align, letterPaint, 0);
    }

    /// <summary>How much of a line's free space goes to the left of the text: 0 for none, 1 for all of it.</summary>
    public static float GetAlignmentFactor(TextAlign align) => align switch { TextAlign.Left => 0, TextAlign.Right => 1, _ => 0.5f };

    private static void DrawLines(SKCanvas canvas, TextLayout layout, float width, TextAlign align, SKPaint paint, float yOffset)
    {
        foreach (var line in layout.Lines)
        {
            if (line.Glyphs == null) continue;
            var x = (width - line.Width) * GetAlignmentFactor(align) - line.Left;
            // Move the canvas instead of the text: gradients are positioned relative to the canvas, and must move with the text.
            canvas.Translate(x, line.Baseline + yOffset);
            canvas.DrawText(line.Glyphs, 0, 0, paint);
            canvas.Translate(-x, -line.Baseline - yOffset);
        }
    }

    private SKShader GetGradientShader(SKColor topColor, SKColor bottomColor, float fontSize)
    {
        if (gradients.TryGetValue((topColor, bottomColor, fontSize), out var shader)) return shader;
        return gradients[(topColor, bottomColor, fontSize)] = SKShader.CreateLinearGradient(
            new SKPoint(0, -fontSize * 0.66f), new SKPoint(0, 0), [topColor, bottomColor], SKShaderTileMode.Clamp);
    }
}
