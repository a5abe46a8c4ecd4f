/*
 * Plays the stages of a heart's way against a town server: asking, helping, receiving and taking.
 * Do runs code inside the game, World.Run lets time pass, and the results are read from Store, the
 * visible texts and the requests that reached the server. Hearts start in PlayerInTown.Hearts,
 * move into local slots and end as Lifes, so several tests compare counts across these places.
 * Replies are changed or made to fail before the press that asks for them.
 */
namespace Tarnvik.Game.Tests.Social;

/// <summary>A heart's way from the request over the help into the inbox.</summary>
public class InboxTests
{
    /// <summary>
    /// Saves straight into the slots without the server, which lets a test start with an inbox that
    /// is full or nearly full.
    /// </summary>
    private static void AddHearts(TestGameWithTown game, int hearts) => game.Do(() =>
    {
        for (var i = 0; i < hearts; i++) HeartSlots.save_heart_in_myGame_sandoogh("SandooghSetare");
    });

    private static int CountHearts(TestGameWithTown game) => game.Do(static () => HeartSlots.FilledCount);

    /// <summary>
    /// Nine hearts leave room for one question although the button is pressed twice. Ten leave none
    /// and show the error text. In the last case there is room, so only the flag can stop the
    /// question, and the error text stays hidden.
    /// </summary>
    [Theory]
    [InlineData(9, "false", 1)]
    [InlineData(10, "false", 0)]
    [InlineData(0, "", 0)]
    public void Asking_needs_room_in_the_inbox_and_an_ended_wait(int waiting, string flag, int questions)
    {
        using var game = FriendsTabActions.CreateGroupMember(prepare: store => store.Set("timer_on3", flag));
        AddHearts(game, waiting);
        game.PressButton("btn_Ask_lives", 0.2f);
        game.PressButton("btn_Ask_lives", 0.2f);
        Assert.Equal((questions, waiting == 10), (game.RequestsTo(Endpoints.addHeart_Req_row).Length, game.IsVisible("anim_text_error_msg_in_req_heart")));
    }

    [Fact]
    public void The_wait_begins_with_the_answer_and_ends_while_the_tab_is_shut()
    {
        using var game = FriendsTabActions.CreateGroupMember();
        var ask = game.FindVisible<Button>("btn_Ask_lives")[0];
        // Only the first press meets the failure. It must leave the button usable and the flag at
        // "false", so that the player can ask again at once.
        game.FailRequests(Endpoints.addHeart_Req_row);
        game.PressButton("btn_Ask_lives");
        Assert.Equal((true, true, "false"), (game.IsVisible("chat_heart_me"), ask.Interactable, game.Store.Text("timer_on3")));
        game.PressButton("btn_Ask_lives", 0.5f);
        Assert.Equal((false, "08:00"), (ask.Interactable, ask.Text));
        // 490 seconds outlast the 8 minutes (480 seconds) shown on the button, and they pass while
        // another tab is open.
        game.PressButton("tab_main", 490);
        game.OpenFriendsTab();
        Assert.True(ask.Interactable);
    }

    [Fact]
    public void Each_help_is_paid_once_and_to_its_own_row_however_the_answers_come()
    {
        // Three of the four records count as open, because "x" in the third field can't be read as
        // a number.
        using var game = FriendsTabActions.CreateGroupMember(requests: "a;a;1;11~b;b;4;12~c;c;x;13~d;d;2;14~");
        var coins = game.Coins;
        void Help(int row)
        {
            var button = game.FindVisible<Button>("btn_Help")[row];
            // Both presses come before time runs, so the second one meets a request that is still
            // under way and must not be paid again.
            game.Do(button.Press);
            game.Do(button.Press);
            game.World.Run(0.1f);
        }

        Assert.Equal(3, game.Store.Int("tedad_heart_help_nashode"));
        // Holds back two answers for a second while the third row is pressed and fails. The late
        // answers must still reach their own rows.
        game.ChangeReply(Endpoints.help_Req_4func, static reply => reply with { Delay = TimeSpan.FromSeconds(1) }, times: 2);
        Help(0);
        Help(1);
        game.FailRequests(Endpoints.help_Req_4func);
        Help(2);
        game.World.Run(1.2f);
        Assert.Equal((coins + 2, 1), (game.Coins, game.Store.Int("tedad_heart_help_nashode")));
        // The first row rises from 1 to 2 and is locked. The second rises from 4 to 5 and
        // disappears. The last stays at 2 after its failure and can be pressed again.
        Assert.Equal(["2/5", "2/5"], game.VisibleTexts("txt_help_Req_counter"));
        Assert.Equal([false, true], game.FindVisible<Button>("btn_Help").Select(static button => button.Interactable));

        // Nine more ids after 11 and 12 push out just the oldest, so ten are remembered.
        for (var i = 0; i < 9; i++) game.Do(() => HelpedRequests.save_helphaye_anjam_dadm($"later {i}"));
        Assert.Equal((false, true), game.Do(static () =>
            (HelpedRequests.aya_ghablan_help_behesh_shode("11"), HelpedRequests.aya_ghablan_help_behesh_shode("12"))));
    }

