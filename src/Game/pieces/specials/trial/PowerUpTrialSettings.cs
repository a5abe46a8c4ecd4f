namespace Tarnvik.Pieces;

/// <summary>Settings for special pieces: which rules they use, and how many cells their explosions reach.</summary>
public sealed class PowerUpTrialSettings
{
    public bool enablePowerChanges { get; init; } = true;
    public bool enableHaptics { get; init; } = true;
    public bool playFailureHaptic { get; init; }

    /// <summary>How far the explosion of a wrapped piece reaches, in cells. Also used if a flying bear carries this explosion to its target.</summary>
    public int bombRadius { get; init; } = 2;

    public int doubleBombRadius { get; init; } = 4;
    public bool trimBlastCorners { get; init; } = true;

    /// <summary>
    /// The number of little bears that fly off when a bear piece is destroyed. <see cref="doubleFlyers"/> is used if two bear pieces were swapped with each
    /// other.
    /// </summary>
    public int singleFlyers { get; init; } = 2;
    public int doubleFlyers { get; init; } = 4;
}
