using System.Collections.Frozen;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Tarnvik.Account;

/// <summary>
/// Prepares Persian text for drawing from left to right. Replaces each letter with the form that connects it with its neighbours, and reverses the order.
/// </summary>
public static partial class CreditPersian
{
    private const char ZeroWidthNonJoiner = '\u200C', ZeroWidthJoiner = '\u200D';

    /// <summary>
    /// Letters that connect to both sides, each with its isolated form. In Unicode, the final, initial and medial forms follow the isolated one.
    /// </summary>
    private static readonly (int Letter, int Isolated)[] dualJoiningLetters =
    [
        (0x0626, 0xFE89), (0x0628, 0xFE8F), (0x062A, 0xFE95), (0x062B, 0xFE99), (0x062C, 0xFE9D), (0x062D, 0xFEA1), (0x062E, 0xFEA5),
        (0x0633, 0xFEB1), (0x0634, 0xFEB5), (0x0635, 0xFEB9), (0x0636, 0xFEBD), (0x0637, 0xFEC1), (0x0638, 0xFEC5), (0x0639, 0xFEC9),
        (0x063A, 0xFECD), (0x0641, 0xFED1), (0x0642, 0xFED5), (0x0643, 0xFED9), (0x0644, 0xFEDD), (0x0645, 0xFEE1), (0x0646, 0xFEE5),
        (0x0647, 0xFEE9), (0x064A, 0xFEF1), (0x0679, 0xFB66), (0x067A, 0xFB5E), (0x067B, 0xFB52), (0x067E, 0xFB56), (0x067F, 0xFB62),
        (0x0680, 0xFB5A), (0x0683, 0xFB76), (0x0684, 0xFB72), (0x0686, 0xFB7A), (0x0687, 0xFB7E), (0x06A4, 0xFB6A), (0x06A6, 0xFB6E),
        (0x06A9, 0xFB8E), (0x06AD, 0xFBD3), (0x06AF, 0xFB92), (0x06B1, 0xFB9A), (0x06B3, 0xFB96), (0x06BB, 0xFBA0), (0x06BE, 0xFBAA),
        (0x06C1, 0xFBA6), (0x06CC, 0xFBFC), (0x06D0, 0xFBE4),
    ];

    /// <summary>Letters that connect only to the previous letter, each with its isolated form. In Unicode, the final form follows the isolated one.</summary>
    private static readonly (int Letter, int Isolated)[] rightJoiningLetters =
    [
        (0x0622, 0xFE81), (0x0623, 0xFE83), (0x0624, 0xFE85), (0x0625, 0xFE87), (0x0627, 0xFE8D), (0x0629, 0xFE93), (0x062F, 0xFEA9),
        (0x0630, 0xFEAB), (0x0631, 0xFEAD), (0x0632, 0xFEAF), (0x0648, 0xFEED), (0x0671, 0xFB50), (0x0688, 0xFB88), (0x068C, 0xFB84),
        (0x068D, 0xFB82), (0x068E, 0xFB86), (0x0691, 0xFB8C), (0x0698, 0xFB8A), (0x06BA, 0xFB9E), (0x06C0, 0xFBA4), (0x06C5, 0xFBE0),
        (0x06C6, 0xFBD9), (0x06C7, 0xFBD7), (0x06C8, 0xFBDB), (0x06C9, 0xFBE2), (0x06CB, 0xFBDE), (0x06D2, 0xFBAE), (0x06D3, 0xFBB0),
    ];

    private static readonly FrozenDictionary<int, LetterForms> Forms = ((LetterForms[])
    [
        .. dualJoiningLetters.Select(
            static letter => new LetterForms(letter.Letter, letter.Isolated, letter.Isolated + 1, letter.Isolated + 2, letter.Isolated + 3)),
        .. rightJoiningLetters.Select(static letter => new LetterForms(letter.Letter, letter.Isolated, letter.Isolated + 1)),
        new(0x0649, 0xFEEF, 0xFEF0, 0xFBE8, 0xFBE9),
        new(0x0621, 0xFE80),
        new(0x0677, 0xFBDD),
    ]).ToFrozenDictionary(static forms => forms.Letter);

    public static string Shape(string? text)
    {
        text = (text ?? "").Replace("ه\u0654", "ه").Replace('\u06C0', 'ه').Replace("\r", "");
        return string.Join('\n', text.Split('\n').Select(ShapeLine));
    }

    /// <summary>True for vowel signs and other marks, which are drawn above or below a letter and have no width.</summary>
    public static bool Mark(char character) =>
        char.GetUnicodeCategory(character) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark;

    private static string ShapeLine(string line)
    {
        if (!line.Any(static character => Forms.ContainsKey(character))) return line;
        var joined = new StringBuilder(line.Length);
        for (var index = 0; index < line.Length; index++)
        {
            if (line[index] is not (ZeroWidthNonJoiner or ZeroWidthJoiner)) joined.Append(GetJoinedForm(line, index));
        }
        // Don't use StringInfo to split the line: some of its text elements contain several characters, which must be reversed separately.
        var reversedLine = string.Concat(CharacterWithMarksPattern().Matches(joined.ToString()).Reverse().Select(static element => element.Value));
        return LeftToRightTextPattern().Replace(reversedLine, static match => string.Concat(match.Value.Reverse()));
    }

    private static char GetJoinedForm(string line, int index)
    {
        if (!Forms.TryGetValue(line[index], out var letterForms)) return line[index];
        var joinsBefore = letterForms.Final != 0 && Forms.GetValueOrDefault(Neighbor(line, index, -1)).Initial != 0;
        var joinsAfter = letterForms.Initial != 0 && Forms.GetValueOrDefault(Neighbor(line, index, +1)).Final != 0;
        return (char)((joinsBefore, joinsAfter) switch
        {
            (true, true) => letterForms.Medial,
            (true, false) => letterForms.Final,
            (false, true) => letterForms.Initial,
            _ => letterForms.Isolated,
        });
    }

    /// <summary>
    /// Returns the nearest character before or after <paramref name="index"/>, skipping marks such as vowel signs. Returns 0 if the line has no further
    /// character.
    /// </summary>
    /// <param name="direction">-1 for the character before, 1 for the character after.</param>
    private static int Neighbor(string line, int index, int direction)
    {
        for (index += direction; index >= 0 && index < line.Length; index += direction)
        {
            if (!Mark(line[index])) return line[index];
        }
        return 0;
    }

    /// <summary>Matches a character together with its vowel signs, which must still follow the character when the text is reversed.</summary>
    [GeneratedRegex(@"(?:[\uD800-\uDBFF][\uDC00-\uDFFF]|.)\p{M}*")]
    private static partial Regex CharacterWithMarksPattern();

    /// <summary>Matches numbers, dates and Latin words, whose characters must not be reversed.</summary>
    [GeneratedRegex("[A-Za-z0-9۰-۹٠-٩]+(?:[ /:.,٬٫%٪+−-]+[A-Za-z0-9۰-۹٠-٩]+)*")]
    private static partial Regex LeftToRightTextPattern();

    /// <summary>The forms of a Persian letter as Unicode values. 0 means that the letter doesn't have this form.</summary>
    private readonly record struct LetterForms(int Letter, int Isolated, int Final = 0, int Initial = 0, int Medial = 0);
}
