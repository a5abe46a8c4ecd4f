namespace Tarnvik.Server;

/// <summary>The time after one moment, up to and with another.</summary>
public readonly record struct TimeRange(long From, long To)
{
    /// <summary>Its moments that are multiples of a period, as <see cref="Town.TickSeconds"/> is. However time is cut into stretches, each comes once.</summary>
    public IEnumerable<long> Every(int seconds)
    {
        for (var moment = (From / seconds + 1) * seconds; moment <= To; moment += seconds) yield return moment;
    }
}
