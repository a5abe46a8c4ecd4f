using System.Text.RegularExpressions;

namespace Tarnvik.Mechanics;

/// <summary>What an object is called in plain English.</summary>
public static partial class MechanicNames
{
    public static bool IsEnglish(string? text) => !string.IsNullOrEmpty(text) && text.All(char.IsAscii);

    public static string DisplayName(MechanicDefinition? definition, MechanicSkin? skin)
    {
        string?[] names =
        [
            skin?.targetDisplayName, definition?.displayName, SplitWords(skin?.name), SplitWords(definition?.name),
            SplitWords(definition?.targetId.Split('.')[^1]),
        ];
        return Array.Find(names, IsEnglish) ?? "Mechanic";
    }

    private static string? SplitWords(string? name) => name == null ? null : CamelCaseBoundary().Replace(name.Replace('_', ' '), "$1 $2");

    [GeneratedRegex("([a-z])([A-Z])")]
    private static partial Regex CamelCaseBoundary();
}
