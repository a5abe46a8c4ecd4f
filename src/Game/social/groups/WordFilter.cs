using System.Text.RegularExpressions;

namespace Tarnvik.Social;

/// <summary>
/// Words that other players shall not have to read: whole ones, also with letters that are drawn out, or with something between all
/// of them that is no letter.
/// </summary>
public static partial class WordFilter
{
    private const string Inside = @"[\p{L}\p{M}\p{N}]", Gap = @"[^\p{L}\p{N}]+";

    private const string Joined = "s+e+x+|k+o+s+|k+i+r+|س+ک+س+|ک+ی+ر+|ک+و+س+|ک+و{2,}ن+";

    private const string Spaced = $"s{Gap}e{Gap}x|k{Gap}o{Gap}s|k{Gap}i{Gap}r|س(?:{Gap})?ک{Gap}س|ک{Gap}ی{Gap}ر|ک{Gap}و{Gap}س";

    public static string FilterWords(string text) => Words().Replace(text, "");

    [GeneratedRegex($"(?<!{Inside})(?:{Joined}|{Spaced})(?!{Inside})")]
    private static partial Regex Words();
}
