using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>This part of the text field lays out and draws the text, the cursor and the selection.</summary>
public sealed partial class TextField
{
    private const float HorizontalPadding = 24, VerticalPadding = 8;

    private TextLayout CurrentTextLayout =>
        TextLayout.GetOrCreate(text, TextMode.Typed, style.FontSize, style.LineHeightRatio, WrapsLines ? Width - 2 * HorizontalPadding : AutoSize);

    private float LineHeight => style.FontSize * style.LineHeightRatio;

    private int VisibleLineCount => WrapsLines ? Math.Max(1, (int)((Height - 2 * VerticalPadding) / LineHeight)) : 1;

    /// <summary>The top of the first visible line. Scrolled text starts higher, at <see cref="TextTop"/>.</summary>
    private float FirstLineTop => (Height - VisibleLineCount * LineHeight) / 2;

    private float TextTop => FirstLineTop + scrollOffset.Y;

    /// <summary>Converts an x position in a line of the text layout to a point in the field, at the middle of the line's height.</summary>
    private Point ToFieldPosition(float x, int line)
    {
        var textLine = CurrentTextLayout.Lines[line];
        return (Width - HorizontalPadding - textLine.Width - textLine.Left + x + scrollOffset.X, TextTop + (line + 0.5f) * LineHeight);
    }

    private Point GetCursorPosition(int characterIndex) =>
        ToFieldPosition(CurrentTextLayout.CursorPositions[characterIndex].X, CurrentTextLayout.CursorPositions[characterIndex].Line);

    protected internal override void Paint(Painter painter)
    {
        base.Paint(painter);
        using var _ = painter.Save();
        var clipInset = WrapsLines ? FirstLineTop : 0;
        painter.Clip(new SKRect(HorizontalPadding - 4, clipInset, Width - HorizontalPadding + 4, Height - clipInset));
        if (IsFocused) ScrollToCursor();
        else scrollOffset = (0, 0);
        var box = SKRect.Create(HorizontalPadding + scrollOffset.X, TextTop, Width - 2 * HorizontalPadding, LineHeight);
        if (text.Length == 0)
        {
            var hintLayout = TextLayout.GetOrCreate(hint, TextMode.Persian, style.FontSize, style.LineHeightRatio);
            TextPainter.Current.Draw(painter, hintLayout, hintStyle, hintStyle.Color, box, TextAlign.Right, 0);
        }
        if (IsFocused) DrawSelection(painter);
        TextPainter.Current.Draw(painter, CurrentTextLayout, style, style.Color, box, TextAlign.Right, 0);
        if (IsFocused && (World.Current.Clock.RealTime - cursorBlinkStartTime) % 1 < 0.5)
            DrawCursorOrHighlight(painter, GetCursorPosition(cursorIndex) - (1, 0), 2.5f, style.Color);
    }

    private void ScrollToCursor()
    {
        var (x, line) = (GetCursorPosition(cursorIndex).X, CurrentTextLayout.CursorPositions[cursorIndex].Line);
        var (excessWidth, excessLines) = (CurrentTextLayout.Size.X - (Width - 2 * HorizontalPadding), CurrentTextLayout.Lines.Length - VisibleLineCount);
        // After a deletion, scroll back if the whole text now fits into the field, so that none of it stays hidden.
        var horizontalOffset = WrapsLines || excessWidth <= 0 && x - scrollOffset.X >= HorizontalPadding
            ? 0
            : scrollOffset.X + Math.Clamp(x, HorizontalPadding, Width - HorizontalPadding) - x;
        var hiddenLines = Math.Clamp(Math.Min(-scrollOffset.Y / LineHeight, excessLines), Math.Max(0, line - VisibleLineCount + 1), line);
        scrollOffset = (horizontalOffset, -hiddenLines * LineHeight);
    }

    private void DrawSelection(Painter painter)
    {
        var (from, to) = SelectedRange;
        for (var i = from; i < to; i++)
        {
            var (left, right) = CurrentTextLayout.CharacterEdges[i];
            DrawCursorOrHighlight(painter, ToFieldPosition(left, CurrentTextLayout.CursorPositions[i].Line), right - left, style.Color.WithAlpha(0.2f));
        }
    }

    private void DrawCursorOrHighlight(Painter painter, Point leftCentre, float width, Color color) =>
        painter.DrawRect(SKRect.Create(leftCentre.X, leftCentre.Y - style.FontSize * 0.6f, width, style.FontSize * 1.2f), color);
}
