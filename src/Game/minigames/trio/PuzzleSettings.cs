namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The settings of the three puzzles (memory, a secret recipe and a rescue), read from PuzzleTrio.txt.</summary>
public sealed record PuzzleSettings
{
    /// <summary>
    /// Normally, the player earns moves for the puzzles by winning levels. In the demo mode, moves are free, but the player can't win real coins.
    /// </summary>
    public bool demoMode { get; init; } = true;

    public bool persistAcrossScenes { get; init; } = true;
    public string playerProfileId { get; init; } = "local-demo";

    /// <summary>
    /// If true, the puzzles can't be played until a server has sent the time, unless the game is set to use the device's clock. This setting doesn't affect
    /// the demo mode.
    /// </summary>
    public bool requireServerClockInProduction { get; init; } = true;

    /// <summary>The name of the text file that contains the puzzles' time limits, rewards and maps.</summary>
    public string configuration { get; init; } = "BrenmarPuzzleTrio/Configuration";

    /// <summary>The random seed of every puzzle. 0 means that each puzzle gets a new seed.</summary>
    public int seed { get; init; }

    /// <summary>If true, the player gets moves for the puzzles by winning levels. The next two settings determine which levels count.</summary>
    public bool connectToTandrel { get; init; }

    public bool onlyNewMainLevels { get; init; } = true;
    public bool includeCupLevels { get; init; }

    /// <summary>The level that the player must have reached before the puzzles' icon appears on the map.</summary>
    public int unlockLevel { get; init; } = 1;

    public bool showOnStart { get; init; } = true;

    internal bool IsUnlocked => Player.HighestLevel + 1 >= unlockLevel;

    public static PuzzleSettings Read() => SettingsFile<PuzzleSettings>.Read("PuzzleTrio");
}
