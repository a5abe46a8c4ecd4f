using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Reflection;

namespace Tarnvik.Engine;

/// <summary>An invalid line in a settings file. Shown without a stack trace, because the mistake isn't in the code.</summary>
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
    /// <param name="text">Null keeps the default values.</param>
    /// <param name="name">The file name to show in error messages.</param>
    public static T Read<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)] T>(string? text, string name) where T : class, new()
    {
        var settings = new T();
        var number = 0;
        var begun = "";
        foreach (var line in (text ?? "").Split('\n'))
        {
            number++;
            var content = begun + line.Trim();
            if (content.Length == 0 || content[0] == '#') continue;
            begun = content[^1] == '|' ? content : "";
            if (begun.Length > 0) continue;

            var pair = content.Split('=', 2, StringSplitOptions.TrimEntries);
            if (pair.Length != 2) throw new SettingsException($"{name}, line {number}: \"key = value\" expected");
            pair[1] = WithoutComment(pair[1]);

            var property = typeof(T).GetProperty(pair[0], BindingFlags.Public | BindingFlags.Instance);
            if (property?.SetMethod is null) throw new SettingsException($"{name}, line {number}: there is no setting {pair[0]}");

            try
            {
                property.SetValue(settings, Value(pair[1], property.PropertyType));
            }
            catch (Exception error) when (error is FormatException or OverflowException or ArgumentException)
            {
                throw new SettingsException($"{name}, line {number}: {pair[0]} can't be \"{pair[1]}\"", error);
            }
        }

        return settings;
    }

    private static string WithoutComment(string value)
    {
        if (value is ['"', .. var quoted, '"']) return quoted;
        var remark = $" {value} ".Replace('\t', ' ').IndexOf(" # ", StringComparison.Ordinal);
        return remark < 0 ? value : value[..remark].TrimEnd();
    }

    private static object Value(string text, Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsEnum) return Enum.Parse(type, text);

        if (type.IsArray)
        {
            var element = type.GetElementType()!;
            var parts = text.Split(element == typeof(string) ? '|' : ' ', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            var array = Array.CreateInstanceFromArrayType(type, parts.Length);
            for (var i = 0; i < parts.Length; i++) array.SetValue(Value(parts[i], element), i);

            return array;
        }

        return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
    }
}
