namespace Tarnvik.Minigames;

/// <summary>The settings of the pin minigame, read from PinRescue.txt.</summary>
public sealed record PinSettings
{
    public bool miniGameEnabled { get; init; } = true;
    public bool showHomeButton { get; init; } = true;
    public bool usePersian { get; init; } = true;

    /// <summary>The minigame can be played when this is the player's next level.</summary>
    public int unlockLevel { get; init; } = 35;

    public string profileId { get; init; } = "local";

    /// <summary>If true, the icon on the map opens practice games, whose coins are counted separately and can't be spent.</summary>
    public bool practice { get; init; }

    /// <summary>If true, sparks are shown.</summary>
    public bool effects { get; init; } = true;

    public bool reducedMotion { get; init; }

    public static PinSettings Read() => SettingsFile<PinSettings>.Read("PinRescue");
}
