namespace Tarnvik.Social;

/// <summary>Settings of the competitions, from the file "content/settings/Contests.txt".</summary>
public sealed class ContestSettings
{
    private static readonly SettingsFile<ContestSettings> current = new("Contests");

    public static ContestSettings Current => current.Value;

    /// <summary>If true, the windows of the tournament and the battle open automatically when there is news.</summary>
    public bool opensByItself { get; set; } = true;

    /// <summary>Multiplies the time that the tournament's simulated opponents take for each game. A higher value makes the tournament easier.</summary>
    public float opponentsSlowness { get; set; } = 1.4f;

    /// <summary>If true, the maker's cup (a competition for stars) takes place in one week of each month. If false, only when the server starts it.</summary>
    public bool makersCup { get; set; } = true;

    /// <summary>If true, the leaderboards have a tab that ranks players by their stars. One of its tables restarts every week.</summary>
    public bool starTable { get; set; } = true;
}
