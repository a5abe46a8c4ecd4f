using System.Globalization;

namespace Tarnvik.Progression;

/// <summary>The days whose card was taken. Each day has one, so a clock that is set to and fro brings none a second time.</summary>
internal static class DailyCardHistory
{
    /// <summary>The latest ones, in the order in which they were taken.</summary>
    private const string TakenDaysKey = "last_Daily_Reward_days";

    private const int MaxStoredDays = 30;

    private static KeyValueStorage Store => World.Current.Store;

    public static bool IsCardAvailable(DateOnly day)
    {
        var last = 0;
        var storedDays = Store.GetText(TakenDaysKey).AsSpan();
        // Older saves know only the day of the year.
        if (storedDays.IsEmpty) return Store.GetInt(daily_Reward.LastCardDayKey) != day.DayOfYear;
        foreach (var part in storedDays.Split(' '))
        {
            // What can't be read was no day.
            if (int.TryParse(storedDays[part], NumberStyles.None, CultureInfo.InvariantCulture, out var dayNumber)) last = dayNumber;
            if (last == day.DayNumber) return false;
        }
        if (day.DayNumber > last) return true;
        // The clock was put back: who knows which time was the right one. This day gives nothing, and the next goes on as usual.
        MarkCardTaken(day);
        return false;
    }

    /// <summary>The caller saves.</summary>
    public static void MarkCardTaken(DateOnly day)
    {
        var days = Store.GetText(TakenDaysKey).Split(' ', StringSplitOptions.RemoveEmptyEntries).Append(day.DayNumber.ToString(CultureInfo.InvariantCulture));
        Store.Set(TakenDaysKey, string.Join(' ', days.TakeLast(MaxStoredDays)));
    }
}
