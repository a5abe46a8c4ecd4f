namespace Tarnvik.Board;

/// <summary>Switches for developing and testing the game. They are read from "Settings/DebugSettings".</summary>
public sealed class DebugSettings
{
    /// <summary>If true, the game makes all moves by itself.</summary>
    public bool AI { get; init; }

    /// <summary>If <see cref="AI"/> is true, the game starts this level by itself when the map is shown. 0 for none.</summary>
    public int testLevel { get; init; }

    public bool enableHotkeys { get; init; }
    public string Regen { get; init; } = "";
    public string Win { get; init; } = "";
    public string Lose { get; init; } = "";
    public string Restart { get; init; } = "";
    public string SubSwitch { get; init; } = "";

    /// <summary>If true, logs which arrangement of pieces has created a special piece.</summary>
    public bool BonusCombinesShowLog { get; init; }

    /// <summary>If true, logs how destroyed striped pieces are counted for the level's goals, and when a colour bomb makes other pieces explode.</summary>
    public bool DestroyLog { get; init; }

    public float TimeScaleItems { get; init; } = 1;
    public float TimeScaleUI { get; init; } = 1;
}

/// <summary>Optional rules of the game. They are read from "Settings/AdditionalSettings".</summary>
public sealed class AdditionalSettings
{
    public bool MulticolorSpreadJellyOnlyUnder { get; init; }
    public bool DoubleMulticolorDestroySquaresAndSpreadJelly { get; init; }
    public bool StripedStopByUndestroyable { get; set; }
    public bool SelectableSolidBlock { get; init; }
    public bool MulticolorDestroyByBoostAndMarmalade { get; init; }
}

/// <summary>The number of coins that the player gets for each win, read from "Settings/WinReward". 0 for none.</summary>
public sealed class WinReward
{
    public int winRewardAmount { get; init; } = 10;
}
