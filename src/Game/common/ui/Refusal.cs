namespace Tarnvik.Common;

/// <summary>What can't be used now says so when it is tapped.</summary>
public static class Refusal
{
    /// <summary>Shakes its head.</summary>
    public static void Refuse(this Element thing)
    {
        Audio.Play("denied");
        thing.ShakeHead(9);
    }

    public static void ShakeHead(this SceneObject thing, float reach, Vector2 rest = default) =>
        thing.Animate(Length, share => thing.Position = rest + new Vector2(reach * Swing(share), 0));

    public const float Length = 0.35f;

    /// <summary>How far aside the head is, from -1 to 1.</summary>
    public static float Swing(float share) => (1 - share) * MathF.Sin(share * 3 * MathF.Tau);
}
