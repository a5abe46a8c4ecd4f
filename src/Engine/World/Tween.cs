namespace Tarnvik.Engine;

/// <summary>An animation of a value, or a delayed call. A coroutine can yield the tween to wait until it has ended.</summary>
public sealed class Tween : IWait
{
    private readonly float durationSeconds;
    private readonly Action<float>? applyProgress;
    private Ease easing = Easings.Linear;
    private double elapsed;
    private float delaySeconds;
    private int runCount = 1;
    private bool reversesEverySecondRun;
    private Action? onCompleted;

    /// <param name="owner">The tween is cancelled when this entity is destroyed.</param>
    /// <param name="durationSeconds">Doesn't include the delay before the tween starts.</param>
    /// <param name="applyProgress">Called in every frame with the eased progress, from 0 to 1. Some easings briefly go beyond this range.</param>
    internal Tween(Entity? owner, float durationSeconds, Action<float>? applyProgress)
    {
        Owner = owner;
        this.durationSeconds = durationSeconds;
        this.applyProgress = applyProgress;
    }

    internal Entity? Owner { get; }

    internal bool IsRealTime { get; private set; }

    /// <summary>True when the tween has finished or was cancelled.</summary>
    public bool IsDone { get; private set; }

    /// <summary>Makes the tween ignore the time scale, so that it also runs while the game is paused.</summary>
    public Tween UseRealTime()
    {
        IsRealTime = true;
        return this;
    }

    public Tween WithEase(Ease ease)
    {
        easing = ease;
        return this;
    }

    public Tween WithDelay(float delaySeconds)
    {
        this.delaySeconds = delaySeconds;
        return this;
    }

    public Tween Repeat(int runs, bool reversesEverySecondRun = false)
    {
        this.runCount = runs == 0 ? int.MaxValue : runs;
        this.reversesEverySecondRun = reversesEverySecondRun;
        return this;
    }

    /// <summary>Adds an action that is called when the tween reaches its end, but not if it is cancelled.</summary>
    public Tween OnCompleted(Action action)
    {
        onCompleted += action;
        return this;
    }

    public void Cancel() => IsDone = true;

    internal void Advance(double seconds)
    {
        elapsed += seconds;
        var time = elapsed - delaySeconds;
        if (time < 0) return;
        var isFinished = time + 1e-6 >= (double)durationSeconds * runCount;
        var runIndex = durationSeconds <= 0 ? 0 : (int)Math.Min(time / durationSeconds, runCount - 1);
        var progress = isFinished || durationSeconds <= 0 ? 1 : (float)(time / durationSeconds - runIndex);
        if (reversesEverySecondRun && runIndex % 2 == 1) progress = 1 - progress;
        applyProgress?.Invoke(easing(progress));
        if (!isFinished || IsDone || Owner is { IsDestroyed: true }) return;
        IsDone = true;
        onCompleted?.Invoke();
    }
}
