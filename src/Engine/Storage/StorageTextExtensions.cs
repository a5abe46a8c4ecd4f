using System.Globalization;

namespace Tarnvik.Engine;

/// <summary>Reads and writes stored values as text, for the command line and scripts.</summary>
public static class StorageTextExtensions
{
    /// <summary>Stores the value as a number if possible, unless it is in quotes or the key already holds text.</summary>
    public static void SetFromText(this KeyValueStorage storage, string key, string value)
    {
        var isQuoted = value.Length >= 2 && value[0] == '"' && value[^1] == '"';
        var isText = isQuoted || storage.HasTextValue(key);
        if (!isText && int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var integer)) storage.Set(key, integer);
        else if (!isText && float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)) storage.Set(key, number);
        else storage.Set(key, isQuoted ? value[1..^1] : value);
    }

    public static string? GetAsText(this KeyValueStorage storage, string key)
    {
        if (!storage.HasKey(key)) return null;
        if (storage.HasTextValue(key)) return storage.GetText(key);
        var number = storage.GetFloat(key);
        return number == storage.GetInt(key) ? storage.GetInt(key).ToString(CultureInfo.InvariantCulture) : number.ToString(CultureInfo.InvariantCulture);
    }
}
