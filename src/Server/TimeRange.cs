namespace Tarnvik.Server;

/// <summary>A range of time that excludes its start <see cref="From"/> and includes its end <see cref="To"/>. Both are in seconds since 1970.</summary>
public readonly record struct TimeRange(long From, long To)
{
    /// <summary>
    /// Returns the multiples of the period in this range. Excludes <see cref="From"/> and includes <see cref="To"/>, so that consecutive ranges never return
    /// the same time twice.
    /// </summary>
    public IEnumerable<long> GetMultiplesOf(int periodSeconds)
    {
        for (var time = (From / periodSeconds + 1) * periodSeconds; time <= To; time += periodSeconds) yield return time;
    }
}
