/*
 * Marks a teleport cell with a flattened ring and times a piece's way through it. SetTeleport
 * creates the ring once and picks its tint. StartTeleport runs Pass, which throws sparks, lights
 * the ring and calls back after Passage seconds; without a ring only the glow is skipped.
 */
namespace Tarnvik.Pieces;

/// <summary>On a cell with a teleport: its swirl, and the moment at which a piece has gone through.</summary>
public sealed class TeleportDirector : Component
{
    /// <summary>Seconds until the piece may go on.</summary>
    private const float Passage = 0.22f;

    private const float Duration = 0.45f;

    private static readonly Color entranceColor = Color.Hex("#FF9A3D");
    private static readonly Color exitColor = Color.Hex("#5FC8FF");
    private static readonly SparkRecipe swirl = new("star_glint", 6)
    {
        Speed = (0.6f, 2.2f), Size = (0.25f, 0.5f), Life = (0.3f, 0.45f), Growth = 0.2f, Spin = 240, Spread = 0.35f, White = 0.4f,
    };

    private SpriteRenderer? ring;
    private Tween? turning;

    private Color Tint => IsEntrance ? entranceColor : exitColor;

    public bool IsEntrance { get; private set; }

    public void SetTeleport(bool entrance)
    {
        IsEntrance = entrance;
        if (ring == null)
        {
            ring = new SpriteRenderer { Sprite = World.Current.Assets.FindSprite("ring"), Layer = Layers.Default, Order = 2000 };
            Object.Add(new SceneObject("teleport ring") { Scale = new Vector2(0.75f, 0.28f), Components = [ring] });
        }
        ring.Color = Tint.WithAlpha(0.85f);
    }

    /// <summary>Calls back when the piece is through.</summary>
    public void StartTeleport(Item? piece, Action? callback) => Run(Pass(piece, callback));

    private IEnumerator Pass(Item? piece, Action? callback)
    {
        Sparks.Burst(swirl, Object.WorldPosition, Tint);
        Glow();
        yield return Wait.Seconds(Passage);
        // The piece may be gone after the wait, but the callback runs either way.
        if (piece.Live()?.anim is { } anim) anim.Enabled = true;
        callback?.Invoke();
        yield return Wait.Seconds(Duration - Passage);
    }

    private void Glow()
    {
        if (ring == null) return;
        // Another piece can enter during the glow, and two tweens would fight over the same colour
        // and scale.
        turning?.Cancel();
        var picture = ring;
        turning = World.Current.Tweens.To(Duration, t =>
        {
            picture.Color = Color.Lerp(Color.White, Tint, t).WithAlpha(0.85f);
            // The sine is 0 at both ends and 1 at t = 0.5, so the ring swells to 1.35 times its
            // size and ends at rest.
            picture.Object.Scale = new Vector2(0.75f, 0.28f) * (1 + 0.35f * MathF.Sin(t * MathF.PI));
        }, this);
    }
}
