namespace Tarnvik.Feedback;

public enum JuiceImpactKind { Bomb, Stripe, Rainbow, Flyer }

/// <summary>What the feedback layer answered to one impact; the caller hands it on when it asks for the sound.</summary>
/// <param name="Gain">1 without escalation; higher when impacts follow each other quickly.</param>
/// <param name="SoundAllowed">False when the board has spoken enough: stay silent.</param>
/// <param name="DedicatedBlast">The layer already draws this blast itself.</param>
public readonly record struct JuiceImpact(float Gain, float Pitch, bool SoundAllowed, bool DedicatedBlast)
{
    /// <summary>The answer of a layer that is off: play the plain effect.</summary>
    public static readonly JuiceImpact Neutral = new(1, 1, true, false);
}
