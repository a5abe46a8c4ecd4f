namespace Tarnvik.Common;

/// <summary>What can't be used now says so when it is tapped.</summary>
public static class DeniedFeedback
{
    /// <summary>Shakes its head.</summary>
    public static void Refuse(this Element thing)
    {
        Audio.Play("denied");
        thing.ShakeSideways(9);
        Screen.Current.ResetDoubleClick();
    }

    /// <summary>For a level that is still locked.</summary>
    /// <param name="next">The one that must be won first.</param>
    public static void ShowLevelLocked(int next) => Toast.ShowShort("anim_text_locked", $"اول مرحله {next} را ببر");

    public static void ShakeSideways(this SceneObject thing, float reach, Vector2 rest = default) =>
        thing.Animate(0.35f, share => thing.Position = rest + new Vector2(reach * (1 - share) * MathF.Sin(share * 3 * MathF.Tau), 0));
}
