using Tarnvik.Account;
using Tarnvik.Common;
using Tarnvik.Engine;
using Tarnvik.Progression;

namespace Tarnvik.Server;

public sealed partial class ServerPlayer
{
    /// <summary>The player's credit points, for a bonus on cash prizes. Null until the game has requested these points.</summary>
    public PrizeCreditAccount? Credit { get; set; }
}

/// <summary>The points that determine a player's bonus on cash prizes. The game calls this bonus "credit".</summary>
public sealed class PrizeCreditAccount
{
    /// <summary>True if the player has seen the page that explains the initial credit.</summary>
    public bool IsSeen { get; set; }

    /// <summary>The credit points for levels that the player had won before this credit account was created.</summary>
    public int FirstLevel { get; set; }

    /// <summary>The credit points for cups and achievements that the player had won before this credit account was created.</summary>
    public int FirstAchievements { get; set; }

    /// <summary>The part of the player's progress that has already earned credit points. Every five levels or cup rounds earn one point.</summary>
    public int Progress { get; set; }

    /// <summary>The player's full progress at the last award: the level plus the number of cup rounds, which follow the last normal level.</summary>
    public int LastPoints { get; set; }

    /// <summary>How often each achievement has already earned credit points, by the achievement's name. Null in accounts saved by an older version.</summary>
    public Dictionary<string, int>? Counted { get; set; }

    /// <summary>All awards of credit points since the account was created, oldest first.</summary>
    public List<RecentAward> Awards { get; } = [];
}

/// <summary>An achievement that earns credit points each time the player reaches it.</summary>
/// <param name="Name">The key in <see cref="PrizeCreditAccount.Counted"/>.</param>
/// <param name="PointSource">The category in which the points are recorded.</param>
/// <param name="IsMilestone">True if the monthly limit for points doesn't apply.</param>
internal sealed record CreditAchievement(string Name, string PointSource, int Points, Func<ServerPlayer, int> GetReachedCount, bool IsMilestone = false);

/// <summary>
/// Calculates a player's credit, a percentage that would increase cash prizes. This server pays no cash prizes, so the game only displays the credit.
/// </summary>
public sealed class PrizeCreditService : LocalServerService
{
    private const int BaseCreditPoints = 350, MaxSentAwards = 8;
    private const string ActiveDayPointSource = "active_day", ProgressSource = "progress", DailyWinSource = "daily_win", StarRankSource = "star_rank",
        ClubCupSource = "club_cups", ClubStatueSource = "club_statue", CashStepSource = "cash_step";

    /// <summary>The points from these categories share one monthly limit.</summary>
    private static readonly string[] pointSourcesWithSharedLimit = [DailyWinSource, StarRankSource, ClubCupSource];

    private static readonly CreditAchievement[] achievements =
    [
        new("daily", DailyWinSource, CreditPointRules.daily_win_points,
            static player => Enum.GetValues<DayOfWeek>().Sum(day => GetTrophyCount(player, NewsService.GetDailyChallengeTrophyKey(day)))),
        new("setare1", StarRankSource, CreditPointRules.star_first, static player => GetTrophyCount(player, "setare1")),
        new("setare2", StarRankSource, CreditPointRules.star_second, static player => GetTrophyCount(player, "setare2")),
        new("setare3", StarRankSource, CreditPointRules.star_third, static player => GetTrophyCount(player, "setare3")),
        .. ((int[])[CreditPointRules.cup30, CreditPointRules.cup50, CreditPointRules.cup100]).Select(static (points, kind) =>
            new CreditAchievement($"cup{ClubMemberRecord.BadgeThresholds[kind]}", ClubCupSource, points,
                player => GetClubRecord(player)?.BadgeCounts[kind] ?? 0)),
        .. ((int[])[CreditPointRules.club7, CreditPointRules.club30, CreditPointRules.club100]).Select(static (points, statue) =>
            new CreditAchievement($"club{ClubMemberRecord.StatueAwards[statue].Days}", ClubStatueSource, points,
                player => GetClubRecord(player)?.HasEarnedStatue(statue) == true ? 1 : 0, true)),
        .. (((int Step, int Points)[])
        [
            (3, CreditPointRules.cash_step3), (6, CreditPointRules.cash_step6), (8, CreditPointRules.cash_step8), (9, CreditPointRules.cash_step9),
            (10, CreditPointRules.cash_step10),
        ]).Select(static candidate =>
            new CreditAchievement($"step{candidate.Step}", CashStepSource, candidate.Points, player => player.Climbs.Values.Count(top => top >= candidate.Step),
                true)),
    ];

    public PrizeCreditService(ServerState state) : base(state) => AddRequestHandler(Endpoints.creditView, request =>
    {
        // For tests: if the data folder contains this file, send its text as the response.
        if (State.ReadTextFileFromDataFolder("credit.json") is { Length: > 0 } testResponse) return testResponse;
        var player = GetPlayer(request);
        var account = player.Credit ?? CreateAccount(player);
        // Store the credit account only for registered players. For others, the server doesn't know the progress yet, and would record it as zero.
        if (!player.IsStranger) player.Credit = account;
        var now = FormatTime(request.UtcTime + Clock.TehranUtcOffset);
        account.IsSeen |= request["action"] == "ack_initial";
        AwardNewCreditPoints(account, player, now);
        return Json.Write(
            new Response { ok = true, code_user = player.Code, credit = CalculateCredit(account), growth = CalculateMonthlyCreditPoints(account, now) },
            ServerMessageJsonContext.Default.Response);
    });

