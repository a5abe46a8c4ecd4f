/*
 * Checks the prize credit feature through Persian text shaping, the credit window, the awards in
 * the server's record, the badge and the panel. Apart from the plain text tests, each test starts
 * its own game with a local server, presses buttons by name, lets game time run and then reads
 * labels, received requests or the player's record. The steps of a test build on each other,
 * because awards, request counts and the clock carry over.
 */
using System.Net;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Account;

public class PrizeCreditTests
{
    /// <summary>
    /// The non-joiners must be inserted first, because Shape() picks each letter's form from its
    /// neighbours and drops the non-joiner itself.
    /// </summary>
    private static string ShapePersianText(string text) => CreditPersian.Shape(PersianText.InsertZeroWidthNonJoiners(text));

    private static PelvariCreditWindow FindCreditWindow(TestGameWithLocalServer game) =>
        game.RunInWorld(() => game.World.Scenes.GetAllObjects().OfType<PelvariCreditWindow>().Single());

    private static ServerResponse CreateCreditResponse(TestGameWithLocalServer game, int prizeIncreasePercent) =>
        new(Json.Write(new Response { ok = true, code_user = game.PlayerOnServer.Code, credit = new() { credit_percent = prizeIncreasePercent } },
            TestJsonContext.Default.Response));

    /// <summary>
    /// The expected strings list the joined forms from the last letter to the first. In the first
    /// case "و" doesn't join to the letter after it, so "م" takes its initial form (FEE3) and "ن"
    /// stands alone (FEE5). Each line is reversed by itself, so the text before \r\n stays first. A
    /// vowel mark stays behind its letter.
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
    public void Persian_letters_in_credit_texts_are_joined_and_reversed_but_numbers_keep_their_order(string? text, string expectedText) =>
        Assert.Equal(expectedText, CreditPersian.Shape(text));

    [Fact]
    public void Credit_labels_use_joined_Persian_letters_without_vowel_marks()
    {
        Assert.EndsWith("\uFEFC\uFE97", PersianLabels.Get("تلاش دوباره"), StringComparison.Ordinal);
        Assert.DoesNotContain('\u064B', PersianLabels.Get("اطلاعات افزایش اعتبار فعلاً در دسترس نیست"));
        // "ش" has its final form (FEB6) and "ه" its initial form (FEEB), so the two don't join
        // although the key has nothing between them.
        Assert.StartsWith("\uFE8E\uFEEB\uFEB6", PersianLabels.Get("آخرین افزایشها"), StringComparison.Ordinal);
        Assert.Equal("چیز دیگر", PersianLabels.Get("چیز دیگر"));
    }

    /// <summary>
    /// Digits() replaces digits and keeps the comma after a date, while Money() groups the number
    /// itself.
    /// </summary>
    [Fact]
    public void Only_money_amounts_in_credit_texts_use_the_Persian_thousands_separator() =>
        Assert.Equal("۱۴۰۵/۰۸/۱۲, ۱۴:۳۰ ۶۴۰٬۰۰۰", $"{PrizeCreditTexts.Digits("1405/08/12, 14:30")} {PrizeCreditTexts.Money(640_000)}");

    [Fact]
    public void The_loading_message_of_the_credit_window_does_not_flash_up_if_the_server_responds_quickly()
    {
        using var game = new TestGameWithLocalServer();
        // No time passes after the press, so the window is still loading. After the default wait
        // it would already show a page.
        game.PressButton("btn_credit", secondsAfter: 0);
        Assert.Equal(0, FindCreditWindow(game).GetSelfAndDescendants().OfType<Label>().Single(static label => label.Name == "Message").Alpha);
    }

