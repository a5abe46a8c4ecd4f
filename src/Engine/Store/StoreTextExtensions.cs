using System.Globalization;

namespace Tarnvik.Engine;

/// <summary>Reads and writes store values as text, for the command line and scripts.</summary>
public static class StoreTextExtensions
{
    /// <summary>Stores a number if the text is one, unless it is in quotes or the key already holds text.</summary>
    public static void SetFromText(this Store store, string key, string value)
    {
        var quoted = value.Length >= 2 && value[0] == '"' && value[^1] == '"';
        var isText = quoted || store.HasText(key);
        if (!isText && int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var whole)) store.Set(key, whole);
        else if (!isText && float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var part)) store.Set(key, part);
        else store.Set(key, quoted ? value[1..^1] : value);
    }

    /// <summary>Null if the key doesn't exist.</summary>
    public static string? GetAsText(this Store store, string key)
    {
        if (!store.Has(key)) return null;
        if (store.HasText(key)) return store.Text(key);
        var part = store.Float(key);
        return part == store.Int(key) ? store.Int(key).ToString(CultureInfo.InvariantCulture) : part.ToString(CultureInfo.InvariantCulture);
    }
}
