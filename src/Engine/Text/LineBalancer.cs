using System.Text.RegularExpressions;

namespace Tarnvik.Engine;

/// <summary>
/// Chooses good line breaks for centred text: between sentences or clauses, if that needs no extra line.
/// Otherwise it makes the lines about equally long, so that no single word is left on the last one.
/// </summary>
internal sealed partial class LineBalancer(TextMode mode, float size, float lineHeight, float width)
{
    /// <summary>The shortest line that is acceptable, as a fraction of the longest one.</summary>
    private const float MinLineShare = 0.4f;

    public TextLayout Of(string[] paragraphs) => StackVertically(Array.ConvertAll(paragraphs, Break));

    private TextLayout LayOut(string words, float room) => TextLayout.Of(words, mode, size, lineHeight, room);

    private TextLayout Break(string paragraph)
    {
        var whole = LayOut(paragraph, width);
        return whole.Lines.Length < 2 ? whole : TryBreakAt(paragraph, SentenceEnd(), whole) ?? TryBreakAt(paragraph, ClauseEnd(), whole) ?? BalanceLengths(paragraph, whole);
    }

    /// <summary>Breaks the lines only after sentences or clauses. Returns null if that needs more lines or makes one too short.</summary>
    private TextLayout? TryBreakAt(string paragraph, Regex end, TextLayout whole)
    {
        // Shaped text is in drawing order, in which sentences can't be found.
        if (mode == TextMode.Shaped) return null;
        var rows = new List<string>();
        foreach (var part in end.Split(paragraph))
        {
            if (rows.Count > 0 && LayOut($"{rows[^1]} {part}", width).Lines.Length == 1) rows[^1] += " " + part;
            else rows.Add(part);
        }
        if (rows.Count < 2) return null;
        var layout = Of([.. rows]);
        return layout.Lines.Length == whole.Lines.Length && layout.Lines.Min(static line => line.Width) > MinLineShare * layout.Size.X ? layout : null;
    }

    private TextLayout BalanceLengths(string paragraph, TextLayout whole)
    {
        var lines = whole.Lines;
        if (lines[^1].Width > MinLineShare * whole.Size.X) return whole;
        for (var room = lines.Average(static line => line.Width) + size; room < whole.Size.X; room += size)
        {
            // In very narrow lines, long words would be broken.
            if (room < width / 2) continue;
            var even = LayOut(paragraph, room);
            if (even.Lines.Length == lines.Length) return even;
        }
        return whole;
    }

    private static TextLayout StackVertically(TextLayout[] parts) => parts is [var only] ? only : TextLayout.StackVertically(parts);

    [GeneratedRegex("(?<=[.!?؟؛]) ")]
    private static partial Regex SentenceEnd();

    [GeneratedRegex("(?<=،) ")]
    private static partial Regex ClauseEnd();
}
