namespace Tarnvik.Engine;

/// <summary>A value that changes over time, or a delayed call. Coroutines can yield it to wait for its end.</summary>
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

    /// <param name="owner">The tween is cancelled when this entity is destroyed.</param>
    /// <param name="length">In seconds, not counting the delay.</param>
    /// <param name="set">Called in every frame with the eased progress, from 0 to 1.</param>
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

    /// <summary>Makes the tween ignore the time scale, so that it also runs while the game is paused.</summary>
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

    /// <summary>Runs the tween this many times in all, or forever if 0. With <paramref name="pingPong"/>, every second run goes backwards.</summary>
    public Tween Repeat(int turns, bool pingPong = false)
    {
        this.repeats = turns == 0 ? int.MaxValue : turns;
        this.pingPong = pingPong;
        return this;
    }

    /// <summary>Adds an action that is called when the tween reaches its end, but not if it is cancelled.</summary>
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
