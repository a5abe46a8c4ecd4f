namespace Tarnvik.Pieces;

/// <summary>Which rules special pieces play by, and the sizes of their blasts.</summary>
public sealed class PowerUpTrialSettings
{
    public bool enablePowerChanges { get; init; } = true;
    public bool enableHaptics { get; init; } = true;
    public bool playFailureHaptic { get; init; }

    /// <summary>Radius of one wrapped bomb, also when a bear carries it.</summary>
    public int bombRadius { get; init; } = 2;

    public int doubleBombRadius { get; init; } = 4;
    public bool trimBlastCorners { get; init; } = true;

    /// <summary>Bears let loose by one bear, and by two that meet.</summary>
    public int singleFlyers { get; init; } = 2;
    public int doubleFlyers { get; init; } = 4;
}
