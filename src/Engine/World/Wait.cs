namespace Tarnvik.Engine;

/// <summary>A coroutine that yields this object waits until <see cref="IsDone"/> is true. The first check is in the next frame.</summary>
public interface IWait
{
    bool IsDone { get; }
}

/// <summary>
/// Lets a coroutine wait, for example with <c>yield return Wait.Seconds(1)</c>. A coroutine can also yield null to wait for the next frame, or yield another
/// coroutine or <c>IEnumerator</c> to wait for its end.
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
