using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The results of a player in the club, which players join by finishing the ten-step challenge.</summary>
/// <param name="WinsToday">How many new levels and cup rounds the player has won today.</param>
/// <param name="BadgeCounts">How often the player has earned each badge, in the order of <see cref="BadgeThresholds"/>.</param>
/// <param name="DaysPlayed">The number of days on which the player has played.</param>
public sealed record ClubMemberRecord(int WinsToday, int[] BadgeCounts, int DaysPlayed)
{
    /// <summary>The numbers of wins in one day for which the player gets a badge.</summary>
    public static readonly int[] BadgeThresholds = [30, 50, 100];

    /// <summary>For each statue: the days of play needed after the previous statue, and the title that the player gets.</summary>
    public static readonly (int Days, string Title)[] StatueAwards = [(7, "یار پلواری"), (30, "استاد پلواری"), (100, "پادشاه پلواری")];

    /// <summary>The number of wins still needed for the next badge. Null if the player has earned all badges today.</summary>
    public int? WinsToNextBadge => BadgeThresholds.Where(needed => needed > WinsToday).Select(needed => (int?)needed - WinsToday).FirstOrDefault();

    public string Title =>
        StatueAwards.Where((_, i) => HasEarnedStatue(i)).Select(static statueIndex => statueIndex.Title).LastOrDefault("کاربر حرفهای");

    public bool HasEarnedStatue(int statueIndex) => CountDaysTowardsStatue(statueIndex) >= StatueAwards[statueIndex].Days;

    /// <summary>
    /// Returns how many days of play count towards this statue. If this is the last statue and the player has earned it, returns the total number of days
    /// played.
    /// </summary>
    public int CountDaysTowardsStatue(int statueIndex)
    {
        var days = Math.Clamp(DaysPlayed - StatueAwards.Take(statueIndex).Sum(static requirement => requirement.Days), 0,
            StatueAwards[statueIndex].Days);
        return statueIndex == StatueAwards.Length - 1 && days == StatueAwards[statueIndex].Days ? DaysPlayed : days;
    }

    /// <summary>Reads the data about a player from a record of the server. Returns null if the player isn't a member of the club.</summary>
    /// <exception cref="FormatException">A number is missing in the record.</exception>
    public static ClubMemberRecord? ReadFrom(ServerResponseRecord record) => record.ReadText(1) == group_mgr.UserNotFoundResponse
        ? null
        : new(record.ReadInt(2), [record.ReadInt(3), record.ReadInt(4), record.ReadInt(5)], record.ReadInt(6));
}
