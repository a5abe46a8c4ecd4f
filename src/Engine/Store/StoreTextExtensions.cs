using System.Globalization;

namespace Tarnvik.Engine;

/// <summary>Store values as people write them, on the command line or in a script.</summary>
public static class StoreTextExtensions
{
    /// <summary>Keeps the kind that the key has already; else what looks like a number is one, unless it stands in quotes.</summary>
    public static void SetFromText(this Store store, string key, string value)
    {
        var quoted = value.Length >= 2 && value[0] == '"' && value[^1] == '"';
        var isText = quoted || store.HasText(key);
        if (!isText && int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var whole)) store.Set(key, whole);
        else if (!isText && float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var part)) store.Set(key, part);
        else store.Set(key, quoted ? value[1..^1] : value);
    }

    /// <summary>Null when there is no such value.</summary>
    public static string? GetAsText(this Store store, string key)
    {
        if (!store.Has(key)) return null;
        if (store.HasText(key)) return store.Text(key);
        var part = store.Float(key);
        return part == store.Int(key) ? store.Int(key).ToString(CultureInfo.InvariantCulture) : part.ToString(CultureInfo.InvariantCulture);
    }
}
