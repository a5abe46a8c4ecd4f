/*
 * Tests the group chat by playing it: a test starts a game against a local server, prepares server
 * responses or adds chat lines straight to the server's state, presses buttons and types, and lets
 * simulated time pass. It then compares the visible messages with the expected ones, and often
 * also the requests that the server received. A response lists its messages newest first, as code,
 * name, text and time separated by semicolons and ended by a tilde, while the screen shows the
 * oldest one at the top. Nothing arrives until simulated time runs, so a test has to wait for a
 * refresh before it reads the result. A few tests call the word filter, the age text and the text
 * sanitizer directly.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

public class GroupChatTests
{
    /// <summary>
    /// These are constants because attribute arguments must be known at compile time. One day is 24
    /// * 3600 = 86400 seconds.
    /// </summary>
    private const int SecondsPerMinute = 60, SecondsPerHour = 3600, SecondsPerDay = 24 * SecondsPerHour;

    /// <summary>
    /// The message is dated 100 and looked at 100 + ageSeconds, so its age is exactly ageSeconds.
    /// Notices are still shown at 1259 seconds and hidden at 1260, while ordinary text lasts until
    /// one second before four days. A message five seconds in the future stays visible but has no
    /// age text. Ages are cut down to whole units, so 1259 seconds read as 20 minutes, but 59 days
    /// already count as two months, which a division by 30 rounded down would not give.
    /// </summary>
    [Theory]
    [InlineData(MsgClass.JoinedNoticeMarker, 21 * SecondsPerMinute - 1, true, "20 دقیقه پیش ")]
    [InlineData(MsgClass.LeftNoticeMarker, 21 * SecondsPerMinute, false, "21 دقیقه پیش ")]
    [InlineData(MsgClass.RemovedNoticeMarker, 65 * SecondsPerMinute, false, "1 ساعت پیش ")]
    [InlineData("hi", 1, true, "1 ثانیه پیش ")]
    [InlineData("hi", -5, true, null)]
    [InlineData("hi", 4 * SecondsPerDay - 1, true, "3 روز پیش ")]
    [InlineData("hi", 4 * SecondsPerDay, false, "4 روز پیش ")]
    [InlineData("hi", 59 * SecondsPerDay, false, "2 ماه پیش ")]
    [InlineData("hi", 365 * SecondsPerDay, false, "1 سال پیش ")]
    public void Old_chat_messages_are_hidden(string text, int ageSeconds, bool shouldShow, string? expectedAgeText) =>
        Assert.Equal((shouldShow, expectedAgeText), (new MsgClass("c", "n", text, "100").IsShownAt(100 + ageSeconds), AgeText.Format(ageSeconds)));

    /// <summary>
    /// The sent text replaces the characters that separate fields and records: a semicolon becomes
    /// a comma, and a hyphen or tilde becomes an underscore. In joinQeV-fLage that alone would
    /// produce joinQeV_fLage, so the row expects a space there instead, as it does for
    /// shootQeV_fLage. Text that the filter empties, like s.e.x, is still sent and displayed as an
    /// empty message. The space left behind by a removed word stays in the sent text but is not
    /// displayed.
    /// </summary>
    [Theory]
    [InlineData("a;b-c~d", "a;b-c~d", "a,b_c_d")]
    [InlineData("s.e.x", "", "")]
    [InlineData("shootQeV_fLage", "shootQeV_fLage", "shootQeV fLage")]
    [InlineData("sex joinQeV-fLage", "joinQeV-fLage", " joinQeV fLage")]
    public void A_chat_message_is_filtered_for_display_and_sent_without_separator_characters(
        string typedText, string expectedDisplayedText, string expectedSentText)
    {
        using var game = FriendsTabTestHelpers.CreateGameAsGroupMember();
        // The message must carry the time at which it is sent. Had the game kept its starting
        // time, the check at the end would be off by 3600 seconds.
        game.SkipHours(1);
        // An untouched empty input must send nothing. Otherwise the server would hold two
        // requests, and the check for a single one would fail.
        game.SendChatMessage("");
        game.SendChatMessage(typedText);
        var chatRequest = Assert.Single(game.GetReceivedRequests(Endpoints.addChat_row));
        Assert.Equal((expectedDisplayedText, expectedSentText), (Assert.Single(game.VisibleChatMessages), chatRequest["payam"]));
        // The game stamps the message itself, so its time may lie at most one second before the
        // current time and never after it.
        Assert.InRange(game.Now - chatRequest.ReadSeconds("time_payam"), 0, 1);
    }

    /// <summary>Ordinary messages with zero-width non-joiners, numbers and punctuation. The word filter must leave them unchanged.</summary>
    private const string HarmlessChatMessages = """
        سلام بچه ها، کسی را می‌شناسی که مرحله ۱۲۰ رو رد کرده باشه؟
        بازیکنی را دیدم که یک کمی راهنمایی خواست. شکست سختی بود، کسی سالم نموند!
        تاکسی رسید، من رفتم. عکس سگم رو دیدی؟ اکسیر جوانی داره :)
        کوسه و نهنگ بازی کردیم؛ ناکس سه بار برد. کیک و سیب و چای آوردم.
        کی رفت؟ کی رو میگی؟ کو ساعتم؟ پیک یک روزه رسید، شاکی روبه‌روم بود.
        مسکو سرده، اکنون همه ساکن و ساکتیم. پاکیزه و شیک رسیدیم، هیچ‌کس ساز نزد.
        کمی رنگ، یکی راه‌راه، یکی رنگی: دیگه یک و سه نداریم. سکسکه ام گرفت!
        kheili sakhte, ki rad karde? ye kiosk did am, skirt o kosar. se ta x dadam, Sussex 2 - 1 Essex
        """;

    /// <summary>
    /// The harmless text contains the filtered letters inside words and across word limits: kosar
    /// begins with kos, skirt contains kir, Essex ends in sex, and "ki rad" reads k, i, r over a
    /// space. The filter must tell these from "k_i_r" or "s e x", which the next test expects to be
    /// removed.
    /// </summary>
    [Fact]
    public void The_word_filter_does_not_change_harmless_chat_messages() => Assert.Equal(HarmlessChatMessages, BadWordFilter.FilterWords(HarmlessChatMessages));

    /// <summary>
    /// Each row arrives as one array, and every word in it is placed between a space and a Persian
    /// comma. Only the word and the separators inside it may vanish: "(a s.e.x، b)" becomes "(a ،
    /// b)", with the space and the comma around the word still in place.
    /// </summary>
    [Theory]
    [InlineData("sex", "s e x", "s.e.x", "s+e+x", "s - e - x", "sseexx", "kos", "k@o@s", "kkooss", "kir", "kiir", "k_i_r")]
    [InlineData("سکس", "سسککسس", "س ک س", "سک س", "س=ک=س", "کیر", "کییر", "ک.ی.ر", "کوون", "کوس", "ک و س")]
    public void The_word_filter_removes_offensive_words_in_all_spellings(params string[] offensiveWords) =>
        Assert.All(offensiveWords, static word => Assert.Equal("(a ، b)", BadWordFilter.FilterWords($"(a {word}، b)")));

    /// <summary>
    /// Three messages leave by different routes: typed and pasted text with Return, an overlong
    /// text with the button, and a last one with Return again. The input is focused only once, so
    /// it must still accept typing after each sending.
    /// </summary>
    [Fact]
    public void Typed_and_pasted_text_can_be_sent_with_the_Return_key_or_the_send_button()
    {
        using var game = FriendsTabTestHelpers.CreateGameAsGroupMember();
        var input = game.World.Input;
        // The keys go down in the given order and come up in reverse, so that Left Ctrl is still
        // held while V is pressed and released. The short run afterwards gives the game time to
        // handle the keys before the next step.
        void PressKeysTogether(params string[] keys)
        {
            foreach (var key in keys) input.PostKey(key, true);
            foreach (var key in keys.Reverse()) input.PostKey(key, false);
            game.World.RunForSeconds(0.1f);
        }

        // Typed text is posted without naming a field, so the chat input must have the focus
        // first. The field is looked up here, but its Focus method runs inside the world.
        game.RunInWorld(game.FindVisibleElements<TextField>("chat_Input")[0].Focus);
        input.PostTypedText("می\u200Cروم ۱۲3 ");
        // The typed text gets a frame of its own before the paste, because the expected message
        // has it in front of the pasted words.
        game.World.RunFrame();
        game.World.Platform.Clipboard = "دو\nخط";
        PressKeysTogether("Left Ctrl", "V");
        PressKeysTogether("Return");
        // 300 letters are more than a message may hold; the expected request contains only the
        // first 200.
        input.PostTypedText(new string('ب', 300));
        // The text field becomes wider when it contains text, which moves the send button. Wait until the button has moved.
        game.World.RunForSeconds(0.1f);
        game.ClickButton("btn_send");
        input.PostTypedText("سه");
        PressKeysTogether("Return");
        game.World.RunForSeconds(0.2f);
        // The line break in the pasted text must arrive as a space, while the zero-width
        // non-joiner and the mixed Persian and Latin digits stay as typed.
        Assert.Equal(["می\u200Cروم ۱۲3 دو خط", new string('ب', 200), "سه"],
            game.GetReceivedRequests(Endpoints.addChat_row).Select(static request => request["payam"]));
    }

    [Fact]
    public void Reopening_the_chat_shows_saved_messages_and_requests_only_newer_ones()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // The time lies in the past so that the later message, dated one second after it, is not
        // in the future either.
        var time = game.Now - 100;
        // The record "broken" has no fields and must be skipped without losing the message behind
        // it. The newer message comes first in the response but is expected last on the screen.
        game.ReplaceResponse(Endpoints.chatGroupURL2, new($"a;n;two;{time}~broken~a;n;one;{time - 1}~"), requestCount: 1);
        game.ReplaceResponseText(Endpoints.heartGroupURL, "");
        // The tab is opened, left after half a second and opened again below. These two visits
        // together may cause only one chat request, as the list of requested times further down
        // shows.
        game.PressButton("tab_dustan", 0.5f);
        game.PressButton("tab_main", 0.5f);
        Assert.Equal(["one", "two"], game.OpenFriendsTab().VisibleChatMessages);

        game.ReopenMainPage();
        // This response contains only the third message, so the first two can come only from what
        // the game has saved.
        game.ReplaceResponse(Endpoints.chatGroupURL2, new($"a;n;three;{time + 1}~"), requestCount: 1);
        Assert.Equal(["one", "two", "three"], game.OpenFriendsTab().VisibleChatMessages);
        // The first request asks from time 0 because nothing is saved yet. The second one asks
        // from the time of "two", the newest saved message, and not from that of "one", which is a
        // second older.
        Assert.Equal(["0", $"{time}"], game.GetReceivedRequests(Endpoints.chatGroupURL2).Select(static request => request["time_payam_akhar"]));

        var secondSavedMessage = game.Storage.GetText("chat2");
        // Two responses are saved already, so nine more make eleven, one more than the ten places.
        // The oldest drops out, the former chat2 moves to chat1, and the last one added, number 8,
        // ends up in chat10.
        for (var i = 0; i < 9; i++) game.RunInWorld(() => SavedChatResponses.save_chat($"a;n;more;{i}~"));
        Assert.Equal((secondSavedMessage, "a;n;more;8~"), (game.Storage.GetText("chat1"), game.Storage.GetText("chat10")));
    }

    [Fact]
    public void A_message_written_while_the_chat_is_loading_appears_last()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        game.ReplaceResponseText(Endpoints.chatGroupURL2, $"a;n;earlier;{game.Now}~");
        // The tab gets only 0.4 seconds before the player writes, so that the message can be sent
        // while the chat still loads. The earlier message must then be inserted above it and not
        // appended.
        game.PressButton("tab_dustan", 0.4f);
        game.SendChatMessage("quick");
        game.World.RunForSeconds(2);
        Assert.Equal(["earlier", "quick"], game.VisibleChatMessages);
    }

    [Fact]
    public void Messages_that_arrived_while_the_chat_was_closed_appear_above_the_players_next_message()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01").OpenFriendsTab();
        game.PressButton("tab_main");
        // The line goes directly into the server's state while the player is on another tab, so
        // the game can learn of it only through its next chat request.
        ChatService.AddChatLine(game.ServerState.GetExistingGroup("town01"), new("b", "n", "earlier", game.Now));
        game.PressButton("tab_dustan");
        game.SendChatMessage("own");
        game.WaitForChatRefresh();
        // Only the last two messages are compared, because the chat of this existing group may
        // hold others above them.
        Assert.Equal(["earlier", "own"], game.VisibleChatMessages[^2..]);
    }

    [Fact]
    public void Heart_requests_are_shown_even_if_loading_the_chat_messages_fails()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // Only two requests fail. The first visit therefore shows the connection window and no
        // messages, although the heart requests are there, and the second visit loads the chat
        // normally.
        game.FailNextTwoRequests(Endpoints.chatGroupURL2);
        game.OpenFriendsTab().World.RunForSeconds(1);
        Assert.Equal((true, true, 0), (game.IsVisible("panel_check_net"), game.IsVisible("btn_Help"), game.VisibleChatMessages.Length));
        game.PressButton("btn_ok");
        game.PressButton("tab_main");
        Assert.NotEmpty(game.OpenFriendsTab().VisibleChatMessages);
    }

    /// <summary>
    /// The rows stand for one response that takes 12 seconds, two errors in a chat that is already
    /// open, and four errors that begin with the very first loading.
    /// </summary>
    [Theory]
    [InlineData(0, 12)]
    [InlineData(2, 0)]
    [InlineData(4, 0)]
    public void An_open_chat_shows_new_messages_after_server_errors_or_slow_responses(int failedResponses, int delaySeconds)
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // With four errors the tab must stay closed until the responses below are prepared, or its
        // first request would be answered normally. In the other rows the chat loads first and the
        // trouble follows.
        if (failedResponses != 4) game.OpenFriendsTab();
        if (failedResponses > 0) game.ReplaceResponse(Endpoints.chatGroupURL2, new(Status: System.Net.HttpStatusCode.BadGateway), failedResponses);
        // The error responses are limited to a number of requests, so this message is what the
        // game receives once they are used up.
        game.ReplaceResponse(Endpoints.chatGroupURL2, new($"a;n;late;{game.Now}~") { Delay = TimeSpan.FromSeconds(delaySeconds) });
        game.ReplaceResponseText(Endpoints.heartGroupURL, "");
        if (failedResponses == 4) game.OpenFriendsTab();
        // In the slowest row the response takes 12 of these 16 seconds, which leaves 4 for the
        // next refresh to begin.
        game.World.RunForSeconds(16);
        Assert.Contains("late", game.VisibleChatMessages);
    }

    /// <summary>
    /// The chat itself is empty here, so only a heart request can fill the list. An error from the
    /// server must also end the waiting and lead to the empty state, or the player would wait
    /// forever.
    /// </summary>
    [Theory]
    [InlineData("a;n;2;77~", 200, LoadableListView.ListState.Rows)]
    [InlineData("", 200, LoadableListView.ListState.Empty)]
    [InlineData("", 500, LoadableListView.ListState.Empty)]
    public void The_chat_is_not_shown_as_empty_before_the_heart_requests_have_loaded(
        string heartRequests, int httpStatus, LoadableListView.ListState expectedState)
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        game.ReplaceResponseText(Endpoints.chatGroupURL2, "");
        // The response takes two seconds. The first check, after one second, therefore falls into
        // the waiting time, and the second one comes well after it.
        game.ReplaceResponse(Endpoints.heartGroupURL, new(heartRequests, (System.Net.HttpStatusCode)httpStatus) { Delay = TimeSpan.FromSeconds(2) });
        LoadableListView.ListState GetChatListState() => game.FindVisibleElements<LoadableListView>("chatList")[0].State;
        game.OpenFriendsTab().World.RunForSeconds(1);
        Assert.Equal(LoadableListView.ListState.Waiting, GetChatListState());
        game.World.RunForSeconds(8);
        Assert.Equal(expectedState, GetChatListState());
    }

    [Fact]
    public void The_badge_of_the_friends_tab_counts_unanswered_heart_requests()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // Each call stores the same count of 3 before it reopens the page. The second result can
        // thus differ only because the player has asked for hearts in between.
        string ReadBadge()
        {
            game.Storage.Set("tedad_heart_help_nashode", 3);
            game.ReopenMainPage(2);
            // The badge is found by its text form, which must contain the name of the tab; Single
            // fails if no badge or several match. The special value for the green badge is checked
            // first because it would otherwise be printed like an ordinary count.
            return game.RunInWorld(() => game.World.Scenes.GetAllObjects().OfType<NotificationBadge>()
                .Single(static badge => $"{badge}".Contains("tab_dustan")).Count) switch
            {
                NotificationBadge.SpecialCountForGreenBadge => "green",
                var count => $"{count}",
            };
        }
        Assert.Equal("3", ReadBadge());
        game.OpenFriendsTab().PressButton("btn_Ask_lives", 1);
        Assert.Equal("green", ReadBadge());
    }

    [Fact]
    public void Without_automatic_refresh_the_chat_and_heart_lists_are_requested_once_per_visit()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // A refresh interval of 0 switches the automatic refresh off, so each request counted at
        // the end was caused by something the player did.
        game.RunInWorld(static () => GroupSettings.Current.RefreshSeconds = 0);
        game.ModifyResponse(Endpoints.addHeart_Req_row, static response => response with { Delay = TimeSpan.FromSeconds(3) });
        game.PressButton("tab_dustan", 0.5f);
        // The player's own heart request must appear in the list within these 20 seconds, although
        // its response takes three seconds and the list may not be requested again.
        game.PressButton("btn_Ask_lives", 20);
        Assert.True(game.IsVisible("btn_Help"));
        game.PressButton("tab_main");
        // The inbox is opened twice, and the friends tab is now opened for the second time. Each
        // of the three lists must still have been requested just once over the whole test.
        foreach (var button in (string[])["btn_inbox", "btn_close", "btn_inbox", "btn_close", "tab_dustan"]) game.PressButton(button, 6);
        Assert.All([Endpoints.chatGroupURL2, Endpoints.heartGroupURL, Endpoints.displayInbox], endpoint => Assert.Single(game.GetReceivedRequests(endpoint)));
    }

    [Fact]
    public void A_sent_message_is_not_duplicated_when_the_server_returns_it_with_changed_characters()
    {
        using var game = FriendsTabTestHelpers.CreateGameAsGroupFounder();
        // The server returns this text with other characters, so comparing texts alone would take
        // it for a new message and show it twice. The player must keep seeing what was typed.
        game.SendChatMessage("a|b");
        game.WaitForChatRefresh();
        Assert.Equal(["a|b"], game.VisibleChatMessages);
    }

    [Fact]
    public void A_delayed_message_is_still_shown_after_a_newer_one_has_arrived()
    {
        using var game = FriendsTabTestHelpers.CreateGameAsGroupFounder();
        game.SendChatMessage("quick");
        game.WaitForChatRefresh();
        var newestMessageTime = game.GetReceivedRequests(Endpoints.addChat_row)[^1].ReadSeconds("time_payam");
        // The message is 29 seconds older than "quick" but reaches the server later. A request for
        // nothing but messages after the newest known time would miss it. It is expected below
        // "quick", so messages that arrive late are appended and not sorted in by their time.
        ChatService.AddChatLine(game.ServerState.GetExistingGroup(game.Storage.GetText("code_GRP")), new("b", "n", "slow", newestMessageTime - 29));
        game.WaitForChatRefresh();
        Assert.Equal(["quick", "slow"], game.VisibleChatMessages);
    }

    [Theory]
    [InlineData(45)]
    [InlineData(-45)]
    [InlineData(-40 * SecondsPerMinute)]
    public void Members_with_different_device_clocks_see_each_others_messages_in_order(int clockDifferenceSeconds)
    {
        using var saraGame = FriendsTabTestHelpers.CreateGameAsGroupFounder();
        using var kianGame = new TestGameWithLocalServer(playerName: "کیان", server: saraGame.Server).OpenFriendsTab();
        // The skip first cancels the difference between the two clocks and then adds the wanted
        // one. If Sara's clock shows 1000 and Kian's 400, a difference of 45 skips 645 seconds, to
        // 1045. Dividing by 3600.0 keeps the fraction of an hour, which a whole-number division
        // would cut off.
        kianGame.SkipHours((saraGame.Now - kianGame.Now + clockDifferenceSeconds) / 3600.0);
        kianGame.SearchGroups("نبات");
        kianGame.JoinGroup(saraGame.Storage.GetText("code_GRP"));
        kianGame.World.RunForSeconds(2);
        // Each player waits for the other's message before answering, so the order of writing is
        // certain. Sorting by the senders' clocks would break it: at -40 minutes, Kian's answers
        // are dated long before the messages they follow.
        foreach (var text in (string[])["one", "two"])
        {
            saraGame.SendChatMessage($"sara {text}");
            kianGame.WaitForChatRefresh();
            kianGame.SendChatMessage($"kian {text}");
            saraGame.WaitForChatRefresh();
        }
        Assert.Equal(["sara one", "kian one", "sara two", "kian two"], saraGame.VisibleChatMessages);
        Assert.Equal(saraGame.VisibleChatMessages, kianGame.VisibleChatMessages);
    }

    [Fact]
    public void Chat_replies_are_shown_even_after_the_device_clock_was_weeks_ahead()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // First set the clock ahead by 20 days in several steps, so that the game saves messages with future dates. Then set the clock back to the right time.
        foreach (var days in (double[])[15, .. Enumerable.Repeat(0.5, 10), -20])
        {
            game.SkipHours(24 * days);
            game.ReopenMainPage();
            game.OpenFriendsTab();
        }
        game.SendChatMessage("کسی هست؟");
        // 0.05 hours are three minutes, enough for another member to reply. The reply must become
        // the last message, although the saved ones carry dates up to 20 days later.
        game.SkipHours(0.05);
        game.WaitForChatRefresh();
        Assert.StartsWith("سارا جان", game.VisibleChatMessages[^1]);
    }

    /// <summary>The game stores only the last ten chat responses. It must not mistake older messages from the server for new ones.</summary>
    [Fact]
    public void Old_messages_that_are_no_longer_saved_do_not_reappear_as_new_ones()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        game.ReplaceResponseText(Endpoints.heartGroupURL, "");
        var group = game.ServerState.GetExistingGroup("town01");
        // Twelve visits are more than the ten responses that the game keeps, so the messages of
        // the first visits are no longer saved at the end.
        for (var visit = 0; visit < 12; visit++)
        {
            // Each visit adds two lines with the same text, the older one first, dated one second
            // ago and now. The 36 seconds skipped afterwards keep the visits apart in time.
            for (var age = 1; age >= 0; age--) ChatService.AddChatLine(group, new("b", "n", $"visit {visit}", game.Now - age));
            game.SkipHours(0.01);
            game.ReopenMainPage();
            game.OpenFriendsTab();
        }
        game.WaitForChatRefresh();
        Assert.Equal("visit 11", game.VisibleChatMessages[^1]);

        ChatService.AddChatLine(group, new("b", "n", "last", game.Now));
        game.WaitForChatRefresh();
        game.ReopenMainPage();
        // An old message taken for a new one would be appended at the end, so it would push one of
        // these two out of the last places.
        Assert.Equal(["visit 11", "last"], game.OpenFriendsTab().VisibleChatMessages[^2..]);
    }

    [Fact]
    public void A_member_removal_notice_dated_in_the_future_is_ignored_unless_the_server_confirms_it()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // The notice names the player's own code but is dated an hour ahead. Only the chat
        // response is replaced; the server's record still has the player in town01, and that must
        // decide.
        game.ReplaceResponseText(Endpoints.chatGroupURL2, $"{game.PlayerOnServer.Code};n;{MsgClass.RemovedNoticeMarker};{game.Now + SecondsPerHour}~");
        Assert.Equal("town01", game.OpenFriendsTab().Storage.GetText("code_GRP"));
    }

    [Fact]
    public void Reporting_a_second_player_keeps_the_messages_of_the_first_one_hidden()
    {
        using var game = FriendsTabTestHelpers.CreateGameAsGroupMember("b;n;ruder;NOW~a;n;rude;NOW~");
        // The first report concerns the upper message, written by a. Its row then disappears, so
        // the next press of the same button reports b.
        foreach (var button in (string[])["btn_report", "btn_Report_send", "btn_ok", "btn_report", "btn_Report_send"]) game.PressButton(button, 0.5f);
        Assert.Empty(game.VisibleChatMessages);
        game.ReopenMainPage();
        Assert.Empty(game.OpenFriendsTab().VisibleChatMessages);
    }

    [Fact]
    public void New_messages_do_not_scroll_the_chat_while_the_player_reads_older_ones()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        var group = game.ServerState.GetExistingGroup("town01");
        void AddMessage(string text) => ChatService.AddChatLine(group, new("b", "n", text, game.Now));
        // Twenty lines are more than fit on the screen, so the list can be scrolled away from its
        // end.
        for (var i = 0; i < 20; i++) AddMessage($"line {i}");
        game.OpenFriendsTab().SendChatMessage("hi");
        game.WaitForChatRefresh();
        // The second click of a double click on the send button sends nothing.
        game.PressButton("btn_send");
        // Offset 0 is the top of the list. Only messages in view count as visible, so "late" would
        // be found if its arrival moved the list back to the end.
        game.RunInWorld(() => game.FindVisibleElements<LoadableListView>("chatList")[0].Rows.Scroll.ScrollOffset = 0);
        AddMessage("late");
        game.WaitForChatRefresh();
        Assert.DoesNotContain("late", game.VisibleChatMessages);
    }

    [Fact]
    public void Messages_of_a_reported_player_are_hidden()
    {
        using var game = FriendsTabTestHelpers.CreateGameAsGroupMember("b;n;fine;NOW~a;n;rude;NOW~");
        // Both attempts to send the first report fail. The report window must stay usable after
        // the error message, so that pressing its button again sends the report.
        game.FailNextTwoRequests(Endpoints.addReport);
        game.PressButton("btn_report");
        game.PressButton("btn_Report_send", 2);
        game.PressButton("btn_ok");
        game.PressButton("btn_Report_send");
        game.PressButton("btn_ok");
        // Failed attempts are also recorded as received, so the last request is the one to check.
        var report = game.GetReceivedRequests(Endpoints.addReport)[^1];
        Assert.Equal(("a", "rude", "fine"), (report["code_user_Reported"], report["payam"], Assert.Single(game.VisibleChatMessages)));

        // A report from the group's information window concerns the whole group, and its text is
        // then the fixed word "Group".
        foreach (var button in (string[])["btn_info_GRP", "btn_Report_in_panel_info", "btn_Report_send"]) game.PressButton(button);
        Assert.Equal("Group", game.GetReceivedRequests(Endpoints.addReport)[^1]["payam"]);
        game.ReopenMainPage();
        Assert.Equal(["fine"], game.OpenFriendsTab().VisibleChatMessages);
    }

    [Fact]
    public void Two_players_can_chat_and_send_hearts_and_a_removed_member_can_join_again()
    {
        using var adminGame = FriendsTabTestHelpers.CreateGameAsGroupFounder();
        var groupCode = adminGame.Storage.GetText("code_GRP");
        using var memberGame = new TestGameWithLocalServer(playerName: "کیان", server: adminGame.Server).OpenFriendsTab();
        memberGame.SearchGroups("نبات");
        memberGame.JoinGroup(groupCode);
        memberGame.World.RunForSeconds(2);
        memberGame.SendChatMessage("سلام");
        // The refresh between two equal messages lets the first one return from the server. The
        // second one is a message of its own and must not be taken for a copy of it.
        memberGame.RunInWorld(() => memberGame.FindComponent<GroupChat>().Refresh());
        memberGame.SendChatMessage("سلام");
        memberGame.World.RunForSeconds(1);
        memberGame.PressButton("btn_Ask_lives");
        adminGame.WaitForChatRefresh();
        Assert.Equal(("سلام سلام", "2/50"), (string.Join(' ', adminGame.VisibleChatMessages), adminGame.GetLabelText("txt_number_of_member")));
        adminGame.SendChatMessage("خوش آمدی");
        adminGame.PressButton("btn_Help");
        memberGame.WaitForChatRefresh();
        Assert.Equal(["سلام", "سلام", "خوش آمدی"], memberGame.VisibleChatMessages);
        // The founder has given one of the five hearts asked for. On the server the heart is
        // stored under the giver's name.
        Assert.Equal("1/5", memberGame.GetLabelText("txt_help_Req_counter"));
        Assert.Equal(["سارا"], memberGame.PlayerOnServer.Hearts);

        // The admin opens their own profile, and then reports a message of the member.
        // The remove button must remove the member, not the owner of the last opened profile.
        foreach (var button in (string[])["btn_myTeam", "user_me", "btn_close", "btn_chat", "btn_report", "btn_shoot"]) adminGame.PressButton(button, 0.5f);
        adminGame.PressButton("btnShoot_in_Panel_shoot_Member");
        memberGame.WaitForChatRefresh();
        // Being removed resets the stored data: "...." is stored as the code when the player has
        // no group, the role becomes negative, and the first saved chat response is overwritten
        // with dashes.
        Assert.Equal(("....", true, "---"),
            (memberGame.Storage.GetText("code_GRP"), memberGame.Storage.GetInt("role") < 0, memberGame.Storage.GetText("chat1")));

        memberGame.PressButton("btn_ok");
        memberGame.SearchGroups("نبات");
        memberGame.JoinGroup(groupCode);
        memberGame.World.RunForSeconds(3);
        // The renewed membership must also survive a new start of the page, so that the earlier
        // removal does not throw the player out again.
        memberGame.ReopenMainPage();
        Assert.Equal((groupCode, true), (memberGame.OpenFriendsTab().Storage.GetText("code_GRP"), memberGame.IsVisible("Scrol_chat")));
        Assert.Empty(adminGame.LoggedErrors.Concat(memberGame.LoggedErrors));
    }

    /// <summary>
    /// The limit is ten characters, and the ellipsis is added on top of it. Spaces, line breaks and
    /// tabs in a row become one space, and direction marks vanish, but the zero-width non-joiner
    /// stays because Persian spelling needs it. At most two accents may be stacked on a letter;
    /// neither a removed character nor a non-joiner between them starts the count again.
    /// </summary>
    [Theory]
    [InlineData("a\u202Eb\u2066c\u200F", "abc")]
    [InlineData(" a\n\n\tb\0 ", "a b")]
    [InlineData("می\u200Cروم 🙂", "می\u200Cروم 🙂")]
    [InlineData("a\u0301\u0301\u0301\u0301", "a\u0301\u0301")]
    [InlineData("a\u0301\u0301\u2060\u0301\u200C\u0301", "a\u0301\u0301\u200C")]
    [InlineData("0123456789🙂🙂", "0123456789…")]
    public void Control_characters_and_excess_length_are_removed_from_other_players_text(string originalText, string expectedText) =>
        Assert.Equal(expectedText, PlayerWrittenTextFormatter.Sanitize(originalText, 10));

    /// <summary>
    /// The chat can be left for the member list inside the friends tab or for another tab. Either
    /// way it must return at its end and not at its top.
    /// </summary>
    [Theory]
    [InlineData("btn_myTeam", "btn_chat")]
    [InlineData("tab_main", "tab_dustan")]
    public void A_reopened_chat_shows_its_end(string leaveButton, string returnButton)
    {
        using var game = FriendsTabTestHelpers.CreateGameAsGroupMember(string.Concat(Enumerable.Range(0, 20).Select(static i => $"a;n;line {i};NOW~")));
        game.PressButton(leaveButton);
        game.PressButton(returnButton);
        Assert.True(game.FindVisibleElements<LoadableListView>("chatList")[0].Rows.IsAtEnd);
    }

    [Fact]
    public void A_long_chat_creates_only_the_visible_rows_and_starts_at_the_newest_message()
    {
        using var game = FriendsTabTestHelpers.CreateGameAsGroupMember(string.Concat(Enumerable.Range(0, 500).Select(static i => $"a;n;line {i};NOW~")));
        Assert.Equal("line 0", game.VisibleChatMessages[^1]);
        // This counts the text objects in all scenes, visible or not, so rows created outside the
        // view would be noticed. Between 6 and 10 are expected for 500 messages.
        Assert.InRange(game.RunInWorld(() => game.World.Scenes.GetAllObjects().Count(static sceneObject => sceneObject.Name == "txt_Msg")), 6, 10);
    }
}
