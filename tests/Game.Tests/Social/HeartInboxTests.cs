/*
 * Drives heart requests, help and the heart inbox through a game that talks to a local server.
 * Hearts pass through three places: the server's list in PlayerOnServer.Hearts, the local slots,
 * and the Lifes counter. Tests first set up server hearts, delays or failures, then press the
 * button that triggers the traffic, let simulated time run, and compare storage keys, labels and
 * request counts. The order matters, because a failure or heart added after the press would miss
 * the request it is meant for.
 */
namespace Tarnvik.Game.Tests.Social;

/// <summary>Members of a group can ask each other for hearts. Received hearts wait in an inbox until the player uses them.</summary>
public class HeartInboxTests
{
    /// <summary>
    /// Fills local slots directly, so the server's list stays untouched. The text "SandooghSetare"
    /// ends up in keys such as heart3 and tells these hearts apart from server hearts such as "one"
    /// and "two".
    /// </summary>
    private static void AddHeartsToInbox(TestGameWithLocalServer game, int heartCount) => game.RunInWorld(() =>
    {
        for (var i = 0; i < heartCount; i++) ReceivedHeartSlots.save_heart_in_myGame_sandoogh("SandooghSetare");
    });

    private static int CountHeartsInInbox(TestGameWithLocalServer game) => game.RunInWorld(static () => ReceivedHeartSlots.FilledSlotCount);

    /// <summary>
    /// With 9 hearts one slot is free, so one request goes out. With 10 the inbox is full and the
    /// error text appears. The last case has an empty inbox and still expects no request, so the
    /// timer flag alone must block it, without the error text about the inbox.
    /// </summary>
    [Theory]
    [InlineData(9, "false", 1)]
    [InlineData(10, "false", 0)]
    [InlineData(0, "", 0)]
    public void Hearts_can_be_requested_only_if_the_inbox_has_space_and_the_waiting_time_is_over(int heartsInInbox, string timerFlag, int expectedRequests)
    {
        using var game = FriendsTabTestHelpers.CreateGameAsGroupMember(prepareStorage: storage => storage.Set("timer_on3", timerFlag));
        AddHeartsToInbox(game, heartsInInbox);
        game.PressButton("btn_Ask_lives", 0.2f);
        // The second press must not send another request: the first case expects one in total,
        // because the answer to the first press has already started the waiting time.
        game.PressButton("btn_Ask_lives", 0.2f);
        Assert.Equal((expectedRequests, heartsInInbox == 10),
            (game.GetReceivedRequests(Endpoints.addHeart_Req_row).Length, game.IsVisible("anim_text_error_msg_in_req_heart")));
    }

    [Fact]
    public void The_waiting_time_for_the_next_heart_request_starts_with_the_servers_response()
    {
        using var game = FriendsTabTestHelpers.CreateGameAsGroupMember();
        var requestButton = game.FindVisibleElements<Button>("btn_Ask_lives")[0];
        // Both failures are used up by the first press, since the second press already starts the
        // wait. One press therefore covers two attempts.
        game.FailNextTwoRequests(Endpoints.addHeart_Req_row);
        game.PressButton("btn_Ask_lives");
        Assert.Equal((true, true, "false"), (game.IsVisible("chat_heart_me"), requestButton.IsInteractable, game.Storage.GetText("timer_on3")));
        game.PressButton("btn_Ask_lives", 0.5f);
        Assert.Equal((false, "08:00"), (requestButton.IsInteractable, requestButton.Text));
        // The wait is 8 minutes, or 480 seconds, so 490 seconds on another tab are enough to end
        // it. The button found earlier must be usable again once the friends tab is reopened.
        game.PressButton("tab_main", 490);
        game.OpenFriendsTab();
        Assert.True(requestButton.IsInteractable);
    }

