using System.Globalization;

namespace Tarnvik.Net;

/// <summary>
/// One record of a server response. Reading an invalid field causes a <see cref="FormatException"/>, so read all records before you change any data.
/// </summary>
public sealed class ServerResponseRecord(string text, int recordIndex)
{
    private const int MaxResponseLength = 200_000, MaxRecords = 2_000, MaxNameOrIdLength = 64;

    private readonly string[] fields = text.Split(';');

    public string RecordText => text;

    public int FieldCount => fields.Length;

    public string ReadText(int fieldIndex) => fieldIndex < fields.Length ? fields[fieldIndex] : throw CreateFormatError($"has no field {fieldIndex}");

    public int ReadInt(int fieldIndex) =>
        TryParseInt(ReadText(fieldIndex), out var value) ? value : throw CreateFormatError($"has no number in field {fieldIndex}");

    public long ReadLong(int fieldIndex) => long.TryParse(ReadText(fieldIndex), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)
        ? value
        : throw CreateFormatError($"has no number in field {fieldIndex}");

    /// <summary>Reads a name or an ID that will be stored and sent with later requests.</summary>
    /// <exception cref="FormatException">The text is too long for a name or an ID.</exception>
    public string ReadNameOrId(int fieldIndex) =>
        ReadText(fieldIndex) is { Length: <= MaxNameOrIdLength } name ? name : throw CreateFormatError($"has a text that is too long in field {fieldIndex}");

    public static bool TryParseInt(string text, out int value) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out value);

    /// <summary>Splits a response into its records. Text after the last separator is ignored.</summary>
    /// <exception cref="FormatException">The response is a web page, or too long to be valid.</exception>
    public static ServerResponseRecord[] SplitRecords(string response, char separator)
    {
        if (IsWebPage(response)) throw new FormatException("it is a web page");
        if (response.Length > MaxResponseLength || response.AsSpan().Count(separator) > MaxRecords) throw new FormatException("it is too long");
        return [.. response.Split(separator)[..^1].Select(static (text, recordIndex) => new ServerResponseRecord(text, recordIndex))];
    }

    /// <summary>Splits a response that contains several lists, with a "|" between them but none after the last list.</summary>
    /// <exception cref="FormatException">The response is a web page, or too long to be valid.</exception>
    public static ServerResponseRecord[][] SplitRecordLists(string response) =>
        Array.ConvertAll(SplitRecords(response + '|', '|'), static section => SplitRecords(section.RecordText, '~'));

    /// <summary>Replaces the characters that separate records and fields. Names and messages that players type must not contain them.</summary>
    public static string ReplaceReservedCharacters(string text) => text.Replace(';', ',').Replace('-', '_').Replace('~', '_');

    /// <summary>Names of players and groups must contain a letter or digit. A name without one could be invisible, and names can't be changed later.</summary>
    public static bool HasLetterOrDigit(string name) => name.Any(char.IsLetterOrDigit);

    /// <summary>
    /// True for the login page of a Wi-Fi network or the error page of a web host. Both can arrive in place of the server's response, and may begin with a byte
    /// order mark or a comment. A "&lt;" alone doesn't prove a web page, because a list may begin with a player's name such as "&lt;3 Ali".
    /// </summary>
    private static bool IsWebPage(string response)
    {
        var start = response.AsSpan().TrimStart('\uFEFF').TrimStart();
        return start.StartsWith("<!") || start.StartsWith("<html", StringComparison.OrdinalIgnoreCase);
    }

    private FormatException CreateFormatError(string problem) => new(string.Create(CultureInfo.InvariantCulture, $"record {recordIndex} {problem}"));
}
