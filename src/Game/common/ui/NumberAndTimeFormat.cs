using System.Globalization;

namespace Tarnvik.Common;

public static class NumberAndTimeFormat
{
    public static string FormatThousands(long number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>Formats a number that is given in tenths: 15 becomes "1.5" with the Persian decimal separator, and 20 becomes "2".</summary>
    public static string FormatTenths(int tenths) => tenths % 10 == 0 ? $"{tenths / 10}" : $"{tenths / 10}٫{tenths % 10}";

    /// <summary>
    /// Shows a time as "mm:ss", as "hh:mm:ss" if it is at least an hour, or as a number of days if it is at least two days.
    /// If the time is null, shows <paramref name="textWithoutTime"/>.
    /// </summary>
    public static void ShowTime(this Label label, long? timeSeconds, string textWithoutTime = "")
    {
        if (timeSeconds is not { } seconds) label.Text = textWithoutTime;
        else if (seconds >= 3600) label.ShowHoursOrDays(seconds);
        else label.SetText($"{seconds / 60:D2}:{seconds % 60:D2}");
    }

    public static void ShowHoursOrDays(this Label label, long seconds, string dayWord = "روز")
    {
        if (seconds >= 2 * TimeSpan.SecondsPerDay) label.SetText($"{seconds / TimeSpan.SecondsPerDay} {dayWord}");
        else label.SetText($"{seconds / 3600:D2}:{seconds / 60 % 60:D2}:{seconds % 60:D2}");
    }

    /// <summary>
    /// Replaces Latin digits and thousands separators with Persian ones. Copied text needs this, because other programs don't use the game's font, which draws
    /// Latin digits as Persian ones.
    /// </summary>
    public static string ToPersianDigitsAndSeparators(string text) => string.Create(text.Length, text, static (persian, text) =>
    {
        for (var i = 0; i < text.Length; i++)
        {
            persian[i] = text[i] == ',' && i > 0 && char.IsAsciiDigit(text[i - 1]) ? '٬' : ToPersianDigit(text[i]);
        }
    });

    /// <summary>Replaces Latin digits with Persian ones. For numbers with thousands separators, use <see cref="ToPersianDigitsAndSeparators"/>.</summary>
    public static string ToPersianDigits(string text) => string.Concat(text.Select(ToPersianDigit));

    /// <summary>Shows how many moves or seconds the player has in a level. A time of at least a minute is shown as "mm:ss".</summary>
    /// <param name="longTextScale">The scale of the label if the text is longer than two digits.</param>
    public static void ShowMovesOrTime(this Label label, int movesOrSeconds, bool isTime, float longTextScale)
    {
        var isLong = movesOrSeconds >= (isTime ? 60 : 100);
        if (isTime && isLong) label.ShowTime(movesOrSeconds);
        else label.SetText($"{movesOrSeconds}");
        label.Scale = new Vector2(isLong ? longTextScale : 1);
    }

    private static char ToPersianDigit(char character) => char.IsAsciiDigit(character) ? (char)('۰' + character - '0') : character;
}
