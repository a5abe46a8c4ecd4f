namespace Tarnvik;

/// <summary>Options for starting the game, which come from the command line. Players normally use none of them.</summary>
public sealed record LaunchOptions
{
    /// <summary>All levels up to this number are marked as won, with three stars each.</summary>
    public int HighestWonLevel { get; init; }

    /// <summary>The level that opens at the start. Null to start with the main page.</summary>
    public int? StartLevel { get; init; }

    /// <summary>The name of one of the <see cref="DemoScenes"/>, which opens instead of the game. Null to start the game.</summary>
    public string? DemoSceneName { get; init; }

    /// <summary>Keys and values that are written to the saved game. They replace existing values, including those that a new player starts with.</summary>
    public IReadOnlyList<KeyValuePair<string, string>> SavedGameOverrides { get; init; } = [];
}
