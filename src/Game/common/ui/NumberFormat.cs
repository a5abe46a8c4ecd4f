using System.Globalization;

namespace Tarnvik.Common;

/// <summary>Numbers as the player reads them.</summary>
public static class NumberFormat
{
    /// <summary>With a comma between thousands.</summary>
    public static string Grouped(long number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>With one figure behind the Persian point, unless that is 0.</summary>
    public static string FromTenths(int number) => number % 10 == 0 ? $"{number / 10}" : $"{number / 10}٫{number % 10}";

    /// <summary>Shows minutes and seconds, with hours only when there are some, and long times in days; words when there is no time to show.</summary>
    public static void WriteTime(this Label label, long? time, string otherwise = "")
    {
        if (time is not { } seconds) label.Text = otherwise;
        else if (seconds >= 3600) label.WriteHours(seconds);
        else label.SetText($"{seconds / 60:D2}:{seconds % 60:D2}");
    }

    /// <summary>The same with hours always.</summary>
    public static void WriteHours(this Label label, long seconds, string days = "روز")
    {
        if (seconds >= 2 * TimeSpan.SecondsPerDay) label.SetText($"{seconds / TimeSpan.SecondsPerDay} {days}");
        else label.SetText($"{seconds / 3600:D2}:{seconds / 60 % 60:D2}:{seconds % 60:D2}");
    }

    /// <summary>For texts that are drawn as they stand, or leave the game. Between thousands comes the Persian sign.</summary>
    public static string ToPersianNumbers(string text) => string.Create(text.Length, text, static (persian, text) =>
    {
        for (var i = 0; i < text.Length; i++)
        {
            persian[i] = text[i] == ',' && i > 0 && char.IsAsciiDigit(text[i - 1]) ? '٬' : ToPersianDigit(text[i]);
        }
    });

    /// <summary>The same, with every other sign as it is: a comma may stand between a date and its time.</summary>
    public static string ToPersianDigits(string text) => string.Concat(text.Select(ToPersianDigit));

    /// <summary>The moves or seconds of a level; long times are minutes and seconds.</summary>
    /// <param name="small">The scale for more than two figures.</param>
    public static void WriteMovesOrTime(this Label label, int limit, bool timed, float small)
    {
        var isLong = limit >= (timed ? 60 : 100);
        if (timed && isLong) label.WriteTime(limit);
        else label.SetText($"{limit}");
        label.Scale = new Vector2(isLong ? small : 1);
    }

    private static char ToPersianDigit(char character) => char.IsAsciiDigit(character) ? (char)('۰' + character - '0') : character;
}
