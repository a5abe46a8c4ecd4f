using Tarnvik.Account;
using Tarnvik.Common;
using Tarnvik.Engine;
using Tarnvik.Progression;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>Null until the game has requested the player's credit.</summary>
    public CreditAccount? Credit { get; set; }
}

/// <summary>What a player had achieved when the credit was first calculated, and the points earned since.</summary>
public sealed class CreditAccount
{
    public bool IsSeen { get; set; }
    public int FirstLevel { get; set; }
    public int FirstAchievements { get; set; }

    /// <summary>The number of levels and cups that have already earned points, and the player's total at the last request.</summary>
    public int Progress { get; set; }
    public int LastPoints { get; set; }

    /// <summary>How often each <see cref="Achievement"/> has been counted, by its name. Null in accounts that an older version has saved.</summary>
    public Dictionary<string, int>? Counted { get; set; }

    /// <summary>The oldest first.</summary>
    public List<RecentAward> Awards { get; } = [];
}

/// <summary>Something that earns credit points each time the player reaches it. The monthly cap doesn't apply to milestones.</summary>
/// <param name="Name">The key in <see cref="CreditAccount.Counted"/>.</param>
/// <param name="Source">The category in which the points are recorded.</param>
/// <param name="Count">How often the player has reached it.</param>
internal sealed record Achievement(string Name, string Source, int Points, Func<Citizen, int> Count, bool IsMilestone = false);

/// <summary>
/// A player's credit: the percentage by which a cash prize would grow, though none is ever paid. It is calculated from points. At first a
/// player gets one per level, ten per cup, five per honour and those of each milestone. Later, everything that the credit window lists adds
/// points, up to monthly caps. If the town's folder contains "credit.json", its text is sent instead, to test other answers.
/// </summary>
public sealed class CreditService : TownService
{
    private const int BasePoints = 350, ShownAwards = 8;
    private const string ActiveDay = "active_day", Progress = "progress", DailyWin = "daily_win", StarRank = "star_rank",
        ClubCup = "club_cups", Statue = "club_statue", Step = "cash_step";

    /// <summary>These categories share one monthly cap.</summary>
    private static readonly string[] contestSources = [DailyWin, StarRank, ClubCup];

    private static readonly Achievement[] achievements =
    [
        new("daily", DailyWin, Rules.daily_win_points, static player => Enum.GetValues<DayOfWeek>().Sum(day => HonorCount(player, NewsService.ChallengeHonor(day)))),
        new("setare1", StarRank, Rules.star_first, static player => HonorCount(player, "setare1")),
        new("setare2", StarRank, Rules.star_second, static player => HonorCount(player, "setare2")),
        new("setare3", StarRank, Rules.star_third, static player => HonorCount(player, "setare3")),
        .. ((int[])[Rules.cup30, Rules.cup50, Rules.cup100]).Select(static (points, kind) =>
            new Achievement($"cup{ClubRecord.BadgeThresholds[kind]}", ClubCup, points, player => ClubOf(player)?.BadgeCounts[kind] ?? 0)),
        .. ((int[])[Rules.club7, Rules.club30, Rules.club100]).Select(static (points, statue) =>
            new Achievement($"club{ClubRecord.Statues[statue].Days}", Statue, points, player => ClubOf(player)?.IsStatueFull(statue) == true ? 1 : 0, true)),
        .. (((int Step, int Points)[])
        [
            (3, Rules.cash_step3), (6, Rules.cash_step6), (8, Rules.cash_step8), (9, Rules.cash_step9), (10, Rules.cash_step10),
        ]).Select(static one => new Achievement($"step{one.Step}", Step, one.Points, player => player.Climbs.Values.Count(top => top >= one.Step), true)),
    ];

    public CreditService(Town town) : base(town) => Answer(Endpoints.creditView, asked =>
    {
        if (Town.ReadTextFile("credit.json") is { Length: > 0 } ordered) return ordered;
        var player = PlayerOf(asked);
        var account = player.Credit ?? CreateAccount(player);
        // Don't save an account for an unregistered player. Their progress isn't known yet, and would be recorded as zero.
        if (!player.IsStranger) player.Credit = account;
        var now = FormatTime(asked.Utc + Clock.TehranOffset);
        account.IsSeen |= asked["action"] == "ack_initial";
        AwardNewPoints(account, player, now);
        return Json.Write(
            new Response { ok = true, code_user = player.Code, credit = CreditOf(account), growth = GrowthOf(account, now) },
            MessageJsonContext.Default.Response);
    });

