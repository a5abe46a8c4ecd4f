namespace Tarnvik.Common;

/// <summary>Feedback for a tap on something that can't be used now, such as a locked feature.</summary>
public static class UnavailableActionFeedback
{
    public static void ShakeAsUnavailable(this Element element)
    {
        Audio.Play("denied");
        element.ShakeSideways(9);
        Screen.Current.ResetDoubleClickDetection();
    }

    public static void ShowRequiredLevel(int requiredLevel) => Toast.ShowShort("anim_text_locked", $"اول مرحله {requiredLevel} را ببر");

    public static void ShakeSideways(this SceneObject sceneObject, float distance, Vector2 restPosition = default) =>
        sceneObject.Animate(0.35f,
            progress => sceneObject.Position = restPosition + new Vector2(distance * (1 - progress) * MathF.Sin(progress * 3 * MathF.Tau), 0));
}
