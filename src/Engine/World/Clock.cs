namespace Tarnvik.Engine;

/// <summary>
/// All time of a world. A frame is always 1/60 s; game time is that times the time scale.
/// Wall time follows the frames in a stepped world and the machine's clock in a window.
/// </summary>
public sealed class Clock
{
    public const double FrameSeconds = 1 / 60.0;

    private readonly Dictionary<string, float> factors = [];
    private readonly DateTime? steppedStart;
    private TimeSpan wallClockShift;

    internal Clock(DateTime? startsAt) => steppedStart = startsAt;

    public long FrameNumber { get; private set; }

    /// <summary>Game time in seconds: stands still when the time scale is 0.</summary>
    public double Time { get; private set; }

    /// <summary>Game time of this frame.</summary>
    public float DeltaTime { get; private set; }

    /// <summary>Seconds of frames since the start, whatever the time scale.</summary>
    public double RealTime { get; private set; }

    /// <summary>Always the same: a frame is 1/60 s.</summary>
    public float RealDeltaTime => (float)FrameSeconds;

    /// <summary>The product of all named factors, so that a pause and a lesson don't overwrite each other.</summary>
    public float TimeScale { get; private set; } = 1;

    /// <summary>The device's local wall time, as its owner has set it.</summary>
    public DateTime LocalNow => (steppedStart is { } start ? start.AddSeconds(RealTime) : DateTime.Now) + wallClockShift;

    public DateTime UtcNow => steppedStart is { } start ? start.AddSeconds(RealTime) + wallClockShift - TehranOffset : DateTime.UtcNow + wallClockShift;

    /// <summary>All year round. A stepped world lives there, so that its days don't depend on the machine.</summary>
    public static TimeSpan TehranOffset => TimeSpan.FromHours(3.5);

    public void SetTimeFactor(string name, float factor)
    {
        if (factor == 1) factors.Remove(name);
        else factors[name] = factor;
        TimeScale = factors.Values.Aggregate(1f, (product, one) => product * one);
    }

    /// <summary>Moves the wall clock as a player who sets the device's time would.</summary>
    public void ShiftWallClock(TimeSpan by) => wallClockShift += by;

    public void SetLocalTime(DateTime now) => wallClockShift += now - LocalNow;

    internal void ResetTimeFactors()
    {
        factors.Clear();
        TimeScale = 1;
    }

    internal void Advance()
    {
        FrameNumber++;
        RealTime = FrameNumber * FrameSeconds;
        DeltaTime = (float)FrameSeconds * TimeScale;
        Time += FrameSeconds * TimeScale;
    }
}
