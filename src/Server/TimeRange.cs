namespace Tarnvik.Server;

/// <summary>The time after <see cref="From"/>, up to and including <see cref="To"/>. In seconds since 1970.</summary>
public readonly record struct TimeRange(long From, long To)
{
    /// <summary>
    /// All multiples of this period within the range. If time is split into consecutive ranges, each multiple is in exactly one of them.
    /// </summary>
    public IEnumerable<long> GetMultiplesOf(int periodSeconds)
    {
        for (var time = (From / periodSeconds + 1) * periodSeconds; time <= To; time += periodSeconds) yield return time;
    }
}
