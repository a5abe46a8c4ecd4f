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

    public static long Since(DateTime local) => (long)Math.Round((World.Current.Clock.LocalNow - local).TotalSeconds, MidpointRounding.ToEven);
}
