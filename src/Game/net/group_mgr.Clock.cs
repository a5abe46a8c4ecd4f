using System.Globalization;

namespace Tarnvik.Net;

/// <summary>The clock of tournaments and battles. It stands still between two readings.</summary>
public sealed partial class group_mgr
{
    private static readonly PerWorldValue<string> contestTimeSeconds = new(static () => "0");

    /// <summary>Seconds since 1970, local time.</summary>
    public static string timeServer2 { get => contestTimeSeconds.Value; set => contestTimeSeconds.Value = value; }

    public void start_getCurrTime_just() => timeServer2 = DeviceClock.Now.ToString(CultureInfo.InvariantCulture);

    /// <summary>Sets the clock by the server's.</summary>
    public void getCurrTime_from_server_just() => SendRequest(new(Endpoints.getCurrTime, ("id", World.Current.EffectsRandom.NextInRange(1000, 30_000)))
    {
        ResponseReceived = static response => timeServer2 = long.TryParse(response.Trim(), NumberStyles.None, CultureInfo.InvariantCulture, out var seconds)
            ? seconds.ToString(CultureInfo.InvariantCulture)
            : throw new FormatException("it is no time"),
    });
}
