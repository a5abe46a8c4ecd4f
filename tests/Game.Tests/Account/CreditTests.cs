/*
 * Checks how credit is drawn, shown and paid: Persian text shaping, the pages of the credit
 * window, the awards on the account, the badge on the home button and the small panel. Tests that
 * need a game build their own TestGameWithTown, press buttons by name, let the game's clock run
 * and then read texts, pages, recorded requests or the player's data in the town. Replies are
 * replaced or changed before the step that asks for them, since that decides what the request gets
 * back.
 */
using System.Net;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Account;

public class CreditTests
{
    private static string ShapeText(string text) => CreditPersian.Shape(PersianText.WithHalfSpaces(text));

    private static PelvariCreditWindow FindWindow(TestGameWithTown game) =>
        game.Do(() => game.World.Scenes.AllObjects().OfType<PelvariCreditWindow>().Single());

    /// <summary>
    /// The reply carries the player's own code, because an answer with another code_user counts as
    /// a failure.
    /// </summary>
    private static Reply CreditReply(TestGameWithTown game, int percent) =>
        new(Json.Write(new Response { ok = true, code_user = game.PlayerInTown.Code, credit = new() { credit_percent = percent } }, TestJsonContext.Default.Response));

    /// <summary>
    /// The expected strings are in drawing order, so the first letter of a word comes last: in the
    /// first row teh in its initial form (U+FE97) ends the string. A number moves as a whole and
    /// its digits keep their order, as ۳۰ does in the second row. The half space U+200C vanishes
    /// but still keeps sheen in its isolated form. A line break becomes a single \n, with the lines
    /// in their old order.
    /// </summary>
    [Theory]
    [InlineData("تومان", "\uFEE5\uFE8E\uFEE3\uFEEE\uFE97")]
    [InlineData("۳۰ برد", "\uFEA9\uFEAE\uFE91 ۳۰")]
    [InlineData("ب\u0650ت", "\uFE96\uFE91\u0650")]
    [InlineData("ش\u200Cها", "\uFE8E\uFEEB\uFEB5")]
    [InlineData("بهٔ\r\nکلاب", "\uFEEA\uFE91\n\uFE8F\uFE8E\uFEE0\uFB90")]
    [InlineData("ب ۱۴۰۵/۰۸ ab: ب", "\uFE8F :۱۴۰۵/۰۸ ab \uFE8F")]
    [InlineData("بى\U0001F600ء", "\uFE80\U0001F600\uFEF0\uFE91")]
    [InlineData("+۶۴۰٬۰۰۰ so", "+۶۴۰٬۰۰۰ so")]
    [InlineData(null, "")]
    public void Letters_are_joined_and_turned_and_numbers_keep_their_order(string? text, string drawn) =>
        Assert.Equal(drawn, CreditPersian.Shape(text));

    [Fact]
    public void Labels_have_their_ligature_their_half_spaces_and_no_marks()
    {
        Assert.EndsWith("\uFEFC\uFE97", PersianLabels.Get("تلاش دوباره"), StringComparison.Ordinal);
        Assert.DoesNotContain('\u064B', PersianLabels.Get("اطلاعات افزایش اعتبار فعلاً در دسترس نیست"));
        // Sheen has its final form (U+FEB6) and heh its initial one, so a half space was put
        // between them.
        Assert.StartsWith("\uFE8E\uFEEB\uFEB6", PersianLabels.Get("آخرین افزایشها"), StringComparison.Ordinal);
        // Text without a label comes back as it is, not even shaped.
        Assert.Equal("چیز دیگر", PersianLabels.Get("چیز دیگر"));
    }

    [Fact]
    public void Only_amounts_have_the_Persian_sign_between_thousands() =>
        Assert.Equal("۱۴۰۵/۰۸/۱۲, ۱۴:۳۰ ۶۴۰٬۰۰۰", $"{CreditTexts.Digits("1405/08/12, 14:30")} {CreditTexts.Money(640_000)}");

