namespace Tarnvik.Board;

/// <summary>Switches for whoever builds and tests the game, from "Settings/DebugSettings".</summary>
public sealed class DebugSettings
{
    /// <summary>The automatic player plays.</summary>
    public bool AI { get; init; }

    /// <summary>The level that the automatic player starts from the map; 0 for none.</summary>
    public int testLevel { get; init; }

    public bool enableHotkeys { get; init; }
    public string Regen { get; init; } = "";
    public string Win { get; init; } = "";
    public string Lose { get; init; } = "";
    public string Restart { get; init; } = "";
    public string SubSwitch { get; init; } = "";

    /// <summary>Logs which shape earned a special piece.</summary>
    public bool BonusCombinesShowLog { get; init; }

    /// <summary>Logs what destroyed special pieces bring to the goals.</summary>
    public bool DestroyLog { get; init; }

    public float TimeScaleItems { get; init; } = 1;
    public float TimeScaleUI { get; init; } = 1;
}

/// <summary>Rules of play that can be switched, from "Settings/AdditionalSettings".</summary>
public sealed class AdditionalSettings
{
    public bool MulticolorSpreadJellyOnlyUnder { get; init; }
    public bool DoubleMulticolorDestroySquaresAndSpreadJelly { get; init; }
    public bool StripedStopByUndestroyable { get; set; }
    public bool SelectableSolidBlock { get; init; }
    public bool MulticolorDestroyByBoostAndMarmalade { get; init; }
}

/// <summary>The coins for each win, from "Settings/WinReward"; 0 for none.</summary>
public sealed class WinReward
{
    public int winRewardAmount { get; init; } = 10;
}
