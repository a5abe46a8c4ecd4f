namespace Tarnvik;

/// <summary>What the game is told when it starts. Players leave it as it is.</summary>
public sealed record LaunchOptions
{
    /// <summary>Levels 1 to this one count as won, with stars.</summary>
    public int WonLevels { get; init; }

    /// <summary>Straight into this level.</summary>
    public int? StartLevel { get; init; }

    /// <summary>Instead of the game, one of <see cref="DemoScenes"/>.</summary>
    public string? DemoSceneName { get; init; }

    /// <summary>Store values that are set after the defaults of a first start.</summary>
    public IReadOnlyList<KeyValuePair<string, string>> StoreValues { get; init; } = [];
}
