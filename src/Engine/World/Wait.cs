namespace Tarnvik.Engine;

/// <summary>An object that a coroutine can yield to wait until <see cref="IsDone"/> is true. This property is first checked in the next frame.</summary>
public interface IWait
{
    bool IsDone { get; }
}

/// <summary>
/// Creates the objects that a coroutine yields to wait. A coroutine can also yield null (to wait for the next frame), another coroutine or a nested
/// <c>IEnumerator</c>.
/// </summary>
public static class Wait
{
    /// <summary>Waits until this frame has been drawn.</summary>
    public static readonly object EndOfFrame = new();

    public static TimedWait Seconds(float seconds) => World.Current.Coroutines.GetTimedWait(seconds, isRealTime: false);
    public static TimedWait RealSeconds(float seconds) => World.Current.Coroutines.GetTimedWait(seconds, isRealTime: true);
    public static IWait Until(Func<bool> condition) => new ConditionWait(condition);

    private sealed class ConditionWait(Func<bool> condition) : IWait
    {
        public bool IsDone => condition();
    }
}

/// <summary>A coroutine yields this object to wait for some time. The object keeps no state, so several coroutines can share it.</summary>
public sealed record TimedWait(float Seconds, bool IsRealTime);
