namespace Tarnvik.Pieces;

/// <summary>The second set of booster rules and its sizes.</summary>
public sealed class PowerUpTrialSettings
{
    public bool enablePowerChanges { get; set; } = true;
    public bool enableHaptics { get; set; } = true;
    public bool playFailureHaptic { get; set; }

    /// <summary>Radius of one wrapped bomb, also when a bear carries it.</summary>
    public int bombRadius { get; set; } = 2;

    public int doubleBombRadius { get; set; } = 4;
    public bool trimBlastCorners { get; set; } = true;

    /// <summary>Bears let loose by one bear, and by two that meet.</summary>
    public int singleFlyers { get; set; } = 2;
    public int doubleFlyers { get; set; } = 4;
}
