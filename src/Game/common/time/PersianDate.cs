using System.Globalization;

namespace Tarnvik.Common;

/// <summary>Days as the players count them. The game runs without cultures, so none of this can come from one.</summary>
public static class PersianDate
{
    private static readonly PersianCalendar calendar = new();

    /// <summary>"1405/08/12".</summary>
    public static string Format(DateTime day, string between = "/") => string.Create(CultureInfo.InvariantCulture,
        $"{calendar.GetYear(day):0000}{between}{calendar.GetMonth(day):00}{between}{calendar.GetDayOfMonth(day):00}");

    /// <summary>In the week that begins on the first Saturday of a month.</summary>
    public static bool IsInFirstWeek(DateTime day)
    {
        const int Week = 7;
        var saturday = day.AddDays(-(((int)day.DayOfWeek + 1) % Week));
        return calendar.GetDayOfMonth(saturday) <= Week;
    }

    /// <summary>Weeks begin on Saturday.</summary>
    public static int WeekOf(DateTime day) => calendar.GetWeekOfYear(day, CalendarWeekRule.FirstDay, DayOfWeek.Saturday);
}
