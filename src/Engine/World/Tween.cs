namespace Tarnvik.Engine;

/// <summary>A change over time. A routine can wait for it; it ends early when its owner is destroyed.</summary>
public sealed class Tween : IWait
{
    private readonly float length;
    private readonly Action<float>? set;
    private Ease easing = Eases.Linear;
    private double elapsed;
    private float delay;
    private int repeats = 1;
    private bool pingPong;
    private Action? done;

    /// <param name="owner">With whom it ends.</param>
    /// <param name="length">In seconds, without its delay.</param>
    /// <param name="set">Gets the share of the change that is done, from 0 to 1.</param>
    internal Tween(Entity? owner, float length, Action<float>? set)
    {
        Owner = owner;
        this.length = length;
        this.set = set;
    }

    internal Entity? Owner { get; }

    internal bool IsRealTime { get; private set; }

    /// <summary>Finished or cancelled.</summary>
    public bool Done { get; private set; }

    /// <summary>Runs on real time, whatever the time scale.</summary>
    public Tween InRealTime()
    {
        IsRealTime = true;
        return this;
    }

    public Tween WithEase(Ease ease)
    {
        easing = ease;
        return this;
    }

    public Tween WithDelay(float delay)
    {
        this.delay = delay;
        return this;
    }

    /// <summary>Repeats this many times, back and forth if wanted; 0 for ever.</summary>
    public Tween Repeat(int turns, bool pingPong = false)
    {
        this.repeats = turns == 0 ? int.MaxValue : turns;
        this.pingPong = pingPong;
        return this;
    }

    /// <summary>Called when it reaches its end, not when it is cancelled.</summary>
    public Tween Then(Action action)
    {
        done += action;
        return this;
    }

    public void Cancel() => Done = true;

    internal void Advance(double by)
    {
        elapsed += by;
        var time = elapsed - delay;
        if (time < 0) return;
        var end = time + 1e-6 >= (double)length * repeats;
        var turn = length <= 0 ? 0 : (int)Math.Min(time / length, repeats - 1);
        var share = end || length <= 0 ? 1 : (float)(time / length - turn);
        if (pingPong && turn % 2 == 1) share = 1 - share;
        set?.Invoke(easing(share));
        if (!end || Done || Owner is { IsDestroyed: true }) return;
        Done = true;
        done?.Invoke();
    }
}
