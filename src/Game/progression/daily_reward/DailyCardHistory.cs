using System.Globalization;

namespace Tarnvik.Progression;

/// <summary>Stores the days on which the player has taken the daily card, so that setting the device's clock back doesn't give another card.</summary>
internal static class DailyCardHistory
{
    /// <summary>The storage key for the days whose card is no longer available, usually because the player has taken it.</summary>
    private const string TakenDaysKey = "last_Daily_Reward_days";

    private const int MaxStoredDays = 30;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static bool CanTakeCardOnDay(DateOnly day)
    {
        var last = 0;
        var storedDays = Storage.GetText(TakenDaysKey).AsSpan();
        // Saved games from older versions contain only one day: the day of the year on which the last card was taken.
        if (storedDays.IsEmpty) return Storage.GetInt(daily_Reward.LastCardDayKey) != day.DayOfYear;
        foreach (var part in storedDays.Split(' '))
        {
            if (int.TryParse(storedDays[part], NumberStyles.None, CultureInfo.InvariantCulture, out var dayNumber)) last = dayNumber;
            if (last == day.DayNumber) return false;
        }
        if (day.DayNumber > last) return true;
        // The clock was set back, so today gives no card. Mark today as taken anyway, so that later days can give cards again.
        MarkCardTaken(day);
        return false;
    }

    /// <summary>Records that the player has taken the daily card on this day. The caller must save the storage afterwards.</summary>
    public static void MarkCardTaken(DateOnly day)
    {
        var days = Storage.GetText(TakenDaysKey).Split(' ', StringSplitOptions.RemoveEmptyEntries).Append(day.DayNumber.ToString(CultureInfo.InvariantCulture));
        Storage.Set(TakenDaysKey, string.Join(' ', days.TakeLast(MaxStoredDays)));
    }
}
