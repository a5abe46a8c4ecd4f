using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

public class GroupTests
{
    [Theory]
    [InlineData(19, "سارا", "Panel_unlockGroup", 0)]
    [InlineData(20, null, "Panel_Guest_sabte_nam", 0)]
    [InlineData(20, "سارا", "group_town01", 1)]
    public void The_tab_wants_level_20_and_a_name_and_asks_once_on_a_visit(int won, string? name, string shown, int questions)
    {
        using var game = new TownGame(won, name).OpenFriends();
        game.Press("tab_main");
        Assert.Equal((true, questions), (game.OpenFriends().Shows(shown), game.Heard(Endpoints.searchGroup_pishnahadiURL).Length));
    }

    [Theory]
    [InlineData("با", "anim_text_error_msg_in_searchGRP", 0)]
    [InlineData("....", "anim_text_error_msg_in_searchGRP", 0)]
    [InlineData("باغ", "group_town03", 1)]
    [InlineData("a&b=c", "found/empty", 1)]
    public void A_search_needs_three_letters_and_is_written_on_without_them(string text, string shown, int questions)
    {
        using var game = new TownGame().OpenFriends();
        game.Search(text);
        Assert.Equal((true, questions), (game.Shows(shown), game.Heard(Endpoints.searchGroupURL).Length));
        Assert.Equal(questions == 0, game.Do(() => game.Shown<TextField>("name_GRP_Input_search")[0].IsFocused));
    }

    /// <summary>With spaces where the game draws half-spaces, and with the letters of an Arabic keyboard.</summary>
    [Theory]
    [InlineData("\u200C", " ")]
    [InlineData("یک", "يك")]
    [InlineData("آ", "ا")]
    public void A_group_is_found_however_its_name_is_typed(string drawn, string typed)
    {
        using var game = new TownGame();
        string Typed(TownGroup group) =>
            string.Concat(Persian.WithHalfSpaces(group.Name).Select(letter => drawn.IndexOf(letter) is >= 0 and var at ? typed[at] : letter));
        Assert.Empty(game.Town.Groups.ToArray().Where(group => !game.Ask(Endpoints.searchGroupURL, ("name_GRP", Typed(group)))!.Contains(group.Code)).Select(Typed));
        Assert.Equal("", game.Ask(Endpoints.searchGroupURL, ("name_GRP", "؟؟؟")));
    }

    [Theory]
    [InlineData(49, 100, false, "", null)]
    [InlineData(50, 0, false, "", "anim_text_error_msg_in_joinGRP")]
    [InlineData(10, 30, true, "", null)]
    [InlineData(10, 31, true, "", "anim_text_no_enough_level")]
    [InlineData(10, 0, true, "user_block_shode", "anim_text_not_join_blockShodid")]
    public void Who_may_join(int members, int levelNeed, bool searched, string answer, string? refusal)
    {
        using var game = new TownGame();
        var coins = game.Coins;
        game.Answer(searched ? Endpoints.searchGroupURL : Endpoints.searchGroup_pishnahadiURL, $"short;1-town01;a;99;;{levelNeed};0;{members};0;0-");
        if (answer.Length > 0) game.Answer(Endpoints.JoinGroup_2func, answer);
        game.OpenFriends();
        if (searched) game.Search("any");
        game.Join("town01");
        Assert.True(game.Shows(refusal ?? "Scrol_chat"));
        Assert.Equal(refusal == null ? ("town01", coins + 100) : ("....", coins), (game.Store.Text("code_GRP"), game.Coins));
    }

    [Fact]
    public void Two_private_groups_that_answer_late_are_told_of_in_one_window()
    {
        using var game = new TownGame();
        game.Answer(Endpoints.searchGroup_pishnahadiURL, "short;1-one;a;99;;0;1;9;0;0-two;b;99;;0;1;9;0;0-");
        game.Order(Endpoints.addHeart_Req_row_GRP_private, new Reply { Delay = TimeSpan.FromSeconds(5) });
        game.OpenFriends().Join("one");
        game.Press("btn_close");
        game.Join("two");
        game.World.Run(6);
        Assert.Equal(2, game.Heard(Endpoints.addHeart_Req_row_GRP_private).Length);
        Assert.Single(game.Shown<Window>("panel_anim_text_send_admin_privateGRP"));
    }

