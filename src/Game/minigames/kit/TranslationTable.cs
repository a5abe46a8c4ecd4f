using System.Collections.Frozen;
using System.Globalization;

namespace Tarnvik.Minigames;

/// <summary>The texts of a game in two languages. Persian stands in reading order, and pieces are joined in that order.</summary>
public sealed class TranslationTable(params (string Key, string Persian, string English)[] rows)
{
    private readonly FrozenDictionary<string, (string Key, string Persian, string English)> rowsByKey =
        rows.ToFrozenDictionary(static row => row.Key);

    /// <summary>The key itself when there is no such text.</summary>
    public string Get(string key, bool persian) => !rowsByKey.TryGetValue(key, out var row) ? key : persian ? row.Persian : row.English;

    public static string Number(string text, bool persian) => persian ? NumberFormat.ToPersianNumbers(text) : text;
}

/// <summary>A table in the language of one screen.</summary>
public sealed record LocalizedTexts(TranslationTable Table, bool IsPersian)
{
    public string Get(string key) => Table.Get(key, IsPersian);

    public string Number(int number) => Number(number.ToString(CultureInfo.InvariantCulture));

    public string Number(string digits) => TranslationTable.Number(digits, IsPersian);

    /// <summary>Lets all labels of a finished tree run in the direction of the language.</summary>
    public void SetTextDirection(SceneObject root)
    {
        if (IsPersian) return;
        foreach (var label in root.GetSelfAndDescendants().OfType<Label>()) label.Mode = TextMode.Shaped;
    }
}
