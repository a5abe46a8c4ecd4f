using System.Globalization;

namespace Tarnvik.Minigames;

/// <summary>Settings of the minigame in which the player rescues a duck by swapping pieces.</summary>
public sealed class RescueSettings
{
    public static RescueSettings Read() => SettingsFile<RescueSettings>.Read("Rescue");

    public bool miniGamesEnabled { get; init; } = true;
    public bool showHomeButton { get; init; } = true;
    public bool usePersian { get; init; } = true;
    public int unlockLevel { get; init; } = 30;
    public string profileId { get; set; } = "local";

    /// <summary>If true, the icon on the map opens practice games. Their coins are counted separately, and the player can't spend them.</summary>
    public bool practice { get; init; }

    /// <summary>
    /// The missions, or null for a single default mission. Each string contains, separated by spaces: ID, random seed, time limit in seconds, energy goal,
    /// reward in coins.
    /// </summary>
    public string[]? missions { get; init; }

    public bool effects { get; init; } = true;
    public bool reducedMotion { get; init; }

    public RescueMission[] ReadMissions() => missions == null ? [new()] : Array.ConvertAll(missions, ParseMission);

    private static RescueMission ParseMission(string missionText) =>
        missionText.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var id, var seed, var seconds, var goal, var coins]
            ? new(id, int.Parse(seed), float.Parse(seconds, CultureInfo.InvariantCulture), int.Parse(goal), int.Parse(coins))
            : throw new FormatException("A rescue mission needs a name and four numbers.");
}
