using System.Globalization;
using System.Text;

namespace Tarnvik.Common;

/// <summary>Cleans up text that players have written, so that it can't break the layout.</summary>
public static class PlayerWrittenTextFormatter
{
    private const int MaxNameLength = 64, MaxAccentsPerLetter = 2, HalfSpace = 0x200C;
    private const float MinLabelFontSize = 22;

    /// <summary>Puts the text on one line and limits its length. Removes stacked accents and characters that change the writing direction.</summary>
    public static string Sanitize(string text, int maxLength = MaxNameLength)
    {
        var plain = new StringBuilder();
        var accents = 0;
        foreach (var letter in text.EnumerateRunes())
        {
            var kind = Rune.GetUnicodeCategory(letter);
            accents = kind switch
            {
                UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark => accents + 1,
                // Accents after an invisible character still belong to the same letter.
                UnicodeCategory.Format => Math.Min(accents, MaxAccentsPerLetter),
                _ => 0,
            };
            if (accents > MaxAccentsPerLetter || kind == UnicodeCategory.Format && letter.Value != HalfSpace) continue;
            var isBlank = Rune.IsWhiteSpace(letter) || Rune.IsControl(letter);
            if (isBlank && (plain.Length == 0 || plain[^1] == ' ')) continue;
            if (plain.Length >= maxLength) return plain.ToString().TrimEnd() + "…";
            plain.Append(isBlank ? " " : letter.ToString());
        }
        return plain.ToString().TrimEnd();
    }

    /// <summary>Creates a label with one line of text. Text that is too wide is shrunk, and also cut off if it still doesn't fit.</summary>
    public static Label CreateSingleLineLabel(string name, string text, TextStyle style, float maxWidth, float minFontSize = MinLabelFontSize)
    {
        text = Sanitize(text);
        var size = Math.Clamp(MathF.Floor(style.FontSize * maxWidth / MeasureTextWidth(text, style.FontSize)), MathF.Min(minFontSize, style.FontSize),
            style.FontSize);
        while (text.Length > 2 && MeasureTextWidth(text, size) > maxWidth)
        {
            text = Sanitize(text, Math.Clamp((int)(text.Length * maxWidth / MeasureTextWidth(text, size)), 1, Math.Max(1, text.Length - 3)));
            if (text.Length <= 3) break;
        }
        return new Label(name, text, style with { FontSize = size });
    }

    private static float MeasureTextWidth(string text, float fontSize) => MathF.Max(1, TextLayout.GetOrCreate(text, TextMode.Persian, fontSize).Size.X);
}