    [Fact]
    public void Sending_a_heart_to_a_friend_is_rewarded_once_per_request()
    {
        // Records end with "~" and fields are split by ";". Of these five records three count as
        // open: the second one repeats id 11, and the one with id 13 has "x" where a number of
        // helps belongs.
        using var game = FriendsTabTestHelpers.CreateGameAsGroupMember(heartRequests: "a;a;1;11~a;a;1;11~b;b;4;12~c;c;x;13~d;d;2;14~");
        var coinsBefore = game.Coins;
        // Clicks twice before any time is run, so the second click arrives while the first request
        // is unanswered. The row is an index into the buttons visible at that moment.
        void DoubleClickHelpButton(int row)
        {
            var button = game.FindVisibleElements<Button>("btn_Help")[row];
            game.RunInWorld(button.ClickIfUsable);
            game.RunInWorld(button.ClickIfUsable);
            game.World.RunForSeconds(0.1f);
        }

        Assert.Equal(3, game.Storage.GetInt("tedad_heart_help_nashode"));
        // The delay keeps the first two answers away until all three rows are clicked, about 0.3
        // seconds in. An earlier answer could remove a finished row and shift the index of the
        // next.
        game.ModifyResponse(Endpoints.help_Req_4func, static response => response with { Delay = TimeSpan.FromSeconds(1) }, requestCount: 2);
        DoubleClickHelpButton(0);
        DoubleClickHelpButton(1);
        game.FailNextTwoRequests(Endpoints.help_Req_4func);
        DoubleClickHelpButton(2);
        game.World.RunForSeconds(1.2f);
        // Two helps succeed and pay one coin each, and the failed third pays nothing and stays
        // open. Request 11 goes from 1 to 2 of 5, and request 12 reaches 5 and leaves the list.
        // Request 14 stays at 2 of 5 with a usable button, hence two equal labels but different
        // button states.
        Assert.Equal((coinsBefore + 2, 1), (game.Coins, game.Storage.GetInt("tedad_heart_help_nashode")));
        Assert.Equal(["2/5", "2/5"], game.ReadVisibleLabels("txt_help_Req_counter"));
        Assert.Equal([false, true], game.FindVisibleElements<Button>("btn_Help").Select(static button => button.IsInteractable));

        // Ids 11 and 12 plus nine later ones make eleven. Only the oldest, 11, may be forgotten,
        // so the history must keep the last ten.
        for (var i = 0; i < 9; i++) game.RunInWorld(() => AnsweredHeartRequests.save_helphaye_anjam_dadm($"later {i}"));
        Assert.Equal((false, true), game.RunInWorld(static () =>
            (AnsweredHeartRequests.aya_ghablan_help_behesh_shode("11"), AnsweredHeartRequests.aya_ghablan_help_behesh_shode("12"))));
    }

    /// <summary>
    /// The Persian year begins on March 21 in 2026. Days 21 to 27 form week 1, and the 28th opens
    /// week 2.
    /// </summary>
    [Theory]
    [InlineData(3, 21, 1)]
    [InlineData(3, 27, 1)]
    [InlineData(3, 28, 2)]
    public void The_week_number_sent_with_a_heart_follows_the_Persian_calendar(int month, int day, int expectedWeek) =>
        Assert.Equal(expectedWeek, PersianDate.GetWeekOfYear(new DateTime(2026, month, day)));

    [Fact]
    public void A_heart_that_does_not_fit_into_the_full_inbox_waits_for_a_free_slot()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        AddHeartsToInbox(game, 9);
        game.PlayerOnServer.Hearts.AddRange(["one", "two"]);
        game.PressButton("btn_inbox", 1.5f);
        // "one" takes the tenth slot. "two" has no slot, yet the server's list is already empty,
        // so the game itself must keep that heart until a slot is free.
        Assert.Equal((10, "one", 0), (CountHeartsInInbox(game), game.Storage.GetText("heart10"), game.PlayerOnServer.Hearts.Count));
        // Lives are still full here, so taking a heart must be refused and the slot must keep its
        // content.
        game.PressButton("heart_3/btn_get", 0.2f);
        Assert.Equal((true, "SandooghSetare"), (game.IsVisible("anim_text_error_msg_in_inbox"), game.Storage.GetText("heart3")));

