namespace Tarnvik.Minigames;

/// <summary>What content/settings/PinRescue.txt may say.</summary>
public sealed record PinSettings
{
    private const string Path = "Settings/PinRescue";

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

    public static PinSettings Read() => Settings.Read<PinSettings>(World.Current.Assets.Text(Path), Path);
}
