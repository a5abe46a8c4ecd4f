using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>Common tweens for scene objects.</summary>
public static class TweenExtensions
{
    private static Tweens Tweens => World.Current.Tweens;

    /// <summary>Calls <paramref name="pose"/> in every frame with a progress from 0 to 1, until the time is over or the entity destroyed.</summary>
    public static Tween Animate(this Entity thing, float seconds, Action<float> pose) => World.Current.Tweens.Start(seconds, pose, thing);

    public static Tween MoveTo(this SceneObject thing, Vector2 place, float seconds)
    {
        var from = thing.Position;
        return Tweens.Start(seconds, t => thing.Position = Vector2.Lerp(from, place, t), thing);
    }

    public static Tween ScaleTo(this SceneObject thing, Vector2 scale, float seconds)
    {
        var from = thing.Scale;
        return Tweens.Start(seconds, t => thing.Scale = Vector2.Lerp(from, scale, t), thing);
    }

    public static Tween ScaleTo(this SceneObject thing, float scale, float seconds) => thing.ScaleTo(new Vector2(scale), seconds);

    /// <summary>Scales the object up and back to 1. If <paramref name="by"/> is 0.2, it is 20 % larger halfway through.</summary>
    public static Tween Pulse(this SceneObject thing, float by, float seconds) =>
        Tweens.Start(seconds, t => thing.Scale = new Vector2(1 + by * MathF.Sin(t * MathF.PI)), thing);

    public static Tween RotateTo(this SceneObject thing, float degrees, float seconds)
    {
        var from = thing.Rotation;
        return Tweens.Start(seconds, t => thing.Rotation = float.Lerp(from, degrees, t), thing);
    }

    /// <summary>A point on the curve between two positions. <paramref name="towards"/> is its control point.</summary>
    public static Vector2 QuadraticBezier(Vector2 from, Vector2 towards, Vector2 to, float t) =>
        Vector2.Lerp(Vector2.Lerp(from, towards, t), Vector2.Lerp(towards, to, t), t);

    /// <summary>Fades from the current opacity, and cancels all other tweens of the element. Also runs while the game is paused.</summary>
    public static Tween FadeTo(this Element thing, float alpha, float seconds)
    {
        thing.StopMotion();
        var from = thing.Alpha;
        return thing.Animate(seconds, share => thing.Alpha = float.Lerp(from, alpha, share)).InRealTime();
    }

    public static void StopMotion(this SceneObject thing) => Tweens.CancelAll(thing);
}
