namespace Tarnvik.Feedback;

/// <summary>What one board makes of its impacts. A neutral answer leaves the effect to the caller.</summary>
public sealed class DestructionJuiceBoard : Component
{
    public float ChainGain => 1;

    public JuiceImpact Impact(Square cell, bool combo, JuiceImpactKind kind, int radius) => JuiceImpact.Neutral;

    public bool PlaySound(SoundClip clip, float pitch) => false;
}
