/*
 * Answers for the players themselves: accounts, rankings, honours, level records, purchases, the
 * big challenge, the club and the credit. AddPlayers registers the handlers and calls AddChallenge
 * for the last of these. The game reports its values and the town takes them over as they are,
 * while ranks, scores and credit are worked out from them on request. Repeats are recognised by a
 * number, in `events` for challenge results and in Attempts for level records.
 */
using System.Globalization;
using System.Net;
using Tarnvik.Engine;
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.GameServer;

public sealed partial class Town
{
    private const int Board = 100;

    /// <summary>Numbers of the events that are counted already: the game may send one twice.</summary>
    private readonly HashSet<string> events = [];

    /// <summary>The records of levels by their number, as they came.</summary>
    public Dictionary<string, string> Attempts { get; } = [];

    /// <summary>What the game is told about itself.</summary>
    public string Settings { get; set; } =
        """{"schemaVersion":1,"status":"ok","vn_kamtarin":1200,"N_marhale_cup":600,"online_status":0,"GrpBattle_status":1,"instaBtnStatus":0,"instaDisc":"-","iranCup_status":1,"ch_big_status":1,"server_num":2,"movesStatus":"ok","movesRevision":"4f53cda18c2baa0c0354bb5f9a3ecbe5ed12ab4d8e11ba873c2f11161202b945","movesCount":0,"moves":[]}""";

    /// <summary>
    /// The code settles equal points, so that a player's rank and place on the board do not jump
    /// between requests.
    /// </summary>
    private IEnumerable<Player> Ranked => players.Values.OrderByDescending(static player => player.Points).ThenBy(static player => player.Code, StringComparer.Ordinal);

    private IEnumerable<Group> RankedGroups => groups.Values.OrderByDescending(Score).ThenBy(static group => group.Number);

    private int Score(Group group) => Members(group).Sum(static member => member.Points);

    private void AddPlayers()
    {
        Take(Endpoints.addUser, asked =>
        {
            // Update takes the values sent, then the rest is set back: registering takes a player
            // out of the group and ends the forgotten state.
            var player = Update(asked);
            (player.Name, player.IsForgotten, player.Group, player.Role) = (asked["name_user"], false, null, -1);
        });
        Take(Endpoints.updateUser, asked =>
        {
            // Checked before Update, so a refused request leaves the account as it was.
            if (asked["access_token"] is { Length: > 0 } token && token != Of(asked["code_user"]).AccessCode && !Of(asked["code_user"]).IsForgotten) throw new Refusal(HttpStatusCode.Forbidden, "wrong access code");
            Update(asked);
        });
        Answer(Endpoints.MyUserURL, asked =>
        {
            var player = Of(asked["code_user"]);
            // Without a group the role says why: -1 for none, -2 for dismissed. A forgotten player
            // is reported as -2 too.
            return player.Group is { } group ? Row(group.Code, group.Name, player.Role) : Row("....", "....", player.IsForgotten ? -2 : player.Role);
        });
        Answer(Endpoints.myRankCupStep_, asked => Row(Rank(Ranked, Of(asked["code_user"])), asked["code_user"], Of(asked["code_user"]).Cup));
        Answer(Endpoints.myRank_, asked =>
        {
            var player = Of(asked["code_user"]);
            return Row(Rank(Ranked, player), "", player.Name, player.Group?.Name ?? "....", player.Level, player.Cup);
        });
        Answer(Endpoints.myRankGRP_, asked => GroupOf(asked["code_GRP"]) is { } group ? Row(Rank(RankedGroups, group), "", group.Name, Score(group)) : Row(0, "", "....", 0));
        Answer(Endpoints.displayUsersLeader, _ => Rows(Ranked.Take(Board).Select(static (player, place) => (object[])[player.Code, player.Name, "", player.Group?.Name ?? "....", player.Cup, player.Level, Shoe(place)])));
        Answer(Endpoints.displayGroupsLeader, _ => Rows(RankedGroups.Take(Board).Select(group => (object[])[group.Code, group.Name, Score(group)])));

        Answer(Endpoints.displayHonor, Honors);
        Answer(Endpoints.displayHonor_LeaderBoard, Honors);
        Answer(Endpoints.displayProfile, asked => Row(asked["code_user"], Of(asked["code_user"]).AccessCode));
        Answer(Endpoints.addProfile, static _ => "SUCCESS");

        Answer(Endpoints.displayGameProperties, _ => Settings);
        Answer(Endpoints.getCurrTime, _ => Now.ToString(CultureInfo.InvariantCulture));
        Answer(Endpoints.addLevelAttempt, KeepAttempt);

        Take(Endpoints.addKharid_row, asked =>
        {
            // The place among the packs is the place in the whole list less that of the first
            // pack: with that at 4, a product at 6 gives 2. Anything listed before the packs comes
            // out negative and makes no news. This needs the packs to stand together in the order
            // of packNames. StartsWith lets the id sent carry more after the product's own.
            var pack = Array.FindIndex(Products.All, product => asked["product_id"].StartsWith(product.Id, StringComparison.Ordinal)) - Array.FindIndex(Products.All, static product => product.IsPack);
            if (pack >= 0) Tell(packs, Of(asked["code_user"]), packNames[pack]);
        });
        Take(Endpoints.addKharidEverything, static _ => { });
        Take(Endpoints.addReport, static _ => { });
        Take(Endpoints.addTur_Chalesh_Result, asked =>
        {
            // Add returns false for a number seen before, so a repeat neither sets the honour nor
            // tells it again.
            if (!events.Add(asked["fc_event_id"])) return;
            var (player, honor) = (Of(asked["code_user"]), asked["name_Tur_Chalesh"] + asked["rank_Tur_Chalesh"]);
            player.Honors[honor] = asked.Int("Statue_tedad");
            Tell(honors, player, honor);
        });

        AddChallenge();
    }

