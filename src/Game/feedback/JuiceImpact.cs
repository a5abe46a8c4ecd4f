namespace Tarnvik.Feedback;

/// <summary>The kinds of special pieces that can go off. Rainbow is a colour bomb, and Flyer is a bear that flies to its target.</summary>
public enum JuiceImpactKind { Bomb, Stripe, Rainbow, Flyer }

/// <summary>Tells an exploding piece whether to play its own sound and draw its own explosion.</summary>
/// <param name="Gain">The strength of the effects. 1 is normal. Higher if explosions quickly follow each other.</param>
/// <param name="SoundAllowed">False if the piece must stay silent, for example because another explosion was heard only a moment ago.</param>
/// <param name="DedicatedBlast">True if the explosion is already visible and must not be drawn again.</param>
public readonly record struct JuiceImpact(float Gain, float Pitch, bool SoundAllowed, bool DedicatedBlast)
{
    /// <summary>Used while the enhanced explosion effects are turned off. An exploding piece then plays a normal sound and draws a simple explosion.</summary>
    public static readonly JuiceImpact Neutral = new(1, 1, true, false);
}
