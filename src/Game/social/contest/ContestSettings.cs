namespace Tarnvik.Social;

/// <summary>Settings of the competitions, from the file "content/settings/Contests.txt".</summary>
public sealed class ContestSettings
{
    private static readonly SettingsFile<ContestSettings> current = new("Contests");

    public static ContestSettings Current => current.Value;

    /// <summary>
    /// If true, the windows of the tournament and the group battle open automatically when they have something new to show, such as a result.
    /// </summary>
    public bool opensByItself { get; set; } = true;

    /// <summary>
    /// Multiplies the time that the tournament's simulated opponents need for each level. A higher value makes the tournament easier for the player.
    /// </summary>
    public float opponentsSlowness { get; set; } = 1.4f;

    /// <summary>True to hold the maker's cup in the first week of each Persian month. Otherwise, only the server can start it.</summary>
    public bool makersCup { get; set; } = true;

    /// <summary>If true, the leaderboards have a tab that ranks players by their stars. It has one table for the current week and one for all time.</summary>
    public bool starTable { get; set; } = true;
}
