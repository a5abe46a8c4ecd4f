/*
 * Plays the passage effect on a marker; SetTeleport has to run before StartTeleport, which reads
 * the stored marker, tint and resting scale.
 */
using Tarnvik.Feedback;

namespace Tarnvik.Board;

/// <summary>Animates one end of a teleport: when a piece passes through, the marker at this end pulses and sparks appear.</summary>
public sealed class TeleportDirector : Component
{
    private const float SignPulseSeconds = 0.44f;

    private static readonly ParticleSettings swirlParticles = new("star_glint", 6)
    {
        Speed = (0.6f, 2.2f), Size = (0.25f, 0.5f), Life = (0.3f, 0.45f), EndSizeFactor = 0.2f, Spin = 240, Spread = 0.35f, Whiteness = 0.4f,
    };

    private SceneObject sign = null!;
    private Vector2 restingScale;
    private Color tint;
    private Tween? signPulseTween;

    public void SetTeleport(SceneObject sign, Color tint)
    {
        this.sign = sign;
        this.tint = tint;
        restingScale = sign.Scale;
    }

    public void StartTeleport()
    {
        ParticleRenderer.Burst(swirlParticles, sign.WorldPosition, tint);
        signPulseTween?.Cancel();
        // Scales from the stored resting size, not the current one, so a pulse that is cut short
        // doesn't enlarge the next. At t = 0.5 the factor is 1.3, at 0 and 1 it is 1.
        signPulseTween = World.Current.Tweens.Start(SignPulseSeconds, t => sign.Scale = restingScale * (1 + 0.3f * MathF.Sin(t * MathF.PI)), sign);
    }
}
