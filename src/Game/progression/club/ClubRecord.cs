using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>What the club knows of a member.</summary>
/// <param name="Wins">Today.</param>
/// <param name="Badges">How often each of <see cref="BadgeWins"/> was earned.</param>
/// <param name="Days">Of play.</param>
public sealed record ClubRecord(int Wins, int[] Badges, int Days)
{
    /// <summary>So many wins on one day earn a badge.</summary>
    public static readonly int[] BadgeWins = [30, 50, 100];

    /// <summary>Each statue takes so many days more than the one before.</summary>
    public static readonly (int Days, string Title)[] Statues = [(7, "یار پلواری"), (30, "استاد پلواری"), (100, "پادشاه پلواری")];

    /// <summary>Null when all of today's are earned.</summary>
    public int? WinsToNextBadge => BadgeWins.Where(needed => needed > Wins).Select(needed => (int?)needed - Wins).FirstOrDefault();

    /// <summary>That of the highest full statue.</summary>
    public string Title =>
        Statues.Where((_, i) => IsFull(i)).Select(static statue => statue.Title).LastOrDefault("کاربر حرفهای");

    public bool IsFull(int statue) => DaysOf(statue) >= Statues[statue].Days;

    /// <summary>The days that count for a statue. The last, once it is full, shows all of them.</summary>
    public int DaysOf(int statue)
    {
        var days = Math.Clamp(Days - Statues.Take(statue).Sum(static one => one.Days), 0, Statues[statue].Days);
        return statue == Statues.Length - 1 && days == Statues[statue].Days ? Days : days;
    }

    /// <summary>Null for somebody outside the club.</summary>
    /// <exception cref="FormatException">A number is missing.</exception>
    public static ClubRecord? Read(Record record) => record.Text(1) == group_mgr.NotKnown
        ? null
        : new(record.Int(2), [record.Int(3), record.Int(4), record.Int(5)], record.Int(6));
}
