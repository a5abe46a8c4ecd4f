using System.Globalization;
using Tarnvik.Engine;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    public bool CreditSeen { get; set; }
}

/// <summary>A player's credit: a point for each level, ten for each cup and five for each honour. A hundred points are one percent.</summary>
public sealed class CreditOffice : Office
{
    private const int MostPercent = 30, BasePoints = 350, PointsInPercent = 100;

    public CreditOffice(Town town) : base(town) => Answer(Endpoints.creditView, Credit);

    private string Credit(Asked asked)
    {
        var player = Asker(asked);
        if (asked["action"] == "ack_initial") player.CreditSeen = true;
        var achievements = player.Cup * 10 + player.Honors.Values.Sum() * 5;
        var points = BasePoints + player.Level + achievements;
        var percent = Math.Min(MostPercent, points / PointsInPercent);
        var credit = new
        {
            initial_credit_percent = percent, credit_percent = percent, max_percent = MostPercent,
            initial_popup_seen = player.CreditSeen ? 1 : 0,
            legacy_points = points, total_points = points, base_points = BasePoints, age_points = player.Level, achievement_points = achievements,
            points_to_next = percent == MostPercent ? 0 : PointsInPercent - points % PointsInPercent,
        };
        return Json.Write(new { ok = true, code_user = player.Code, credit, growth = Growth(player, achievements, asked.Time) });
    }

    private static object Growth(Citizen player, int achievements, DateTime now)
    {
        var date = new PersianCalendar();
        var (year, month, day) = (date.GetYear(now), date.GetMonth(now), date.GetDayOfMonth(now));
        return new
        {
            available = true, enabled = true, period_key = $"{year:0000}{month:00}",
            active_points = 4, active_cap = 100,
            progress_points = player.Level % 80, progress_cap = 80,
            achievement_points = Math.Min(70, achievements), achievement_cap = 70,
            active_day_points = 4, progress_units_per_point = 5, daily_win_points = 3,
            star_first = 12, star_second = 8, star_third = 5,
            cash_step3 = 10, cash_step6 = 15, cash_step8 = 20, cash_step9 = 25, cash_step10 = 30,
            club7 = 40, club30 = 50, club100 = 70, cup30 = 1, cup50 = 1, cup100 = 1,
            recent = new[] { new { source_code = "active_day", date_tehran = $"{year:0000}/{month:00}/{day:00} {now:HH:mm}", points_delta = 4 } },
        };
    }
}
