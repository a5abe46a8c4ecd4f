namespace Tarnvik.Social;

/// <summary>Settings of the tournament, the group battles, the maker's cup and the star leaderboard.</summary>
public sealed class ContestSettings
{
    private static readonly SettingsFile<ContestSettings> current = new("Contests");

    public static ContestSettings Current => current.Value;

    /// <summary>If true, the windows of the tournament and the group battle open automatically when there is news, such as a result.</summary>
    public bool opensByItself { get; set; } = true;

    /// <summary>A factor for the time that the tournament's simulated opponents need per level. Higher values make the tournament easier.</summary>
    public float opponentsSlowness { get; set; } = 1.4f;

    /// <summary>
    /// If true, the maker's cup (a competition for stars) takes place in the first week of each Persian month. If false, only the server can start the cup.
    /// </summary>
    public bool makersCup { get; set; } = true;

    /// <summary>If true, there is a leaderboard of the players with the most stars, for the current week and for all time.</summary>
    public bool starTable { get; set; } = true;
}
