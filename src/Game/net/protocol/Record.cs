using System.Globalization;

namespace Tarnvik.Net;

/// <summary>
/// One record of an answer, split into its fields. Whoever takes an answer reads all of it before the first change:
/// a broken one then changes nothing.
/// </summary>
public sealed class Record(string text, int number)
{
    private const int LongestList = 200_000, MostRecords = 2_000, LongestName = 64;

    private readonly string[] fields = text.Split(';');

    public string Whole => text;

    public int Count => fields.Length;

    /// <exception cref="FormatException">There is no such field.</exception>
    public string Text(int field) => field < fields.Length ? fields[field] : throw Fault($"has no field {field}");

    /// <exception cref="FormatException">There is no whole number.</exception>
    public int Int(int field) => TryInt(Text(field), out var value) ? value : throw Fault($"has no number in field {field}");

    /// <summary>A moment, in seconds.</summary>
    /// <exception cref="FormatException">There is no whole number.</exception>
    public long Long(int field) => long.TryParse(Text(field), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)
        ? value
        : throw Fault($"has no number in field {field}");

    /// <summary>A name or a code that is to be stored, and that later requests will carry.</summary>
    /// <exception cref="FormatException">It is longer than any true one.</exception>
    public string Name(int field) => Text(field) is { Length: <= LongestName } name ? name : throw Fault($"has too long a text in field {field}");

    public static bool TryInt(string text, out int value) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);

    /// <summary>All records of an answer; what stands after the last separator is none.</summary>
    /// <exception cref="FormatException">It is longer than any true answer.</exception>
    public static Record[] Split(string answer, char separator)
    {
        if (answer.Length > LongestList || answer.AsSpan().Count(separator) > MostRecords) throw new FormatException("it is too long");
        return [.. answer.Split(separator)[..^1].Select(static (text, number) => new Record(text, number))];
    }

    /// <summary>The lists of an answer that has several. The bar stands between them, so the last one counts too.</summary>
    /// <exception cref="FormatException">It is longer than any true answer.</exception>
    public static Record[][] Sections(string answer) =>
        Array.ConvertAll(Split(answer + '|', '|'), static section => Split(section.Whole, '~'));

    /// <summary>What separates records and fields on the way to the server can't stand in a name.</summary>
    public static string Clean(string text) => text.Replace(';', ',').Replace('-', '_').Replace('~', '_');

    /// <summary>A name of half-spaces or pictures alone is seen by nobody, and stays for good.</summary>
    public static bool CanBeRead(string name) => name.Any(char.IsLetterOrDigit);

    private FormatException Fault(string what) => new(string.Create(CultureInfo.InvariantCulture, $"record {number} {what}"));
}