    [Fact]
    public void The_close_button_of_each_credit_page_returns_to_its_parent_page()
    {
        using var game = new TestGameWithLocalServer();
        game.PressButton("btn_credit");
        (string Button, PrizeCreditPageKind Page)[] steps =
        [
            ("Close", PrizeCreditPageKind.Main), ("InitialDetails", PrizeCreditPageKind.Initial), ("AcceptInitial", PrizeCreditPageKind.Main),
            ("PrizeExampleTab", PrizeCreditPageKind.Example), ("Close", PrizeCreditPageKind.Main), ("Grow", PrizeCreditPageKind.Growth),
            ("Rules", PrizeCreditPageKind.Rules), ("Close", PrizeCreditPageKind.Growth), ("History", PrizeCreditPageKind.History),
            ("Close", PrizeCreditPageKind.Growth),
            ("Rules", PrizeCreditPageKind.Rules), ("Milestones", PrizeCreditPageKind.Milestones), ("Close", PrizeCreditPageKind.Growth),
            ("Close", PrizeCreditPageKind.Main),
        ];
        Assert.Equal(PrizeCreditPageKind.Initial, FindCreditWindow(game).currentPage);
        foreach (var (button, expectedPage) in steps)
        {
            game.PressButton(button, 0.1f);
            Assert.Equal((button, expectedPage), (button, FindCreditWindow(game).currentPage));
        }
        // Main and Growth have both been shown by now. Showing Growth again must not add elements,
        // or the window would grow with each visit.
        var elementCount = FindCreditWindow(game).GetSelfAndDescendants().Count();
        game.PressButton("Grow");
        Assert.Equal(elementCount, FindCreditWindow(game).GetSelfAndDescendants().Count());
        // The initial page was left twice, but only "AcceptInitial" may report this to the server,
        // not "Close".
        Assert.Single(game.GetReceivedRequests(Endpoints.creditView), static request => request["action"] == "ack_initial");

        game.Storage.Set("code_user", "another");
        game.World.RunForSeconds(1);
        Assert.False(game.IsVisible("PelvariCreditWindow"));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Each_credit_milestone_is_awarded_once_and_contest_awards_have_a_monthly_limit()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 330);
        game.ReopenMainPage();
        // The request comes first, because it makes the server work out which awards are due.
        // Awards found by one request aren't listed in the order of events: daily_win precedes
        // star_rank although "setare" finished first.
        string ReadAwards()
        {
            game.SendRequest(Endpoints.creditView, ("action", "get"));
            return string.Join(' ', game.PlayerOnServer.Credit!.Awards.Select(static award => $"{award.source_code}+{award.points_delta}"));
        }
        void ReachChallengeStep(int step) => game.RunInWorld(() =>
        {
            Player.TenStepChallengeStep = step;
            game.ServerClient.startupdateChalesh_users();
        });
        void UpdateClubProgress(int badges, int days) =>
            game.SendRequest(Endpoints.updatepelvariClub, ("tedad_win_inDay_curr", 31), ("neshan30win_inDay", badges),
            ("neshan50win_inDay", 0), ("neshan100win_inDay", 0), ("peyvastegi_Curr", days));
        void FinishContest(string contest, int rank) =>
            game.RunInWorld(() => game.ServerClient.start_Post_CreateTurChaleshResult(new ContestResult(contest, rank, 12, 20, 500, 0)));
        Assert.Equal("", ReadAwards());

        FinishContest("setare", 4);
        Assert.Equal("", ReadAwards());
        FinishContest("setare", 2);
        FinishContest("Chalesh_Monday", 1);
        Assert.Equal("active_day+4 daily_win+3 star_rank+8", ReadAwards());

        // The player reaches challenge step 6 twice. The points for a step are awarded only once, and so are the points for seven days of play ("club_statue").
        ReachChallengeStep(6);
        // The step is back at 1 when the awards are read, yet both awards for step 6 are given.
        // What counts is that the step was reached, not the current step.
        ReachChallengeStep(1);
        UpdateClubProgress(badges: 1, days: 7);
        const string MilestoneAwards = "active_day+4 daily_win+3 star_rank+8 club_cups+1 club_statue+40 cash_step+10 cash_step+15";
        Assert.Equal(MilestoneAwards, ReadAwards());
        ReachChallengeStep(6);
        UpdateClubProgress(badges: 1, days: 8);
        Assert.Equal(MilestoneAwards, ReadAwards());

