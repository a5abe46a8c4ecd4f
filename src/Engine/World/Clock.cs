namespace Tarnvik.Engine;

/// <summary>The game time, real time and wall clock of a running game. Each frame lasts 1/60 s.</summary>
public sealed class Clock
{
    public const double FrameSeconds = 1 / 60.0;

    /// <summary>The factors that change the speed of the game time. Each has a name, so that a pause and a tutorial can set theirs independently.</summary>
    private readonly Dictionary<string, float> timeScaleFactors = [];

    /// <summary>In tests and scripts, the wall clock starts at this time and advances with the frames. Null to use the computer's clock.</summary>
    private readonly DateTime? simulatedStartTime;
    private TimeSpan wallClockShift;

    internal Clock(DateTime? startTime) => simulatedStartTime = startTime;

    public long FrameNumber { get; private set; }

    /// <summary>Game time in seconds. It stands still while the time scale is 0.</summary>
    public double GameTime { get; private set; }

    /// <summary>The game time that passes in this frame, in seconds.</summary>
    public float DeltaTime { get; private set; }

    /// <summary>Seconds since the game started, unaffected by the time scale. Each frame adds 1/60 s, however long it really takes.</summary>
    public double RealTime { get; private set; }

    public float RealDeltaTime => (float)FrameSeconds;

    /// <summary>The speed of the game time: 1 is normal, and 0 stops it. It is the product of all factors from <see cref="SetTimeScaleFactor"/>.</summary>
    public float TimeScale { get; private set; } = 1;

    /// <summary>The local date and time of the device, which the player can change.</summary>
    public DateTime LocalTime => (simulatedStartTime is { } start ? start.AddSeconds(RealTime) : DateTime.Now) + wallClockShift;

    public DateTime UtcNow =>
        simulatedStartTime is { } start ? start.AddSeconds(RealTime) + wallClockShift - TehranUtcOffset : DateTime.UtcNow + wallClockShift;

    /// <summary>Iran's UTC offset, the same all year. Simulated clocks use it, so that dates don't depend on the computer's time zone.</summary>
    public static TimeSpan TehranUtcOffset => TimeSpan.FromHours(3.5);

    public void SetTimeScaleFactor(string name, float factor)
    {
        if (factor == 1) timeScaleFactors.Remove(name);
        else timeScaleFactors[name] = factor;
        TimeScale = timeScaleFactors.Values.Aggregate(1f, (product, otherFactor) => product * otherFactor);
    }

    /// <summary>Moves the wall clock, as if the player had changed the device's time.</summary>
    public void ShiftWallClock(TimeSpan duration) => wallClockShift += duration;

    public void SetLocalTime(DateTime localTime) => wallClockShift += localTime - LocalTime;

    internal void ResetTimeScaleFactors()
    {
        timeScaleFactors.Clear();
        TimeScale = 1;
    }

    internal void AdvanceFrame()
    {
        FrameNumber++;
        RealTime = FrameNumber * FrameSeconds;
        DeltaTime = (float)FrameSeconds * TimeScale;
        GameTime += FrameSeconds * TimeScale;
    }
}
