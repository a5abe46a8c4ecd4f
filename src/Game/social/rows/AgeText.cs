namespace Tarnvik.Social;

/// <summary>Creates texts that say how long ago something happened.</summary>
public static class AgeText
{
    /// <summary>
    /// Returns the age in its largest unit only, such as "3 days ago". Returns null if the age isn't positive or is too large for a <see cref="DateTime"/>.
    /// </summary>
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
