using System.Collections.Frozen;
using System.Globalization;

namespace Tarnvik.Minigames;

/// <summary>The texts of a minigame in Persian and English. Write Persian texts in reading order. Don't reverse them for the display.</summary>
public sealed class TranslationTable(params (string Key, string Persian, string English)[] rows)
{
    private readonly FrozenDictionary<string, (string Key, string Persian, string English)> rowsByKey =
        rows.ToFrozenDictionary(static row => row.Key);

    public string Get(string key, bool persian) => !rowsByKey.TryGetValue(key, out var row) ? key : persian ? row.Persian : row.English;

    public static string Number(string text, bool persian) => persian ? NumberAndTimeFormat.ToPersianDigitsAndSeparators(text) : text;
}

/// <summary>The texts of a minigame in one language: Persian, or English if <paramref name="IsPersian"/> is false.</summary>
public sealed record LocalizedTexts(TranslationTable Table, bool IsPersian)
{
    public string Get(string key) => Table.Get(key, IsPersian);

    public string Number(int number) => Number(number.ToString(CultureInfo.InvariantCulture));

    public string Number(string digits) => TranslationTable.Number(digits, IsPersian);

    /// <summary>
    /// For English, switches all labels inside <paramref name="root"/> to left-to-right text (<see cref="TextMode.Shaped"/>). The default is right-to-left, for
    /// Persian. Call this after adding all labels.
    /// </summary>
    public void SetTextDirection(SceneObject root)
    {
        if (IsPersian) return;
        foreach (var label in root.GetSelfAndDescendants().OfType<Label>()) label.Mode = TextMode.Shaped;
    }
}
