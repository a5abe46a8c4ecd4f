using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Draws text layouts with outlines, shadows and gradients.</summary>
internal sealed class TextPainter
{
    private static readonly WorldLocal<TextPainter> current = new(() => new TextPainter());

    private readonly SKPaint fill = new() { IsAntialias = true };
    private readonly SKPaint line = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeJoin = SKStrokeJoin.Round, StrokeCap = SKStrokeCap.Round };
    private readonly Dictionary<(SKColor, SKColor, float), SKShader> gradients = [];

    public static TextPainter Current => current.Value;

    /// <summary>Draws a text into a box, in coordinates with y down.</summary>
    /// <param name="upright">The vertical position of the text in the box: 0 for the top, 1 for the bottom.</param>
    /// <param name="scale">Draws the letters larger or smaller than in the layout.</param>
    public void Draw(Painter painter, TextLayout layout, TextStyle style, Color color, SKRect box, TextAlign align, float upright, float scale = 1)
    {
        if (!painter.TryReserveText(layout)) return;
        var top = box.Top + (box.Height - layout.Size.Y * scale) * upright;
        var edge = style.Outline + style.ShadowDistance + layout.FontSize * scale * 0.4f;
        var size = layout.Size * scale;
        var left = (box.Width - size.X) * AlignmentFactor(align);

        // The outline would show through a transparent letter, so both are drawn opaque and fade as one layer.
        var faded = style.Outline > 0 && painter.Alpha * color.A < 0.999f;
        using (painter.Save())
        {
            if (faded)
            {
                painter.Layer(new SKRect(box.Left - edge, top - edge, box.Right + edge, top + size.Y + edge), color.A);
                color = color.WithAlpha(1);
            }
            painter.Move(box.Left, top);
            var words = new DrawnText(layout, style, color, painter.Alpha, box.Width, align, scale);
            painter.AddText(words, new SKRect(left - edge, -edge, left + size.X + edge, size.Y + edge));
        }
    }

    /// <summary>Draws the letters on a canvas whose origin is the upper left corner of the text.</summary>
    public void DrawGlyphs(SKCanvas canvas, in DrawnText words)
    {
        var (layout, style, color, alpha, width, align, scale) = words;
        canvas.Scale(scale);
        if (style.Outline > 0)
        {
            line.Color = style.OutlineColor.WithAlpha(style.OutlineColor.A * alpha);
            line.StrokeWidth = style.Outline * 2 / scale;
            if (style.ShadowDistance > 0) DrawLines(canvas, layout, width / scale, align, line, style.ShadowDistance / scale);
            DrawLines(canvas, layout, width / scale, align, line, 0);
        }
        fill.Color = color.WithAlpha(color.A * alpha);
        fill.Shader = style.BottomColor is { } foot ? Gradient(color, foot, layout.FontSize) : null;
        DrawLines(canvas, layout, width / scale, align, fill, 0);
    }

    /// <summary>The fraction of a line's free space that is to its left.</summary>
    public static float AlignmentFactor(TextAlign align) => align switch { TextAlign.Left => 0, TextAlign.Right => 1, _ => 0.5f };

    private static void DrawLines(SKCanvas canvas, TextLayout layout, float width, TextAlign align, SKPaint paint, float lower)
    {
        foreach (var line in layout.Lines)
        {
            if (line.Blob == null) continue;
            var x = (width - line.Width) * AlignmentFactor(align) - line.Left;
            // The canvas is moved instead of the text, because gradients are positioned relative to the canvas.
            canvas.Translate(x, line.Baseline + lower);
            canvas.DrawText(line.Blob, 0, 0, paint);
            canvas.Translate(-x, -line.Baseline - lower);
        }
    }

    private SKShader Gradient(SKColor top, SKColor foot, float size)
    {
        if (gradients.TryGetValue((top, foot, size), out var shader)) return shader;
        return gradients[(top, foot, size)] = SKShader.CreateLinearGradient(
            new SKPoint(0, -size * 0.66f), new SKPoint(0, 0), [top, foot], SKShaderTileMode.Clamp);
    }
}
