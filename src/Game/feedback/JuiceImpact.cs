namespace Tarnvik.Feedback;

/// <summary>The kinds of special pieces that can go off. Rainbow is a colour bomb, and Flyer is a bear that flies to its target.</summary>
public enum JuiceImpactKind { Bomb, Stripe, Rainbow, Flyer }

/// <summary>The result of starting an explosion's effects. It tells the caller which sound and image the caller must add itself.</summary>
/// <param name="Gain">The strength of the effects. 1 is normal. Higher if explosions quickly follow each other.</param>
/// <param name="SoundAllowed">False if the caller must not play a sound, because another explosion was heard only a moment ago.</param>
/// <param name="DedicatedBlast">True if the explosion is already being drawn, so that the caller must not draw its own.</param>
public readonly record struct JuiceImpact(float Gain, float Pitch, bool SoundAllowed, bool DedicatedBlast)
{
    /// <summary>Returned if the effects are turned off. The caller then shows its own simple effect.</summary>
    public static readonly JuiceImpact Neutral = new(1, 1, true, false);
}
