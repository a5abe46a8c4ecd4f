using System.Numerics;

namespace Tarnvik.Engine;

public static class TweenExtensions
{
    private static TweenRunner Tweens => World.Current.Tweens;

    /// <summary>Calls <paramref name="applyProgress"/> in every frame with a progress from 0 to 1, until the time is over or the entity is destroyed.</summary>
    public static Tween Animate(this Entity entity, float seconds, Action<float> applyProgress) => World.Current.Tweens.Start(seconds, applyProgress, entity);

    public static Tween MoveTo(this SceneObject sceneObject, Vector2 targetPosition, float seconds)
    {
        var from = sceneObject.Position;
        return Tweens.Start(seconds, t => sceneObject.Position = Vector2.Lerp(from, targetPosition, t), sceneObject);
    }

    public static Tween ScaleTo(this SceneObject sceneObject, Vector2 scale, float seconds)
    {
        var from = sceneObject.Scale;
        return Tweens.Start(seconds, t => sceneObject.Scale = Vector2.Lerp(from, scale, t), sceneObject);
    }

    public static Tween ScaleTo(this SceneObject sceneObject, float scale, float seconds) => sceneObject.ScaleTo(new Vector2(scale), seconds);

    /// <summary>Scales the object up and back to 1. If <paramref name="growth"/> is 0.2, the object is 20 % larger halfway through.</summary>
    public static Tween Pulse(this SceneObject sceneObject, float growth, float seconds) =>
        Tweens.Start(seconds, t => sceneObject.Scale = new Vector2(1 + growth * MathF.Sin(t * MathF.PI)), sceneObject);

    public static Tween RotateTo(this SceneObject sceneObject, float degrees, float seconds)
    {
        var from = sceneObject.Rotation;
        return Tweens.Start(seconds, t => sceneObject.Rotation = float.Lerp(from, degrees, t), sceneObject);
    }

    public static Vector2 GetBezierPoint(Vector2 from, Vector2 controlPoint, Vector2 to, float t) =>
        Vector2.Lerp(Vector2.Lerp(from, controlPoint, t), Vector2.Lerp(controlPoint, to, t), t);

    /// <summary>
    /// Fades the element from its current opacity to <paramref name="alpha"/>, even while the game is paused. Cancels all other tweens of the element.
    /// </summary>
    public static Tween FadeTo(this Element element, float alpha, float seconds)
    {
        element.CancelTweens();
        var from = element.Alpha;
        return element.Animate(seconds, progress => element.Alpha = float.Lerp(from, alpha, progress)).UseRealTime();
    }

    public static void CancelTweens(this SceneObject sceneObject) => Tweens.CancelAll(sceneObject);
}
