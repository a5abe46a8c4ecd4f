namespace Tarnvik.Minigames;

/// <summary>From "Settings/PinRescue".</summary>
public sealed record PinSettings
{
    public bool miniGameEnabled { get; init; } = true;
    public bool showHomeButton { get; init; } = true;
    public bool usePersian { get; init; } = true;

    /// <summary>The game opens once this level is the next to be won.</summary>
    public int unlockLevel { get; init; } = 35;

    public string profileId { get; init; } = "local";

    /// <summary>The icon opens practice runs, whose coins go to a balance of their own.</summary>
    public bool practice { get; init; }

    /// <summary>Sparks.</summary>
    public bool effects { get; init; } = true;

    public bool reducedMotion { get; init; }

    public static PinSettings Read() => SettingsFile<PinSettings>.Read("PinRescue");
}
