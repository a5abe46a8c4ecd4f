namespace Tarnvik.Social;

/// <summary>How long ago something was.</summary>
public static class AgeText
{
    /// <summary>In its largest unit, on the calendar from the year 1 on. Null for what lies ahead or beyond that calendar.</summary>
    public static string? Format(long seconds)
    {
        if (seconds <= 0 || seconds > DateTime.MaxValue.Ticks / TimeSpan.TicksPerSecond) return null;
        var age = DateTime.MinValue.AddSeconds(seconds);
        (int Count, string Unit)[] units =
        [
            (age.Year - 1, "سال"), (age.Month - 1, "ماه"), (age.Day - 1, "روز"),
            (age.Hour, "ساعت"), (age.Minute, "دقیقه"), (age.Second, "ثانیه"),
        ];
        var (count, unit) = Array.Find(units, static candidate => candidate.Count > 0);
        return $"{count} {unit} پیش ";
    }
}
