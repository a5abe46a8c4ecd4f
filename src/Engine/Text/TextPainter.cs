using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Draws laid-out texts with outlines, drops and gradients.</summary>
internal sealed class TextPainter
{
    private static readonly WorldLocal<TextPainter> Slot = new(() => new TextPainter());

    private readonly SKPaint fill = new() { IsAntialias = true };
    private readonly SKPaint line = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeJoin = SKStrokeJoin.Round, StrokeCap = SKStrokeCap.Round };
    private readonly Dictionary<(SKColor, SKColor, float), SKShader> gradients = [];

    public static TextPainter Current => Slot.Value;

    /// <summary>Draws into a box whose y runs down.</summary>
    /// <param name="upright">Where the text stands in the box: 0 at its top, 1 at its foot.</param>
    /// <param name="scale">Makes the letters larger or smaller than they were laid out.</param>
    public void Draw(Painter painter, TextLayout layout, TextStyle style, Color color, SKRect box, TextAlign align, float upright, float scale = 1)
    {
        var top = box.Top + (box.Height - layout.Size.Y * scale) * upright;
        var edge = style.Outline + style.Drop + layout.FontSize * scale * 0.4f;
        if (!Visible(painter, box, top - edge, layout, scale, edge)) return;

        // Through a faded letter its own outline would show.
        var faded = style.Outline > 0 && painter.Alpha * color.A < 0.999f;
        using (painter.Save())
        {
            if (faded)
            {
                painter.Layer(new SKRect(box.Left - edge, top - edge, box.Right + edge, top + layout.Size.Y * scale + edge), color.A);
                color = color.WithAlpha(1);
            }
            if (!painter.IsWanted((layout.Print, style.GetHashCode(), color, painter.Alpha, box, (int)align, upright, scale))) return;
            var canvas = painter.Canvas;
            canvas.Save();
            canvas.Translate(box.Left, top);
            canvas.Scale(scale);
            if (style.Outline > 0)
            {
                line.Color = style.OutlineColor.WithAlpha(style.OutlineColor.A * painter.Alpha);
                line.StrokeWidth = style.Outline * 2 / scale;
                if (style.Drop > 0) Lines(canvas, layout, box.Width / scale, align, line, style.Drop / scale);
                Lines(canvas, layout, box.Width / scale, align, line, 0);
            }
            fill.Color = color.WithAlpha(color.A * painter.Alpha);
            fill.Shader = style.Foot is { } foot ? Gradient(color, foot, layout.FontSize) : null;
            Lines(canvas, layout, box.Width / scale, align, fill, 0);
            canvas.Restore();
        }
    }

    private static void Lines(SKCanvas canvas, TextLayout layout, float width, TextAlign align, SKPaint paint, float lower)
    {
        foreach (var line in layout.Lines)
        {
            if (line.Blob == null) continue;
            var x = (width - line.Width) * (align == TextAlign.Left ? 0 : align == TextAlign.Centre ? 0.5f : 1) - line.Left;
            // Moving the canvas instead of the text keeps gradients on the letters.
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

    private static bool Visible(Painter painter, SKRect box, float top, TextLayout layout, float scale, float edge)
    {
        var m = painter.Transform;
        var wide = MathF.Max(box.Width, layout.Size.X * scale);
        var a = Vector2.Transform(new Vector2(box.MidX, top + edge + layout.Size.Y * scale / 2), m);
        var reach = (wide / 2 + edge + layout.Size.Y * scale / 2 + edge) * MathF.Max(
            MathF.Abs(m.M11) + MathF.Abs(m.M21), MathF.Abs(m.M12) + MathF.Abs(m.M22));
        var seen = painter.Visible;
        return a.X + reach > seen.Left && a.X - reach < seen.Right && a.Y + reach > seen.Top && a.Y - reach < seen.Bottom;
    }
}
