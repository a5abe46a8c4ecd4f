using System.Text.RegularExpressions;

namespace Tarnvik.Social;

/// <summary>
/// Words that other players shall not have to read: whole ones, also with letters that are drawn out, or with something between all
/// of them that is no letter.
/// </summary>
public static partial class WordFilter
{
    private const string LetterOrDigit = @"[\p{L}\p{M}\p{N}]", NonLetters = @"[^\p{L}\p{N}]+";

    private const string JoinedWords = "s+e+x+|k+o+s+|k+i+r+|س+ک+س+|ک+ی+ر+|ک+و+س+|ک+و{2,}ن+";

    private const string SpacedWords = $"s{NonLetters}e{NonLetters}x|k{NonLetters}o{NonLetters}s|k{NonLetters}i{NonLetters}r|س(?:{NonLetters})?ک{NonLetters}س|ک{NonLetters}ی{NonLetters}ر|ک{NonLetters}و{NonLetters}س";

    public static string FilterWords(string text) => BadWordPattern().Replace(text, "");

    [GeneratedRegex($"(?<!{LetterOrDigit})(?:{JoinedWords}|{SpacedWords})(?!{LetterOrDigit})")]
    private static partial Regex BadWordPattern();
}
