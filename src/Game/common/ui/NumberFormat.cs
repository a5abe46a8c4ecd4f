using System.Globalization;

namespace Tarnvik.Common;

/// <summary>Formats numbers and times for the player.</summary>
public static class NumberFormat
{
    /// <summary>For example "12,500".</summary>
    public static string Grouped(long number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>Formats a number of tenths with one decimal place and the Persian decimal separator, but whole numbers without it.</summary>
    public static string FromTenths(int number) => number % 10 == 0 ? $"{number / 10}" : $"{number / 10}٫{number % 10}";

    /// <summary>Shows seconds as "mm:ss", and longer times with hours or as days. If the time is null, shows <paramref name="otherwise"/>.</summary>
    public static void WriteTime(this Label label, long? time, string otherwise = "")
    {
        if (time is not { } seconds) label.Text = otherwise;
        else if (seconds >= 3600) label.WriteHours(seconds);
        else label.SetText($"{seconds / 60:D2}:{seconds % 60:D2}");
    }

    /// <summary>Shows seconds as "hh:mm:ss", and as days from two days on.</summary>
    public static void WriteHours(this Label label, long seconds, string days = "روز")
    {
        if (seconds >= 2 * TimeSpan.SecondsPerDay) label.SetText($"{seconds / TimeSpan.SecondsPerDay} {days}");
        else label.SetText($"{seconds / 3600:D2}:{seconds / 60 % 60:D2}:{seconds % 60:D2}");
    }

    /// <summary>Converts digits and thousands separators. The game's font draws Latin digits as Persian ones, but the clipboard needs this.</summary>
    public static string ToPersianNumbers(string text) => string.Create(text.Length, text, static (persian, text) =>
    {
        for (var i = 0; i < text.Length; i++)
        {
            persian[i] = text[i] == ',' && i > 0 && char.IsAsciiDigit(text[i - 1]) ? '٬' : ToPersianDigit(text[i]);
        }
    });

    /// <summary>Converts digits only. For texts in which a comma may follow a digit without separating thousands.</summary>
    public static string ToPersianDigits(string text) => string.Concat(text.Select(ToPersianDigit));

    /// <summary>Shows the moves or seconds that a level allows. Times from a minute on are shown as "mm:ss".</summary>
    /// <param name="small">The scale of the label if the text is longer than two digits.</param>
    public static void WriteMovesOrTime(this Label label, int limit, bool timed, float small)
    {
        var isLong = limit >= (timed ? 60 : 100);
        if (timed && isLong) label.WriteTime(limit);
        else label.SetText($"{limit}");
        label.Scale = new Vector2(isLong ? small : 1);
    }

    private static char ToPersianDigit(char character) => char.IsAsciiDigit(character) ? (char)('۰' + character - '0') : character;
}
