namespace Tarnvik.Engine;

/// <summary>Anything a routine can wait for by yielding it; asked first in the next frame.</summary>
public interface IWait
{
    bool Done { get; }
}

/// <summary>What a routine may yield besides null (the next frame), another routine, or nested steps.</summary>
public static class Wait
{
    /// <summary>After drawing, at the end of this frame.</summary>
    public static readonly object EndOfFrame = new();

    public static TimedWait Seconds(float seconds) => World.Current.Coroutines.Pause(seconds, isReal: false);
    public static TimedWait RealSeconds(float seconds) => World.Current.Coroutines.Pause(seconds, isReal: true);
    public static IWait Until(Func<bool> condition) => new Condition(condition);

    private sealed class Condition(Func<bool> condition) : IWait
    {
        public bool Done => condition();
    }
}

/// <summary>Some time, counted from when it is yielded, so that one object serves all who wait that long.</summary>
public sealed record TimedWait(float Seconds, bool IsRealTime);
