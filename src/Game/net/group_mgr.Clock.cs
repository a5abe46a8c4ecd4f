using System.Globalization;

namespace Tarnvik.Net;

/// <summary>This part of the class gets the time for tournaments and group battles from the device or the server, and caches it.</summary>
public sealed partial class group_mgr
{
    private static readonly PerWorldValue<string> contestTimeSeconds = new(static () => "0");

    /// <summary>
    /// The time that tournaments and group battles use, in seconds since 1970 (local time, not UTC). The value stays the same until a method below updates it.
    /// </summary>
    public static string timeServer2 { get => contestTimeSeconds.Value; set => contestTimeSeconds.Value = value; }

    public void start_getCurrTime_just() => timeServer2 = DeviceClock.Now.ToString(CultureInfo.InvariantCulture);

    public void getCurrTime_from_server_just() => SendRequest(new(Endpoints.getCurrTime, ("id", World.Current.EffectsRandom.NextInRange(1000, 30_000)))
    {
        ResponseReceived = static response => timeServer2 = long.TryParse(response, NumberStyles.None, CultureInfo.InvariantCulture, out var seconds)
            ? seconds.ToString(CultureInfo.InvariantCulture)
            : throw new FormatException("it isn't a time"),
    });
}
