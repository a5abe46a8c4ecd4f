/*
 * Deletes rude words with one regular expression that joins two lists of alternatives, and a match
 * counts only if no letter, mark or digit touches either end.
 */
using System.Text.RegularExpressions;

namespace Tarnvik.Social;

/// <summary>Removes rude words, even with repeated or separated letters. Longer words that contain a rude word stay.</summary>
public static partial class BadWordFilter
{
    private const string LetterOrDigitPattern = @"[\p{L}\p{M}\p{N}]", NonLettersPattern = @"[^\p{L}\p{N}]+";

    private const string BadWordsWithAdjacentLettersPattern = "s+e+x+|k+o+s+|k+i+r+|س+ک+س+|ک+ی+ر+|ک+و+س+|ک+و{2,}ن+";

    /// <summary>
    /// Here at least one character other than a letter or digit must stand in nearly every gap, so
    /// "s.e x" matches while "s.e.xy" stays.
    /// </summary>
    private const string BadWordsWithSeparatedLettersPattern =
        $"s{NonLettersPattern}e{NonLettersPattern}x|k{NonLettersPattern}o{NonLettersPattern}s|k{NonLettersPattern}i{NonLettersPattern}r|س(?:{NonLettersPattern})?ک{NonLettersPattern}س|ک{NonLettersPattern}ی{NonLettersPattern}ر|ک{NonLettersPattern}و{NonLettersPattern}س";

    public static string FilterWords(string text) => BadWordPattern().Replace(text, "");

    [GeneratedRegex($"(?<!{LetterOrDigitPattern})(?:{BadWordsWithAdjacentLettersPattern}|{BadWordsWithSeparatedLettersPattern})(?!{LetterOrDigitPattern})")]
    private static partial Regex BadWordPattern();
}
