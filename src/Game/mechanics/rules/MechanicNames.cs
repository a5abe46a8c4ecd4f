/*
 * Tries the names of the skin and the definition in order of preference and takes the first that
 * is non-empty pure ASCII, so a name in another script falls through to the next candidate.
 */
using System.Text.RegularExpressions;

namespace Tarnvik.Mechanics;

/// <summary>Finds a readable English name for an object on the board.</summary>
public static partial class MechanicNames
{
    public static bool IsEnglish(string? text) => !string.IsNullOrEmpty(text) && text.All(char.IsAscii);

    public static string DisplayName(MechanicDefinition? definition, MechanicSkin? skin)
    {
        string?[] names =
        [
            skin?.targetDisplayName, definition?.displayName, SplitNameIntoWords(skin?.name), SplitNameIntoWords(definition?.name),
            SplitNameIntoWords(definition?.targetId.Split('.')[^1]),
        ];
        return Array.Find(names, IsEnglish) ?? "Mechanic";
    }

    /// <summary>
    /// Turns "tea_trayLarge" into "tea tray Large", while adjoining capitals stay together.
    /// </summary>
    private static string? SplitNameIntoWords(string? name) => name == null ? null : CamelCaseBoundaryPattern().Replace(name.Replace('_', ' '), "$1 $2");

    [GeneratedRegex("([a-z])([A-Z])")]
    private static partial Regex CamelCaseBoundaryPattern();
}