    /// <summary>
    /// March 21, 2026 is the first day of the Persian year, and seven days later the second week
    /// starts.
    /// </summary>
    [Theory]
    [InlineData(3, 21, 1)]
    [InlineData(3, 27, 1)]
    [InlineData(3, 28, 2)]
    public void Weeks_are_those_of_the_Persian_year(int month, int day, int week) =>
        Assert.Equal(week, PersianDate.WeekOf(new DateTime(2026, month, day)));

    [Fact]
    public void Hearts_without_a_slot_wait_for_the_one_that_is_freed()
    {
        using var game = new TestGameWithTown(group: "town01");
        AddHearts(game, 9);
        game.PlayerInTown.Hearts.AddRange(["one", "two"]);
        game.PressButton("btn_inbox", 1.5f);
        // Nine hearts and "one" fill the ten slots. The server's list is empty although "two" has
        // no slot, so the game has to hold on to it.
        Assert.Equal((10, "one", 0), (CountHearts(game), game.Store.Text("heart10"), game.PlayerInTown.Hearts.Count));
        game.PressButton("heart_3/btn_get", 0.2f);
        Assert.Equal((true, "SandooghSetare"), (game.IsVisible("anim_text_error_msg_in_inbox"), game.Store.Text("heart3")));

        game.Do(static () => Hearts.Spend(2));
        game.PressButton("heart_3/btn_get", 0.2f);
        game.PressButton("heart_2/btn_get", 0.2f);
        // The waiting heart goes into freed slot 3. Slot 2 is freed when none is waiting and stays
        // empty as "---", while slot 1 is untouched.
        Assert.Equal(("two", "---", "1"), (game.Store.Text("heart3"), game.Store.Text("heart_id2"), game.Store.Text("heart_id1")));
        Assert.Equal((5, 9), (game.Store.Int("Lifes"), game.Store.Int("tedad_heart_in_inbox1")));
    }

    /// <summary>
    /// Two hearts are counted after 4 seconds with an interval of 8, and none with an interval of
    /// 0. The check for open windows shows that the count didn't need the inbox.
    /// </summary>
    [Theory]
    [InlineData(8, 2)]
    [InlineData(0, 0)]
    public void What_friends_have_sent_is_counted_before_the_inbox_is_opened(int refreshSeconds, int counted)
    {
        using var game = new TestGameWithTown(group: "town01");
        game.Do(() => GroupSettings.Current.RefreshSeconds = refreshSeconds);
        game.PlayerInTown.Hearts.AddRange(["one", "two"]);
        game.World.Run(4);
        Assert.Equal((counted, true), (CountHearts(game), game.Page.Windows.IsEmpty));
    }

    [Fact]
    public void A_clear_is_owed_only_for_hearts_that_came_and_goes_before_the_next_fetch()
    {
        using var game = new TestGameWithTown(group: "town01");
        void Visit()
        {
            game.ReopenMainPage();
            game.PressButton("btn_inbox", 2);
        }

        Visit();
        game.PlayerInTown.Hearts.Add("one");
        game.FailRequests(Endpoints.empty_Inbox);
        Visit();
        game.PlayerInTown.Hearts.Add("two");
        Visit();
        // The first visit brings no hearts and must owe no clear. The second fetches "one", but
        // its clear fails. The third pays that clear without fetching, which leaves two fetches
        // and one heart.
        Assert.Equal((1, 2), (CountHearts(game), game.RequestsTo(Endpoints.displayInbox).Length));
        Visit();
        // The late clear must spare "two", which was sent in the meantime. Otherwise the fourth
        // visit would end with one heart.
        Assert.Equal((2, 0, 0), (CountHearts(game), game.PlayerInTown.Hearts.Count, game.Store.Int("ejaze_empty_Inbox")));
    }

    [Fact]
    public void Killed_at_any_save_no_heart_is_lost_or_doubled() => ContestActions.KillAtEachSave(
        saves: 4, group: "town01",
        risk: static (game, mayDie) =>
        {
            game.Do(static () => Hearts.Spend(3));
            game.PlayerInTown.Hearts.AddRange(["one", "two", "three"]);
            // Called after the preparation, so only saves made while opening the inbox and taking
            // a heart are put at risk.
            mayDie();
            // A dead game tells the server nothing.
            bool IsDead() => ((DiskStore)game.Store).SavesUntilCrash == 0;
            game.Server.OverrideReply("/group/empty_Inbox.php", truth => IsDead() ? new() : truth(), times: 3);
            game.PressButton("btn_inbox", 1.5f);
            game.PressButton("btn_get", 0.1f);
        },
        recover: static game =>
        {
            game.PressButton("btn_inbox", 1.5f);
            // 5 lives less 3 leave 2, and the three sent hearts make 5 again, wherever the death
            // left them: on the server, in slots or among the lives.
            Assert.Equal((2 + 3, 0), (game.Store.Int("Lifes") + CountHearts(game), game.PlayerInTown.Hearts.Count));
        });
}
