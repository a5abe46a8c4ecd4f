namespace Tarnvik.Social;

/// <summary>From "Settings/Contests".</summary>
public sealed class ContestSettings
{
    private static readonly SettingsFile<ContestSettings> current = new("Contests");

    public static ContestSettings Current => current.Value;

    /// <summary>The tournament and the battle open their windows when they have something to tell.</summary>
    public bool opensByItself { get; set; } = true;

    /// <summary>How much slower the tournament's opponents collect stars than their tables say.</summary>
    public float opponentsSlowness { get; set; } = 1.4f;

    /// <summary>The maker's cup is held, for a week of each month.</summary>
    public bool makersCup { get; set; } = true;

    /// <summary>The leaderboards have a tab for stars, with a table that begins anew each week.</summary>
    public bool starTable { get; set; } = true;
}
