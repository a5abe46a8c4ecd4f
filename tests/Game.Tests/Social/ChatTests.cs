/*
 * Drives the group chat through a simulated game and its town server, from what is typed to what
 * other members read, and checks the word filter, the ages of messages and the cleaning of foreign
 * text directly. Most tests first replace, delay or fail the server's replies, then press buttons
 * and run the world's clock, since requests and refreshes only advance while the world runs. They
 * then compare the visible messages with the requests the server got or with the values in the
 * store. Chat replies are rows of code;name;text;time, each closed by ~ and the newest first,
 * while the screen shows the oldest at the top. The device keeps past answers in the slots chat1
 * to chat10, which several tests fill on purpose.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

public class ChatTests
{
    private const int Minute = 60, Hour = 3600, Day = 24 * Hour;

    /// <summary>
    /// The message is stamped 100 and looked at 100 + age, so age is the difference in seconds.
    /// Notices vanish at 21 minutes and ordinary messages at 4 days, both limits exclusive: 1259
    /// seconds is still shown and reads as 20 minutes. A negative age, from a clock that is behind,
    /// keeps the message visible but gives no age text. Note that 59 days must read as 2 months,
    /// although 59 / 30 rounded down would be 1.
    /// </summary>
    [Theory]
    [InlineData(MsgClass.JoinedNotice, 21 * Minute - 1, true, "20 دقیقه پیش ")]
    [InlineData(MsgClass.LeftNotice, 21 * Minute, false, "21 دقیقه پیش ")]
    [InlineData(MsgClass.RemovedNotice, 65 * Minute, false, "1 ساعت پیش ")]
    [InlineData("hi", 1, true, "1 ثانیه پیش ")]
    [InlineData("hi", -5, true, null)]
    [InlineData("hi", 4 * Day - 1, true, "3 روز پیش ")]
    [InlineData("hi", 4 * Day, false, "4 روز پیش ")]
    [InlineData("hi", 59 * Day, false, "2 ماه پیش ")]
    [InlineData("hi", 365 * Day, false, "1 سال پیش ")]
    public void What_is_old_is_hidden(string text, int age, bool shown, string? ago) =>
        Assert.Equal((shown, ago), (new MsgClass("c", "n", text, "100").IsShownAt(100 + age), AgeText.Format(age)));

    /// <summary>
    /// The player sees the filtered, trimmed text, but the server gets a cleaned form: ; and ~
    /// would break the rows of a reply, so a;b-c~d leaves as a,b_c_d. The two marker words lose
    /// their underscore as well, even when typed with a hyphen. A message that the filter empties
    /// is still shown and sent, as an empty one.
    /// </summary>
    [Theory]
    [InlineData("a;b-c~d", "a;b-c~d", "a,b_c_d")]
    [InlineData("s.e.x", "", "")]
    [InlineData("shootQeV_fLage", "shootQeV_fLage", "shootQeV fLage")]
    [InlineData("sex joinQeV-fLage", "joinQeV-fLage", " joinQeV fLage")]
    public void A_message_shows_as_filtered_and_leaves_cleaned_with_the_time_of_now(string typed, string shown, string sent)
    {
        using var game = FriendsTabActions.CreateGroupMember();
        // Moves the clock on after the tab was opened, so a time taken at opening would be 3600
        // seconds off and fail the range check below.
        game.SkipHours(1);
        // Empty input must send nothing; otherwise the Assert.Single on the requests would find
        // two.
        game.SendMessage("");
        game.SendMessage(typed);
        var heard = Assert.Single(game.RequestsTo(Endpoints.addChat_row));
        Assert.Equal((shown, sent), (Assert.Single(game.VisibleMessages), heard["payam"]));
        Assert.InRange(game.Now - heard.Seconds("time_payam"), 0, 1);
    }

    /// <summary>Half-spaces, numbers and marks as people type them.</summary>
    private const string EverydayMessages = """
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
    /// The filter must return the text unchanged, to the letter. Many of these words contain a
    /// filtered one, such as Sussex or سکسکه, so a plain substring search would fail here.
    /// </summary>
    [Fact]
    public void The_word_filter_leaves_everyday_chat_alone() => Assert.Equal(EverydayMessages, WordFilter.FilterWords(EverydayMessages));

    /// <summary>
    /// Separators between the letters and doubled letters must not hide a word. Only the word
    /// itself goes: (a s.e.x، b) becomes (a ، b), with the space before it and the comma after it
    /// kept.
    /// </summary>
    [Theory]
    [InlineData("sex", "s e x", "s.e.x", "s+e+x", "s - e - x", "sseexx", "kos", "k@o@s", "kkooss", "kir", "kiir", "k_i_r")]
    [InlineData("سکس", "سسککسس", "س ک س", "سک س", "س=ک=س", "کیر", "کییر", "ک.ی.ر", "کوون", "کوس", "ک و س")]
    public void The_word_filter_finds_what_it_is_for(params string[] words) =>
        Assert.All(words, static word => Assert.Equal("(a ، b)", WordFilter.FilterWords($"(a {word}، b)")));

    [Fact]
    public void What_was_typed_and_pasted_is_sent_by_Return_or_the_button_and_the_next_line_can_follow()
    {
        using var game = FriendsTabActions.CreateGroupMember();
        var input = game.World.Input;
        // Presses all keys before releasing them in reverse order, so Left Ctrl is still down
        // while V goes down and up. The short run lets the game handle them before the next input.
        void Keys(params string[] keys)
        {
            foreach (var key in keys) input.PostKey(key, true);
            foreach (var key in keys.Reverse()) input.PostKey(key, false);
            game.World.Run(0.1f);
        }

        game.Do(game.FindVisible<TextField>("chat_Input")[0].Focus);
        input.PostText("می\u200Cروم ۱۲3 ");
        game.World.Step();
        // The line break in the pasted text must arrive as a space, because a message is a single
        // line.
        game.World.Platform.Clipboard = "دو\nخط";
        Keys("Left Ctrl", "V");
        Keys("Return");
        // Of these 300 letters only the first 200 are sent, as the last assertion shows.
        input.PostText(new string('ب', 300));
        // The line grows, and the button moves.
        game.World.Run(0.1f);
        game.ClickButton("btn_send");
        // Typed without focusing the field again, so the field must keep its focus after a click
        // on the button.
        input.PostText("سه");
        Keys("Return");
        game.World.Run(0.2f);
        Assert.Equal(["می\u200Cروم ۱۲3 دو خط", new string('ب', 200), "سه"], game.RequestsTo(Endpoints.addChat_row).Select(static asked => asked["payam"]));
    }

    [Fact]
    public void The_next_visit_shows_what_was_saved_and_asks_for_what_is_newer()
    {
        using var game = new TestGameWithTown(group: "town01");
        var time = game.Now - 100;
        // The row "broken" lacks the fields of a message and must be skipped without losing the
        // good row after it.
        game.ReplaceReply(Endpoints.chatGroupURL2, new($"a;n;two;{time}~broken~a;n;one;{time - 1}~"), times: 1);
        game.ReplaceAnswer(Endpoints.heartGroupURL, "");
        // Leaves the tab and comes back within one page. The return must show the messages without
        // a new request, as only two are counted at the end of both visits.
        game.PressButton("tab_dustan", 0.5f);
        game.PressButton("tab_main", 0.5f);
        Assert.Equal(["one", "two"], game.OpenFriendsTab().VisibleMessages);

        game.ReopenMainPage();
        // The second reply holds only the new message, so "one" and "two" can only come from the
        // device.
        game.ReplaceReply(Endpoints.chatGroupURL2, new($"a;n;three;{time + 1}~"), times: 1);
        Assert.Equal(["one", "two", "three"], game.OpenFriendsTab().VisibleMessages);
        // The first visit has nothing saved and asks from 0; the next asks from the time of the
        // newest saved message, not of the last row.
        Assert.Equal(["0", $"{time}"], game.RequestsTo(Endpoints.chatGroupURL2).Select(static asked => asked["time_payam_akhar"]));

        var second = game.Store.Text("chat2");
        // A slot holds a whole answer, not a message. Two answers are saved already, so nine more
        // make eleven: the oldest is dropped, the former chat2 moves to chat1 and the newest lands
        // in chat10.
        for (var i = 0; i < 9; i++) game.Do(() => SavedChat.save_chat($"a;n;more;{i}~"));
        Assert.Equal((second, "a;n;more;8~"), (game.Store.Text("chat1"), game.Store.Text("chat10")));
    }

    [Fact]
    public void What_is_written_before_the_answer_comes_stands_last()
    {
        using var game = new TestGameWithTown(group: "town01");
        game.ReplaceAnswer(Endpoints.chatGroupURL2, $"a;n;earlier;{game.Now}~");
        // Stays so short that the message is written while the first answer is still on its way.
        // That answer must then be placed above it, not appended below.
        game.PressButton("tab_dustan", 0.4f);
        game.SendMessage("quick");
        game.World.Run(2);
        Assert.Equal(["earlier", "quick"], game.VisibleMessages);
    }

    [Fact]
    public void A_failed_chat_still_shows_who_asks_for_hearts_and_is_asked_for_again()
    {
        using var game = new TestGameWithTown(group: "town01");
        game.FailRequests(Endpoints.chatGroupURL2);
        game.OpenFriendsTab().World.Run(1);
        Assert.Equal((true, true, 0), (game.IsVisible("panel_check_net"), game.IsVisible("btn_Help"), game.VisibleMessages.Length));
        // The failed load must not count as done: returning to the tab asks again, without the
        // main page being reopened.
        game.PressButton("btn_ok");
        game.PressButton("tab_main");
        Assert.NotEmpty(game.OpenFriendsTab().VisibleMessages);
    }

    [Theory]
    [InlineData(0, 12)]
    [InlineData(2, 0)]
    [InlineData(4, 0)]
    public void An_open_chat_outlasts_a_slow_server_and_one_that_was_away(int failures, int delay)
    {
        using var game = new TestGameWithTown(group: "town01");
        // With 0 or 2 failures the tab is opened first, so the trouble meets a refresh of a
        // working chat. With 4 it is opened only after the failures are set up, so the very first
        // load meets them.
        if (failures != 4) game.OpenFriendsTab();
        if (failures > 0) game.ReplaceReply(Endpoints.chatGroupURL2, new(Status: System.Net.HttpStatusCode.BadGateway), failures);
        game.ReplaceReply(Endpoints.chatGroupURL2, new($"a;n;late;{game.Now}~") { Delay = TimeSpan.FromSeconds(delay) });
        game.ReplaceAnswer(Endpoints.heartGroupURL, "");
        if (failures == 4) game.OpenFriendsTab();
        // Long enough for the 12 second delay, and for the new attempts after the failures.
        game.World.Run(16);
        Assert.Contains("late", game.VisibleMessages);
    }

    /// <summary>
    /// The chat itself is empty, so the look of the list depends on the heart requests, which come
    /// 2 seconds late. Until then it must show that it waits. A failed answer ends the waiting too
    /// and counts as no requests.
    /// </summary>
    [Theory]
    [InlineData("a;n;2;77~", 200, ServerList.ListState.Rows)]
    [InlineData("", 200, ServerList.ListState.Empty)]
    [InlineData("", 500, ServerList.ListState.Empty)]
    public void A_chat_is_called_empty_only_when_it_is_known_who_asks_for_hearts(string requests, int status, ServerList.ListState look)
    {
        using var game = new TestGameWithTown(group: "town01");
        game.ReplaceAnswer(Endpoints.chatGroupURL2, "");
        game.ReplaceReply(Endpoints.heartGroupURL, new(requests, (System.Net.HttpStatusCode)status) { Delay = TimeSpan.FromSeconds(2) });
        ServerList.ListState Look() => game.FindVisible<ServerList>("chatList")[0].State;
        game.OpenFriendsTab().World.Run(1);
        Assert.Equal(ServerList.ListState.Waiting, Look());
        game.World.Run(8);
        Assert.Equal(look, Look());
    }

    [Fact]
    public void The_tab_counts_who_waits_for_help_and_is_green_while_the_player_can_not_ask()
    {
        using var game = new TestGameWithTown(group: "town01");
        // Sets the stored count to 3 before each reading, so the second result can differ only
        // because the player has asked for lives: the suggestion then takes the place of the
        // number.
        string Badge()
        {
            game.Store.Set("tedad_heart_help_nashode", 3);
            game.ReopenMainPage(2);
            return game.Do(() => game.World.Scenes.AllObjects().OfType<NotificationBadge>().Single(static one => $"{one}".Contains("tab_dustan")).Count) switch
            {
                NotificationBadge.Suggestion => "green",
                var count => $"{count}",
            };
        }
        Assert.Equal("3", Badge());
        game.OpenFriendsTab().PressButton("btn_Ask_lives", 1);
        Assert.Equal("green", Badge());
    }

    [Fact]
    public void Without_refreshing_everything_is_asked_for_once_on_a_visit_even_if_the_player_is_quick()
    {
        using var game = new TestGameWithTown(group: "town01");
        // With the periodic refresh off, every further request would come from opening something
        // again, which is what the counts at the end rule out.
        game.Do(static () => GroupSettings.Current.RefreshSeconds = 0);
        game.ChangeReply(Endpoints.addHeart_Req_row, static reply => reply with { Delay = TimeSpan.FromSeconds(3) });
        game.PressButton("tab_dustan", 0.5f);
        game.PressButton("btn_Ask_lives", 20);
        Assert.True(game.IsVisible("btn_Help"));
        game.PressButton("tab_main");
        // Opens the inbox twice and returns to the tab. A load at each opening would make
        // Assert.Single fail for its endpoint.
        foreach (var button in (string[])["btn_inbox", "btn_close", "btn_inbox", "btn_close", "tab_dustan"]) game.PressButton(button, 6);
        Assert.All([Endpoints.chatGroupURL2, Endpoints.heartGroupURL, Endpoints.displayInbox], endpoint => Assert.Single(game.RequestsTo(endpoint)));
    }

    /// <summary>
    /// The refresh brings the player's own message back with other letters. If it were recognised
    /// by its text alone, both copies would stand in the chat.
    /// </summary>
    [Fact]
    public void An_own_message_stands_once_though_the_server_has_changed_its_letters()
    {
        using var game = FriendsTabActions.CreateGroupFounder();
        game.SendMessage("a|b");
        game.AwaitRefresh();
        Assert.Equal(["a|b"], game.VisibleMessages);
    }

    [Fact]
    public void What_was_slow_on_its_way_shows_though_something_newer_was_there_first()
    {
        using var game = FriendsTabActions.CreateGroupFounder();
        game.SendMessage("quick");
        game.AwaitRefresh();
        var newest = game.RequestsTo(Endpoints.addChat_row)[^1].Seconds("time_payam");
        // Posted with a time 29 seconds before the player's own message, as if delayed. A refresh
        // that took only what is newer than the last message would miss it. It stands below
        // "quick" because it arrived later, despite its earlier time.
        ChatService.Post(game.Town.RequireGroup(game.Store.Text("code_GRP")), new("b", "n", "slow", newest - 29));
        game.AwaitRefresh();
        Assert.Equal(["quick", "slow"], game.VisibleMessages);
    }

    [Theory]
    [InlineData(45)]
    [InlineData(-45)]
    [InlineData(-40 * Minute)]
    public void Members_whose_clocks_differ_read_each_other(int seconds)
    {
        using var sara = FriendsTabActions.CreateGroupFounder();
        using var kian = new TestGameWithTown(name: "کیان", server: sara.Server).OpenFriendsTab();
        // First cancels the difference between the two clocks, then adds the wanted one: 45 puts
        // the second player 45 seconds ahead, -2400 puts them 40 minutes behind.
        kian.SkipHours((sara.Now - kian.Now + seconds) / 3600.0);
        kian.SearchGroups("نبات");
        kian.JoinGroup(sara.Store.Text("code_GRP"));
        kian.World.Run(2);
        foreach (var text in (string[])["one", "two"])
        {
            sara.SendMessage($"sara {text}");
            kian.AwaitRefresh();
            kian.SendMessage($"kian {text}");
            sara.AwaitRefresh();
        }
        // Sorting by the writers' own times would fail here: with a clock 40 minutes behind, "kian
        // one" would rise above "sara one".
        Assert.Equal(["sara one", "kian one", "sara two", "kian two"], sara.VisibleMessages);
        Assert.Equal(sara.VisibleMessages, kian.VisibleMessages);
    }

    [Fact]
    public void A_clock_that_was_weeks_ahead_hides_no_answer()
    {
        using var game = new TestGameWithTown(group: "town01");
        // All that the device has room for was written ahead of time.
        foreach (var days in (double[])[15, .. Enumerable.Repeat(0.5, 10), -20])
        {
            game.SkipHours(24 * days);
            game.ReopenMainPage();
            game.OpenFriendsTab();
        }
        game.SendMessage("کسی هست؟");
        // 0.05 hours are three minutes, which gives the town time to answer before the refresh
        // fetches it.
        game.SkipHours(0.05);
        game.AwaitRefresh();
        Assert.StartsWith("سارا جان", game.VisibleMessages[^1]);
    }

    /// <summary>A refresh looks back a day, but the device has room for ten answers.</summary>
    [Fact]
    public void What_the_device_has_forgotten_does_not_come_again_as_news()
    {
        using var game = new TestGameWithTown(group: "town01");
        game.ReplaceAnswer(Endpoints.heartGroupURL, "");
        var group = game.Town.RequireGroup("town01");
        // Twelve visits overfill the ten slots. They lie only 36 seconds apart, so the server
        // still hands out the forgotten messages; added as new, they would push "visit 11" from
        // the bottom.
        for (var visit = 0; visit < 12; visit++)
        {
            ChatService.Post(group, new("b", "n", $"visit {visit}", game.Now));
            game.SkipHours(0.01);
            game.ReopenMainPage();
            game.OpenFriendsTab();
        }
        game.AwaitRefresh();
        Assert.Equal("visit 11", game.VisibleMessages[^1]);
    }

    [Fact]
    public void A_removal_by_a_clock_that_is_ahead_counts_only_if_the_server_confirms_it()
    {
        using var game = new TestGameWithTown(group: "town01");
        // The notice names the player and lies an hour ahead, but the group on the server is
        // untouched, so the player must keep the group code.
        game.ReplaceAnswer(Endpoints.chatGroupURL2, $"{game.PlayerInTown.Code};n;{MsgClass.RemovedNotice};{game.Now + Hour}~");
        Assert.Equal("town01", game.OpenFriendsTab().Store.Text("code_GRP"));
    }

    [Fact]
    public void A_second_report_does_not_bring_back_who_was_reported_first()
    {
        // The first report button belongs to the top row, which is the last one in the reply, so a
        // is reported before b. Both must stay hidden after the page is reopened, so the second
        // report must add to the first, not replace it.
        using var game = FriendsTabActions.CreateGroupMember("b;n;ruder;NOW~a;n;rude;NOW~");
        foreach (var button in (string[])["btn_report", "btn_Report_send", "btn_ok", "btn_report", "btn_Report_send"]) game.PressButton(button, 0.5f);
        Assert.Empty(game.VisibleMessages);
        game.ReopenMainPage();
        Assert.Empty(game.OpenFriendsTab().VisibleMessages);
    }

    [Fact]
    public void A_reported_player_is_heard_no_more()
    {
        using var game = FriendsTabActions.CreateGroupMember("b;n;fine;NOW~a;n;rude;NOW~");
        game.FailRequests(Endpoints.addReport);
        game.PressButton("btn_report");
        game.PressButton("btn_Report_send", 2);
        game.PressButton("btn_ok");
        // Sends again after the failure without pressing btn_report anew, so the panel must stay
        // open and remember whom it is about.
        game.PressButton("btn_Report_send");
        game.PressButton("btn_ok");
        var report = game.RequestsTo(Endpoints.addReport)[^1];
        Assert.Equal(("a", "rude", "fine"), (report["code_user_Reported"], report["payam"], Assert.Single(game.VisibleMessages)));

        // Reporting the group sends "Group" in place of a message and must not hide any member:
        // "fine" is still there afterwards.
        foreach (var button in (string[])["btn_info_GRP", "btn_Report_in_panel_info", "btn_Report_send"]) game.PressButton(button);
        Assert.Equal("Group", game.RequestsTo(Endpoints.addReport)[^1]["payam"]);
        game.ReopenMainPage();
        Assert.Equal(["fine"], game.OpenFriendsTab().VisibleMessages);
    }

    [Fact]
    public void Two_players_talk_and_help_and_an_old_removal_does_not_count_after_a_return()
    {
        using var admin = FriendsTabActions.CreateGroupFounder();
        var code = admin.Store.Text("code_GRP");
        using var member = new TestGameWithTown(name: "کیان", server: admin.Server).OpenFriendsTab();
        member.SearchGroups("نبات");
        member.JoinGroup(code);
        member.World.Run(2);
        member.SendMessage("سلام");
        // A refresh between two equal messages checks that the second is not taken for a copy of
        // the first.
        member.Do(() => member.FindComponent<GroupChat>().Refresh());
        member.SendMessage("سلام");
        member.World.Run(1);
        member.PressButton("btn_Ask_lives");
        admin.AwaitRefresh();
        Assert.Equal(("سلام سلام", "2/50"), (string.Join(' ', admin.VisibleMessages), admin.TextOf("txt_number_of_member")));
        admin.SendMessage("خوش آمدی");
        admin.PressButton("btn_Help");
        member.AwaitRefresh();
        Assert.Equal(["سلام", "سلام", "خوش آمدی"], member.VisibleMessages);
        Assert.Equal("1/5", member.TextOf("txt_help_Req_counter"));
        Assert.Equal(["سارا"], member.PlayerInTown.Hearts);

        // The admin has touched their own row last: it is the writer who goes.
        foreach (var button in (string[])["btn_myTeam", "user_me", "btn_close", "btn_chat", "btn_report", "btn_shoot"]) admin.PressButton(button, 0.5f);
        admin.PressButton("btnShoot_in_Panel_shoot_Member");
        // The member learns of the removal only through their own refresh, which then resets the
        // group code, the role and the saved chat on the device.
        member.AwaitRefresh();
        Assert.Equal(("....", true, "---"), (member.Store.Text("code_GRP"), member.Store.Int("role") < 0, member.Store.Text("chat1")));

        member.PressButton("btn_ok");
        member.SearchGroups("نبات");
        member.JoinGroup(code);
        member.World.Run(3);
        // Makes the game read the chat afresh, with the old removal in its past. Acting on it
        // again would throw the member out of the group just joined.
        member.ReopenMainPage();
        Assert.Equal((code, true), (member.OpenFriendsTab().Store.Text("code_GRP"), member.IsVisible("Scrol_chat")));
        Assert.Empty(admin.Errors.Concat(member.Errors));
    }

    /// <summary>
    /// Direction marks and control characters go, but the zero-width non-joiner stays, since
    /// Persian spelling needs it. Runs of white space become one space, and a letter keeps at most
    /// two combining marks. Longer text is cut after 10 characters and the ellipsis comes on top,
    /// without splitting an emoji.
    /// </summary>
    [Theory]
    [InlineData("a\u202Eb\u2066c\u200F", "abc")]
    [InlineData(" a\n\n\tb\0 ", "a b")]
    [InlineData("می\u200Cروم 🙂", "می\u200Cروم 🙂")]
    [InlineData("a\u0301\u0301\u0301\u0301", "a\u0301\u0301")]
    [InlineData("0123456789🙂🙂", "0123456789…")]
    public void What_others_wrote_is_made_plain(string written, string plain) => Assert.Equal(plain, UntrustedText.Sanitize(written, 10));

    [Fact]
    public void Of_500_rows_only_those_in_sight_are_built_and_the_last_shows()
    {
        using var game = FriendsTabActions.CreateGroupMember(string.Concat(Enumerable.Range(0, 500).Select(static i => $"a;n;line {i};NOW~")));
        Assert.Equal("line 0", game.VisibleMessages[^1]);
        Assert.InRange(game.Do(() => game.World.Scenes.AllObjects().Count(static one => one.Name == "txt_Msg")), 6, 10);
    }
}
