namespace Tarnvik.Server;

/// <summary>A range of time that excludes its start <see cref="From"/> and includes its end <see cref="To"/>. Both are in seconds since 1970.</summary>
public readonly record struct TimeRange(long From, long To)
{
    /// <summary>Returns the times in this range that are multiples of the period. In consecutive ranges, each of these times occurs exactly once.</summary>
    public IEnumerable<long> GetMultiplesOf(int periodSeconds)
    {
        for (var time = (From / periodSeconds + 1) * periodSeconds; time <= To; time += periodSeconds) yield return time;
    }
}
