namespace Tarnvik.Feedback;

/// <summary>Counts explosions that quickly follow each other, so that each one can have stronger effects than the one before.</summary>
public sealed class DestructionJuiceTiming
{
    public const int MaxStage = 5;

    /// <summary>The minimum time between two counted explosions. An explosion that follows sooner isn't counted.</summary>
    private const double MinSecondsBetweenStages = 0.09;

    private double last = double.NegativeInfinity;
    private double group = double.NegativeInfinity;
    private long frame = -1;

    public int Stage { get; private set; }

    public int Register(double now, long frameNumber, double windowSeconds)
    {
        if (last > now || now - last > windowSeconds || Stage == 0) SetStage(1, now, frameNumber);
        else if (frameNumber != this.frame && now - group >= MinSecondsBetweenStages) SetStage(Math.Min(Stage + 1, MaxStage), now, frameNumber);
        last = now;
        return Stage;
    }

    private void SetStage(int stage, double now, long frameNumber)
    {
        Stage = stage;
        group = now;
        frame = frameNumber;
    }

    /// <summary>Returns the number of explosions in the current chain, up to <see cref="MaxStage"/>. 0 if the last explosion was too long ago.</summary>
    public int Current(double now, double windowSeconds) => last <= now && now - last <= windowSeconds ? Stage : 0;

    public void Reset()
    {
        Stage = 0;
        last = double.NegativeInfinity;
        group = double.NegativeInfinity;
        frame = -1;
    }

    public static float Gain(int stage, float strength) =>
        1 + Math.Clamp(stage - 1, 0, MaxStage - 1) * 0.12f * Math.Clamp(strength, 0, 1);

    /// <summary>Returns the strength of an effect at a certain age. The strength falls from 1 to 0, quickly at first.</summary>
    public static float Envelope(float age, float duration)
    {
        if (duration <= 0 || age < 0 || age >= duration) return 0;
        var left = 1 - age / duration;
        return left * left;
    }
}
