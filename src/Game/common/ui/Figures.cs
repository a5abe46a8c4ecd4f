using System.Globalization;

namespace Tarnvik.Common;

/// <summary>Numbers as the player reads them.</summary>
public static class Figures
{
    /// <summary>With a comma between thousands.</summary>
    public static string Grouped(long number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>Minutes and seconds, with hours only when there are some.</summary>
    public static string Time(long seconds) => seconds >= 3600 ? WithHours(seconds) : $"{seconds / 60:00}:{seconds % 60:00}";

    /// <summary>The same with hours always.</summary>
    public static string WithHours(long seconds) => $"{seconds / 3600:00}:{seconds / 60 % 60:00}:{seconds % 60:00}";

    /// <summary>Hours, minutes and seconds without leading zeros.</summary>
    public static string BareTime(long seconds) => $"{seconds / 3600}:{seconds / 60 % 60}:{seconds % 60}";

    /// <summary>For texts that are drawn as they stand.</summary>
    public static string InPersian(string text) => string.Create(text.Length, text, static (persian, text) =>
    {
        for (var i = 0; i < text.Length; i++) persian[i] = char.IsAsciiDigit(text[i]) ? (char)('۰' + text[i] - '0') : text[i];
    });

    /// <summary>The moves or seconds of a level; long times are minutes and seconds.</summary>
    public static string Limit(int limit, bool timed) =>
        timed && limit >= 60 ? $"{limit / 60}:{limit % 60:00}" : limit.ToString(CultureInfo.InvariantCulture);
}
