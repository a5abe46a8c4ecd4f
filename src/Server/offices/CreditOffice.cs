using Tarnvik.Account;
using Tarnvik.Common;
using Tarnvik.Engine;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>Null until the game first asks for it.</summary>
    public CreditAccount? Credit { get; set; }
}

/// <summary>What a player had achieved when the credit was first reckoned, and what has come since.</summary>
public sealed class CreditAccount
{
    public bool IsSeen { get; set; }
    public int FirstLevel { get; set; }
    public int FirstAchievements { get; set; }

    /// <summary>Levels and cups, and honours, that have been turned into points.</summary>
    public int Progress { get; set; }
    public int Honors { get; set; }

    public string LastActiveDay { get; set; } = "";

    /// <summary>The oldest first.</summary>
    public List<RecentAward> Awards { get; } = [];
}

/// <summary>
/// A player's credit. It begins with a point for each level, ten for each cup and five for each honour, and grows with new levels,
/// new honours and the days on which they come, up to the caps of a month. No prize is ever paid on it.
/// What stands in "credit.json" in the town's folder is answered instead, for a look at answers that the town never gives.
/// </summary>
public sealed class CreditOffice : Office
{
    private const int BasePoints = 350, ShownAwards = 8;
    private const string ActiveDay = "active_day", Progress = "progress", Honor = "daily_win";

    public CreditOffice(Town town) : base(town) => Answer(Endpoints.creditView, asked =>
    {
        if (Town.Note("credit.json") is { Length: > 0 } ordered) return ordered;
        var player = Asker(asked);
        var account = player.Credit ?? Open(player);
        // Somebody who has not told their progress yet would be held to a beginning of nothing.
        if (!player.IsStranger) player.Credit = account;
        var now = Stamp(asked.Time);
        account.IsSeen |= asked["action"] == "ack_initial";
        Grow(account, player, now);
        return Json.Write(
            new Response { ok = true, code_user = player.Code, credit = CreditOf(account), growth = GrowthOf(account, now) },
            AnswerForms.Default.Response);
    });

    private static Growth Rules => Growth.UsualRules;

    private static string Stamp(DateTime time) => $"{PersianDate.Of(time)} {time:HH:mm}";

    private static string MonthOf(string stamp) => stamp[.."1405/08".Length];

    private static CreditAccount Open(Citizen player)
    {
        var honors = player.Honors.Values.Sum();
        return new() { FirstLevel = player.Level, FirstAchievements = player.Cup * 10 + honors * 5, Progress = player.Points, Honors = honors };
    }

    private static void Grow(CreditAccount account, Citizen player, string now)
    {
        var levels = Math.Max(0, player.Points - account.Progress) / Rules.progress_units_per_point;
        var honors = Math.Max(0, player.Honors.Values.Sum() - account.Honors);
        if (levels + honors == 0) return;
        account.Progress += levels * Rules.progress_units_per_point;
        account.Honors += honors;
        var today = now.Split(' ')[0];
        if (account.LastActiveDay != today) Award(ActiveDay, Rules.active_day_points, Rules.active_cap);
        account.LastActiveDay = today;
        Award(Progress, levels, Rules.progress_cap);
        Award(Honor, honors * Rules.daily_win_points, Rules.achievement_cap);

        void Award(string source, int points, int cap)
        {
            points = Math.Min(points, cap - ThisMonth(account, source, now));
            if (points > 0) account.Awards.Add(new(source, now, points));
        }
    }

    private static int ThisMonth(CreditAccount account, string source, string now) =>
        account.Awards.Where(one => one.source_code == source && MonthOf(one.date_tehran) == MonthOf(now)).Sum(static one => one.points_delta);

    private static Credit CreditOf(CreditAccount account)
    {
        var first = BasePoints + account.FirstLevel + account.FirstAchievements;
        var total = first + account.Awards.Sum(static one => one.points_delta);
        return new()
        {
            base_points = BasePoints, age_points = account.FirstLevel, achievement_points = account.FirstAchievements,
            legacy_points = first, initial_credit_percent = Percent(first), initial_popup_seen = account.IsSeen ? 1 : 0,
            total_points = total, credit_percent = Percent(total), max_percent = Credit.UsualCap,
            points_to_next = Percent(total) == Credit.UsualCap ? 0 : Credit.PointsInPercent - total % Credit.PointsInPercent,
        };

        static int Percent(int points) => Math.Min(Credit.UsualCap, points / Credit.PointsInPercent);
    }

    private static Growth GrowthOf(CreditAccount account, string now) => Rules with
    {
        period_key = MonthOf(now).Replace("/", ""),
        active_points = ThisMonth(account, ActiveDay, now),
        progress_points = ThisMonth(account, Progress, now),
        achievement_points = ThisMonth(account, Honor, now),
        recent = [.. account.Awards.TakeLast(ShownAwards).Reverse()],
    };
}
