using System.Collections.Frozen;
using System.Text;
using System.Text.RegularExpressions;

namespace Tarnvik.Engine;

/// <summary>Prepares Persian text for drawing and searching. Adds the half-spaces (zero-width non-joiners), which the game's texts don't contain.</summary>
public static partial class PersianText
{
    private const char ZeroWidthNonJoiner = '\u200C';
    private const char LeftToRightMark = '\u200E';
    private const string AndWordWithNonBreakingSpace = " و\u00A0";

    private const string VerbEndings = "م ی د یم ید ند";

    /// <summary>Colloquial and irregular verb forms that follow the prefixes "می" and "نمی".</summary>
    private const string IrregularVerbForms =
        "شه شم شی شن شین کنه کنن کنین ده دن دم دی خوای خوام خواد خوایم خواین خوان تونی تونم تونه تونیم تونین تونن ره رم ری رن ریم رین گه گم گی گن گیم گین یاد یام یای یان توان شد کرد داد گرفت رفت آمد دید رسید گفت ماند زد خورد ساخت بود خواست توانست برد";

    private const string NounEndings = "ها های هایی هایت هایم هایش هایمان هایتان هایشان";

    private static readonly FrozenDictionary<string, string> correctSpellings = LoadCorrectSpellings();

    public static bool IsPersianLetter(char letter) =>
        letter is >= '\u0600' and <= '\u06FF' and not (>= '\u06F0' and <= '\u06F9') or >= '\uFB50' and <= '\uFDFF' or >= '\uFE70' and <= '\uFEFC';

    /// <summary>
    /// Inserts zero-width non-joiners, keeps numbers with signs such as "+5" in left-to-right order, and prevents line breaks after "و" (and).
    /// </summary>
    public static string PrepareForDisplay(string text) =>
        NumbersWithSignsPattern().Replace(InsertZeroWidthNonJoiners(text), static match => LeftToRightMark + match.Value + LeftToRightMark)
            .Replace(" و ", AndWordWithNonBreakingSpace);

    /// <summary>Inserts half-spaces (zero-width non-joiners) between the parts of words, such as a verb and its prefix.</summary>
    /// <remarks>Used instead of <see cref="PrepareForDisplay"/> by code that joins and orders the letters itself.</remarks>
    public static string InsertZeroWidthNonJoiners(string text)
    {
        if (text.Length == 0) return text;
        var result = new StringBuilder(text.Length + 8);
        var at = 0;
        while (at < text.Length)
        {
            var end = at;
            while (end < text.Length && IsLetter(text[end])) end++;
            if (end > at)
            {
                var word = text[at..end];
                result.Append(correctSpellings.GetValueOrDefault(word, word));
                at = end;
                continue;
            }
            result.Append(text[at++]);
        }
        return result.ToString();
    }

    /// <summary>Removes everything but letters and digits, and unifies their variants, so that different spellings match in a search.</summary>
    public static string NormalizeForSearch(string text)
    {
        const char Stretch = 'ـ';
        var normalized = new StringBuilder(text.Length);
        foreach (var letter in text)
        {
            if (char.IsDigit(letter)) normalized.Append((char)('0' + (int)char.GetNumericValue(letter)));
            else if (char.IsLetter(letter) && letter != Stretch) normalized.Append(char.ToLowerInvariant(ReplaceLetterVariant(letter)));
        }
        return normalized.ToString();
    }

    /// <summary>Checks whether the text contains the query. Spaces and symbols are ignored, unless the query has nothing else, such as «★★★».</summary>
    public static bool MatchesSearch(string text, string query) => NormalizeForSearch(query) is { Length: > 0 } searchedLetters
        ? NormalizeForSearch(text).Contains(searchedLetters, StringComparison.Ordinal)
        : query.Trim() is { Length: > 0 } searchedSigns && text.Contains(searchedSigns, StringComparison.Ordinal);

    /// <summary>Replaces the variants of a letter, which players type interchangeably, with a single form.</summary>
    private static char ReplaceLetterVariant(char letter) => letter switch
    {
        'ي' or 'ى' or 'ئ' => 'ی',
        'ك' => 'ک',
        'آ' or 'أ' or 'إ' => 'ا',
        'ؤ' => 'و',
        'ة' or 'ۀ' => 'ه',
        _ => letter,
    };

    private static bool IsLetter(char letter) => IsPersianLetter(letter) && char.IsLetter(letter);

    /// <summary>
    /// Matches numbers with a sign before or after them ("+5", "20%"), and numbers joined by signs ("3/10"). A hyphen after a letter isn't a minus sign, nor is
    /// a dash before a space.
    /// </summary>
    [GeneratedRegex(@"(?:[+−×]\s?|(?<!\w)-)[\d][\d.,:/٫٬]*[%٪]?|[\d][\d.,:٫٬]*(?:\s*[/×:\-–]\s*[\d][\d.,:٫٬]*)+[+%٪]?|[\d][\d.,:٫٬]*[+×%٪]")]
    private static partial Regex NumbersWithSignsPattern();

    private static FrozenDictionary<string, string> LoadCorrectSpellings()
    {
        var wordsByPlainText = new Dictionary<string, string>();
        using var list = new StreamReader(typeof(PersianText).Assembly.GetManifestResourceStream("half-spaces.txt")!);
        foreach (var line in list.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            foreach (var word in GetInflectedForms(line)) Add(word);
        }
        foreach (var verb in IrregularVerbForms.Split(' ').SelectMany(AddVerbPrefixes)) Add(verb);
        return wordsByPlainText.ToFrozenDictionary();

        void Add(string word) => wordsByPlainText[word.Replace("|", "")] = word.Replace('|', ZeroWidthNonJoiner);
    }

    /// <summary>Returns all inflected forms of the word in a line of half-spaces.txt. In the results, "|" stands for a zero-width non-joiner.</summary>
    private static IEnumerable<string> GetInflectedForms(string wordListLine) => wordListLine switch
    {
        ['#', ..] => [],
        ['-', .. var stem] => VerbEndings.Split(' ').SelectMany(ending => AddVerbPrefixes(stem + ending)),
        [.. var noun, '-'] => NounEndings.Split(' ').Select(ending => noun + "|" + ending),
        _ => [wordListLine],
    };

    private static string[] AddVerbPrefixes(string verb) => ["می|" + verb, "نمی|" + verb];
}
