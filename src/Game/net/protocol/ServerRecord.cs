using System.Globalization;

namespace Tarnvik.Net;

/// <summary>
/// One record of an answer, split into its fields. Whoever takes an answer reads all of it before the first change:
/// a broken one then changes nothing.
/// </summary>
public sealed class ServerRecord(string text, int number)
{
    private const int MaxAnswerLength = 200_000, MaxRecords = 2_000, MaxShortTextLength = 64;

    private readonly string[] fields = text.Split(';');

    public string RawText => text;

    public int FieldCount => fields.Length;

    /// <exception cref="FormatException">There is no such field.</exception>
    public string Text(int field) => field < fields.Length ? fields[field] : throw CreateError($"has no field {field}");

    /// <exception cref="FormatException">There is no whole number.</exception>
    public int Int(int field) => TryInt(Text(field), out var value) ? value : throw CreateError($"has no number in field {field}");

    /// <summary>A moment, in seconds.</summary>
    /// <exception cref="FormatException">There is no whole number.</exception>
    public long Long(int field) => long.TryParse(Text(field), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)
        ? value
        : throw CreateError($"has no number in field {field}");

    /// <summary>A name or a code that is to be stored, and that later requests will carry.</summary>
    /// <exception cref="FormatException">It is longer than any true one.</exception>
    public string ShortText(int field) => Text(field) is { Length: <= MaxShortTextLength } name ? name : throw CreateError($"has too long a text in field {field}");

    public static bool TryInt(string text, out int value) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);

    /// <summary>All records of an answer; what stands after the last separator is none.</summary>
    /// <exception cref="FormatException">It is longer than any true answer.</exception>
    public static ServerRecord[] Split(string answer, char separator)
    {
        if (answer.Length > MaxAnswerLength || answer.AsSpan().Count(separator) > MaxRecords) throw new FormatException("it is too long");
        return [.. answer.Split(separator)[..^1].Select(static (text, number) => new ServerRecord(text, number))];
    }

    /// <summary>The lists of an answer that has several. The bar stands between them, so the last one counts too.</summary>
    /// <exception cref="FormatException">It is longer than any true answer.</exception>
    public static ServerRecord[][] SplitSections(string answer) =>
        Array.ConvertAll(Split(answer + '|', '|'), static section => Split(section.RawText, '~'));

    /// <summary>What separates records and fields on the way to the server can't stand in a name.</summary>
    public static string ReplaceSeparators(string text) => text.Replace(';', ',').Replace('-', '_').Replace('~', '_');

    /// <summary>A name of half-spaces or pictures alone is seen by nobody, and stays for good.</summary>
    public static bool HasLetterOrDigit(string name) => name.Any(char.IsLetterOrDigit);

    private FormatException CreateError(string what) => new(string.Create(CultureInfo.InvariantCulture, $"record {number} {what}"));
}
