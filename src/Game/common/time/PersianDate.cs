using System.Globalization;

namespace Tarnvik.Common;

/// <summary>Dates in the Persian calendar. The game runs in invariant globalization mode, so no .NET culture can format them.</summary>
public static class PersianDate
{
    private static readonly PersianCalendar calendar = new();

    /// <summary>For example "1405/08/12".</summary>
    public static string Format(DateTime day, string between = "/") => string.Create(CultureInfo.InvariantCulture,
        $"{calendar.GetYear(day):0000}{between}{calendar.GetMonth(day):00}{between}{calendar.GetDayOfMonth(day):00}");

    /// <summary>True for the seven days that begin with the first Saturday of a Persian month.</summary>
    public static bool IsInFirstWeek(DateTime day)
    {
        const int Week = 7;
        var saturday = day.AddDays(-(((int)day.DayOfWeek + 1) % Week));
        return calendar.GetDayOfMonth(saturday) <= Week;
    }

    /// <summary>The week of the year. Weeks begin on Saturday.</summary>
    public static int WeekOf(DateTime day) => calendar.GetWeekOfYear(day, CalendarWeekRule.FirstDay, DayOfWeek.Saturday);
}
