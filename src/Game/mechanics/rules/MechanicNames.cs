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
            skin?.targetDisplayName, definition?.displayName, Spaced(skin?.name), Spaced(definition?.name),
            Spaced(definition?.targetId.Split('.')[^1]),
        ];
        return Array.Find(names, IsEnglish) ?? "Mechanic";
    }

    private static string? Spaced(string? name) => name == null ? null : HumpStart().Replace(name.Replace('_', ' '), "$1 $2");

    [GeneratedRegex("([a-z])([A-Z])")]
    private static partial Regex HumpStart();
}
