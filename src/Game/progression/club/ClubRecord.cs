using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>What the club knows of a member.</summary>
/// <param name="WinsToday">Today.</param>
/// <param name="BadgeCounts">How often each of <see cref="BadgeThresholds"/> was earned.</param>
/// <param name="DaysPlayed">Of play.</param>
public sealed record ClubRecord(int WinsToday, int[] BadgeCounts, int DaysPlayed)
{
    /// <summary>So many wins on one day earn a badge.</summary>
    public static readonly int[] BadgeThresholds = [30, 50, 100];

    /// <summary>Each statue takes so many days more than the one before.</summary>
    public static readonly (int Days, string Title)[] Statues = [(7, "یار پلواری"), (30, "استاد پلواری"), (100, "پادشاه پلواری")];

    /// <summary>Null when all of today's are earned.</summary>
    public int? WinsToNextBadge => BadgeThresholds.Where(needed => needed > WinsToday).Select(needed => (int?)needed - WinsToday).FirstOrDefault();

    /// <summary>That of the highest full statue.</summary>
    public string Title =>
        Statues.Where((_, i) => IsStatueFull(i)).Select(static statue => statue.Title).LastOrDefault("کاربر حرفهای");

    public bool IsStatueFull(int statue) => DaysForStatue(statue) >= Statues[statue].Days;

    /// <summary>The days that count for a statue. The last, once it is full, shows all of them.</summary>
    public int DaysForStatue(int statue)
    {
        var days = Math.Clamp(DaysPlayed - Statues.Take(statue).Sum(static one => one.Days), 0, Statues[statue].Days);
        return statue == Statues.Length - 1 && days == Statues[statue].Days ? DaysPlayed : days;
    }

    /// <summary>Null for somebody outside the club.</summary>
    /// <exception cref="FormatException">A number is missing.</exception>
    public static ClubRecord? Read(ServerRecord record) => record.Text(1) == group_mgr.UserNotFoundAnswer
        ? null
        : new(record.Int(2), [record.Int(3), record.Int(4), record.Int(5)], record.Int(6));
}
