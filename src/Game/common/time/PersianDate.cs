using System.Globalization;

namespace Tarnvik.Common;

/// <summary>Formats dates in the Persian calendar. .NET cultures can't do this, because the game runs in invariant globalization mode.</summary>
public static class PersianDate
{
    private static readonly PersianCalendar calendar = new();

    /// <summary>Formats a date in the Persian calendar, for example as "1405/08/12".</summary>
    public static string Format(DateTime date, string separator = "/") => string.Create(CultureInfo.InvariantCulture,
        $"{calendar.GetYear(date):0000}{separator}{calendar.GetMonth(date):00}{separator}{calendar.GetDayOfMonth(date):00}");

    /// <summary>True for the seven days that begin with the first Saturday of a Persian month.</summary>
    public static bool IsInFirstWeekOfMonth(DateTime date)
    {
        const int Week = 7;
        var saturday = date.AddDays(-(((int)date.DayOfWeek + 1) % Week));
        return calendar.GetDayOfMonth(saturday) <= Week;
    }

    public static int GetWeekOfYear(DateTime date) => calendar.GetWeekOfYear(date, CalendarWeekRule.FirstDay, DayOfWeek.Saturday);
}
