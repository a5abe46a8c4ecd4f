using System.Globalization;

namespace Tarnvik.Progression;

/// <summary>The days whose card was taken. Each day has one, so a clock that is set to and fro brings none a second time.</summary>
internal static class DailyCardHistory
{
    /// <summary>The latest ones, in the order in which they were taken.</summary>
    private const string StoreKey = "last_Daily_Reward_days";

    private const int MaxStoredDays = 30;

    private static Store Store => World.Current.Store;

    public static bool IsCardAvailable(DateOnly day)
    {
        var last = 0;
        var noted = Store.Text(StoreKey).AsSpan();
        // Older saves know only the day of the year.
        if (noted.IsEmpty) return Store.Int(daily_Reward.DayKey) != day.DayOfYear;
        foreach (var part in noted.Split(' '))
        {
            // What can't be read was no day.
            if (int.TryParse(noted[part], NumberStyles.None, CultureInfo.InvariantCulture, out var taken)) last = taken;
            if (last == day.DayNumber) return false;
        }
        if (day.DayNumber > last) return true;
        // The clock was put back: who knows which time was the right one. This day gives nothing, and the next goes on as usual.
        MarkTaken(day);
        return false;
    }

    /// <summary>The caller saves.</summary>
    public static void MarkTaken(DateOnly day)
    {
        var days = Store.Text(StoreKey).Split(' ', StringSplitOptions.RemoveEmptyEntries).Append(day.DayNumber.ToString(CultureInfo.InvariantCulture));
        Store.Set(StoreKey, string.Join(' ', days.TakeLast(MaxStoredDays)));
    }
}
