namespace Tarnvik.Engine;

/// <summary>Something that a coroutine can yield to wait for it. <see cref="Done"/> is first checked in the next frame.</summary>
public interface IWait
{
    bool Done { get; }
}

/// <summary>Values that a coroutine can yield to wait, besides null (the next frame), another coroutine or a nested <c>IEnumerator</c>.</summary>
public static class Wait
{
    /// <summary>Waits until this frame has been drawn.</summary>
    public static readonly object EndOfFrame = new();

    public static TimedWait Seconds(float seconds) => World.Current.Coroutines.Pause(seconds, isReal: false);
    public static TimedWait RealSeconds(float seconds) => World.Current.Coroutines.Pause(seconds, isReal: true);
    public static IWait Until(Func<bool> condition) => new Condition(condition);

    private sealed class Condition(Func<bool> condition) : IWait
    {
        public bool Done => condition();
    }
}

/// <summary>A wait for some time from the moment at which it is yielded. Keeps no state, so several coroutines can share one object.</summary>
public sealed record TimedWait(float Seconds, bool IsRealTime);
