using System.Text.RegularExpressions;

namespace Tarnvik.Engine;

/// <summary>Chooses good line breaks for centred text: between sentences or clauses if possible, otherwise so that the last line isn't very short.</summary>
internal sealed partial class LineBreakBalancer(TextMode mode, float fontSize, float lineHeight, float maxWidth)
{
    /// <summary>The shortest line that is acceptable, as a fraction of the longest one.</summary>
    private const float MinLineLengthRatio = 0.4f;

    public TextLayout LayOutParagraphs(string[] paragraphs) => JoinVertically(Array.ConvertAll(paragraphs, LayOutParagraph));

    private TextLayout LayOut(string text, float lineWidth) => TextLayout.GetOrCreate(text, mode, fontSize, lineHeight, lineWidth);

    private TextLayout LayOutParagraph(string paragraph)
    {
        var defaultLayout = LayOut(paragraph, maxWidth);
        return defaultLayout.Lines.Length < 2
            ? defaultLayout
            : TryBreakLinesAt(paragraph, SentenceEndPattern(), defaultLayout) ?? TryBreakLinesAt(paragraph, ClauseEndPattern(), defaultLayout)
                ?? BalanceLineLengths(paragraph, defaultLayout);
    }

    /// <summary>Tries to break the lines where a sentence or clause ends. Returns null if that isn't possible or wouldn't look good.</summary>
    private TextLayout? TryBreakLinesAt(string paragraph, Regex endPattern, TextLayout defaultLayout)
    {
        // In this mode, the letters are already in drawing order, from left to right, so the pattern can't find the ends of Persian sentences.
        if (mode == TextMode.Shaped) return null;
        var rows = new List<string>();
        foreach (var part in endPattern.Split(paragraph))
        {
            if (rows.Count > 0 && LayOut($"{rows[^1]} {part}", maxWidth).Lines.Length == 1) rows[^1] += " " + part;
            else rows.Add(part);
        }
        if (rows.Count < 2) return null;
        var layout = LayOutParagraphs([.. rows]);
        return layout.Lines.Length == defaultLayout.Lines.Length && layout.Lines.Min(static line => line.Width) > MinLineLengthRatio * layout.Size.X
            ? layout
            : null;
    }

    private TextLayout BalanceLineLengths(string paragraph, TextLayout defaultLayout)
    {
        var lines = defaultLayout.Lines;
        if (lines[^1].Width > MinLineLengthRatio * defaultLayout.Size.X) return defaultLayout;
        for (var lineWidth = lines.Average(static line => line.Width) + fontSize; lineWidth < defaultLayout.Size.X; lineWidth += fontSize)
        {
            // Don't make the lines very narrow, because long words would then be broken in the middle.
            if (lineWidth < maxWidth / 2) continue;
            var balancedLayout = LayOut(paragraph, lineWidth);
            if (balancedLayout.Lines.Length == lines.Length) return balancedLayout;
        }
        return defaultLayout;
    }

    private static TextLayout JoinVertically(TextLayout[] parts) => parts is [var singlePart] ? singlePart : TextLayout.JoinVertically(parts);

    [GeneratedRegex("(?<=[.!?؟؛]) ")]
    private static partial Regex SentenceEndPattern();

    [GeneratedRegex("(?<=،) ")]
    private static partial Regex ClauseEndPattern();
}
