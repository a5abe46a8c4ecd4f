using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>The server's response with the player's credit. Credit is a percentage bonus on cash prizes.</summary>
public sealed record Response
{
    public bool ok { get; set; }
    public string code_user { get; set; } = "";
    public string error { get; set; } = "";
    public Credit? credit { get; set; }
    public PrizeExample? example { get; set; }
    public Growth? growth { get; set; }

    /// <summary>Requests the player's credit once, without retries. If this fails, the player sees no error message unless the caller shows one.</summary>
    /// <param name="replacementKey">A later request with the same key cancels this one.</param>
    /// <param name="onCompleted">Called with the response. After an error, called with null and the server's error code, which may be empty.</param>
    public static void Request(group_mgr server, object replacementKey, string action, int timeoutSeconds, Action<Response?, string> onCompleted)
    {
        var playerCode = Player.Id;
        var reason = "";
        server.SendRequest(new(Endpoints.creditView with { RequestTimeoutSeconds = timeoutSeconds }, ("action", action))
        {
            CancellationKey = replacementKey,
            MaxRetries = 0,
            ResponseReceived = text =>
            {
                var response = Json.Read(text, AccountJsonContext.Default.Response);
                onCompleted(response is { ok: true, credit: not null } && response.code_user == playerCode ? response : null, response?.error ?? "");
            },
            ErrorReceived = apiError => reason = Json.Read(apiError.ResponseBody, AccountJsonContext.Default.Response)?.error ?? "",
            Failed = () => onCompleted(null, reason),
        });
    }

    /// <summary>Creates sample values for the demo of the credit window, which needs no server.</summary>
    public static Response DemoData() => new()
    {
        ok = true,
        code_user = "demo",
        credit = new()
        {
            initial_credit_percent = 7, credit_percent = 7, max_percent = Credit.DefaultMaxPercent, points_to_next = 30,
            legacy_points = 770, total_points = 770, base_points = 350, age_points = 120, achievement_points = 300,
        },
        growth = Growth.DefaultRules with
        {
            period_key = "140508",
            active_points = 48,
            progress_points = 29,
            achievement_points = 37,
            recent =
            [
                new("star_rank", "1405/08/12 14:30", 12), new("daily_win", "1405/08/12 13:20", 3), new("active_day", "1405/08/12 13:20", 4),
            ],
        },
    };
}

public sealed record Credit
{
    public const int DefaultMaxPercent = 30, PointsPerPercent = 100;

    public int credit_percent { get; set; }
    public int max_percent { get; set; }
    public int total_points { get; set; }
    public int points_to_next { get; set; }

    /// <summary>
    /// The player's initial credit, a bonus on cash prizes in percent. The server calculates it from legacy_points, the sum of the other points below.
    /// </summary>
    public int initial_credit_percent { get; set; }
    public int legacy_points { get; set; }
    public int base_points { get; set; }
    public int age_points { get; set; }
    public int achievement_points { get; set; }

    /// <summary>0 if the player hasn't seen the page about their initial credit yet.</summary>
    public int initial_popup_seen { get; set; }
}

public sealed record PrizeExample(int percent, long prize_toman, long bonus_toman, long total_toman)
{
    public static readonly PrizeExample Default = new(28, 500_000_000, 140_000_000, 640_000_000);
}

/// <summary>
/// The points that the player has earned this month, and the rules for earning them. Every 100 points increase the player's bonus on cash prizes by 1%.
/// </summary>
public sealed record Growth
{
    /// <summary>The points for each activity and the monthly limits that the demo and the local server use.</summary>
    public static readonly Growth DefaultRules = new()
    {
        available = true, enabled = true,
        active_cap = 100, progress_cap = 80, achievement_cap = 70,
        active_day_points = 4, progress_units_per_point = 5, daily_win_points = 3,
        star_first = 12, star_second = 8, star_third = 5,
        cash_step3 = 10, cash_step6 = 15, cash_step8 = 20, cash_step9 = 25, cash_step10 = 30,
        club7 = 40, club30 = 50, club100 = 70, cup30 = 1, cup50 = 1, cup100 = 1,
    };

    public bool available { get; set; }
    public bool enabled { get; set; }

    /// <summary>The Persian year and month, such as 140508.</summary>
    public string period_key { get; set; } = "";

    public int active_points { get; set; }
    public int active_cap { get; set; }
    public int progress_points { get; set; }
    public int progress_cap { get; set; }
    public int achievement_points { get; set; }
    public int achievement_cap { get; set; }
    public int active_day_points { get; set; }
    public int progress_units_per_point { get; set; }
    public int daily_win_points { get; set; }
    public int star_first { get; set; }
    public int star_second { get; set; }
    public int star_third { get; set; }
    public int cash_step3 { get; set; }
    public int cash_step6 { get; set; }
    public int cash_step8 { get; set; }
    public int cash_step9 { get; set; }
    public int cash_step10 { get; set; }
    public int club7 { get; set; }
    public int club30 { get; set; }
    public int club100 { get; set; }
    public int cup30 { get; set; }
    public int cup50 { get; set; }
    public int cup100 { get; set; }

    /// <summary>The last activities for which the player got points, newest first.</summary>
    public RecentAward?[]? recent { get; set; }
}

public sealed record RecentAward(string source_code = "", string date_tehran = "", int points_delta = 0);
