using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>The layout and drawing of the text in its field.</summary>
public sealed partial class TextField
{
    private const float Side = 24, Rim = 8;

    private TextLayout Layout => TextLayout.Of(text, TextMode.Typed, style.Size, style.LineHeight, Wraps ? Width - 2 * Side : Auto);

    private float LineStep => style.Size * style.LineHeight;

    private int VisibleLineCount => Wraps ? Math.Max(1, (int)((Height - 2 * Rim) / LineStep)) : 1;

    /// <summary>The top of the first visible line. The text itself may start above it if it is scrolled.</summary>
    private float FirstLineTop => (Height - VisibleLineCount * LineStep) / 2;

    private float Top => FirstLineTop + scrollOffset.Y;

    /// <summary>Converts an x position in a line of the text layout to a point in the field, at the middle of the line's height.</summary>
    private Point ToFieldPosition(float x, int line)
    {
        var words = Layout.Lines[line];
        return (Width - Side - words.Width - words.Left + x + scrollOffset.X, Top + (line + 0.5f) * LineStep);
    }

    private Point CaretAt(int index) => ToFieldPosition(Layout.Carets[index].X, Layout.Carets[index].Line);

    protected internal override void Paint(Painter painter)
    {
        base.Paint(painter);
        using var _ = painter.Save();
        var edge = Wraps ? FirstLineTop : 0;
        painter.Clip(new SKRect(Side - 4, edge, Width - Side + 4, Height - edge));
        if (IsFocused) ScrollToCursor();
        else scrollOffset = (0, 0);
        var box = SKRect.Create(Side + scrollOffset.X, Top, Width - 2 * Side, LineStep);
        if (text.Length == 0)
        {
            var asked = TextLayout.Of(hint, TextMode.Persian, style.Size, style.LineHeight);
            TextPainter.Current.Draw(painter, asked, hintStyle, hintStyle.Color, box, TextAlign.Right, 0);
        }
        if (IsFocused) DrawSelection(painter);
        TextPainter.Current.Draw(painter, Layout, style, style.Color, box, TextAlign.Right, 0);
        if (IsFocused && (World.Current.Clock.RealTime - blinkStart) % 1 < 0.5) DrawVerticalBar(painter, CaretAt(cursor) - (1, 0), 2.5f, style.Color);
    }

    private void ScrollToCursor()
    {
        var (x, line) = (CaretAt(cursor).X, Layout.Carets[cursor].Line);
        var (wider, higher) = (Layout.Size.X - (Width - 2 * Side), Layout.Lines.Length - VisibleLineCount);
        // After text was deleted, scroll back so that nothing stays hidden while there is space for it.
        var sideways = Wraps || wider <= 0 && x - scrollOffset.X >= Side ? 0 : scrollOffset.X + Math.Clamp(x, Side, Width - Side) - x;
        var hidden = Math.Clamp(Math.Min(-scrollOffset.Y / LineStep, higher), Math.Max(0, line - VisibleLineCount + 1), line);
        scrollOffset = (sideways, -hidden * LineStep);
    }

    private void DrawSelection(Painter painter)
    {
        var (from, to) = Selection;
        for (var i = from; i < to; i++)
        {
            var (left, right) = Layout.Extents[i];
            DrawVerticalBar(painter, ToFieldPosition(left, Layout.Carets[i].Line), right - left, style.Color.WithAlpha(0.2f));
        }
    }

    private void DrawVerticalBar(Painter painter, Point left, float width, Color color) =>
        painter.Rect(SKRect.Create(left.X, left.Y - style.Size * 0.6f, width, style.Size * 1.2f), color);
}
