using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Reflection;

namespace Tarnvik.Engine;

/// <summary>Thrown for an invalid line in a settings file. Shown without a stack trace, because the mistake isn't in the code.</summary>
public sealed class SettingsException(string message, Exception? cause = null) : FormatException(message, cause)
{
    public override string ToString() => Message;
}

/// <summary>
/// Reads "key = value" lines into the public properties of an object. "#" starts a comment, at the beginning of a line or between spaces.
/// A value in double quotes is used exactly as written. The items of a list are separated by spaces, or by "|" if they are strings.
/// A line that ends with "|" continues on the next one.
/// </summary>
public static class Settings
{
    /// <param name="text">The content of the settings file. If null, all settings keep their default values.</param>
    /// <param name="fileName">The file name to show in error messages.</param>
    public static T Read<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)] T>(string? text, string fileName) where T : class, new()
    {
        var settings = new T();
        var lineNumber = 0;
        var continuedLine = "";
        foreach (var line in (text ?? "").Split('\n'))
        {
            lineNumber++;
            var content = continuedLine + line.Trim();
            if (content.Length == 0 || content[0] == '#') continue;
            continuedLine = content[^1] == '|' ? content : "";
            if (continuedLine.Length > 0) continue;

            var keyAndValue = content.Split('=', 2, StringSplitOptions.TrimEntries);
            if (keyAndValue.Length != 2) throw new SettingsException($"{fileName}, line {lineNumber}: \"key = value\" expected");
            keyAndValue[1] = RemoveComment(keyAndValue[1]);

            var property = typeof(T).GetProperty(keyAndValue[0], BindingFlags.Public | BindingFlags.Instance);
            if (property?.SetMethod is null) throw new SettingsException($"{fileName}, line {lineNumber}: unknown setting {keyAndValue[0]}");

            try
            {
                property.SetValue(settings, ParseValue(keyAndValue[1], property.PropertyType));
            }
            catch (Exception error) when (error is FormatException or OverflowException or ArgumentException)
            {
                throw new SettingsException($"{fileName}, line {lineNumber}: {keyAndValue[0]} can't be \"{keyAndValue[1]}\"", error);
            }
        }

        return settings;
    }

    private static string RemoveComment(string value)
    {
        if (value is ['"', .. var quoted, '"']) return quoted;
        var commentIndex = $" {value} ".Replace('\t', ' ').IndexOf(" # ", StringComparison.Ordinal);
        return commentIndex < 0 ? value : value[..commentIndex].TrimEnd();
    }

    private static object ParseValue(string text, Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsEnum) return Enum.Parse(type, text);

        if (type.IsArray)
        {
            var elementType = type.GetElementType()!;
            var parts = text.Split(elementType == typeof(string) ? '|' : ' ', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            var array = Array.CreateInstanceFromArrayType(type, parts.Length);
            for (var i = 0; i < parts.Length; i++) array.SetValue(ParseValue(parts[i], elementType), i);

            return array;
        }

        return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
    }
}
