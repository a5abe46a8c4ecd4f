namespace Tarnvik.Feedback;

public enum DestructionJuiceProfile { Off, Balanced, Strong }

/// <summary>Switches and strengths of everything that only makes destruction feel better.</summary>
public sealed class DestructionJuiceSettings
{
    public DestructionJuiceProfile profile { get; set; } = DestructionJuiceProfile.Strong;

    /// <summary>Blasts and flights show and sound at the moment they strike, not when they begin to charge.</summary>
    public bool synchronizeImpact { get; set; } = true;

    public bool bombAnticipation { get; set; } = true;
    public bool boardShake { get; set; } = true;
    public bool materialFragments { get; set; } = true;
    public bool chainEscalation { get; set; } = true;
    public bool legacyObstacleFracture { get; set; } = true;
    public bool layeredBombBlast { get; set; } = true;

    /// <summary>Arrowheads along the line of a striped piece, and rays where a little bear lands.</summary>
    public bool stripeAccents { get; set; } = true;
    public bool flyerAccents { get; set; } = true;

    /// <summary>Of little bears that land together, the later ones burst less brightly.</summary>
    public bool impactCrowdControl { get; set; } = true;

    /// <summary>Copies of a pair glide together as it begins to act. Needs <see cref="stripeAccents"/> too.</summary>
    public bool comboEcho { get; set; } = true;

    /// <summary>The next work begins while a decoration still fades.</summary>
    public bool overlapDecorativeTails { get; set; } = true;

    public float intensity { get; set; } = 1;
    public float shakeCells { get; set; } = 0.085f;
    public float chainWindow { get; set; } = 1.1f;

    /// <summary>From 0 to 1; 0 switches the layer off.</summary>
    public float Strength => Math.Clamp(intensity, 0, 1) * profile switch
    {
        DestructionJuiceProfile.Balanced => 0.65f,
        DestructionJuiceProfile.Strong => 1,
        _ => 0,
    };
}
