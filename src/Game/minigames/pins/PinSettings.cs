namespace Tarnvik.Minigames;

/// <summary>The settings of the pin minigame, read from PinRescue.txt.</summary>
public sealed record PinSettings
{
    public bool miniGameEnabled { get; init; } = true;
    public bool showHomeButton { get; init; } = true;
    public bool usePersian { get; init; } = true;

    public int unlockLevel { get; init; } = 35;

    public string profileId { get; init; } = "local";

    /// <summary>If true, the icon on the map opens practice games. Their coins are counted separately, and the player can't spend them.</summary>
    public bool practice { get; init; }

    /// <summary>If true, sparks are shown.</summary>
    public bool effects { get; init; } = true;

    public bool reducedMotion { get; init; }

    public static PinSettings Read() => SettingsFile<PinSettings>.Read("PinRescue");
}
