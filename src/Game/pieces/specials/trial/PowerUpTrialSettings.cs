namespace Tarnvik.Pieces;

/// <summary>Settings for special pieces, such as the radius of their explosions.</summary>
public sealed class PowerUpTrialSettings
{
    public bool enablePowerChanges { get; init; } = true;
    public bool enableHaptics { get; init; } = true;
    public bool playFailureHaptic { get; init; }

    /// <summary>The explosion radius of a single wrapped piece, in cells.</summary>
    public int bombRadius { get; init; } = 2;

    public int doubleBombRadius { get; init; } = 4;
    public bool trimBlastCorners { get; init; } = true;

    /// <summary>The number of little bears that fly off when a bear piece is destroyed.</summary>
    public int singleFlyers { get; init; } = 2;
    /// <summary>The number of little bears that fly off if two bear pieces were swapped with each other.</summary>
    public int doubleFlyers { get; init; } = 4;
}