    private static Growth Rules => Growth.DefaultRules;

    private static string FormatTime(DateTime time) => $"{PersianDate.Format(time)} {time:HH:mm}";

    private static string DayOf(string stamp) => stamp[.."1405/08/12".Length];

    private static string MonthOf(string stamp) => stamp[.."1405/08".Length];

    private static int HonorCount(Citizen player, string name) => player.Honors.GetValueOrDefault(name);

    private static ClubRecord? ClubOf(Citizen player) => player.Club is [var wins, .. var badges, var days] ? new(wins, badges, days) : null;

    private static CreditAccount CreateAccount(Citizen player) => new()
    {
        FirstLevel = player.Level,
        FirstAchievements = player.Cup * 10 + player.Honors.Values.Sum() * 5
            + achievements.Where(static one => one.IsMilestone).Sum(one => one.Count(player) * one.Points),
        Progress = player.Points, LastPoints = player.Points,
        Counted = achievements.ToDictionary(static one => one.Name, one => one.Count(player)),
    };

    private static void AwardNewPoints(CreditAccount account, Citizen player, string now)
    {
        // The points of an older account include honours, but no milestones and nothing from the club.
        var counted = account.Counted ??= achievements.Where(static one => one.Source is DailyWin or StarRank)
            .ToDictionary(static one => one.Name, one => one.Count(player));
        var news = achievements.Where(one => one.Count(player) > counted.GetValueOrDefault(one.Name)).ToArray();
        if (player.Points <= Math.Max(account.LastPoints, account.Progress) && news.Length == 0) return;

        account.LastPoints = player.Points;
        if (!account.Awards.Exists(one => one.source_code == ActiveDay && DayOf(one.date_tehran) == DayOf(now)))
        {
            Award(ActiveDay, Rules.active_day_points, Left(Rules.active_cap, ActiveDay));
        }
        var levels = Math.Max(0, player.Points - account.Progress) / Rules.progress_units_per_point;
        account.Progress += levels * Rules.progress_units_per_point;
        Award(Progress, levels, Left(Rules.progress_cap, Progress));
        foreach (var one in news)
        {
            var points = (one.Count(player) - counted.GetValueOrDefault(one.Name)) * one.Points;
            counted[one.Name] = one.Count(player);
            Award(one.Source, points, one.IsMilestone ? points : Left(Rules.achievement_cap, contestSources));
        }

        int Left(int cap, params string[] sources) => cap - PointsThisMonth(account, now, sources);

        void Award(string source, int points, int most)
        {
            if (Math.Min(points, most) is > 0 and var paid) account.Awards.Add(new(source, now, paid));
        }
    }

    private static int PointsThisMonth(CreditAccount account, string now, params string[] sources) => account.Awards
        .Where(one => sources.Contains(one.source_code) && MonthOf(one.date_tehran) == MonthOf(now)).Sum(static one => one.points_delta);

    private static Credit CreditOf(CreditAccount account)
    {
        var first = BasePoints + account.FirstLevel + account.FirstAchievements;
        var total = first + account.Awards.Sum(static one => one.points_delta);
        return new()
        {
            base_points = BasePoints, age_points = account.FirstLevel, achievement_points = account.FirstAchievements,
            legacy_points = first, initial_credit_percent = Percent(first), initial_popup_seen = account.IsSeen ? 1 : 0,
            total_points = total, credit_percent = Percent(total), max_percent = Credit.DefaultMaxPercent,
            points_to_next = Percent(total) == Credit.DefaultMaxPercent ? 0 : Credit.PointsPerPercent - total % Credit.PointsPerPercent,
        };

        static int Percent(int points) => Math.Min(Credit.DefaultMaxPercent, points / Credit.PointsPerPercent);
    }

    private static Growth GrowthOf(CreditAccount account, string now) => Rules with
    {
        period_key = MonthOf(now).Replace("/", ""),
        active_points = PointsThisMonth(account, now, ActiveDay),
        progress_points = PointsThisMonth(account, now, Progress),
        achievement_points = PointsThisMonth(account, now, contestSources),
        recent = [.. account.Awards.TakeLast(ShownAwards).Reverse()],
    };
}