    private static Growth CreditPointRules => Growth.DefaultRules;

    private static string FormatTime(DateTime time) => $"{PersianDate.Format(time)} {time:HH:mm}";

    private static string GetDateOfTimestamp(string timestamp) => timestamp[.."1405/08/12".Length];

    private static string GetYearAndMonthOfTimestamp(string timestamp) => timestamp[.."1405/08".Length];

    private static int GetTrophyCount(ServerPlayer player, string trophyKey) => player.Honors.GetValueOrDefault(trophyKey);

    private static ClubMemberRecord? GetClubRecord(ServerPlayer player) => player.Club is [var wins, .. var badges, var days] ? new(wins, badges, days) : null;

    private static PrizeCreditAccount CreateAccount(ServerPlayer player) => new()
    {
        FirstLevel = player.Level,
        FirstAchievements = player.Cup * 10 + player.Honors.Values.Sum() * 5
            + achievements.Where(static achievement => achievement.IsMilestone).Sum(achievement => achievement.GetReachedCount(player) * achievement.Points),
        Progress = player.Points, LastPoints = player.Points,
        Counted = achievements.ToDictionary(static achievement => achievement.Name, achievement => achievement.GetReachedCount(player)),
    };

    private static void AwardNewCreditPoints(PrizeCreditAccount account, ServerPlayer player, string now)
    {
        // Older versions gave points for daily wins and star ranks without recording them in Counted. Record them now, so that players don't get the points
        // twice.
        var countedByName = account.Counted ??= achievements.Where(static achievement => achievement.PointSource is DailyWinSource or StarRankSource)
            .ToDictionary(static achievement => achievement.Name, achievement => achievement.GetReachedCount(player));
        var newAchievements = achievements.Where(achievement => achievement.GetReachedCount(player) > countedByName.GetValueOrDefault(achievement.Name))
            .ToArray();
        if (player.Points <= Math.Max(account.LastPoints, account.Progress) && newAchievements.Length == 0) return;

        account.LastPoints = player.Points;
        if (!account.Awards.Exists(award => award.source_code == ActiveDayPointSource && GetDateOfTimestamp(award.date_tehran) == GetDateOfTimestamp(now)))
        {
            Award(ActiveDayPointSource, CreditPointRules.active_day_points, GetPointsLeft(CreditPointRules.active_cap, ActiveDayPointSource));
        }
        var levels = Math.Max(0, player.Points - account.Progress) / CreditPointRules.progress_units_per_point;
        account.Progress += levels * CreditPointRules.progress_units_per_point;
        Award(ProgressSource, levels, GetPointsLeft(CreditPointRules.progress_cap, ProgressSource));
        foreach (var achievement in newAchievements)
        {
            var points = (achievement.GetReachedCount(player) - countedByName.GetValueOrDefault(achievement.Name)) * achievement.Points;
            countedByName[achievement.Name] = achievement.GetReachedCount(player);
            Award(achievement.PointSource, points,
                achievement.IsMilestone ? points : GetPointsLeft(CreditPointRules.achievement_cap, pointSourcesWithSharedLimit));
        }

        int GetPointsLeft(int cap, params string[] sources) => cap - SumPointsThisMonth(account, now, sources);

        void Award(string source, int points, int maxPoints)
        {
            if (Math.Min(points, maxPoints) is > 0 and var awardedPoints) account.Awards.Add(new(source, now, awardedPoints));
        }
    }

    private static int SumPointsThisMonth(PrizeCreditAccount account, string now, params string[] sources) => account.Awards
        .Where(award => sources.Contains(award.source_code) && GetYearAndMonthOfTimestamp(award.date_tehran) == GetYearAndMonthOfTimestamp(now))
        .Sum(static award => award.points_delta);

    private static Credit CalculateCredit(PrizeCreditAccount account)
    {
        var initialPoints = BaseCreditPoints + account.FirstLevel + account.FirstAchievements;
        var totalPoints = initialPoints + account.Awards.Sum(static award => award.points_delta);
        return new()
        {
            base_points = BaseCreditPoints, age_points = account.FirstLevel, achievement_points = account.FirstAchievements,
            legacy_points = initialPoints, initial_credit_percent = ToPercent(initialPoints), initial_popup_seen = account.IsSeen ? 1 : 0,
            total_points = totalPoints, credit_percent = ToPercent(totalPoints), max_percent = Credit.DefaultMaxPercent,
            points_to_next = ToPercent(totalPoints) == Credit.DefaultMaxPercent ? 0 : Credit.PointsPerPercent - totalPoints % Credit.PointsPerPercent,
        };

        static int ToPercent(int points) => Math.Min(Credit.DefaultMaxPercent, points / Credit.PointsPerPercent);
    }

    private static Growth CalculateMonthlyCreditPoints(PrizeCreditAccount account, string now) => CreditPointRules with
    {
        period_key = GetYearAndMonthOfTimestamp(now).Replace("/", ""),
        active_points = SumPointsThisMonth(account, now, ActiveDayPointSource),
        progress_points = SumPointsThisMonth(account, now, ProgressSource),
        achievement_points = SumPointsThisMonth(account, now, pointSourcesWithSharedLimit),
        recent = [.. account.Awards.TakeLast(MaxSentAwards).Reverse()],
    };
}
