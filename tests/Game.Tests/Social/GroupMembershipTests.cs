/*
 * Tests how players find, join, create, change and leave groups, and how a game follows what the
 * server says about its membership. The game keeps its own copy of the group code and role in its
 * storage, where "...." means no group, while the server holds the binding record; many tests make
 * the two differ and check how they come together again. Joining a private group only sends a
 * request, which an admin accepts or rejects later. Several tests therefore run two games on one
 * server, and the founder's game must be created first because the other one uses its server.
 * Others prepare, delay or drop single responses, or repeat a step with a crash at different
 * saves.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

public class GroupMembershipTests
{
    /// <summary>
    /// Level 19 shows the locked tab, level 20 without a name asks the player to register, and only
    /// level 20 with a name lists groups. The tab is opened twice, but the suggested groups may be
    /// requested only once.
    /// </summary>
    [Theory]
    [InlineData(19, "سارا", "Panel_unlockGroup", 0)]
    [InlineData(20, null, "Panel_Guest_sabte_nam", 0)]
    [InlineData(20, "سارا", "group_town01", 1)]
    public void The_friends_tab_requires_level_20_and_a_player_name(int wonLevels, string? playerName, string expectedElement, int expectedRequests)
    {
        using var game = new TestGameWithLocalServer(wonLevels, playerName).OpenFriendsTab();
        game.PressButton("tab_main");
        Assert.Equal((true, expectedRequests),
            (game.OpenFriendsTab().IsVisible(expectedElement), game.GetReceivedRequests(Endpoints.searchGroup_pishnahadiURL).Length));
    }

    /// <summary>
    /// The four dots are long enough but contain no letters, so they are refused like the
    /// two-letter text. The characters &amp; and = have a meaning in web requests and must reach
    /// the server as part of the name; no group has this name, so the empty result appears.
    /// </summary>
    [Theory]
    [InlineData("با", "anim_text_error_msg_in_searchGRP", 0)]
    [InlineData("....", "anim_text_error_msg_in_searchGRP", 0)]
    [InlineData("باغ", "group_town03", 1)]
    [InlineData("a&b=c", "found/empty", 1)]
    public void A_group_search_needs_at_least_three_letters(string searchText, string expectedElement, int expectedRequests)
    {
        using var game = new TestGameWithLocalServer().OpenFriendsTab();
        game.SearchGroups(searchText);
        Assert.Equal((true, expectedRequests), (game.IsVisible(expectedElement), game.GetReceivedRequests(Endpoints.searchGroupURL).Length));
        // After a refused search the input has the focus again, so that the player can correct the
        // text at once. After a real search it does not.
        Assert.Equal(expectedRequests == 0, game.RunInWorld(() => game.FindVisibleElements<TextField>("name_GRP_Input_search")[0].IsFocused));
    }

    /// <summary>Players may type a group's name with a space instead of a zero-width non-joiner, or with letters from an Arabic keyboard.</summary>
    [Theory]
    [InlineData("\u200C", " ")]
    [InlineData("یک", "يك")]
    [InlineData("آ", "ا")]
    public void Group_search_ignores_spelling_variants_of_Persian_letters(string displayedLetters, string typedLetters)
    {
        using var game = new TestGameWithLocalServer();
        // Starts from the displayed name, with its non-joiners inserted, and replaces each letter
        // found in displayedLetters by the one at the same position in typedLetters. With "یک" and
        // "يك", the letter at position 1 becomes the Arabic form at position 1. Both texts must
        // therefore have the same length.
        string GetTypedName(PlayerGroup group) =>
            string.Concat(PersianText.InsertZeroWidthNonJoiners(group.Name)
                .Select(letter => displayedLetters.IndexOf(letter) is >= 0 and var letterIndex ? typedLetters[letterIndex] : letter));
        // Searches for every group by its typed name and keeps the names whose result lacks the
        // group's code. If the test fails, the output thus lists the names that could not be
        // found.
        Assert.Empty(game.ServerState.Groups.ToArray()
            .Where(group => !game.SendRequest(Endpoints.searchGroupURL, ("name_GRP", GetTypedName(group)))!.Contains(group.Code)).Select(GetTypedName));
        // A search text without any letters must find nothing instead of matching each group.
        Assert.Equal("", game.SendRequest(Endpoints.searchGroupURL, ("name_GRP", "؟؟؟")));
    }

    /// <summary>
    /// A group with 49 members has room for one more, and one with 50 is full. The required level
    /// matters only for groups found by search, where 30 is accepted and 31 refused; the suggested
    /// group in the first row asks for level 100 and still accepts the player. In the last row the
    /// server itself refuses.
    /// </summary>
    [Theory]
    [InlineData(49, 100, false, "", null)]
    [InlineData(50, 0, false, "", "anim_text_error_msg_in_joinGRP")]
    [InlineData(10, 30, true, "", null)]
    [InlineData(10, 31, true, "", "anim_text_no_enough_level")]
    [InlineData(10, 0, true, "user_block_shode", "anim_text_not_join_blockShodid")]
    public void Joining_a_group_fails_if_it_is_full_the_level_is_too_low_or_the_player_is_blocked(
        int memberCount, int requiredLevel, bool usesSearch, string joinResponse, string? expectedErrorElement)
    {
        using var game = new TestGameWithLocalServer();
        var coinsBefore = game.Coins;
        // The first record, "short;1", has too few fields and must be skipped. In the second one
        // the fifth field is the required level and the seventh the number of members.
        game.ReplaceResponseText(
            usesSearch ? Endpoints.searchGroupURL : Endpoints.searchGroup_pishnahadiURL, $"short;1-town01;a;99;;{requiredLevel};0;{memberCount};0;0-");
        // Without a prepared answer the local server handles the joining itself, so the successful
        // rows go through its real code.
        if (joinResponse.Length > 0) game.ReplaceResponseText(Endpoints.JoinGroup_2func, joinResponse);
        game.OpenFriendsTab();
        if (usesSearch) game.SearchGroups("any");
        game.JoinGroup("town01");
        Assert.True(game.IsVisible(expectedErrorElement ?? "Scrol_chat"));
        // Only a successful joining stores the group's code and pays 100 coins. After a refusal
        // both values must be as before.
        Assert.Equal(expectedErrorElement == null ? ("town01", coinsBefore + 100) : ("....", coinsBefore), (game.Storage.GetText("code_GRP"), game.Coins));
    }

    [Fact]
    public void Late_responses_from_two_private_groups_are_announced_in_a_single_window()
    {
        using var game = new TestGameWithLocalServer();
        game.ReplaceResponseText(Endpoints.searchGroup_pishnahadiURL, "short;1-one;a;99;;0;1;9;0;0-two;b;99;;0;1;9;0;0-");
        // Both requests are answered five seconds late, so the first answer is still missing when
        // the second request is sent.
        game.ReplaceResponse(Endpoints.addHeart_Req_row_GRP_private, new ServerResponse { Delay = TimeSpan.FromSeconds(5) });
        game.OpenFriendsTab().JoinGroup("one");
        game.PressButton("btn_close");
        game.JoinGroup("two");
        game.World.RunForSeconds(6);
        Assert.Equal(2, game.GetReceivedRequests(Endpoints.addHeart_Req_row_GRP_private).Length);
        // Both answers have arrived by now. The second one must not open another window on top of
        // the first.
        Assert.Single(game.FindVisibleElements<Window>("panel_anim_text_send_admin_privateGRP"));
    }

    [Fact]
    public void A_private_group_accepts_the_player_later_and_the_joining_reward_is_paid_once()
    {
        using var game = new TestGameWithLocalServer().OpenFriendsTab();
        var coinsBefore = game.Coins;
        // The two failing requests make the first attempt end with an error. Nothing may be paid
        // for it, and the join button must still work afterwards.
        game.FailNextTwoRequests(Endpoints.addHeart_Req_row_GRP_private);
        game.JoinGroup("town02");
        game.World.RunForSeconds(2);
        game.PressButton("btn_ok");
        Assert.Equal(coinsBefore, game.Coins);
        game.PressButton("btn_join");
        game.PressButton("btn_ok");
        // The request has been sent, but the player is in no group yet. The button of the second
        // group in the list, town02, says that the request is waiting for approval.
        Assert.Equal(("....", "منتظر تایید"), (game.Storage.GetText("code_GRP"), game.FindVisibleElements<Button>("btn_ozvit")[1].Text));

        // During these 80 seconds the group's side accepts the request, and the game must notice
        // this by itself and open the chat.
        game.World.RunForSeconds(80);
        Assert.Equal(("town02", true), (game.Storage.GetText("code_GRP"), game.IsVisible("Scrol_chat")));
        game.LeaveGroup();
        Assert.Equal((-1, MsgClass.LeftNoticeMarker), (game.Storage.GetInt("role"), game.ServerState.GetExistingGroup("town02").Chat[^1].Text));
        game.JoinGroup("town01");
        // The reward for town02 has already been paid. Joining another group after leaving adds
        // nothing, so the total gain stays at 100.
        Assert.Equal(("town01", coinsBefore + 100), (game.PlayerOnServer.GroupCode, game.Coins));
    }

    /// <summary>
    /// Makes the founder's group private before the second player joins, so that the joining
    /// becomes a request waiting for an answer. The caller owns the returned game and must close it
    /// before founderGame, whose server it uses; using declarations in this order do that.
    /// </summary>
    private static TestGameWithLocalServer CreateGameOfApplicant(TestGameWithLocalServer founderGame)
    {
        founderGame.ServerState.GetExistingGroup(founderGame.Storage.GetText("code_GRP")).IsPrivate = true;
        var applicantGame = new TestGameWithLocalServer(playerName: "کیان", server: founderGame.Server).OpenFriendsTab();
        applicantGame.SearchGroups("نبات");
        applicantGame.JoinGroup(founderGame.Storage.GetText("code_GRP"));
        applicantGame.PressButton("btn_ok");
        return applicantGame;
    }

    /// <summary>
    /// The applicant hears of the answer either in the open friends tab, through the regular
    /// refresh, or on the main page after it has been reopened.
    /// </summary>
    [Theory]
    [InlineData(true, "btn_allow_join", "Panel_let_in")]
    [InlineData(true, "btn_reject_join", "Panel_not_let_in")]
    [InlineData(false, "btn_allow_join", "Panel_let_in")]
    [InlineData(false, "btn_reject_join", "Panel_not_let_in")]
    public void An_applicant_is_told_whether_the_admin_accepted_or_rejected_the_join_request(bool opensFriendsTab, string adminButton, string expectedWindow)
    {
        using var founderGame = FriendsTabTestHelpers.CreateGameAsGroupFounder();
        using var applicantGame = CreateGameOfApplicant(founderGame);
        // The page is reopened before the admin answers, so the open request must survive in the
        // game's storage.
        applicantGame.ReopenMainPage();
        if (opensFriendsTab)
        {
            applicantGame.OpenFriendsTab().SearchGroups("نبات");
            applicantGame.WaitForChatRefresh();
            Assert.Contains("منتظر تایید", applicantGame.FindVisibleElements<Button>("btn_ozvit").Select(static element => element.Text));
        }
        founderGame.WaitForChatRefresh();
        founderGame.PressButton(adminButton);
        if (opensFriendsTab) applicantGame.WaitForChatRefresh();
        else applicantGame.ReopenMainPage(6);
        Assert.True(applicantGame.IsVisible(expectedWindow));
        // After an acceptance the player is in the chat, or at least the group's code is stored,
        // since the chat is not visible from the main page. After a rejection neither may be true.
        Assert.Equal(adminButton == "btn_allow_join",
            applicantGame.IsVisible("Scrol_chat") || applicantGame.Storage.GetText("code_GRP") == founderGame.Storage.GetText("code_GRP"));
        applicantGame.PressButton("btn_ok");
        // The answer is announced only once. Another start must not show it again, and the admin's
        // list must no longer offer the request.
        applicantGame.ReopenMainPage(6);
        founderGame.WaitForChatRefresh();
        Assert.Equal((false, false), (applicantGame.IsVisible(expectedWindow), founderGame.IsVisible("btn_allow_join")));
        Assert.Empty(founderGame.LoggedErrors.Concat(applicantGame.LoggedErrors));
    }

    [Fact]
    public void If_two_groups_refuse_the_player_at_the_same_time_both_refusals_are_shown()
    {
        using var game = new TestGameWithLocalServer();
        // Both groups are marked as private by the 1 in the sixth field, so joining either of them
        // sends only a request. They exist in this response but not on the server.
        game.ReplaceResponseText(Endpoints.searchGroup_pishnahadiURL, "one;a;99;;0;1;9;0;0-two;b;99;;0;1;9;0;0-");
        game.ReplaceResponseText(Endpoints.addHeart_Req_row_GRP_private, "");
        game.OpenFriendsTab();
        foreach (var groupCode in (string[])["one", "two"])
        {
            game.JoinGroup(groupCode);
            game.PressButton("btn_ok");
        }
        game.WaitForChatRefresh();
        Assert.True(game.IsVisible("Panel_not_let_in"));
        // Closing the first refusal must not discard the second one, which appears after the
        // change to the main tab.
        game.PressButton("btn_ok");
        game.PressButton("tab_main", 2);
        Assert.True(game.IsVisible("Panel_not_let_in"));
    }

    [Fact]
    public void A_join_request_whose_response_arrives_after_joining_another_group_is_not_reported_as_refused()
    {
        using var game = new TestGameWithLocalServer().OpenFriendsTab();
        // The answer for town02 takes three seconds. In that time the player closes the window and
        // joins town01, which lets members in at once.
        game.ModifyResponse(Endpoints.addHeart_Req_row_GRP_private, static response => response with { Delay = TimeSpan.FromSeconds(3) });
        game.JoinGroup("town02");
        game.PressButton("btn_close");
        game.JoinGroup("town01");
        game.World.RunForSeconds(3);
        Assert.False(game.IsVisible("panel_anim_text_send_admin_privateGRP"));
        game.WaitForChatRefresh();
        // The open request has lost its meaning with the joining of another group. The game runs
        // for eight more seconds to show that no refusal appears later.
        Assert.Equal(("town01", false), (game.Storage.GetText("code_GRP"), game.World.RunUntil(() => game.IsVisible("Panel_not_let_in"), 8)));
    }

    /// <summary>
    /// Between the acceptance and the last save, the game's storage can hold the request and the
    /// new membership in any half-finished combination. The scenario is repeated with a crash at
    /// each of five saves, and after no restart may the missing request be read as a refusal.
    /// </summary>
    [Fact]
    public void A_crash_while_entering_a_private_group_does_not_make_its_admin_seem_to_refuse() => ContestTestHelpers.RepeatWithCrashAtEachSave(
        saveCount: 5, groupCode: null,
        playUntilCrash: (game, enableCrash) =>
        {
            game.OpenFriendsTab().JoinGroup("town02");
            // Crashes are enabled only after the request has been sent, so the saves that count
            // are those made while entering the group.
            enableCrash();
            // Imitates the admin's acceptance directly on the server: the request disappears and
            // the player's record names the group. The game learns of it through the fetch below.
            game.ServerState.GetExistingGroup("town02").Wishes.Clear();
            (game.PlayerOnServer.GroupCode, game.PlayerOnServer.Role) = ("town02", GroupRole.Admitted);
            game.RunInWorld(game.ServerClient.FetchPlayerGroup);
            game.World.RunForSeconds(1);
        },
        checkAfterRestart: game => Assert.False(game.World.RunUntil(() => game.IsVisible("Panel_not_let_in"), 8)));

    [Fact]
    public void A_join_request_from_someone_who_is_already_a_member_is_discarded()
    {
        using var founderGame = FriendsTabTestHelpers.CreateGameAsGroupFounder();
        using var applicantGame = CreateGameOfApplicant(founderGame);
        var group = founderGame.ServerState.GetExistingGroup(founderGame.Storage.GetText("code_GRP"));
        var joinRequest = Assert.Single(group.Wishes);
        founderGame.WaitForChatRefresh();
        founderGame.PressButton("btn_allow_join");
        // The request goes straight to the server, since the game no longer offers it to a member.
        // The value -10 in help_Req_counter marks a join request, in contrast to a request for
        // hearts.
        applicantGame.SendRequest(Endpoints.addHeart_Req_row_GRP_private, ("code_GRP", group.Code), ("help_Req_counter", -10), ("time_heart", 1));
        Assert.Empty(group.Wishes);

        // Data from an older version may contain a join request from someone who is already a member. The request must disappear when the admin answers it.
        group.Wishes.Add(joinRequest);
        founderGame.WaitForChatRefresh();
        founderGame.PressButton("btn_allow_join");
        founderGame.WaitForChatRefresh();
        Assert.Equal((0, false), (group.Wishes.Count, founderGame.IsVisible("btn_allow_join")));
    }

    /// <summary>
    /// Without the 12 minutes nobody else is in the group when the admin leaves, so the request is
    /// refused. With them, others can join while the group is still open, and a member who takes
    /// over can accept it.
    /// </summary>
    [Theory]
    [InlineData(0, "Panel_not_let_in")]
    [InlineData(12, "Panel_let_in")]
    public void A_join_request_is_answered_even_if_the_admin_leaves_the_group(int minutesBeforeRequest, string expectedWindow)
    {
        using var founderGame = FriendsTabTestHelpers.CreateGameAsGroupFounder();
        founderGame.World.RunForSeconds(minutesBeforeRequest * 60);
        using var applicantGame = CreateGameOfApplicant(founderGame);
        founderGame.World.RunForSeconds(180);
        founderGame.LeaveGroup();
        founderGame.World.RunForSeconds(120);
        // Since the request only the founder's game has run, for 180 + 120 seconds. The
        // applicant's clock is brought level with it before the answer is looked for.
        applicantGame.SkipHours((founderGame.Now - applicantGame.Now) / 3600.0);
        applicantGame.WaitForChatRefresh();
        Assert.True(applicantGame.IsVisible(expectedWindow));
    }

    [Theory]
    [InlineData(false, "....", "Panel_not_member")]
    [InlineData(true, "town03", "Panel_let_in")]
    public void After_an_unconfirmed_leave_request_the_game_shows_the_players_actual_group(
        bool joinsAnotherGroup, string expectedGroupCode, string expectedWindow)
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01").OpenFriendsTab();
        // The server carries out the first request, but the connection drops before its answer
        // arrives, and the same happens once more. The game therefore cannot know that the player
        // has already left.
        game.ModifyResponse(joinsAnotherGroup
            ? Endpoints.changeGroup_3func
            : Endpoints.UserLeaveGroup_2func, static response => response with { DropsConnection = true }, requestCount: 2);
        if (joinsAnotherGroup)
        {
            game.SearchGroups("باغ");
            game.JoinGroup("town03");
            game.PressButton("btn_yes_changeGRP", 3);
        }
        else
        {
            game.LeaveGroup();
            game.World.RunForSeconds(3);
        }
        // At this point the two sides disagree: the game still stores town01, while the server has
        // the player in no group or in town03.
        Assert.Equal((true, "town01", expectedGroupCode), (game.IsVisible("panel_check_net"), game.Storage.GetText("code_GRP"), game.PlayerOnServer.GroupCode));
        game.ReopenMainPage();
        // Writing into the old chat makes the game find out. It must adopt the server's state and
        // explain it with the matching window, not with another connection error.
        game.OpenFriendsTab().SendChatMessage("سلام");
        game.World.RunForSeconds(2);
        Assert.Equal((expectedGroupCode, true, false), (game.Storage.GetText("code_GRP"), game.IsVisible(expectedWindow), game.IsVisible("panel_check_net")));
        // If a player only leaves the group, its chat announces this. If the player moves to another group, the old group's chat announces nothing.
        Assert.Equal(joinsAnotherGroup
            ? 0
            : 1, game.ServerState.GetExistingGroup(
                "town01").Chat.Count(line => line.Code == game.PlayerOnServer.Code && line.Text == MsgClass.LeftNoticeMarker));
    }

    [Fact]
    public void Changing_groups_through_the_search_clears_the_old_chat()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01").OpenFriendsTab();
        var coinsBefore = game.Coins;
        game.SendChatMessage("old words");
        game.World.RunForSeconds(3);
        // This search finds the player's own group. Changing to it must be refused by the game
        // itself, without any request to the server.
        game.SearchGroups("البرز");
        game.JoinGroup("town01");
        game.PressButton("btn_yes_changeGRP", 0.3f);
        Assert.True(game.IsVisible("anim_text_not_join_ozv_group_hastid"));
        Assert.Empty(game.GetReceivedRequests(Endpoints.changeGroup_3func));
        game.PressButton("btn_close");

        game.SearchGroups("باغ");
        game.JoinGroup("town03");
        game.PressButton("btn_yes_changeGRP", 3);
        // Changing groups pays no joining reward, so the coins stay the same.
        Assert.Equal(("town03", "town03", coinsBefore), (game.Storage.GetText("code_GRP"), game.PlayerOnServer.GroupCode, game.Coins));
        // The new chat must be requested from time 0. With the time of the old group's last
        // message, earlier messages of the new group would be missing.
        Assert.Equal("0", game.GetReceivedRequests(Endpoints.chatGroupURL2)[^1]["time_payam_akhar"]);
        // The old messages must be gone from the saved responses too, or they would return when
        // the chat is opened again.
        Assert.DoesNotContain("old words",
            string.Concat(game.VisibleChatMessages.Concat(game.RunInWorld(static () => SavedChatResponses.ServerResponsesWithMessages))));
    }

    [Fact]
    public void Creating_a_group_costs_coins_only_after_the_server_has_confirmed_it()
    {
        // Creating a group costs 100 coins, so 99 are just too few.
        using var game = new TestGameWithLocalServer(wonLevels: 50, prepareStorage: static storage => storage.Set("coinNumber", 99)).OpenFriendsTab();
        game.PressButton("btn_CreateGroup", 0.1f);
        // Name and description are sent with the separators replaced in the same way as in chat
        // messages, since group records use them too.
        game.EnterText("name_GRP_Input", "a;b-c~sex");
        game.EnterText("disc_GRP_Input", "x;y-z");
        foreach (var button in (string[])["btn_minus", "btn_plus", "btn_plus", "btn_CreateGroup_action"]) game.PressButton(button, 0.5f);
        // Without enough coins no request is sent. A window is still open, so what was entered is
        // not lost.
        Assert.Equal((0, false), (game.GetReceivedRequests(Endpoints.CreateGroups_2func).Length, game.Page.Windows.HasNoOpenWindow));
        game.PressButton("btn_exit_psnel_shop");

        game.Storage.Set("coinNumber", 100);
        // The server cannot be reached for two requests. The coins must remain until it has
        // confirmed the group.
        game.FailNextTwoRequests(Endpoints.CreateGroups_2func);
        game.PressButton("btn_CreateGroup_action", 2);
        game.PressButton("btn_ok");
        Assert.Equal(100, game.Coins);
        game.ModifyResponse(Endpoints.CreateGroups_2func, static response => response with { Delay = TimeSpan.FromSeconds(2) });
        game.PressButton("btn_CreateGroup_action");
        // This second press falls into the two seconds in which the first is still unanswered. It
        // must neither send another request nor cost coins again.
        game.PressButton("btn_CreateGroup_action", 3);

        var group = game.ServerState.GetExistingGroup(game.World.DeviceId + "2");
        Assert.Equal(("a,b_c_sex", "x,y_z", 50, 5), (group.Name, group.Text, group.LevelNeed, group.AdRank));
        // The three requests are the two failed ones and the single successful one. The price is
        // paid once, and role 1 makes the player the group's admin.
        Assert.Equal((0, 1, 3), (game.Coins, game.Storage.GetInt("role"), game.GetReceivedRequests(Endpoints.CreateGroups_2func).Length));

        game.PressButton("btn_info_GRP");
        game.PressButton("btn_edit_in_panel_info");
        // Only the description is changed. The required level and the open access must be sent
        // back unchanged with it.
        game.EnterText("disc_GRP_Input", "new");
        game.PressButton("btn_UpdateGroups_edit");
        Assert.Equal(("new", 50, false), (group.Text, group.LevelNeed, group.IsPrivate));
    }

    /// <summary>
    /// Creating costs 100 coins and joining pays 100, so a restarted game has 400 or 600 coins if
    /// it is in a group and 500 if not. Any other total would mean that coins and membership were
    /// saved apart.
    /// </summary>
    [Theory]
    [InlineData(false, 100)]
    [InlineData(true, -100)]
    public void After_a_crash_coins_have_changed_only_if_the_player_has_joined_the_group(bool createsGroup, int expectedCoinChange) =>
        ContestTestHelpers.RepeatWithCrashAtEachSave(
        saveCount: 4, groupCode: null,
        playUntilCrash: (game, enableCrash) =>
        {
            game.Storage.Set("coinNumber", 500);
            game.OpenFriendsTab().PressButton(createsGroup ? "btn_CreateGroup" : "group_town01/btn_ozvit");
            if (createsGroup) game.EnterText("name_GRP_Input", "چای");
            // The coins and the entered name are in place before crashes are enabled, so that only
            // the saves of the joining or creating itself are interrupted.
            enableCrash();
            game.PressButton(createsGroup ? "btn_CreateGroup_action" : "btn_join");
        },
        checkAfterRestart: game => Assert.Equal(game.Storage.GetText("code_GRP") == "...." ? 500 : 500 + expectedCoinChange, game.Coins));

    /// <summary>
    /// The rows expect the member directly before the admin in the list, and the one after only if
    /// the admin comes first: "a b me" gives b, while "me a b" gives a. An admin who is alone sends
    /// an empty code.
    /// </summary>
    [Theory]
    [InlineData("me a b", "a")]
    [InlineData("a me b", "a")]
    [InlineData("a b me", "b")]
    [InlineData("me", "")]
    public void When_an_admin_leaves_the_next_member_in_the_list_becomes_admin(string memberCodes, string expectedSuccessor)
    {
        // The storage already names a successor from before. It must be replaced even if there is
        // nobody to take over, as in the last row, and be empty after leaving.
        using var game = new TestGameWithLocalServer(
            groupCode: "town01", prepareStorage: static storage => storage.Set("code_user_jaaneshin_admin", "earlier"));
        var ownCode = game.Storage.GetText("code_user");
        // "me" stands for the player's own code, whose record has a 1 in the seventh field for the
        // admin's role; the others have 0 there.
        game.ReplaceResponseText(Endpoints.searchUsersOfGroupURL,
            string.Concat(memberCodes.Split(' ').Select(text => text == "me" ? $"{ownCode};n;g;g;0;9;1;0;;0-" : $"{text};n;g;g;0;9;0;0;;0-")));
        game.OpenFriendsTab().LeaveGroup();
        Assert.Equal(expectedSuccessor, Assert.Single(game.GetReceivedRequests(Endpoints.UserLeaveGroup_2func))["code_user_jaaneshin_admin"]);
        Assert.Equal("", game.Storage.GetText("code_user_jaaneshin_admin"));
    }

    [Fact]
    public void The_displayed_member_count_is_limited_to_50_and_corrected_by_the_member_list()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // The group's record claims 51 members, one more than possible, so the label must stop at
        // 50. Later requests get the server's own answer.
        game.ReplaceResponse(Endpoints.myGroupURL, new("town01;name;0;;0;0;51;0;0-"), requestCount: 1);
        // The list holds two complete members and one broken record, which must not be counted.
        game.ReplaceResponseText(Endpoints.searchUsersOfGroupURL, "a;n;g;g;3;10;1;0;;0-broken;n-b;n;g;g;0;20;0;0;;0-");
        game.OpenFriendsTab();
        Assert.Equal(("50/50", "1/50"), (game.GetLabelText("txt_number_of_member"), game.GetLabelText("txt_tedadOnline")));
        game.PressButton("btn_info_GRP");
        // The group's points of 33 are the sum of the fifth and sixth fields of both members: 3 +
        // 10 + 0 + 20. The corrected count of 2 is also reported to the server.
        Assert.Equal(("33", "2"),
            (game.GetLabelText("txt_GrpEmtiaz"), Assert.Single(game.GetReceivedRequests(Endpoints.updateGroup_member))["number_of_member"]));
        Assert.NotEqual("50/50", game.GetLabelText("txt_number_of_member"));
    }

    [Fact]
    public void Group_settings_that_load_late_are_shown_and_not_overwritten_by_saving()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town02");
        var group = game.ServerState.GetExistingGroup("town02");
        var originalSettings = (group.Text, group.LevelNeed, true);
        game.PlayerOnServer.Role = GroupRole.Admin;
        // The settings and the member list take a second each, so the information window is opened
        // before they have arrived and must fill itself in afterwards.
        game.ModifyResponse(Endpoints.myGroupURL, static response => response with { Delay = TimeSpan.FromSeconds(1) });
        game.ModifyResponse(Endpoints.searchUsersOfGroupURL, static response => response with { Delay = TimeSpan.FromSeconds(1) });
        game.PressButton("tab_dustan", 0.5f);
        game.PressButton("btn_info_GRP", 1.5f);
        Assert.Equal("خصوصی", game.GetLabelText("txt_GrpType"));
        game.PressButton("btn_edit_in_panel_info");
        // Saves without any change by the player. If the edit window had been filled with empty
        // values instead of the loaded ones, this would overwrite the description, the level and
        // the private access on the server.
        game.PressButton("btn_UpdateGroups_edit");
        Assert.Single(game.GetReceivedRequests(Endpoints.updateGroup_edit));
        Assert.Equal(originalSettings, (group.Text, group.LevelNeed, group.IsPrivate));
    }

    [Fact]
    public void Saving_the_group_settings_keeps_the_current_member_count()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        game.PlayerOnServer.Role = GroupRole.Admin;
        game.OpenFriendsTab();
        game.PressButton("btn_info_GRP");
        game.PressButton("btn_edit_in_panel_info");
        // While the edit window is open, the count on the server changes to 12. The notice of a
        // new member in the chat makes the game request the group's record again.
        game.ReplaceResponse(Endpoints.myGroupURL, new("town01;name;0;;0;0;12;0;0-"));
        game.ReplaceResponseText(Endpoints.chatGroupURL2, $"a;n;{MsgClass.JoinedNoticeMarker};{game.Now}~");
        game.WaitForChatRefresh();
        game.PressButton("btn_UpdateGroups_edit");
        // Saving must not bring back the count that was known when the edit window was opened.
        Assert.Equal("12/50", game.GetLabelText("txt_number_of_member"));
    }

    [Fact]
    public void Group_windows_close_when_the_player_is_removed_from_the_group()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01").OpenFriendsTab();
        game.PressButton("btn_info_GRP");
        game.PressButton("btn_leave");
        // The notice names the player's own code and the current time, so the game takes it as the
        // player's own removal. The information window and the question about leaving no longer
        // apply and must close.
        game.ReplaceResponseText(Endpoints.chatGroupURL2, $"{game.PlayerOnServer.Code};n;{MsgClass.RemovedNoticeMarker};{game.Now}~");
        game.WaitForChatRefresh();
        Assert.Equal((true, false, false), (game.IsVisible("Panel_not_member"), game.IsVisible("panel_info_GRP"), game.IsVisible("btn_leave_action")));
    }

    [Fact]
    public void A_removed_player_is_told_only_once_if_the_chat_and_the_players_record_report_the_removal_at_the_same_time()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01").OpenFriendsTab();
        game.PressButton("tab_main");
        (game.PlayerOnServer.GroupCode, game.PlayerOnServer.Role) = (PlayerGroup.None, GroupRole.Dismissed);
        // The player's record on the server already says that the player was dismissed, and now
        // the chat says so as well. Whichever arrives first must open the window, and the other
        // must be ignored.
        game.ReplaceResponseText(Endpoints.chatGroupURL2, $"{game.PlayerOnServer.Code};n;{MsgClass.RemovedNoticeMarker};{game.Now}~");
        game.OpenFriendsTab().World.RunForSeconds(4);
        game.PressButton("btn_ok");
        // Three more seconds on another tab give a second announcement the chance to appear, after
        // the first one has been closed.
        game.PressButton("tab_main", 3);
        Assert.False(game.IsVisible("Panel_not_member"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void When_the_admin_leaves_another_member_takes_over_and_an_empty_group_disappears(bool joinsAnotherGroup)
    {
        using var founderGame = FriendsTabTestHelpers.CreateGameAsGroupFounder();
        var groupCode = founderGame.Storage.GetText("code_GRP");
        using var successorGame = new TestGameWithLocalServer(playerName: "کیان", server: founderGame.Server).OpenFriendsTab();
        successorGame.SearchGroups("نبات");
        successorGame.JoinGroup(groupCode);
        // Both games run for a while after the joining, so that each can learn of the other member
        // before the admin leaves.
        successorGame.World.RunForSeconds(5);
        founderGame.World.RunForSeconds(5);
        if (joinsAnotherGroup)
        {
            founderGame.SearchGroups("باغ");
            founderGame.JoinGroup("town03");
            founderGame.PressButton("btn_yes_changeGRP");
        }
        else founderGame.LeaveGroup();
        // If the old admin moves to another group, the chat announces nothing. The new admin's game notices the change when the list of members opens.
        if (joinsAnotherGroup) successorGame.PressButton("btn_myTeam");
        Assert.True(successorGame.World.RunUntil(() => successorGame.IsVisible("anim_text_new_admin"), 10));
        // The successor has role 1 either way. The last chat line is a notice of leaving only if
        // the old admin did not move to another group.
        Assert.Equal((1, !joinsAnotherGroup),
            (successorGame.Storage.GetInt("role"), successorGame.ServerState.GetExistingGroup(groupCode).Chat[^1].Text == MsgClass.LeftNoticeMarker));
        successorGame.LeaveGroup();
        successorGame.SearchGroups("نبات");
        // With its last member gone the group must be missing from the search. That another group
        // is still found shows that the search itself worked.
        Assert.Equal((true, false), (successorGame.IsVisible("group_town15"), successorGame.IsVisible($"group_{groupCode}")));
    }

    [Fact]
    public void Only_a_group_admin_can_accept_or_reject_join_requests()
    {
        using var game = FriendsTabTestHelpers.CreateGameAsGroupMember(heartRequests: "one;a;-10;1~two;b;-10;2~");
        // An ordinary member sees the buttons but cannot use them.
        Assert.All(game.FindVisibleElements<Button>("btn_allow_join").Concat(game.FindVisibleElements<Button>("btn_reject_join")),
            static button => Assert.False(button.IsInteractable));

        game.PlayerOnServer.Role = GroupRole.Admin;
        // The server needs its own entry for the second request, since the list on the screen
        // comes from a prepared response.
        game.ServerState.GetExistingGroup("town01").Wishes.Add(new HeartOrJoinRequest("two", "b", IsForEntry: true, 2));
        game.World.RunForSeconds(3);
        // The second button belongs to the request of "two". Only that player may be barred, and
        // the request of the other one must stay in the list.
        game.RunInWorld(game.FindVisibleElements<Button>("btn_reject_join")[1].ClickIfUsable);
        game.World.RunForSeconds(0.2f);
        Assert.Equal(["two"], game.ServerState.GetExistingGroup("town01").Barred);
        Assert.Equal(["a"], game.ReadVisibleLabels("txt_UserName"));

        // Takes the role away in the storage while the button on the screen is still usable. The
        // press must check the current role and send nothing.
        game.Storage.Set("role", 0);
        game.PressButton("btn_allow_join");
        Assert.Empty(game.GetReceivedRequests(Endpoints.JoinGroup_2func_GRP_private));
    }

    [Fact]
    public void An_outdated_player_record_that_arrives_late_does_not_undo_joining_a_group()
    {
        using var game = new TestGameWithLocalServer();
        // This record says that the player has no group. It is requested before the player joins
        // and arrives a second or so afterwards.
        game.ReplaceResponse(Endpoints.MyUserURL, new("....;....;-2~") { Delay = TimeSpan.FromSeconds(3) }, requestCount: 1);
        game.OpenFriendsTab().World.RunForSeconds(2);
        game.JoinGroup("town01");
        game.World.RunForSeconds(3);
        // The record was requested only once, so no later answer can have repaired a membership
        // that was wrongly removed.
        Assert.Equal(("town01", 1), (game.Storage.GetText("code_GRP"), game.GetReceivedRequests(Endpoints.MyUserURL).Length));
    }

    [Fact]
    public void A_player_accepted_while_offline_enters_the_group_even_if_the_server_is_slow()
    {
        using var game = new TestGameWithLocalServer();
        (game.PlayerOnServer.GroupCode, game.PlayerOnServer.Role) = ("town02", GroupRole.Admitted);
        // Saving the player's data takes six seconds. The ten seconds below leave enough time to
        // enter the group after that.
        game.ModifyResponse(Endpoints.updateUser, static response => response with { Delay = TimeSpan.FromSeconds(6) });
        game.ReopenMainPage();
        game.OpenFriendsTab().World.RunForSeconds(10);
        Assert.Equal(("town02", true), (game.Storage.GetText("code_GRP"), game.IsVisible("Scrol_chat")));
    }

    [Fact]
    public void An_accepted_join_request_is_noticed_even_if_each_response_takes_longer_than_the_refresh_interval()
    {
        using var game = new TestGameWithLocalServer().OpenFriendsTab();
        game.JoinGroup("town02");
        game.PressButton("btn_ok");
        // Each answer takes longer than the pause between two refreshes. If a refresh dropped the
        // unfinished request before it, no answer would ever be used and the player would wait in
        // vain.
        foreach (var endpoint in (Endpoint[])[Endpoints.MyUserURL, Endpoints.heartGroupURL])
            game.ModifyResponse(endpoint, static response => response with { Delay = TimeSpan.FromSeconds(10) });
        Assert.True(game.World.RunUntil(() => game.Storage.GetText("code_GRP") == "town02", 100));
    }

    [Fact]
    public void Open_and_refused_requests_are_shown_even_if_the_list_of_requests_takes_longer_than_the_refresh_interval()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        game.SkipHours(24);
        // Stores a request to town02 as if the player had sent it earlier. The server has no such
        // request and the player is still in town01, so it counts as refused.
        game.Storage.Set("req_ozviat_GRP", "town02;refused~");
        game.ModifyResponse(Endpoints.heartGroupURL, static response => response with { Delay = TimeSpan.FromSeconds(10) });
        game.OpenFriendsTab();
        Assert.True(game.World.RunUntil(() => game.IsVisible("btn_Help"), 60));
        Assert.True(game.World.RunUntil(() => game.IsVisible("Panel_not_let_in"), 60));
    }

    [Fact]
    public void A_removal_notice_missed_by_closing_the_game_is_shown_once_at_the_next_start()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // Two other message windows are shown and closed first. After them the removal notice must
        // not follow in the same session, so it is still open when the next game starts.
        for (var i = 0; i < 2; i++)
        {
            game.RunInWorld(() => game.Page.Windows.EnqueueWindow(static () => WindowBuilder.CreateMessageWindow("earlier", "", "")));
            game.World.RunForSeconds(1);
            game.PressButton("earlier/answers/btn_ok", 1);
        }
        game.RunInWorld(game.FindComponent<JoinedGroup>().ApplyRemovalByAdmin);
        game.World.RunForSeconds(3);
        Assert.False(game.IsVisible("Panel_not_member"));
        // Both restarts use the same storage, and each game is closed before the next one starts.
        // The first must show the notice and record this, so that the second stays silent for the
        // whole eight seconds.
        foreach (var isNoticeExpected in (bool[])[true, false])
        {
            using var restartedGame = new TestGameWithLocalServer(server: game.Server, storage: game.Storage);
            Assert.Equal(isNoticeExpected, restartedGame.World.RunUntil(() => restartedGame.IsVisible("Panel_not_member"), 8));
        }
    }

    [Fact]
    public void If_the_group_no_longer_exists_on_the_server_the_player_leaves_it()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        var coinsBefore = game.Coins;
        game.PlayerOnServer.GroupCode = PlayerGroup.None;
        // The group's record comes back empty, and the player's record names no group either. The
        // game must then leave the group without charging or paying coins, and tell the player.
        game.ReplaceResponseText(Endpoints.myGroupURL, "");
        game.OpenFriendsTab();
        Assert.Equal(("....", coinsBefore, true), (game.Storage.GetText("code_GRP"), game.Coins, game.IsVisible("Panel_not_member")));
    }
}
