/*
 * Plays a game client against a town server held in memory and checks how groups are searched,
 * founded, joined, changed, led and left. A test sets up the player and, where it needs to, the
 * server's replies, then presses buttons by name and runs the game's clock. It then compares up to
 * three views that must agree: what is on the screen, what the client has stored, and what the
 * town holds or was asked. Tests with two players start the second client on the first one's
 * server. Each client has a clock of its own, so both must be run before one sees what the other
 * did.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

/// <summary>
/// The stored code_GRP is "...." while the player is in no group, so the tests compare with that
/// text and not with an empty one. Replies written by hand use the format the client reads: fields
/// split by ";", rows of groups and members closed by "-", rows of chat and requests closed by "~".
/// </summary>
public class GroupTests
{
    /// <summary>
    /// At 19 the locked panel shows whatever the name is; at 20 a missing name leads to the guest
    /// panel; only with both is the server asked. The tab is opened twice with another tab between,
    /// so a count of 1 proves that coming back does not ask again.
    /// </summary>
    [Theory]
    [InlineData(19, "سارا", "Panel_unlockGroup", 0)]
    [InlineData(20, null, "Panel_Guest_sabte_nam", 0)]
    [InlineData(20, "سارا", "group_town01", 1)]
    public void The_tab_wants_level_20_and_a_name_and_asks_once_on_a_visit(int won, string? name, string shown, int questions)
    {
        using var game = new TestGameWithTown(won, name).OpenFriendsTab();
        game.PressButton("tab_main");
        // A tuple is evaluated from left to right, so the tab is reopened before its requests are
        // counted. Swapped, the count would miss a second question.
        Assert.Equal((true, questions), (game.OpenFriendsTab().IsVisible(shown), game.RequestsTo(Endpoints.searchGroup_pishnahadiURL).Length));
    }

    /// <summary>
    /// Two letters are refused, and so are four dots, so length alone does not decide. Three
    /// letters are enough. "a&amp;b=c" holds the characters that separate the fields of a web form;
    /// it must reach the server as one text and find nothing.
    /// </summary>
    [Theory]
    [InlineData("با", "anim_text_error_msg_in_searchGRP", 0)]
    [InlineData("....", "anim_text_error_msg_in_searchGRP", 0)]
    [InlineData("باغ", "group_town03", 1)]
    [InlineData("a&b=c", "found/empty", 1)]
    public void A_search_needs_three_letters_and_is_written_on_without_them(string text, string shown, int questions)
    {
        using var game = new TestGameWithTown().OpenFriendsTab();
        game.SearchGroups(text);
        Assert.Equal((true, questions), (game.IsVisible(shown), game.RequestsTo(Endpoints.searchGroupURL).Length));
        // A refused search leaves the cursor in the field so that the player can type on; one that
        // was sent does not.
        Assert.Equal(questions == 0, game.Do(() => game.FindVisible<TextField>("name_GRP_Input_search")[0].IsFocused));
    }

    /// <summary>With spaces where the game draws half-spaces, and with the letters of an Arabic keyboard.</summary>
    [Theory]
    [InlineData("\u200C", " ")]
    [InlineData("یک", "يك")]
    [InlineData("آ", "ا")]
    public void A_group_is_found_however_its_name_is_typed(string drawn, string typed)
    {
        using var game = new TestGameWithTown();
        // Swaps each letter found in drawn for the one at the same place in typed: with "یک" and
        // "يك", position 0 turns ی into ي and position 1 turns ک into ك. Other letters stay as
        // they are.
        string Typed(TownGroup group) =>
            string.Concat(PersianText.WithHalfSpaces(group.Name).Select(letter => drawn.IndexOf(letter) is >= 0 and var at ? typed[at] : letter));
        // Collects the typed names that did not find their own group, so a failure lists exactly
        // those names.
        Assert.Empty(game.Town.Groups.ToArray().Where(group => !game.SendRequest(Endpoints.searchGroupURL, ("name_GRP", Typed(group)))!.Contains(group.Code)).Select(Typed));
        // A search that returned the whole town would pass the check above; this one rules it out.
        Assert.Equal("", game.SendRequest(Endpoints.searchGroupURL, ("name_GRP", "؟؟؟")));
    }

    /// <summary>
    /// 49 members leave a place and 50 do not. The level is checked only for a group found by
    /// search: a suggested one lets the player in though it asks for 100, while a searched one
    /// accepts at 30 and refuses at 31. The last case passes the client's own checks and is refused
    /// by the server's answer.
    /// </summary>
    [Theory]
    [InlineData(49, 100, false, "", null)]
    [InlineData(50, 0, false, "", "anim_text_error_msg_in_joinGRP")]
    [InlineData(10, 30, true, "", null)]
    [InlineData(10, 31, true, "", "anim_text_no_enough_level")]
    [InlineData(10, 0, true, "user_block_shode", "anim_text_not_join_blockShodid")]
    public void Who_may_join(int members, int levelNeed, bool searched, string answer, string? refusal)
    {
        using var game = new TestGameWithTown();
        var coins = game.Coins;
        // A row with too few fields stands before the real one, so each case also shows that such
        // a row does not keep the next from being read.
        game.ReplaceAnswer(searched ? Endpoints.searchGroupURL : Endpoints.searchGroup_pishnahadiURL, $"short;1-town01;a;99;;{levelNeed};0;{members};0;0-");
        if (answer.Length > 0) game.ReplaceAnswer(Endpoints.JoinGroup_2func, answer);
        game.OpenFriendsTab();
        // The answer is fixed, so the text only has to be long enough to be sent.
        if (searched) game.SearchGroups("any");
        game.JoinGroup("town01");
        Assert.True(game.IsVisible(refusal ?? "Scrol_chat"));
        // Joining stores the code and pays 100 coins; a refusal must change neither.
        Assert.Equal(refusal == null ? ("town01", coins + 100) : ("....", coins), (game.Store.Text("code_GRP"), game.Coins));
    }

    [Fact]
    public void Two_private_groups_that_answer_late_are_told_of_in_one_window()
    {
        using var game = new TestGameWithTown();
        game.ReplaceAnswer(Endpoints.searchGroup_pishnahadiURL, "short;1-one;a;99;;0;1;9;0;0-two;b;99;;0;1;9;0;0-");
        // The delay keeps the first request open while the second group is asked, so both answers
        // are still to come when the clock runs. Six seconds then outlast the five.
        game.ReplaceReply(Endpoints.addHeart_Req_row_GRP_private, new Reply { Delay = TimeSpan.FromSeconds(5) });
        game.OpenFriendsTab().JoinGroup("one");
        game.PressButton("btn_close");
        game.JoinGroup("two");
        game.World.Run(6);
        Assert.Equal(2, game.RequestsTo(Endpoints.addHeart_Req_row_GRP_private).Length);
        Assert.Single(game.FindVisible<Window>("panel_anim_text_send_admin_privateGRP"));
    }

    /// <summary>
    /// Takes a request through failure, a second try, waiting and admission. Coins are read once at
    /// the start, so the final coins + 100 covers two joins, town02 and town01, of which only one
    /// paid.
    /// </summary>
    [Fact]
    public void A_private_group_lets_in_later_and_the_first_coins_come_once()
    {
        using var game = new TestGameWithTown().OpenFriendsTab();
        var coins = game.Coins;
        game.FailRequests(Endpoints.addHeart_Req_row_GRP_private);
        game.JoinGroup("town02");
        game.World.Run(2);
        game.PressButton("btn_ok");
        Assert.Equal(coins, game.Coins);
        game.PressButton("btn_join");
        game.PressButton("btn_ok");
        // Asking is not joining: the code stays "...." and the group's button reads "waiting for
        // approval".
        Assert.Equal(("....", "منتظر تایید"), (game.Store.Text("code_GRP"), game.FindVisible<Button>("btn_ozvit")[1].Text));

        // Nothing is pressed in this time; the client has to learn of the admission by itself.
        game.World.Run(80);
        Assert.Equal(("town02", true), (game.Store.Text("code_GRP"), game.IsVisible("Scrol_chat")));
        game.LeaveGroup();
        Assert.Equal((-1, MsgClass.LeftNotice), (game.Store.Int("role"), game.Town.RequireGroup("town02").Chat[^1].Text));
        game.JoinGroup("town01");
        Assert.Equal(("town01", coins + 100), (game.PlayerInTown.GroupCode, game.Coins));
    }

    /// <summary>A second player who has asked the founder's private group.</summary>
    private static TestGameWithTown CreateApplicant(TestGameWithTown founder)
    {
        // Must come before the guest's search, because the guest is to find the group as a private
        // one and ask instead of joining at once. The caller owns the returned game and disposes
        // of it.
        founder.Town.RequireGroup(founder.Store.Text("code_GRP")).IsPrivate = true;
        var guest = new TestGameWithTown(name: "کیان", server: founder.Server).OpenFriendsTab();
        guest.SearchGroups("نبات");
        // The same word also finds a group of the town, so the row is picked by its code.
        guest.JoinGroup(founder.Store.Text("code_GRP"));
        guest.PressButton("btn_ok");
        return guest;
    }

    /// <summary>
    /// Crosses both answers with both places where the guest may be: looking at the tab, or on the
    /// main page. The answer must arrive in each, and be told once.
    /// </summary>
    [Theory]
    [InlineData(true, "btn_allow_join", "Panel_let_in")]
    [InlineData(true, "btn_reject_join", "Panel_not_let_in")]
    [InlineData(false, "btn_allow_join", "Panel_let_in")]
    [InlineData(false, "btn_reject_join", "Panel_not_let_in")]
    public void Who_waits_for_a_private_group_hears_the_answer_after_a_change_of_scene_too(bool looks, string answer, string told)
    {
        using var founder = FriendsTabActions.CreateGroupFounder();
        using var guest = CreateApplicant(founder);
        // The scene changes while the request is still open, so the waiting has to outlive the
        // page it began on.
        guest.ReopenMainPage();
        if (looks)
        {
            guest.OpenFriendsTab().SearchGroups("نبات");
            guest.AwaitRefresh();
            Assert.Contains("منتظر تایید", guest.FindVisible<Button>("btn_ozvit").Select(static one => one.Text));
        }
        founder.AwaitRefresh();
        founder.PressButton(answer);
        if (looks) guest.AwaitRefresh();
        else guest.ReopenMainPage(6);
        Assert.True(guest.IsVisible(told));
        // On the main page no chat is drawn, so there the stored code is the proof of entry. After
        // a rejection both sides of the "or" must be false.
        Assert.Equal(answer == "btn_allow_join", guest.IsVisible("Scrol_chat") || guest.Store.Text("code_GRP") == founder.Store.Text("code_GRP"));
        guest.PressButton("btn_ok");
        // Another change of scene and another refresh give both sides the chance to show the old
        // news again; neither may.
        guest.ReopenMainPage(6);
        founder.AwaitRefresh();
        Assert.Equal((false, false), (guest.IsVisible(told), founder.IsVisible("btn_allow_join")));
        Assert.Empty(founder.Errors.Concat(guest.Errors));
    }

    [Fact]
    public void A_member_who_asks_again_leaves_the_admin_nothing_to_answer()
    {
        using var founder = FriendsTabActions.CreateGroupFounder();
        using var guest = CreateApplicant(founder);
        var group = founder.Town.RequireGroup(founder.Store.Text("code_GRP"));
        // Kept so that the same request can be put back after it has been answered.
        var first = Assert.Single(group.Wishes);
        founder.AwaitRefresh();
        founder.PressButton("btn_allow_join");
        // Sent straight to the server, since the guest is by now a member there. The town must not
        // record a new wish for someone who is already inside.
        guest.SendRequest(Endpoints.addHeart_Req_row_GRP_private, ("code_GRP", group.Code), ("help_Req_counter", -10), ("time_heart", 1));
        Assert.Empty(group.Wishes);

        // One that an earlier town still holds goes with its answer.
        group.Wishes.Add(first);
        // The founder's screen draws the returned wish only after a refresh. Allowing someone who
        // is already a member must still remove it, or the row would come back each time.
        founder.AwaitRefresh();
        founder.PressButton("btn_allow_join");
        founder.AwaitRefresh();
        Assert.Equal((0, false), (group.Wishes.Count, founder.IsVisible("btn_allow_join")));
    }

    /// <summary>
    /// The founder leaves without answering. If the group had no time before the guest asked, the
    /// guest is turned down; after 12 minutes of it, the guest is let in. Either way the waiting
    /// ends with a word.
    /// </summary>
    [Theory]
    [InlineData(0, "Panel_not_let_in")]
    [InlineData(12, "Panel_let_in")]
    public void Who_waits_hears_an_answer_though_the_admin_has_gone(int minutesOfMovingIn, string told)
    {
        using var founder = FriendsTabActions.CreateGroupFounder();
        founder.World.Run(minutesOfMovingIn * 60);
        using var guest = CreateApplicant(founder);
        founder.World.Run(180);
        founder.LeaveGroup();
        founder.World.Run(120);
        // The founder's clock ran 180 + 120 seconds after the request while the guest's stood
        // still. The difference is in seconds, so dividing by 3600 gives the hours to skip.
        guest.SkipHours((founder.Now - guest.Now) / 3600.0);
        guest.AwaitRefresh();
        Assert.True(guest.IsVisible(told));
    }

    /// <summary>
    /// The server carries out the leaving or the change, but its reply is lost. The client must
    /// then take the town's word over its own store: "...." after leaving, town03 after changing.
    /// </summary>
    [Theory]
    [InlineData(false, "....", "Panel_not_member")]
    [InlineData(true, "town03", "Panel_let_in")]
    public void A_member_whose_leaving_was_never_confirmed_learns_where_they_are(bool changes, string group, string told)
    {
        using var game = new TestGameWithTown(group: "town01").OpenFriendsTab();
        game.ChangeReply(changes ? Endpoints.changeGroup_3func : Endpoints.UserLeaveGroup_2func, static reply => reply with { DropsConnection = true }, times: 2);
        if (changes)
        {
            game.SearchGroups("باغ");
            game.JoinGroup("town03");
            game.PressButton("btn_yes_changeGRP", 3);
        }
        else
        {
            game.LeaveGroup();
            game.World.Run(3);
        }
        // The two sides disagree here on purpose: the store still says town01 while the town has
        // already moved the player.
        Assert.Equal((true, "town01", group), (game.IsVisible("panel_check_net"), game.Store.Text("code_GRP"), game.PlayerInTown.GroupCode));
        game.ReopenMainPage();
        game.OpenFriendsTab().SendMessage("سلام");
        game.World.Run(2);
        Assert.Equal((group, true, false), (game.Store.Text("code_GRP"), game.IsVisible(told), game.IsVisible("panel_check_net")));
        // Who changes groups goes without a word.
        Assert.Equal(changes ? 0 : 1, game.Town.RequireGroup("town01").Chat.Count(line => line.Code == game.PlayerInTown.Code && line.Text == MsgClass.LeftNotice));
    }

    [Fact]
    public void A_member_changes_groups_by_the_search_and_leaves_the_old_chat_behind()
    {
        using var game = new TestGameWithTown(group: "town01").OpenFriendsTab();
        var coins = game.Coins;
        game.SendMessage("old words");
        game.World.Run(3);
        // This search finds the player's own group; changing to it is refused in the client,
        // without a request.
        game.SearchGroups("البرز");
        game.JoinGroup("town01");
        game.PressButton("btn_yes_changeGRP", 0.3f);
        Assert.True(game.IsVisible("anim_text_not_join_ozv_group_hastid"));
        Assert.Empty(game.RequestsTo(Endpoints.changeGroup_3func));
        game.PressButton("btn_close");

        game.SearchGroups("باغ");
        game.JoinGroup("town03");
        game.PressButton("btn_yes_changeGRP", 3);
        // A change of groups pays no coins, unlike a first join.
        Assert.Equal(("town03", "town03", coins), (game.Store.Text("code_GRP"), game.PlayerInTown.GroupCode, game.Coins));
        // The new group's chat has to be asked for from 0; a value carried over from town01 would
        // belong to another chat.
        Assert.Equal("0", game.RequestsTo(Endpoints.chatGroupURL2)[^1]["time_payam_akhar"]);
        // Looks at the saved answers as well as the screen, because old words left in storage
        // could be drawn again later.
        Assert.DoesNotContain("old words", string.Concat(game.VisibleMessages.Concat(game.Do(static () => SavedChat.Answers))));
    }

    /// <summary>
    /// The price is 100. With 99 coins a window opens and nothing is sent; with 100 a failed
    /// request costs nothing; only an answered one takes the coins.
    /// </summary>
    [Fact]
    public void Founding_costs_its_price_when_the_server_has_answered()
    {
        using var game = new TestGameWithTown(won: 50, prepare: static store => store.Set("coinNumber", 99)).OpenFriendsTab();
        game.PressButton("btn_CreateGroup", 0.1f);
        // The texts hold the characters that separate fields and rows. They must be replaced
        // before they are stored: ";" becomes "," while "-" and "~" become "_".
        game.EnterText("name_GRP_Input", "a;b-c~sex");
        game.EnterText("disc_GRP_Input", "x;y-z");
        foreach (var button in (string[])["btn_minus", "btn_plus", "btn_plus", "btn_CreateGroup_action"]) game.PressButton(button, 0.5f);
        Assert.Equal((0, false), (game.RequestsTo(Endpoints.CreateGroups_2func).Length, game.Page.Windows.IsEmpty));
        game.PressButton("btn_exit_psnel_shop");

        game.Store.Set("coinNumber", 100);
        game.FailRequests(Endpoints.CreateGroups_2func);
        game.PressButton("btn_CreateGroup_action", 2);
        game.PressButton("btn_ok");
        Assert.Equal(100, game.Coins);
        game.ChangeReply(Endpoints.CreateGroups_2func, static reply => reply with { Delay = TimeSpan.FromSeconds(2) });
        game.PressButton("btn_CreateGroup_action");
        // Pressed again on top of the slow first press. The coins must end at 0 and not at -100,
        // so the price is taken once.
        game.PressButton("btn_CreateGroup_action", 3);

        var group = game.Town.RequireGroup(game.World.DeviceId + "2");
        Assert.Equal(("a,b_c_sex", "x,y_z", 50, 5), (group.Name, group.Text, group.LevelNeed, group.AdRank));
        Assert.Equal((0, 1, 3), (game.Coins, game.Store.Int("role"), game.RequestsTo(Endpoints.CreateGroups_2func).Length));

        game.PressButton("btn_info_GRP");
        game.PressButton("btn_edit_in_panel_info");
        game.EnterText("disc_GRP_Input", "new");
        game.PressButton("btn_UpdateGroups_edit");
        // Only the text was edited, so the level and the openness must come through the saving
        // unchanged.
        Assert.Equal(("new", 50, false), (group.Text, group.LevelNeed, group.IsPrivate));
    }

    /// <summary>
    /// Starts with 500 coins and dies at one save after another. After recovery a stored group must
    /// go with 600 coins when joined or 400 when founded, and "...." with 500; any other pair means
    /// that only half was saved.
    /// </summary>
    [Theory]
    [InlineData(false, 100)]
    [InlineData(true, -100)]
    public void Killed_at_any_save_group_and_coins_have_changed_together_or_not_at_all(bool founds, int coins) => ContestActions.KillAtEachSave(
        saves: 4, group: null,
        risk: (game, mayDie) =>
        {
            game.Store.Set("coinNumber", 500);
            game.OpenFriendsTab().PressButton(founds ? "btn_CreateGroup" : "group_town01/btn_ozvit");
            if (founds) game.EnterText("name_GRP_Input", "چای");
            // What comes before this call is preparation and must not be interrupted; the deaths
            // are meant for the press that follows.
            mayDie();
            game.PressButton(founds ? "btn_CreateGroup_action" : "btn_join");
        },
        recover: game => Assert.Equal(game.Store.Text("code_GRP") == "...." ? 500 : 500 + coins, game.Coins));

    /// <summary>
    /// In "me a b" the second is a. In "a me b" the second is the one leaving, so the first, a,
    /// takes over. In "a b me" it is b. Who is alone names nobody and sends an empty text.
    /// </summary>
    [Theory]
    [InlineData("me a b", "a")]
    [InlineData("a me b", "a")]
    [InlineData("a b me", "b")]
    [InlineData("me", "")]
    public void The_successor_is_the_second_or_else_the_first(string members, string successor)
    {
        // An earlier successor is left in the store to show that it is not sent in place of the
        // new one; after leaving, the field must be empty.
        using var game = new TestGameWithTown(group: "town01", prepare: static store => store.Set("code_user_jaaneshin_admin", "earlier"));
        var me = game.Store.Text("code_user");
        game.ReplaceAnswer(Endpoints.searchUsersOfGroupURL,
            string.Concat(members.Split(' ').Select(one => one == "me" ? $"{me};n;g;g;0;9;1;0;;0-" : $"{one};n;g;g;0;9;0;0;;0-")));
        game.OpenFriendsTab().LeaveGroup();
        Assert.Equal(successor, Assert.Single(game.RequestsTo(Endpoints.UserLeaveGroup_2func))["code_user_jaaneshin_admin"]);
        Assert.Equal("", game.Store.Text("code_user_jaaneshin_admin"));
    }

    /// <summary>
    /// The group's record claims 51 members, which is shown as 50/50. The list has two whole rows
    /// and a broken one, so 2 is reported to the server, and the score is 3 + 10 + 0 + 20 = 33.
    /// </summary>
    [Fact]
    public void The_own_count_is_capped_and_corrected_by_the_members()
    {
        using var game = new TestGameWithTown(group: "town01");
        // Only the first answer is replaced; later ones come from the town again, so the corrected
        // count can be seen.
        game.ReplaceReply(Endpoints.myGroupURL, new("town01;name;0;;0;0;51;0;0-"), times: 1);
        game.ReplaceAnswer(Endpoints.searchUsersOfGroupURL, "a;n;g;g;3;10;1;0;;0-broken;n-b;n;g;g;0;20;0;0;;0-");
        game.OpenFriendsTab();
        Assert.Equal(("50/50", "1/50"), (game.TextOf("txt_number_of_member"), game.TextOf("txt_tedadOnline")));
        game.PressButton("btn_info_GRP");
        Assert.Equal(("33", "2"), (game.TextOf("txt_GrpEmtiaz"), Assert.Single(game.RequestsTo(Endpoints.updateGroup_member))["number_of_member"]));
        Assert.NotEqual("50/50", game.TextOf("txt_number_of_member"));
    }

    [Fact]
    public void A_window_that_was_opened_before_the_record_came_shows_and_edits_the_true_one()
    {
        using var game = new TestGameWithTown(group: "town02");
        var group = game.Town.RequireGroup("town02");
        // The true stands for a private group. It is what the saving must leave in place, so it is
        // written out and not read from the group.
        var before = (group.Text, group.LevelNeed, true);
        game.PlayerInTown.Role = GroupRole.Admin;
        game.ChangeReply(Endpoints.myGroupURL, static reply => reply with { Delay = TimeSpan.FromSeconds(1) });
        game.ChangeReply(Endpoints.searchUsersOfGroupURL, static reply => reply with { Delay = TimeSpan.FromSeconds(1) });
        game.PressButton("tab_dustan", 0.5f);
        // The tab had half a second and the replies take one, so the window opens before the
        // record is there; the 1.5 seconds let it arrive while the window is open.
        game.PressButton("btn_info_GRP", 1.5f);
        Assert.Equal("خصوصی", game.TextOf("txt_GrpType"));
        game.PressButton("btn_edit_in_panel_info");
        // Saved without touching a field. A window still filled with its first values would
        // overwrite the group's text, level and openness here.
        game.PressButton("btn_UpdateGroups_edit");
        Assert.Single(game.RequestsTo(Endpoints.updateGroup_edit));
        Assert.Equal(before, (group.Text, group.LevelNeed, group.IsPrivate));
    }

    [Fact]
    public void The_windows_of_a_group_close_for_who_is_removed()
    {
        using var game = new TestGameWithTown(group: "town01").OpenFriendsTab();
        game.PressButton("btn_info_GRP");
        // Opens the question about leaving on top of the info window, so two windows must close
        // when the notice of removal arrives.
        game.PressButton("btn_leave");
        game.ReplaceAnswer(Endpoints.chatGroupURL2, $"{game.PlayerInTown.Code};n;{MsgClass.RemovedNotice};{game.Now}~");
        game.AwaitRefresh();
        Assert.Equal((true, false, false), (game.IsVisible("Panel_not_member"), game.IsVisible("panel_info_GRP"), game.IsVisible("btn_leave_action")));
    }

    /// <summary>
    /// Covers both ways a leader can go. The heir must become admin in each, and the group must
    /// vanish from the search once the heir has left too.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_heir_leads_and_a_group_that_all_have_left_is_not_found(bool changes)
    {
        using var founder = FriendsTabActions.CreateGroupFounder();
        var code = founder.Store.Text("code_GRP");
        using var heir = new TestGameWithTown(name: "کیان", server: founder.Server).OpenFriendsTab();
        heir.SearchGroups("نبات");
        heir.JoinGroup(code);
        heir.World.Run(5);
        // The leaver's client names the successor from the members it knows, so its own clock has
        // to run after the heir has joined.
        founder.World.Run(5);
        if (changes)
        {
            founder.SearchGroups("باغ");
            founder.JoinGroup("town03");
            founder.PressButton("btn_yes_changeGRP");
        }
        else founder.LeaveGroup();
        // Only who leaves says so; of a change the list of members tells.
        if (changes) heir.PressButton("btn_myTeam");
        Assert.True(heir.World.RunUntil(() => heir.IsVisible("anim_text_new_admin"), 10));
        Assert.Equal((1, !changes), (heir.Store.Int("role"), heir.Town.RequireGroup(code).Chat[^1].Text == MsgClass.LeftNotice));
        heir.LeaveGroup();
        heir.SearchGroups("نبات");
        // The town's group with a matching name is still found, which shows that the search worked
        // and that only the empty group is missing.
        Assert.Equal((true, false), (heir.IsVisible("group_town15"), heir.IsVisible($"group_{code}")));
    }

    [Fact]
    public void Only_an_admin_answers_who_asks_to_be_let_in()
    {
        using var game = FriendsTabActions.CreateGroupMember(requests: "one;a;-10;1~two;b;-10;2~");
        Assert.All(game.FindVisible<Button>("btn_allow_join").Concat(game.FindVisible<Button>("btn_reject_join")), static one => Assert.False(one.Interactable));

        game.PlayerInTown.Role = GroupRole.Admin;
        // The rows on the screen come from a prepared answer, so the town needs the matching wish
        // before it can act on the rejection.
        game.Town.RequireGroup("town01").Wishes.Add(new Wish("two", "b", IsForEntry: true, 2));
        game.World.Run(3);
        // Both rows have a button of this name, so the second is picked by its index; it belongs
        // to "two", and "a" must remain.
        game.Do(game.FindVisible<Button>("btn_reject_join")[1].Press);
        game.World.Run(0.2f);
        Assert.Equal(["two"], game.Town.RequireGroup("town01").Barred);
        Assert.Equal(["a"], game.VisibleTexts("txt_UserName"));

        // The button was drawn while the player was admin. Pressing it after the role is gone must
        // send nothing, so the role counts at the press as well as at the drawing.
        game.Store.Set("role", 0);
        game.PressButton("btn_allow_join");
        Assert.Empty(game.RequestsTo(Endpoints.JoinGroup_2func_GRP_private));
    }

    [Fact]
    public void A_slow_own_record_from_before_the_join_does_not_undo_it()
    {
        using var game = new TestGameWithTown();
        // This record says "no group" and is asked for before the join, but arrives after it: two
        // seconds pass, the player joins, then three more. The later join must win.
        game.ReplaceReply(Endpoints.MyUserURL, new("....;....;-2~") { Delay = TimeSpan.FromSeconds(3) }, times: 1);
        game.OpenFriendsTab().World.Run(2);
        game.JoinGroup("town01");
        game.World.Run(3);
        Assert.Equal(("town01", 1), (game.Store.Text("code_GRP"), game.RequestsTo(Endpoints.MyUserURL).Length));
    }

    [Fact]
    public void Who_was_let_in_while_away_hears_of_it_however_slow_the_server_is()
    {
        using var game = new TestGameWithTown();
        (game.PlayerInTown.GroupCode, game.PlayerInTown.Role) = ("town02", GroupRole.Admitted);
        game.ChangeReply(Endpoints.updateUser, static reply => reply with { Delay = TimeSpan.FromSeconds(6) });
        game.ReopenMainPage();
        // Ten seconds outlast the six that the reply is held back.
        game.OpenFriendsTab().World.Run(10);
        Assert.Equal(("town02", true), (game.Store.Text("code_GRP"), game.IsVisible("Scrol_chat")));
    }

    [Fact]
    public void Who_closes_the_game_before_the_word_has_its_turn_hears_it_at_the_next_start_and_once()
    {
        using var game = new TestGameWithTown(group: "town01");
        // Two earlier windows go through the queue first, so the word about the removal has to
        // wait behind them.
        for (var i = 0; i < 2; i++)
        {
            game.Do(() => game.Page.Windows.Enqueue(static () => Panels.MessageWindow("earlier", "", "")));
            game.World.Run(1);
            game.PressButton("earlier/answers/btn_ok", 1);
        }
        game.Do(game.FindComponent<OwnGroup>().OnRemovedFromGroup);
        game.World.Run(3);
        Assert.False(game.IsVisible("Panel_not_member"));
        // Both restarts use the same store. The first must show the waiting word within 8 seconds;
        // the second must not, because it has been told by then.
        foreach (var told in (bool[])[true, false])
        {
            using var next = new TestGameWithTown(server: game.Server, store: game.Store);
            Assert.Equal(told, next.World.RunUntil(() => next.IsVisible("Panel_not_member"), 8));
        }
    }

    [Fact]
    public void A_group_that_the_server_has_forgotten_lets_its_member_go()
    {
        using var game = new TestGameWithTown(group: "town01");
        var coins = game.Coins;
        // The town no longer counts the player as a member and the group's record is empty. The
        // client must clear its stored code and say so, without touching the coins.
        game.PlayerInTown.GroupCode = TownGroup.None;
        game.ReplaceAnswer(Endpoints.myGroupURL, "");
        game.OpenFriendsTab();
        Assert.Equal(("....", coins, true), (game.Store.Text("code_GRP"), game.Coins, game.IsVisible("Panel_not_member")));
    }
}
