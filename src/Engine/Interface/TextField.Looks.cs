using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>How a text lies in its field, and how it is drawn.</summary>
public sealed partial class TextField
{
    private const float Side = 24, Rim = 8;

    private TextLayout Layout => TextLayout.Of(text, TextMode.Typed, style.Size, style.LineHeight, Wraps ? Width - 2 * Side : Auto);

    private float LineStep => style.Size * style.LineHeight;

    private int LinesInSight => Wraps ? Math.Max(1, (int)((Height - 2 * Rim) / LineStep)) : 1;

    /// <summary>Where the first line in sight begins.</summary>
    private float Ceiling => (Height - LinesInSight * LineStep) / 2;

    private float Top => Ceiling + shift.Y;

    /// <summary>Where a place of the layout lies in the field, at half the height of its line.</summary>
    private Point Placed(float x, int line)
    {
        var words = Layout.Lines[line];
        return (Width - Side - words.Width - words.Left + x + shift.X, Top + (line + 0.5f) * LineStep);
    }

    private Point CaretAt(int index) => Placed(Layout.Carets[index].X, Layout.Carets[index].Line);

    protected internal override void Paint(Painter painter)
    {
        base.Paint(painter);
        using var _ = painter.Save();
        var edge = Wraps ? Ceiling : 0;
        painter.Clip(new SKRect(Side - 4, edge, Width - Side + 4, Height - edge));
        if (IsFocused) KeepCursorInside();
        else shift = (0, 0);
        var box = SKRect.Create(Side + shift.X, Top, Width - 2 * Side, LineStep);
        if (text.Length == 0)
        {
            var asked = TextLayout.Of(hint, TextMode.Persian, style.Size, style.LineHeight);
            TextPainter.Current.Draw(painter, asked, hintStyle, hintStyle.Color, box, TextAlign.Right, 0);
        }
        if (IsFocused) MarkSelection(painter);
        TextPainter.Current.Draw(painter, Layout, style, style.Color, box, TextAlign.Right, 0);
        if (IsFocused && (World.Current.Clock.RealTime - blinkFrom) % 1 < 0.5) Upright(painter, CaretAt(cursor) - (1, 0), 2.5f, style.Color);
    }

    private void KeepCursorInside()
    {
        var (x, line) = (CaretAt(cursor).X, Layout.Carets[cursor].Line);
        var (wider, higher) = (Layout.Size.X - (Width - 2 * Side), Layout.Lines.Length - LinesInSight);
        // A text that has shrunk moves back, so that no part of it hides while there is room.
        var sideways = Wraps || wider <= 0 && x - shift.X >= Side ? 0 : shift.X + Math.Clamp(x, Side, Width - Side) - x;
        var hidden = Math.Clamp(Math.Min(-shift.Y / LineStep, higher), Math.Max(0, line - LinesInSight + 1), line);
        shift = (sideways, -hidden * LineStep);
    }

    private void MarkSelection(Painter painter)
    {
        var (from, to) = Selection;
        for (var i = from; i < to; i++)
        {
            var (left, right) = Layout.Extents[i];
            Upright(painter, Placed(left, Layout.Carets[i].Line), right - left, style.Color.WithAlpha(0.2f));
        }
    }

    private void Upright(Painter painter, Point left, float width, Color color) =>
        painter.Rect(SKRect.Create(left.X, left.Y - style.Size * 0.6f, width, style.Size * 1.2f), color);
}
