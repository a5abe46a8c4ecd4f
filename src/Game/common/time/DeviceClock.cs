using System.Globalization;

namespace Tarnvik.Common;

/// <summary>
/// The clock of everything that takes longer than a game: the device's local wall time in whole seconds.
/// It jumps when the player sets it, and with the time zone.
/// </summary>
public static class DeviceClock
{
    private static readonly DateTime Start = new(1970, 1, 1);

    /// <summary>Seconds since 1970-01-01, local time; a half goes to the even neighbour.</summary>
    public static long Now => Since(Start);

    /// <summary>A moment from the store. What can't be read has passed long ago.</summary>
    public static long ReadStoredTime(string key) =>
        long.TryParse(World.Current.Store.Text(key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var moment) ? moment : 0;

    public static void StoreTime(string key, long moment) => World.Current.Store.Set(key, moment.ToString(CultureInfo.InvariantCulture));

    /// <summary>Seconds to a moment; 0 once it has come.</summary>
    public static long Until(long moment) => Math.Max(0, moment - Now);

    public static long Since(DateTime local) => (long)Math.Round((World.Current.Clock.LocalNow - local).TotalSeconds, MidpointRounding.ToEven);
}
