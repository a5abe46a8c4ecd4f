using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>What the club knows of a member.</summary>
/// <param name="WinsToday">Today.</param>
/// <param name="BadgeCounts">How often each of <see cref="BadgeThresholds"/> was earned.</param>
/// <param name="DaysPlayed">Of play.</param>
public sealed record ClubMemberRecord(int WinsToday, int[] BadgeCounts, int DaysPlayed)
{
    /// <summary>So many wins on one day earn a badge.</summary>
    public static readonly int[] BadgeThresholds = [30, 50, 100];

    /// <summary>Each statue takes so many days more than the one before.</summary>
    public static readonly (int Days, string Title)[] StatueRequirements = [(7, "یار پلواری"), (30, "استاد پلواری"), (100, "پادشاه پلواری")];

    /// <summary>Null when all of today's are earned.</summary>
    public int? WinsToNextBadge => BadgeThresholds.Where(needed => needed > WinsToday).Select(needed => (int?)needed - WinsToday).FirstOrDefault();

    /// <summary>That of the highest full statue.</summary>
    public string Title =>
        StatueRequirements.Where((_, i) => IsStatueCompleted(i)).Select(static statueIndex => statueIndex.Title).LastOrDefault("کاربر حرفهای");

    public bool IsStatueCompleted(int statueIndex) => GetStatueDays(statueIndex) >= StatueRequirements[statueIndex].Days;

    /// <summary>The days that count for a statue. The last, once it is full, shows all of them.</summary>
    public int GetStatueDays(int statueIndex)
    {
        var days = Math.Clamp(DaysPlayed - StatueRequirements.Take(statueIndex).Sum(static requirement => requirement.Days), 0, StatueRequirements[statueIndex].Days);
        return statueIndex == StatueRequirements.Length - 1 && days == StatueRequirements[statueIndex].Days ? DaysPlayed : days;
    }

    /// <summary>Null for somebody outside the club.</summary>
    /// <exception cref="FormatException">A number is missing.</exception>
    public static ClubMemberRecord? ReadFrom(ServerRecord record) => record.ReadText(1) == group_mgr.UserNotFoundResponse
        ? null
        : new(record.ReadInt(2), [record.ReadInt(3), record.ReadInt(4), record.ReadInt(5)], record.ReadInt(6));
}
