namespace Tarnvik.Common;

/// <summary>Feedback for taps on something that can't be used now.</summary>
public static class DeniedFeedback
{
    /// <summary>Shakes the element and plays a sound to show that it can't be used.</summary>
    public static void Refuse(this Element thing)
    {
        Audio.Play("denied");
        thing.ShakeSideways(9);
        Screen.Current.ResetDoubleClick();
    }

    /// <param name="next">The level that must be won first.</param>
    public static void ShowLevelLocked(int next) => Toast.ShowShort("anim_text_locked", $"اول مرحله {next} را ببر");

    public static void ShakeSideways(this SceneObject thing, float reach, Vector2 rest = default) =>
        thing.Animate(0.35f, share => thing.Position = rest + new Vector2(reach * (1 - share) * MathF.Sin(share * 3 * MathF.Tau), 0));
}
