namespace Tarnvik.Feedback;

public enum DestructionJuiceProfile { Off, Balanced, Strong }

/// <summary>Switches and strengths of everything that only makes destruction feel better.</summary>
public sealed class DestructionJuiceSettings
{
    public DestructionJuiceProfile profile { get; init; } = DestructionJuiceProfile.Strong;

    /// <summary>Blasts and flights show and sound at the moment they strike, not when they begin to charge.</summary>
    public bool synchronizeImpact { get; init; } = true;

    public bool bombAnticipation { get; init; } = true;
    public bool boardShake { get; init; } = true;
    public bool materialFragments { get; init; } = true;
    public bool chainEscalation { get; init; } = true;
    public bool legacyObstacleFracture { get; init; } = true;
    public bool layeredBombBlast { get; init; } = true;

    /// <summary>Arrowheads along the line of a striped piece, and copies of a pair that glide together as it begins to act.</summary>
    public bool stripeAccents { get; init; } = true;

    /// <summary>Rays where a little bear lands.</summary>
    public bool flyerAccents { get; init; } = true;

    /// <summary>Of little bears that land together, the later ones burst less brightly.</summary>
    public bool impactCrowdControl { get; init; } = true;

    /// <summary>The turn goes on while a broken layer still fades.</summary>
    public bool overlapDecorativeTails { get; init; } = true;

    public float intensity { get; init; } = 1;
    public float shakeCells { get; init; } = 0.085f;
    public float chainWindow { get; init; } = 1.1f;

    /// <summary>From 0 to 1; 0 switches the layer off.</summary>
    public float Strength => Math.Clamp(intensity, 0, 1) * profile switch
    {
        DestructionJuiceProfile.Balanced => 0.65f,
        DestructionJuiceProfile.Strong => 1,
        _ => 0,
    };
}