    [Fact]
    public void A_private_group_lets_in_later_and_the_first_coins_come_once()
    {
        using var game = new TownGame().OpenFriends();
        var coins = game.Coins;
        game.Break(Endpoints.addHeart_Req_row_GRP_private);
        game.Join("town02");
        game.World.Run(2);
        game.Press("btn_ok");
        Assert.Equal(coins, game.Coins);
        game.Press("btn_join");
        game.Press("btn_ok");
        Assert.Equal(("....", "منتظر تایید"), (game.Store.Text("code_GRP"), game.Shown<Button>("btn_ozvit")[1].Text));

        game.World.Run(80);
        Assert.Equal(("town02", true), (game.Store.Text("code_GRP"), game.Shows("Scrol_chat")));
        game.Leave();
        Assert.Equal((-1, MsgClass.Left), (game.Store.Int("role"), game.Town.Known("town02").Chat[^1].Text));
        game.Join("town01");
        Assert.Equal(("town01", coins + 100), (game.Me.GroupCode, game.Coins));
    }

    /// <summary>A second player who has asked the founder's private group.</summary>
    private static TownGame Asking(TownGame founder)
    {
        founder.Town.Known(founder.Store.Text("code_GRP")).IsPrivate = true;
        var guest = new TownGame(name: "کیان", server: founder.Server).OpenFriends();
        guest.Search("نبات");
        guest.Join(founder.Store.Text("code_GRP"));
        guest.Press("btn_ok");
        return guest;
    }

    [Theory]
    [InlineData(true, "btn_allow_join", "Panel_let_in")]
    [InlineData(true, "btn_reject_join", "Panel_not_let_in")]
    [InlineData(false, "btn_allow_join", "Panel_let_in")]
    [InlineData(false, "btn_reject_join", "Panel_not_let_in")]
    public void Who_waits_for_a_private_group_hears_the_answer_after_a_change_of_scene_too(bool looks, string answer, string told)
    {
        using var founder = FriendsTab.Founder();
        using var guest = Asking(founder);
        guest.Return();
        if (looks)
        {
            guest.OpenFriends().Search("نبات");
            guest.AwaitRefresh();
            Assert.Contains("منتظر تایید", guest.Shown<Button>("btn_ozvit").Select(static one => one.Text));
        }
        founder.AwaitRefresh();
        founder.Press(answer);
        if (looks) guest.AwaitRefresh();
        else guest.Return(6);
        Assert.True(guest.Shows(told));
        Assert.Equal(answer == "btn_allow_join", guest.Shows("Scrol_chat") || guest.Store.Text("code_GRP") == founder.Store.Text("code_GRP"));
        guest.Press("btn_ok");
        guest.Return(6);
        founder.AwaitRefresh();
        Assert.Equal((false, false), (guest.Shows(told), founder.Shows("btn_allow_join")));
        Assert.Empty(founder.Errors.Concat(guest.Errors));
    }

    [Fact]
    public void A_member_who_asks_again_leaves_the_admin_nothing_to_answer()
    {
        using var founder = FriendsTab.Founder();
        using var guest = Asking(founder);
        var group = founder.Town.Known(founder.Store.Text("code_GRP"));
        var first = Assert.Single(group.Wishes);
        founder.AwaitRefresh();
        founder.Press("btn_allow_join");
        guest.Ask(Endpoints.addHeart_Req_row_GRP_private, ("code_GRP", group.Code), ("help_Req_counter", -10), ("time_heart", 1));
        Assert.Empty(group.Wishes);

        // One that an earlier town still holds goes with its answer.
        group.Wishes.Add(first);
        founder.AwaitRefresh();
        founder.Press("btn_allow_join");
        founder.AwaitRefresh();
        Assert.Equal((0, false), (group.Wishes.Count, founder.Shows("btn_allow_join")));
    }

    [Theory]
    [InlineData(0, "Panel_not_let_in")]
    [InlineData(12, "Panel_let_in")]
    public void Who_waits_hears_an_answer_though_the_admin_has_gone(int minutesOfMovingIn, string told)
    {
        using var founder = FriendsTab.Founder();
        founder.World.Run(minutesOfMovingIn * 60);
        using var guest = Asking(founder);
        founder.World.Run(180);
        founder.Leave();
        founder.World.Run(120);
        guest.Later((founder.Now - guest.Now) / 3600.0);
        guest.AwaitRefresh();
        Assert.True(guest.Shows(told));
    }