    /// <summary>
    /// Overwrites with what the game sends and adds nothing up, so a repeated update has no further
    /// effect. The name stays as it is.
    /// </summary>
    private Player Update(Asked asked)
    {
        var player = Of(asked["code_user"]);
        (player.Level, player.Cup, player.Honours) = (asked.Int("level"), asked.Int("cup"), asked.Int("numberEftekhar"));
        (player.Coins, player.Gems) = (asked.Int("coin_new"), asked.Int("gem_new"));
        return player;
    }

    /// <summary>
    /// Counts those ahead: two before the player make rank 3. The comparison is by reference, so
    /// `one` must be the very object in the sequence; if it is absent, the rank is one past the
    /// end.
    /// </summary>
    private static int Rank<T>(IEnumerable<T> ranked, T one) where T : class => ranked.TakeWhile(other => other != one).Count() + 1;

    /// <summary>Gold, silver and bronze for the first three.</summary>
    private static int Shoe(int place) => place < 3 ? 3 - place : 0;

    private string Honors(Asked asked)
    {
        var player = Of(asked["code_user"]);
        // The step is held in two places and the larger wins: an honour of 4 and a current step of
        // 7 give 7. It goes first and is sent even at 0, while the other honours appear only above
        // 0.
        var steps = player.Honors.GetValueOrDefault("ch_big2");
        return Rows(player.Honors.Where(static honor => honor.Key != "ch_big2" && honor.Value > 0).Select(static honor => (object[])[honor.Key, honor.Value])
            .Prepend(["ch_big2", Math.Max(steps, player.Step)]));
    }

    private string KeepAttempt(Asked asked)
    {
        var text = asked["payload"];
        // The pattern fails on a null record too; what passes has a player, a level above 0 and an
        // outcome other than Active.
        if (AttemptFiles.Read(text) is not { code_user.Length: > 0, level_number: > 0 } record || record.outcome == BrenmarAttemptRecord.Active)
        {
            throw new Refusal(HttpStatusCode.UnprocessableEntity, "no finished record");
        }
        var status = "ok";
        // The same text again is answered as a duplicate, so the game can repeat a record without
        // storing it twice. The same number with other text is a conflict, and the first record
        // stays.
        if (!Attempts.TryAdd(record.attempt_id, text))
        {
            if (Attempts[record.attempt_id] != text) throw new Refusal(HttpStatusCode.Conflict, "another record has this number");
            status = "duplicate";
        }
        return Json.Write(new { status, record.attempt_id, record.code_user });
    }

