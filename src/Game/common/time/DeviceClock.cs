using System.Globalization;

namespace Tarnvik.Common;

/// <summary>
/// The device's local time, for waiting times that continue while the game is closed. This time jumps if the player changes the clock or time zone.
/// </summary>
public static class DeviceClock
{
    private static readonly DateTime Start = new(1970, 1, 1);

    /// <summary>Seconds since 1970-01-01 in local time.</summary>
    public static long Now => GetSecondsSince(Start);

    /// <summary>Reads a time from the storage. If the time is missing or unreadable, returns 0, which counts as long past.</summary>
    public static long ReadStoredTime(string key) =>
        long.TryParse(World.Current.Storage.GetText(key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var time) ? time : 0;

    public static void StoreTime(string key, long time) => World.Current.Storage.Set(key, time.ToString(CultureInfo.InvariantCulture));

    public static long GetSecondsUntil(long time) => Math.Max(0, time - Now);

    public static long GetSecondsSince(DateTime localTime) =>
        (long)Math.Round((World.Current.Clock.LocalTime - localTime).TotalSeconds, MidpointRounding.ToEven);
}