    [Theory]
    [InlineData(false, "....", "Panel_not_member")]
    [InlineData(true, "town03", "Panel_let_in")]
    public void A_member_whose_leaving_was_never_confirmed_learns_where_they_are(bool changes, string group, string told)
    {
        using var game = new TownGame(group: "town01").OpenFriends();
        game.Spoil(changes ? Endpoints.changeGroup_3func : Endpoints.UserLeaveGroup_2func, static reply => reply with { Cut = true }, times: 2);
        if (changes)
        {
            game.Search("باغ");
            game.Join("town03");
            game.Press("btn_yes_changeGRP", 3);
        }
        else
        {
            game.Leave();
            game.World.Run(3);
        }
        Assert.Equal((true, "town01", group), (game.Shows("panel_check_net"), game.Store.Text("code_GRP"), game.Me.GroupCode));
        game.Return();
        game.OpenFriends().Say("سلام");
        game.World.Run(2);
        Assert.Equal((group, true, false), (game.Store.Text("code_GRP"), game.Shows(told), game.Shows("panel_check_net")));
        // Who changes groups goes without a word.
        Assert.Equal(changes ? 0 : 1, game.Town.Known("town01").Chat.Count(line => line.Code == game.Me.Code && line.Text == MsgClass.Left));
    }

    [Fact]
    public void A_member_changes_groups_by_the_search_and_leaves_the_old_chat_behind()
    {
        using var game = new TownGame(group: "town01").OpenFriends();
        var coins = game.Coins;
        game.Say("old words");
        game.World.Run(3);
        game.Search("البرز");
        game.Join("town01");
        game.Press("btn_yes_changeGRP", 0.3f);
        Assert.True(game.Shows("anim_text_not_join_ozv_group_hastid"));
        Assert.Empty(game.Heard(Endpoints.changeGroup_3func));
        game.Press("btn_close");

        game.Search("باغ");
        game.Join("town03");
        game.Press("btn_yes_changeGRP", 3);
        Assert.Equal(("town03", "town03", coins), (game.Store.Text("code_GRP"), game.Me.GroupCode, game.Coins));
        Assert.Equal("0", game.Heard(Endpoints.chatGroupURL2)[^1]["time_payam_akhar"]);
        Assert.DoesNotContain("old words", string.Concat(game.Messages.Concat(game.Do(static () => SavedChat.Answers))));
    }

    [Fact]
    public void Founding_costs_its_price_when_the_server_has_answered()
    {
        using var game = new TownGame(won: 50, prepare: static store => store.Set("coinNumber", 99)).OpenFriends();
        game.Press("btn_CreateGroup", 0.1f);
        game.Write("name_GRP_Input", "a;b-c~sex");
        game.Write("disc_GRP_Input", "x;y-z");
        foreach (var button in (string[])["btn_minus", "btn_plus", "btn_plus", "btn_CreateGroup_action"]) game.Press(button, 0.5f);
        Assert.Equal((0, false), (game.Heard(Endpoints.CreateGroups_2func).Length, game.Page.Windows.IsEmpty));
        game.Press("btn_exit_psnel_shop");

        game.Store.Set("coinNumber", 100);
        game.Break(Endpoints.CreateGroups_2func);
        game.Press("btn_CreateGroup_action", 2);
        game.Press("btn_ok");
        Assert.Equal(100, game.Coins);
        game.Spoil(Endpoints.CreateGroups_2func, static reply => reply with { Delay = TimeSpan.FromSeconds(2) });
        game.Press("btn_CreateGroup_action");
        game.Press("btn_CreateGroup_action", 3);

        var group = game.Town.Known(game.World.DeviceId + "2");
        Assert.Equal(("a,b_c_sex", "x,y_z", 50, 5), (group.Name, group.Text, group.LevelNeed, group.AdRank));
        Assert.Equal((0, 1, 3), (game.Coins, game.Store.Int("role"), game.Heard(Endpoints.CreateGroups_2func).Length));

        game.Press("btn_info_GRP");
        game.Press("btn_edit_in_panel_info");
        game.Write("disc_GRP_Input", "new");
        game.Press("btn_UpdateGroups_edit");
        Assert.Equal(("new", 50, false), (group.Text, group.LevelNeed, group.IsPrivate));
    }

