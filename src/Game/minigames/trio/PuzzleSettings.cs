namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>From "Settings/PuzzleTrio".</summary>
public sealed record PuzzleSettings
{
    /// <summary>Runs begin with chances, a button stands in for a won level, and no coin leaves the puzzles.</summary>
    public bool demoMode { get; init; } = true;

    public bool persistAcrossScenes { get; init; } = true;
    public string playerProfileId { get; init; } = "local-demo";

    /// <summary>Outside the demo nothing is played until the server has told the time.</summary>
    public bool requireServerClockInProduction { get; init; } = true;

    /// <summary>The text that holds times, prizes and maps.</summary>
    public string configuration { get; init; } = "BrenmarPuzzleTrio/Configuration";

    /// <summary>Every run is dealt from this seed; 0 draws a new one for each.</summary>
    public int seed { get; init; }

    /// <summary>Won levels feed the puzzles.</summary>
    public bool connectToTandrel { get; init; }

    public bool onlyNewMainLevels { get; init; } = true;
    public bool includeCupLevels { get; init; }

    /// <summary>The icon stands on the map once this level is the next to be won.</summary>
    public int unlockLevel { get; init; } = 1;

    public bool showOnStart { get; init; } = true;

    internal bool IsUnlocked => Player.HighestLevel + 1 >= unlockLevel;

    public static PuzzleSettings Read() => SettingsFile<PuzzleSettings>.Read("PuzzleTrio");
}
