using System.Globalization;

namespace Tarnvik.Progression;

/// <summary>The days whose card was taken. Each day has one, so a clock that is set to and fro brings none a second time.</summary>
internal static class CardDays
{
    /// <summary>The latest ones, in the order in which they were taken.</summary>
    private const string Key = "last_Daily_Reward_days";

    private const int Kept = 30;

    private static Store Store => World.Current.Store;

    public static bool HasCard(DateOnly day)
    {
        var last = 0;
        var noted = Store.Text(Key).AsSpan();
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
        Take(day);
        return false;
    }

    /// <summary>The caller saves.</summary>
    public static void Take(DateOnly day)
    {
        var days = Store.Text(Key).Split(' ', StringSplitOptions.RemoveEmptyEntries).Append(day.DayNumber.ToString(CultureInfo.InvariantCulture));
        Store.Set(Key, string.Join(' ', days.TakeLast(Kept)));
    }
}
