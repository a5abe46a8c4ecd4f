using System.Globalization;

namespace Tarnvik.Net;

/// <summary>This part contains the clock for tournaments and group battles. The clock stands still until it is set again.</summary>
public sealed partial class group_mgr
{
    private static readonly PerWorldValue<string> contestTimeSeconds = new(static () => "0");

    /// <summary>The time of this clock, in seconds since 1970 in the local time zone.</summary>
    public static string timeServer2 { get => contestTimeSeconds.Value; set => contestTimeSeconds.Value = value; }

    public void start_getCurrTime_just() => timeServer2 = DeviceClock.Now.ToString(CultureInfo.InvariantCulture);

    /// <summary>Requests the time from the server and sets the clock to it.</summary>
    public void getCurrTime_from_server_just() => SendRequest(new(Endpoints.getCurrTime, ("id", World.Current.EffectsRandom.NextInRange(1000, 30_000)))
    {
        ResponseReceived = static response => timeServer2 = long.TryParse(response.Trim(), NumberStyles.None, CultureInfo.InvariantCulture, out var seconds)
            ? seconds.ToString(CultureInfo.InvariantCulture)
            : throw new FormatException("it isn't a time"),
    });
}