        game.RunInWorld(static () => Hearts.SpendHearts(2));
        game.PressButton("heart_3/btn_get", 0.2f);
        game.PressButton("heart_2/btn_get", 0.2f);
        // Taking slot 3 frees it for the waiting "two". Taking slot 2 finds nothing waiting and
        // leaves "---". Slot 1 keeps its id, so hearts don't move up. That makes 10 - 1 + 1 - 1 =
        // 9 hearts in the inbox, and lives rise from 3 to 5.
        Assert.Equal(("two", "---", "1"), (game.Storage.GetText("heart3"), game.Storage.GetText("heart_id2"), game.Storage.GetText("heart_id1")));
        Assert.Equal((5, 9), (game.Storage.GetInt("Lifes"), game.Storage.GetInt("tedad_heart_in_inbox1")));
    }

    /// <summary>
    /// With an interval of 8 seconds both hearts are counted after only 4, so the first fetch
    /// doesn't wait for a full interval. An interval of 0 turns this early fetch off.
    /// </summary>
    [Theory]
    [InlineData(8, 2)]
    [InlineData(0, 0)]
    public void Hearts_from_friends_are_counted_before_the_inbox_is_opened(int refreshSeconds, int expectedHearts)
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        game.RunInWorld(() => GroupSettings.Current.RefreshSeconds = refreshSeconds);
        game.PlayerOnServer.Hearts.AddRange(["one", "two"]);
        game.World.RunForSeconds(4);
        Assert.Equal((expectedHearts, true), (CountHeartsInInbox(game), game.Page.Windows.HasNoOpenWindow));
    }

    [Fact]
    public void The_heart_shop_offers_hearts_that_friends_have_sent_since_the_page_opened()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // Lets the page's opening fetch pass before friends send anything, so the shop can't show
        // hearts that were fetched earlier.
        game.World.RunForSeconds(20);
        game.RunInWorld(static () => Hearts.SpendHearts(Hearts.num_heart_total));
        game.PlayerOnServer.Hearts.AddRange(["one", "two"]);
        game.PressButton("btnStart");
        Assert.Equal(["2"], game.ReadVisibleLabels("letters"));
        game.PressButton("LiveShop/btn_inbox", 0.2f);
        // One of the two hearts becomes a life and the other stays in its slot.
        Assert.Equal((1, 1), (game.RunInWorld(static () => Hearts.Count), CountHeartsInInbox(game)));
    }

    [Fact]
    public void A_failed_request_to_empty_the_server_inbox_is_repeated_before_the_next_fetch()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        void ReopenInbox()
        {
            game.ReopenMainPage();
            game.PressButton("btn_inbox", 2);
        }

        ReopenInbox();
        game.PlayerOnServer.Hearts.Add("one");
        game.FailNextTwoRequests(Endpoints.empty_Inbox);
        ReopenInbox();
        game.PlayerOnServer.Hearts.Add("two");
        ReopenInbox();
        // The second visit saves "one", but emptying the server fails. The third visit only
        // repeats the emptying, so there are still two fetches and "two" isn't counted yet.
        // Fetching first would deliver "one" again.
        Assert.Equal((1, 2), (CountHeartsInInbox(game), game.GetReceivedRequests(Endpoints.displayInbox).Length));
        ReopenInbox();
        // "two" arrives on the fourth visit, so the repeated emptying must not have deleted it
        // from the server. The stored flag is back to 0 once nothing is left to repeat.
        Assert.Equal((2, 0, 0), (CountHeartsInInbox(game), game.PlayerOnServer.Hearts.Count, game.Storage.GetInt("ejaze_empty_Inbox")));
    }

    [Fact]
    public void A_crash_while_saving_the_inbox_neither_loses_nor_duplicates_hearts() => ContestTestHelpers.RepeatWithCrashAtEachSave(
        saveCount: 4, groupCode: "town01",
        playUntilCrash: static (game, enableCrash) =>
        {
            game.RunInWorld(static () => Hearts.SpendHearts(3));
            game.PlayerOnServer.Hearts.AddRange(["one", "two", "three"]);
            // Enabled only after the setup, so that the saves made by spending hearts don't count
            // towards the crash.
            enableCrash();
            // After the simulated crash, the game keeps running and sends requests. A crashed game wouldn't send any, so the server must ignore them.
            bool HasCrashed() => ((DiskStorage)game.Storage).SavesUntilSimulatedCrash == 0;
            game.Server.OverrideResponse("/group/empty_Inbox.php", createResponse => HasCrashed() ? new() : createResponse(), requestCount: 3);
            game.PressButton("btn_inbox", 1.5f);
            game.PressButton("btn_get", 0.1f);
        },
        checkAfterRestart: static game =>
        {
            game.PressButton("btn_inbox", 1.5f);
            // Spending 3 of 5 lives leaves 2, and three hearts are sent. Taking a heart only moves
            // it from a slot to the lives, so the sum must be 5 after every crash point: less
            // means a lost heart, more a duplicated one.
            Assert.Equal((2 + 3, 0), (game.Storage.GetInt("Lifes") + CountHeartsInInbox(game), game.PlayerOnServer.Hearts.Count));
        });
}
