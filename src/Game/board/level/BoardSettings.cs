namespace Tarnvik.Board;

/// <summary>Switches for whoever builds and tests the game, from "Settings/DebugSettings".</summary>
public sealed class DebugSettings
{
    /// <summary>The automatic player plays.</summary>
    public bool AI { get; set; }

    /// <summary>The level that the automatic player starts from the map; 0 for none.</summary>
    public int testLevel { get; set; }

    public bool enableHotkeys { get; set; }
    public string Regen { get; set; } = "";
    public string Win { get; set; } = "";
    public string Lose { get; set; } = "";
    public string Restart { get; set; } = "";
    public string SubSwitch { get; set; } = "";
    public bool BonusCombinesShowLog { get; set; }
    public bool DestroyLog { get; set; }
    public bool FallingLog { get; set; }
    public float TimeScaleItems { get; set; } = 1;
    public float TimeScaleUI { get; set; } = 1;
}

/// <summary>Rules of play that can be switched, from "Settings/AdditionalSettings".</summary>
public sealed class AdditionalSettings
{
    public bool MulticolorSpreadJellyOnlyUnder { get; set; }
    public bool DoubleMulticolorDestroySquaresAndSpreadJelly { get; set; }
    public bool StripedStopByUndestroyable { get; set; }
    public bool SelectableSolidBlock { get; set; }
    public bool MulticolorDestroyByBoostAndMarmalade { get; set; }
}

/// <summary>The coins shown for each win, from "Settings/WinReward"; 0 for none.</summary>
public sealed class WinReward
{
    public int winRewardAmount { get; set; }
}
