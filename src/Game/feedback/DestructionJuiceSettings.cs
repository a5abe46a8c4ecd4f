namespace Tarnvik.Feedback;

public enum DestructionJuiceProfile { Off, Balanced, Strong }

/// <summary>Sets which effects are shown for destroyed pieces and obstacles, and how strong they are.</summary>
public sealed class DestructionJuiceSettings
{
    public DestructionJuiceProfile profile { get; init; } = DestructionJuiceProfile.Strong;

    /// <summary>Shows shock waves and light beams when special pieces explode. If false, most explosions have simpler effects.</summary>
    public bool synchronizeImpact { get; init; } = true;

    public bool bombAnticipation { get; init; } = true;
    public bool boardShake { get; init; } = true;
    public bool materialFragments { get; init; } = true;
    public bool chainEscalation { get; init; } = true;
    public bool legacyObstacleFracture { get; init; } = true;
    public bool layeredBombBlast { get; init; } = true;

    /// <summary>
    /// Shows arrowheads along a row or column that a striped piece clears. Also shows two special pieces merging when the player combines them.
    /// </summary>
    public bool stripeAccents { get; init; } = true;

    /// <summary>Shows rays where a flying bear lands. The bear is a special piece that flies to its target.</summary>
    public bool flyerAccents { get; init; } = true;

    /// <summary>Dims some of the bursts when many flying bears (special pieces) land at almost the same time.</summary>
    public bool impactCrowdControl { get; init; } = true;

    /// <summary>If true, the game continues while the fragments of a broken obstacle are still fading. If false, the game waits for them.</summary>
    public bool overlapDecorativeTails { get; init; } = true;

    public float intensity { get; init; } = 1;
    public float shakeCells { get; init; } = 0.085f;
    public float chainWindow { get; init; } = 1.1f;

    /// <summary>The strength of all effects that these settings control, from 0 to 1. 0 turns them off.</summary>
    public float Strength => Math.Clamp(intensity, 0, 1) * profile switch
    {
        DestructionJuiceProfile.Balanced => 0.65f,
        DestructionJuiceProfile.Strong => 1,
        _ => 0,
    };
}
