using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>The usual changes of a scene object.</summary>
public static class TweenExtensions
{
    private static Tweens Tweens => World.Current.Tweens;

    /// <summary>Any change from a share of 0 to one of 1. It ends with the thing.</summary>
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

    /// <summary>Grows by a share of its size and goes back.</summary>
    public static Tween Pulse(this SceneObject thing, float by, float seconds) =>
        Tweens.Start(seconds, t => thing.Scale = new Vector2(1 + by * MathF.Sin(t * MathF.PI)), thing);

    public static Tween RotateTo(this SceneObject thing, float degrees, float seconds)
    {
        var from = thing.Rotation;
        return Tweens.Start(seconds, t => thing.Rotation = float.Lerp(from, degrees, t), thing);
    }

    /// <summary>A place on the way from one to the other that first heads for a third.</summary>
    public static Vector2 QuadraticBezier(Vector2 from, Vector2 towards, Vector2 to, float t) =>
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