    [Theory]
    [InlineData(false, 100)]
    [InlineData(true, -100)]
    public void Killed_at_any_save_group_and_coins_have_changed_together_or_not_at_all(bool founds, int coins) => ContestGame.KillAtEachSave(
        saves: 4, group: null,
        risk: (game, mayDie) =>
        {
            game.Store.Set("coinNumber", 500);
            game.OpenFriends().Press(founds ? "btn_CreateGroup" : "group_town01/btn_ozvit");
            if (founds) game.Write("name_GRP_Input", "چای");
            mayDie();
            game.Press(founds ? "btn_CreateGroup_action" : "btn_join");
        },
        recover: game => Assert.Equal(game.Store.Text("code_GRP") == "...." ? 500 : 500 + coins, game.Coins));

    [Theory]
    [InlineData("me a b", "a")]
    [InlineData("a me b", "a")]
    [InlineData("a b me", "b")]
    [InlineData("me", "")]
    public void The_successor_is_the_second_or_else_the_first(string members, string successor)
    {
        using var game = new TownGame(group: "town01", prepare: static store => store.Set("code_user_jaaneshin_admin", "earlier"));
        var me = game.Store.Text("code_user");
        game.Answer(Endpoints.searchUsersOfGroupURL,
            string.Concat(members.Split(' ').Select(one => one == "me" ? $"{me};n;g;g;0;9;1;0;;0-" : $"{one};n;g;g;0;9;0;0;;0-")));
        game.OpenFriends().Leave();
        Assert.Equal(successor, Assert.Single(game.Heard(Endpoints.UserLeaveGroup_2func))["code_user_jaaneshin_admin"]);
        Assert.Equal("", game.Store.Text("code_user_jaaneshin_admin"));
    }

    [Fact]
    public void The_own_count_is_capped_and_corrected_by_the_members()
    {
        using var game = new TownGame(group: "town01");
        game.Order(Endpoints.myGroupURL, new("town01;name;0;;0;0;51;0;0-"), times: 1);
        game.Answer(Endpoints.searchUsersOfGroupURL, "a;n;g;g;3;10;1;0;;0-broken;n-b;n;g;g;0;20;0;0;;0-");
        game.OpenFriends();
        Assert.Equal(("50/50", "1/50"), (game.Text("txt_number_of_member"), game.Text("txt_tedadOnline")));
        game.Press("btn_info_GRP");
        Assert.Equal(("33", "2"), (game.Text("txt_GrpEmtiaz"), Assert.Single(game.Heard(Endpoints.updateGroup_member))["number_of_member"]));
        Assert.NotEqual("50/50", game.Text("txt_number_of_member"));
    }

    [Fact]
    public void A_window_that_was_opened_before_the_record_came_shows_and_edits_the_true_one()
    {
        using var game = new TownGame(group: "town02");
        var group = game.Town.Known("town02");
        var before = (group.Text, group.LevelNeed, true);
        game.Me.Role = Role.Admin;
        game.Spoil(Endpoints.myGroupURL, static reply => reply with { Delay = TimeSpan.FromSeconds(1) });
        game.Spoil(Endpoints.searchUsersOfGroupURL, static reply => reply with { Delay = TimeSpan.FromSeconds(1) });
        game.Press("tab_dustan", 0.5f);
        game.Press("btn_info_GRP", 1.5f);
        Assert.Equal("خصوصی", game.Text("txt_GrpType"));
        game.Press("btn_edit_in_panel_info");
        game.Press("btn_UpdateGroups_edit");
        Assert.Single(game.Heard(Endpoints.updateGroup_edit));
        Assert.Equal(before, (group.Text, group.LevelNeed, group.IsPrivate));
    }

