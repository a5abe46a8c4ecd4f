using Tarnvik.Feedback;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>On a cell at either end of a teleport: its sign and the swirl when a piece goes through.</summary>
public sealed class TeleportDirector : Component
{
    /// <summary>Seconds until the piece is through.</summary>
    private const float Passage = 0.22f;

    private static readonly SparkRecipe swirl = new("star_glint", 6)
    {
        Speed = (0.6f, 2.2f), Size = (0.25f, 0.5f), Life = (0.3f, 0.45f), Growth = 0.2f, Spin = 240, Spread = 0.35f, White = 0.4f,
    };

    private SceneObject sign = null!;
    private Vector2 restingScale;
    private Color tint;
    private Tween? pulse;

    public void SetTeleport(SceneObject sign, Color tint)
    {
        this.sign = sign;
        this.tint = tint;
        restingScale = sign.Scale;
    }

    /// <summary>Calls back when the piece is through.</summary>
    public void StartTeleport(Item? piece, Action? callback)
    {
        Sparks.Burst(swirl, sign.WorldPosition, tint);
        pulse?.Cancel();
        pulse = World.Current.Tweens.To(2 * Passage, t => sign.Scale = restingScale * (1 + 0.3f * MathF.Sin(t * MathF.PI)), sign);
        if (callback != null) Later(Passage, callback);
    }
}
