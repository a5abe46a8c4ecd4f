namespace Tarnvik.Server;

/// <summary>The time after <see cref="From"/>, up to and including <see cref="To"/>. In seconds since 1970.</summary>
public readonly record struct TimeRange(long From, long To)
{
    /// <summary>
    /// All multiples of this period within the range. If time is split into consecutive ranges, each multiple is in exactly one of them.
    /// </summary>
    public IEnumerable<long> Every(int seconds)
    {
        for (var moment = (From / seconds + 1) * seconds; moment <= To; moment += seconds) yield return moment;
    }
}