        // Awards for contests and club cups share one monthly limit. Awards for milestones, such as reaching a step, don't count towards this limit.
        for (var i = 0; i < 6; i++) FinishContest("setare", 1);
        ReachChallengeStep(10);
        // The six wins are merged into one entry, which the limit cuts to 58 points: 3 + 8 + 1 +
        // 58 = 70 for contests and cups. Step 10 brings three awards at once.
        Assert.Equal($"{MilestoneAwards} star_rank+58 cash_step+20 cash_step+25 cash_step+30", ReadAwards());
        // 32 days are longer than any month, so the limit starts anew and rank 3 earns its 5
        // points.
        game.SkipHours(24 * 32);
        FinishContest("setare", 3);
        Assert.EndsWith("cash_step+30 active_day+4 star_rank+5", ReadAwards(), StringComparison.Ordinal);
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void An_older_account_gets_credit_for_past_milestones_but_not_for_past_trophies()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 330);
        game.SendRequest(Endpoints.creditView, ("action", "get"));
        game.PlayerOnServer.Honors["setare1"] = 3;
        game.PlayerOnServer.Climbs["ch"] = 3;
        // Clearing Counted makes the next request treat the account as one whose past hasn't been
        // counted yet. The three trophies then give no star_rank award.
        game.PlayerOnServer.Credit!.Counted = null;
        game.SendRequest(Endpoints.creditView, ("action", "get"));
        Assert.Equal(["active_day", "cash_step"], game.PlayerOnServer.Credit.Awards.Select(static award => award.source_code));
    }

    /// <summary>
    /// Status 200 isn't enough for success: a response with another account's code leads to the
    /// same message as a body that isn't JSON.
    /// </summary>
    [Theory]
    [InlineData(403, """{"error":"ui_disabled"}""", "نمایش اعتبار بهزودی فعال میشود")]
    [InlineData(200, """{"ok":true,"code_user":"another","credit":{}}""", "دریافت اعتبار انجام نشد؛ دوباره تلاش کنید")]
    [InlineData(500, "<html>", "دریافت اعتبار انجام نشد؛ دوباره تلاش کنید")]
    public void The_credit_window_shows_an_error_message_for_a_failed_request_and_can_retry(int httpStatus, string responseBody, string expectedMessage)
    {
        using var game = new TestGameWithLocalServer();
        game.ReplaceResponse(Endpoints.creditView, new ServerResponse(responseBody, (HttpStatusCode)httpStatus), 1);
        game.PressButton("btn_credit");
        Assert.Equal(ShapePersianText(expectedMessage), game.GetLabelText("Page_-2/Message"));

        // The delay keeps the loading page open until it is checked. The 6 seconds after "Close"
        // exceed it, so the late response arrives without a window and must not bring it back.
        game.ModifyResponse(Endpoints.creditView, static response => response with { Delay = TimeSpan.FromSeconds(5) });
        game.PressButton("Retry");
        Assert.Equal(PrizeCreditPageKind.Loading, FindCreditWindow(game).currentPage);
        game.PressButton("Close", 6);
        Assert.False(game.IsVisible("PelvariCreditWindow"));
    }

    [Fact]
    public void The_credit_badge_caches_each_response_for_a_minute_and_reloads_for_a_new_account()
    {
        using var game = new TestGameWithLocalServer();
        (string, int) ReadBadgeAndCountRequests() => (game.GetLabelText("btn_credit/percent"), game.GetReceivedRequests(Endpoints.creditView).Length);
        game.ReopenMainPage();
        Assert.Equal(("۳٪", 1), ReadBadgeAndCountRequests());

        game.World.RunForSeconds(60);
        // A credit of 31 percent is rejected, so the badge shows "--". Reopening the page twice
        // raises the count only from 1 to 2, so a failure isn't retried at once.
        game.ReplaceResponse(Endpoints.creditView, CreateCreditResponse(game, 31), 1);
        game.ReopenMainPage();
        game.ReopenMainPage();
        Assert.Equal(("--", 2), ReadBadgeAndCountRequests());
        Assert.Equal("credit_unavailable", game.FindComponent<PelvariCreditHomeButton>().LastError);

        // The player's account changes before the response for the old account arrives. The badge must not show the 20 percent of the old account.
        game.World.RunForSeconds(6);
        game.ReplaceResponse(Endpoints.creditView, CreateCreditResponse(game, 20) with { Delay = TimeSpan.FromSeconds(3) }, 1);
        game.RunInWorld(game.FindComponent<PelvariCreditHomeButton>().RefreshCredit);
        game.World.RunForSeconds(1);
        game.Storage.Set("code_user", "another");
        // The old account's response is due after 3 seconds and 5 have passed, so it has arrived.
        // The four requests are the first, the rejected, the late one and one for the new account.
        game.World.RunForSeconds(4);
        Assert.Equal(("۳٪", 4), ReadBadgeAndCountRequests());
    }

    [Fact]
    public void The_credit_panel_shows_how_much_the_credit_increases_a_prize_and_rejects_invalid_values()
    {
        using var game = new TestGameWithLocalServer();
        game.RunInWorld(static () => AccountSettings.Current.credit = PrizeCreditViewKind.Panel);
        game.ReplaceResponse(Endpoints.creditView, new ServerResponse("nothing"));
        game.PressButton("btn_credit");
        var panel = game.FindComponent<EtebarPelvariPanel>();
        string ReadPanelTexts() => string.Join(' ', ((string[])["currentPercent", "extraPrize", "totalPrize"]).Select(game.GetLabelText));
        Assert.Equal("-- 92,000,000 492,000,000", ReadPanelTexts());

        // The label is rounded, but the prize isn't: 7.256 percent of 400,000,000 is 29,024,000,
        // while 7.26 percent would give 29,040,000.
        game.RunInWorld(() => panel.SetData(7.256f, 300, 900));
        Assert.Throws<ArgumentOutOfRangeException>(() => panel.SetData(1, 1, 0));
        Assert.Throws<ArgumentOutOfRangeException>(() => panel.SetData(float.NaN, 1, 1));
        Assert.Equal("7.26٪ 29,024,000 429,024,000", ReadPanelTexts());

        // This would be 4e31, too large for a long or a decimal, so both prizes become "--"
        // instead of failing.
        game.RunInWorld(() => panel.SetData(1e25f, 0, 1));
        Assert.EndsWith("-- --", ReadPanelTexts(), StringComparison.Ordinal);
    }
}