    // ---- the big challenge, the club and the credit

    private void AddChallenge()
    {
        Answer(Endpoints.displayChalesh_Config, static _ => "30;ch_big5;0;10;9;50;100;250;650;75;70;95;195;25;100~");
        Answer(Endpoints.displayChalesh_Ticket, asked => Row(Of(asked["code_user"]).Tickets));
        Answer(Endpoints.addChalesh_users, asked =>
        {
            Step(asked);
            return "ok_qev";
        });
        Take(Endpoints.updateChalesh_users, asked => Step(asked));
        Take(Endpoints.addChalesh_kharid, asked => Of(asked["code_user"]).Tickets++);
        // The order of these five is the order in which displaypelvariClub sends them back after
        // "found".
        Take(Endpoints.updatepelvariClub, asked => Of(asked["code_user"]).Club =
        [
            .. new[] { "tedad_win_inDay_curr", "neshan30win_inDay", "neshan50win_inDay", "neshan100win_inDay", "peyvastegi_Curr" }.Select(asked.Int),
        ]);
        Answer(Endpoints.displaypelvariClub, asked => Of(asked["code_user"]).Club is { } club
            ? Row([asked["code_user"], "found", .. club.Cast<object>()])
            : Row(asked["code_user"], "user_not_found"));
        Answer(Endpoints.creditView, Credit);
    }

    /// <summary>
    /// Honors reads Step as well, so a step reported here shows there at the next request.
    /// </summary>
    private void Step(Asked asked)
    {
        var player = Of(asked["code_user"]);
        (player.Step, player.StepValue) = (asked.Int("user_step_num"), asked.Int("user_step_value"));
    }

    /// <summary>A point for each level and ten for each cup; a hundred points are one percent.</summary>
    private string Credit(Asked asked)
    {
        const int Most = 30, Base = 350, Each = 100;
        var player = Of(asked["code_user"]);
        // Noted before the answer is built, so the same reply already says that the popup was
        // seen.
        if (asked["action"] == "ack_initial") player.CreditSeen = true;
        // Honours count too, five points each, and everyone starts from Base. Level 120 with 4
        // cups and 6 honours has 40 + 30 = 70 for achievements, 350 + 120 + 70 = 540 points, 5
        // percent and 60 points to the next. From 3000 points on the percentage stays at 30 and
        // points_to_next is 0.
        var achievements = player.Cup * 10 + player.Honors.Values.Sum() * 5;
        var points = Base + player.Level + achievements;
        var percent = Math.Min(Most, points / Each);
        var date = new PersianCalendar();
        // Read once, so that the period, the date and the time in one answer agree.
        var now = Clock();
        return Json.Write(new
        {
            ok = true,
            code_user = player.Code,
            credit = new
            {
                initial_credit_percent = percent, credit_percent = percent, initial_popup_seen = player.CreditSeen ? 1 : 0, legacy_points = points, total_points = points,
                base_points = Base, age_points = player.Level, achievement_points = achievements, points_to_next = percent == Most ? 0 : Each - points % Each, max_percent = Most,
            },
            growth = new
            {
                available = true, enabled = true, period_key = $"{date.GetYear(now):0000}{date.GetMonth(now):00}", active_points = 4, active_cap = 100, progress_points = player.Level % 80, progress_cap = 80,
                achievement_points = Math.Min(70, achievements), achievement_cap = 70, active_day_points = 4, progress_units_per_point = 5, daily_win_points = 3, star_first = 12, star_second = 8,
                star_third = 5, cash_step3 = 10, cash_step6 = 15, cash_step8 = 20, cash_step9 = 25, cash_step10 = 30, club7 = 40, club30 = 50, club100 = 70, cup30 = 1, cup50 = 1, cup100 = 1,
                recent = new[] { new { source_code = "active_day", date_tehran = $"{date.GetYear(now):0000}/{date.GetMonth(now):00}/{date.GetDayOfMonth(now):00} {now:HH:mm}", points_delta = 4 } },
            },
        });
    }
}
