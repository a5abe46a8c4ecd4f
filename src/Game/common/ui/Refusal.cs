namespace Tarnvik.Common;

/// <summary>What can't be used now says so when it is tapped.</summary>
public static class Refusal
{
    /// <summary>Shakes its head.</summary>
    public static void Refuse(this Element thing)
    {
        Audio.Play("denied");
        thing.ShakeHead(9);
        Screen.Current.ForgetPress();
    }

    public static void ShakeHead(this SceneObject thing, float reach, Vector2 rest = default) =>
        thing.Animate(0.35f, share => thing.Position = rest + new Vector2(reach * (1 - share) * MathF.Sin(share * 3 * MathF.Tau), 0));
}
