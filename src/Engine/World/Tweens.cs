using System.Numerics;

namespace Tarnvik.Engine;

public delegate float Ease(float t);

/// <summary>Shapes of motion, from 0 to 1.</summary>
public static class Eases
{
    public static readonly Ease Linear = t => t;
    public static readonly Ease InQuad = t => t * t;
    public static readonly Ease OutQuad = t => t * (2 - t);
    public static readonly Ease InOutQuad = t => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    public static readonly Ease InCubic = t => t * t * t;
    public static readonly Ease OutCubic = t => 1 - (1 - t) * (1 - t) * (1 - t);
    public static readonly Ease InOutCubic = t => t < 0.5f ? 4 * t * t * t : 1 - 4 * (1 - t) * (1 - t) * (1 - t);

    /// <summary>Soft at both ends.</summary>
    public static readonly Ease Smooth = t => t * t * (3 - 2 * t);

    public static readonly Ease InOutSine = t => (1 - MathF.Cos(t * MathF.PI)) / 2;
    public static readonly Ease InBack = t => t * t * ((Overshoot + 1) * t - Overshoot);
    public static readonly Ease OutBack = t => 1 + (t - 1) * (t - 1) * ((Overshoot + 1) * (t - 1) + Overshoot);

    public static readonly Ease InOutBack = t =>
    {
        const float s = Overshoot * 1.525f;
        t *= 2;
        if (t < 1) return t * t * ((s + 1) * t - s) / 2;
        t -= 2;
        return (t * t * ((s + 1) * t + s) + 2) / 2;
    };

    public static readonly Ease OutElastic = t =>
        t is 0 or 1 ? t : MathF.Pow(2, -10 * t) * MathF.Sin((t - 0.075f) * MathF.Tau / 0.3f) + 1;

    private const float Overshoot = 1.70158f;
}

/// <summary>A change over time. A routine can wait for it; it ends early when its owner is destroyed.</summary>
public sealed class Tween : IWait
{
    internal Entity? Owner;
    internal float Delay, Length;
    internal Action<float>? Set;
    internal Ease Shape = Eases.Linear;
    internal double Elapsed;
    internal int Turns = 1;
    internal bool PingPong, Real;
    private Action? done;

    /// <summary>Finished or cancelled.</summary>
    public bool Done { get; private set; }

    /// <summary>Runs on real time, whatever the time scale.</summary>
    public Tween InRealTime()
    {
        Real = true;
        return this;
    }

    public Tween With(Ease ease)
    {
        Shape = ease;
        return this;
    }

    public Tween After(float delay)
    {
        Delay = delay;
        return this;
    }

    /// <summary>Repeats this many times, back and forth if wanted; 0 for ever.</summary>
    public Tween Repeat(int turns, bool pingPong = false)
    {
        Turns = turns == 0 ? int.MaxValue : turns;
        PingPong = pingPong;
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
        Elapsed += by;
        var time = Elapsed - Delay;
        if (time < 0) return;
        var end = time + 1e-6 >= (double)Length * Turns;
        var turn = Length <= 0 ? 0 : (int)Math.Min(time / Length, Turns - 1);
        var share = end || Length <= 0 ? 1 : (float)(time / Length - turn);
        if (PingPong && turn % 2 == 1) share = 1 - share;
        Set?.Invoke(Shape(share));
        if (!end || Done || Owner is { IsDestroyed: true }) return;
        Done = true;
        done?.Invoke();
    }
}

/// <summary>All running changes of a world, in the order in which they began.</summary>
public sealed class Tweens
{
    private readonly List<Tween> running = [];

    /// <summary>Hands 0 to 1 to <paramref name="set"/> over the given time, first when the changes of a frame are next due.</summary>
    public Tween To(float seconds, Action<float>? set, Entity? owner = null)
    {
        var tween = new Tween { Owner = owner, Length = seconds, Set = set };
        running.Add(tween);
        return tween;
    }

    /// <summary>A delayed call.</summary>
    public Tween After(float seconds, Action action, Entity? owner = null) => To(0, null, owner).After(seconds).Then(action);

    public void CancelAll(Entity owner)
    {
        foreach (var tween in running)
        {
            if (tween.Owner == owner) tween.Cancel();
        }
    }

    internal void Advance(Clock clock)
    {
        // Those that begin in this phase first move in the next frame.
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            if (tween.Done) continue;
            if (tween.Owner is { IsDestroyed: true })
            {
                tween.Cancel();
                continue;
            }
            try { tween.Advance(tween.Real ? clock.RealDeltaTime : clock.DeltaTime); }
            catch (Exception error)
            {
                tween.Cancel();
                Log.Error(error);
            }
        }
        running.RemoveAll(static tween => tween.Done);
    }
}

/// <summary>The usual changes of a scene object.</summary>
public static class Motion
{
    private static Tweens Tweens => World.Current.Tweens;

    /// <summary>Any change from a share of 0 to one of 1. It ends with the thing.</summary>
    public static Tween Animate(this Entity thing, float seconds, Action<float> pose) => World.Current.Tweens.To(seconds, pose, thing);

    public static Tween MoveTo(this SceneObject thing, Vector2 place, float seconds)
    {
        var from = thing.Position;
        return Tweens.To(seconds, t => thing.Position = Vector2.Lerp(from, place, t), thing);
    }

    public static Tween ScaleTo(this SceneObject thing, Vector2 scale, float seconds)
    {
        var from = thing.Scale;
        return Tweens.To(seconds, t => thing.Scale = Vector2.Lerp(from, scale, t), thing);
    }

    public static Tween ScaleTo(this SceneObject thing, float scale, float seconds) => thing.ScaleTo(new Vector2(scale), seconds);

    /// <summary>Grows by a share of its size and goes back.</summary>
    public static Tween Pulse(this SceneObject thing, float by, float seconds) =>
        Tweens.To(seconds, t => thing.Scale = new Vector2(1 + by * MathF.Sin(t * MathF.PI)), thing);

    public static Tween RotateTo(this SceneObject thing, float degrees, float seconds)
    {
        var from = thing.Rotation;
        return Tweens.To(seconds, t => thing.Rotation = float.Lerp(from, degrees, t), thing);
    }

    /// <summary>A place on the way from one to the other that first heads for a third.</summary>
    public static Vector2 Bow(Vector2 from, Vector2 towards, Vector2 to, float t) =>
        Vector2.Lerp(Vector2.Lerp(from, towards, t), Vector2.Lerp(towards, to, t), t);

    /// <summary>From as clear as it is now, whatever it was doing, and also while the game's time stands still.</summary>
    public static Tween FadeTo(this Element thing, float alpha, float seconds)
    {
        thing.StopMotion();
        var from = thing.Alpha;
        return thing.Animate(seconds, share => thing.Alpha = float.Lerp(from, alpha, share)).InRealTime();
    }

    /// <summary>Stops every change that runs on the object.</summary>
    public static void StopMotion(this SceneObject thing) => Tweens.CancelAll(thing);
}