    [Fact]
    public void Back_leads_from_every_page_to_the_one_above_it_and_the_first_page_is_acknowledged_once()
    {
        using var game = new TestGameWithTown();
        game.PressButton("btn_credit");
        (string Button, CreditPage Page)[] way =
        [
            ("Close", CreditPage.Main), ("InitialDetails", CreditPage.Initial), ("AcceptInitial", CreditPage.Main),
            ("PrizeExampleTab", CreditPage.Example), ("Close", CreditPage.Main), ("Grow", CreditPage.Growth),
            ("Rules", CreditPage.Rules), ("Close", CreditPage.Growth), ("History", CreditPage.History), ("Close", CreditPage.Growth),
            ("Rules", CreditPage.Rules), ("Milestones", CreditPage.Milestones), ("Close", CreditPage.Growth), ("Close", CreditPage.Main),
        ];
        Assert.Equal(CreditPage.Initial, FindWindow(game).currentPage);
        // The order matters, as each button is pressed on the page that the step before it opened.
        // Milestones is opened from Rules, yet its Close leads to Growth.
        foreach (var (button, page) in way)
        {
            game.PressButton(button, 0.1f);
            Assert.Equal((button, page), (button, FindWindow(game).currentPage));
        }
        // Growth was already open on the way here, so opening it again must not add objects to the
        // window.
        var built = FindWindow(game).SelfAndDescendants().Count();
        game.PressButton("Grow");
        Assert.Equal(built, FindWindow(game).SelfAndDescendants().Count());
        // The first page is left twice, by Close and by AcceptInitial, but only one ack_initial
        // may be sent.
        Assert.Single(game.RequestsTo(Endpoints.creditView), static asked => asked["action"] == "ack_initial");

        game.Store.Set("code_user", "another");
        game.World.Run(1);
        Assert.False(game.IsVisible("PelvariCreditWindow"));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Everything_that_the_window_names_is_paid_once_under_its_own_name()
    {
        using var game = new TestGameWithTown(won: 330);
        game.ReopenMainPage();
        // The request comes first because the town adds the awards that are due when it is asked.
        // The list holds the earlier awards too, so each expectation repeats the one before it.
        string Paid()
        {
            game.SendRequest(Endpoints.creditView, ("action", "get"));
            return string.Join(' ', game.PlayerInTown.Credit!.Awards.Select(static one => $"{one.source_code}+{one.points_delta}"));
        }
        void Climb(int step) => game.Do(() =>
        {
            Player.ChallengeStep = step;
            game.Client.startupdateChalesh_users();
        });
        void Join(int badges, int days) => game.SendRequest(Endpoints.updatepelvariClub, ("tedad_win_inDay_curr", 31), ("neshan30win_inDay", badges),
            ("neshan50win_inDay", 0), ("neshan100win_inDay", 0), ("peyvastegi_Curr", days));
        void End(string contest, int rank) =>
            game.Do(() => game.Client.start_Post_CreateTurChaleshResult(new ContestResult(contest, rank, 12, 20, 500, 0)));
        Assert.Equal("", Paid());

        End("setare", 4);
        Assert.Equal("", Paid());
        End("setare", 2);
        End("Chalesh_Monday", 1);
        Assert.Equal("active_day+4 daily_win+3 star_rank+8", Paid());

        // Steps that are climbed again after a new beginning bring nothing more, and a statue only comes once.
        Climb(6);
        Climb(1);
        Join(badges: 1, days: 7);
        // Step 6 brings two cash_step awards, although the player is back at step 1 when Paid
        // asks.
        const string Milestones = "active_day+4 daily_win+3 star_rank+8 club_cups+1 club_statue+40 cash_step+10 cash_step+15";
        Assert.Equal(Milestones, Paid());
        Climb(6);
        Join(badges: 1, days: 8);
        Assert.Equal(Milestones, Paid());

        // Contests share the cap of a month. Milestones don't count for it.
        for (var i = 0; i < 6; i++) End("setare", 1);
        Climb(10);
        Assert.Equal($"{Milestones} star_rank+58 cash_step+20 cash_step+25 cash_step+30", Paid());
        // 32 days are longer than any month, so the cap that was used up before no longer holds
        // back the next contest.
        game.SkipHours(24 * 32);
        End("setare", 3);
        Assert.EndsWith("cash_step+30 active_day+4 star_rank+5", Paid(), StringComparison.Ordinal);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void An_account_from_before_the_milestones_gets_them_and_no_honour_twice()
    {
        using var game = new TestGameWithTown(won: 330);
        game.SendRequest(Endpoints.creditView, ("action", "get"));
        game.PlayerInTown.Honors["setare1"] = 3;
        game.PlayerInTown.Climbs["ch"] = 3;
        // With Counted at null, the next request pays the climb to step 3 as one cash_step, while
        // the three honours for setare1 bring no star_rank.
        game.PlayerInTown.Credit!.Counted = null;
        game.SendRequest(Endpoints.creditView, ("action", "get"));
        Assert.Equal(["active_day", "cash_step"], game.PlayerInTown.Credit.Awards.Select(static one => one.source_code));
    }

    /// <summary>
    /// The second row has status 200 and ok, but somebody else's code_user, so it gets the same
    /// text as a broken answer with status 500.
    /// </summary>
    [Theory]
    [InlineData(403, """{"error":"ui_disabled"}""", "نمایش اعتبار بهزودی فعال میشود")]
    [InlineData(200, """{"ok":true,"code_user":"another","credit":{}}""", "دریافت اعتبار انجام نشد؛ دوباره تلاش کنید")]
    [InlineData(500, "<html>", "دریافت اعتبار انجام نشد؛ دوباره تلاش کنید")]
    public void A_failure_is_told_by_its_code_and_can_be_tried_again(int status, string body, string text)
    {
        using var game = new TestGameWithTown();
        game.ReplaceReply(Endpoints.creditView, new Reply(body, (HttpStatusCode)status), 1);
        game.PressButton("btn_credit");
        Assert.Equal(ShapeText(text), game.TextOf("Page_-2/Message"));

        game.ChangeReply(Endpoints.creditView, static reply => reply with { Delay = TimeSpan.FromSeconds(5) });
        game.PressButton("Retry");
        Assert.Equal(CreditPage.Loading, FindWindow(game).currentPage);
        // The answer takes 5 seconds and the test waits 6, so it arrives after the window was
        // closed and must not open it again.
        game.PressButton("Close", 6);
        Assert.False(game.IsVisible("PelvariCreditWindow"));
    }

    [Fact]
    public void The_badge_keeps_answers_and_failures_for_a_minute_and_follows_the_account()
    {
        using var game = new TestGameWithTown();
        (string, int) Badge() => (game.TextOf("btn_credit/percent"), game.RequestsTo(Endpoints.creditView).Length);
        game.ReopenMainPage();
        Assert.Equal(("۳٪", 1), Badge());

        // After 60 seconds the kept answer is too old and the badge asks again. 31 percent is
        // refused although the code_user is right. The second reopening finds that failure still
        // kept, so the count stays at 2.
        game.World.Run(60);
        game.ReplaceReply(Endpoints.creditView, CreditReply(game, 31), 1);
        game.ReopenMainPage();
        game.ReopenMainPage();
        Assert.Equal(("--", 2), Badge());
        Assert.Equal("credit_unavailable", game.FindComponent<PelvariCreditHomeButton>().LastError);

        // An answer for the old account is still on its way when the account changes.
        game.World.Run(6);
        game.ReplaceReply(Endpoints.creditView, CreditReply(game, 20) with { Delay = TimeSpan.FromSeconds(3) }, 1);
        // This is request 3, and the change of account causes request 4. The 20 percent for the
        // old account arrives last or late, but must not replace the ۳٪ of the new one.
        game.Do(game.FindComponent<PelvariCreditHomeButton>().RefreshCredit);
        game.World.Run(1);
        game.Store.Set("code_user", "another");
        game.World.Run(4);
        Assert.Equal(("۳٪", 4), Badge());
    }

    [Fact]
    public void The_small_panel_reckons_exactly_and_refuses_nonsense()
    {
        using var game = new TestGameWithTown();
        game.Do(static () => AccountSettings.Current.credit = CreditViewKind.Panel);
        game.ReplaceReply(Endpoints.creditView, new Reply("nothing"));
        game.PressButton("btn_credit");
        var panel = game.FindComponent<EtebarPelvariPanel>();
        string Shown() => string.Join(' ', ((string[])["currentPercent", "extraPrize", "totalPrize"]).Select(game.TextOf));
        Assert.Equal("-- 92,000,000 492,000,000", Shown());

        // The prize is reckoned from the exact percentage and only the shown one is rounded:
        // 7.256% of 400,000,000 is 29,024,000, while 7.26% would give 29,040,000.
        game.Do(() => panel.SetData(7.256f, 300, 900));
        // Both calls throw before anything changes, so the panel still shows the values set above.
        Assert.Throws<ArgumentOutOfRangeException>(() => panel.SetData(1, 1, 0));
        Assert.Throws<ArgumentOutOfRangeException>(() => panel.SetData(float.NaN, 1, 1));
        Assert.Equal("7.26٪ 29,024,000 429,024,000", Shown());

        // This percentage of 400,000,000 is 4e31, too large for a long or a decimal, so both
        // amounts become dashes.
        game.Do(() => panel.SetData(1e25f, 0, 1));
        Assert.EndsWith("-- --", Shown(), StringComparison.Ordinal);
    }
}
