using System.Globalization;

namespace Tarnvik.Net;

/// <summary>
/// One record of an answer, split into its fields. Whoever takes an answer reads all of it before the first change:
/// a broken one then changes nothing.
/// </summary>
public sealed class ServerRecord(string text, int recordIndex)
{
    private const int MaxResponseLength = 200_000, MaxRecords = 2_000, MaxShortTextLength = 64;

    private readonly string[] fields = text.Split(';');

    public string RecordText => text;

    public int FieldCount => fields.Length;

    /// <exception cref="FormatException">There is no such field.</exception>
    public string ReadText(int fieldIndex) => fieldIndex < fields.Length ? fields[fieldIndex] : throw CreateFormatError($"has no field {fieldIndex}");

    /// <exception cref="FormatException">There is no whole number.</exception>
    public int ReadInt(int fieldIndex) => TryParseInt(ReadText(fieldIndex), out var value) ? value : throw CreateFormatError($"has no number in field {fieldIndex}");

    /// <summary>A moment, in seconds.</summary>
    /// <exception cref="FormatException">There is no whole number.</exception>
    public long ReadLong(int fieldIndex) => long.TryParse(ReadText(fieldIndex), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)
        ? value
        : throw CreateFormatError($"has no number in field {fieldIndex}");

    /// <summary>A name or a code that is to be stored, and that later requests will carry.</summary>
    /// <exception cref="FormatException">It is longer than any true one.</exception>
    public string ReadShortText(int fieldIndex) => ReadText(fieldIndex) is { Length: <= MaxShortTextLength } name ? name : throw CreateFormatError($"has too long a text in field {fieldIndex}");

    public static bool TryParseInt(string text, out int value) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);

    /// <summary>All records of an answer; what stands after the last separator is none.</summary>
    /// <exception cref="FormatException">It is longer than any true answer.</exception>
    public static ServerRecord[] SplitRecords(string response, char separator)
    {
        if (response.Length > MaxResponseLength || response.AsSpan().Count(separator) > MaxRecords) throw new FormatException("it is too long");
        return [.. response.Split(separator)[..^1].Select(static (text, recordIndex) => new ServerRecord(text, recordIndex))];
    }

    /// <summary>The lists of an answer that has several. The bar stands between them, so the last one counts too.</summary>
    /// <exception cref="FormatException">It is longer than any true answer.</exception>
    public static ServerRecord[][] SplitRecordLists(string response) =>
        Array.ConvertAll(SplitRecords(response + '|', '|'), static section => SplitRecords(section.RecordText, '~'));

    /// <summary>What separates records and fields on the way to the server can't stand in a name.</summary>
    public static string ReplaceSeparators(string text) => text.Replace(';', ',').Replace('-', '_').Replace('~', '_');

    /// <summary>A name of half-spaces or pictures alone is seen by nobody, and stays for good.</summary>
    public static bool HasLetterOrDigit(string name) => name.Any(char.IsLetterOrDigit);

    private FormatException CreateFormatError(string problem) => new(string.Create(CultureInfo.InvariantCulture, $"record {recordIndex} {problem}"));
}
