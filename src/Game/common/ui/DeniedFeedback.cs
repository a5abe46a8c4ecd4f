namespace Tarnvik.Common;

/// <summary>Feedback for taps on something that can't be used now.</summary>
public static class DeniedFeedback
{
    /// <summary>Shakes the element and plays a sound to show that it can't be used.</summary>
    public static void ShowDenied(this Element element)
    {
        Audio.Play("denied");
        element.ShakeSideways(9);
        Screen.Current.ResetDoubleClick();
    }

    /// <param name="requiredLevel">The level that must be won first.</param>
    public static void ShowLevelLocked(int requiredLevel) => Toast.ShowShort("anim_text_locked", $"اول مرحله {requiredLevel} را ببر");

    public static void ShakeSideways(this SceneObject sceneObject, float distance, Vector2 restPosition = default) =>
        sceneObject.Animate(0.35f, progress => sceneObject.Position = restPosition + new Vector2(distance * (1 - progress) * MathF.Sin(progress * 3 * MathF.Tau), 0));
}