    [Fact]
    public void The_windows_of_a_group_close_for_who_is_removed()
    {
        using var game = new TownGame(group: "town01").OpenFriends();
        game.Press("btn_info_GRP");
        game.Press("btn_leave");
        game.Answer(Endpoints.chatGroupURL2, $"{game.Me.Code};n;{MsgClass.Removed};{game.Now}~");
        game.AwaitRefresh();
        Assert.Equal((true, false, false), (game.Shows("Panel_not_member"), game.Shows("panel_info_GRP"), game.Shows("btn_leave_action")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_heir_leads_and_a_group_that_all_have_left_is_not_found(bool changes)
    {
        using var founder = FriendsTab.Founder();
        var code = founder.Store.Text("code_GRP");
        using var heir = new TownGame(name: "کیان", server: founder.Server).OpenFriends();
        heir.Search("نبات");
        heir.Join(code);
        heir.World.Run(5);
        founder.World.Run(5);
        if (changes)
        {
            founder.Search("باغ");
            founder.Join("town03");
            founder.Press("btn_yes_changeGRP");
        }
        else founder.Leave();
        // Only who leaves says so; of a change the list of members tells.
        if (changes) heir.Press("btn_myTeam");
        Assert.True(heir.World.RunUntil(() => heir.Shows("anim_text_new_admin"), 10));
        Assert.Equal((1, !changes), (heir.Store.Int("role"), heir.Town.Known(code).Chat[^1].Text == MsgClass.Left));
        heir.Leave();
        heir.Search("نبات");
        Assert.Equal((true, false), (heir.Shows("group_town15"), heir.Shows($"group_{code}")));
    }

    [Fact]
    public void Only_an_admin_answers_who_asks_to_be_let_in()
    {
        using var game = FriendsTab.Member(requests: "one;a;-10;1~two;b;-10;2~");
        Assert.All(game.Shown<Button>("btn_allow_join").Concat(game.Shown<Button>("btn_reject_join")), static one => Assert.False(one.Interactable));

        game.Me.Role = Role.Admin;
        game.Town.Known("town01").Wishes.Add(new Wish("two", "b", IsForEntry: true, 2));
        game.World.Run(3);
        game.Do(game.Shown<Button>("btn_reject_join")[1].Press);
        game.World.Run(0.2f);
        Assert.Equal(["two"], game.Town.Known("town01").Barred);
        Assert.Equal(["a"], game.Texts("txt_UserName"));

        game.Store.Set("role", 0);
        game.Press("btn_allow_join");
        Assert.Empty(game.Heard(Endpoints.JoinGroup_2func_GRP_private));
    }

    [Fact]
    public void A_slow_own_record_from_before_the_join_does_not_undo_it()
    {
        using var game = new TownGame();
        game.Order(Endpoints.MyUserURL, new("....;....;-2~") { Delay = TimeSpan.FromSeconds(3) }, times: 1);
        game.OpenFriends().World.Run(2);
        game.Join("town01");
        game.World.Run(3);
        Assert.Equal(("town01", 1), (game.Store.Text("code_GRP"), game.Heard(Endpoints.MyUserURL).Length));
    }

    [Fact]
    public void Who_was_let_in_while_away_hears_of_it_however_slow_the_server_is()
    {
        using var game = new TownGame();
        (game.Me.GroupCode, game.Me.Role) = ("town02", Role.Admitted);
        game.Spoil(Endpoints.updateUser, static reply => reply with { Delay = TimeSpan.FromSeconds(6) });
        game.Return();
        game.OpenFriends().World.Run(10);
        Assert.Equal(("town02", true), (game.Store.Text("code_GRP"), game.Shows("Scrol_chat")));
    }

    [Fact]
    public void Who_closes_the_game_before_the_word_has_its_turn_hears_it_at_the_next_start_and_once()
    {
        using var game = new TownGame(group: "town01");
        for (var i = 0; i < 2; i++)
        {
            game.Do(() => game.Page.Windows.Announce(static () => Panels.Tell("earlier", "", "")));
            game.World.Run(1);
            game.Press("earlier/answers/btn_ok", 1);
        }
        game.Do(game.One<OwnGroup>().Lose);
        game.World.Run(3);
        Assert.False(game.Shows("Panel_not_member"));
        foreach (var told in (bool[])[true, false])
        {
            using var next = new TownGame(server: game.Server, store: game.Store);
            Assert.Equal(told, next.World.RunUntil(() => next.Shows("Panel_not_member"), 8));
        }
    }

    [Fact]
    public void A_group_that_the_server_has_forgotten_lets_its_member_go()
    {
        using var game = new TownGame(group: "town01");
        var coins = game.Coins;
        game.Me.GroupCode = TownGroup.None;
        game.Answer(Endpoints.myGroupURL, "");
        game.OpenFriends();
        Assert.Equal(("....", coins, true), (game.Store.Text("code_GRP"), game.Coins, game.Shows("Panel_not_member")));
    }
}
