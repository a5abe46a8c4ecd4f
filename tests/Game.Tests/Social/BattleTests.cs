/*
 * Checks the battle between two town groups from the player's side: when it starts and ends, which
 * totals reach the server, which result window opens and who gets the 50 coins. A typical test
 * enters a running battle, wins stars, moves the clock a minute past the end, reopens the main
 * page and presses btn_battle. Reopening matters because the page sends grown totals and picks up
 * a new time there. Failures are played by replacing the reply of one endpoint, and tests with two
 * players give both games the same server, so that they share one town.
 */
using System.Net;
using Tarnvik.Game.Tests.Football;
using Tarnvik.Game.Tests.Progression;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

public class BattleTests
{
    /// <summary>
    /// Stands for a server that refuses to answer. It is shared by the tests, so a test that needs
    /// a delay makes its own copy with a with expression.
    /// </summary>
    private static readonly Reply forbiddenReply = new("", HttpStatusCode.Forbidden);

    /// <summary>
    /// Reads the battle that is current at this moment. After a jump of a week this is another
    /// battle, so a test that needs the first one keeps it in a variable before it moves the clock.
    /// </summary>
    private static Race CurrentBattle(TestGameWithTown game) => game.Do(static () => RaceData.Battle.CurrentRace!);

    /// <summary>An hour into this week's battle.</summary>
    private static TestGameWithTown StartBattle(TestGameWithTown game)
    {
        // The page is opened before the battle's start is read, and once more after the jump, so
        // that it runs with the new time.
        game.ReopenMainPage();
        game.SetClockTo(CurrentBattle(game).Start + 3600);
        game.ReopenMainPage();
        return game;
    }

    private static TestGameWithTown CreateGameInBattle() => StartBattle(new TestGameWithTown(group: "town01"));

    [Fact]
    public void It_counts_down_runs_and_ends_by_the_clock()
    {
        using var game = new TestGameWithTown(group: "town01");
        // The battle starts in 100 seconds and lasts 100 seconds, so the two runs of 100 seconds
        // below cross first its start and then its end.
        var start = game.Do(static () => DeviceClock.Now) + 100;
        // The player's group, town01, stands second in this reply, and the game must still take
        // its name as its own. The three stars won before the start must leave metrix1 at 0.
        game.ReplaceReply(Endpoints.myGrpBattle_, new Reply($"short;record~7;town09;town01;آنها;ما;{start};1;{start + 100};1~"));
        game.ReopenMainPage();
        game.WinStars(3);
        Assert.Equal((0, 0, "ما"), (game.Store.Int("active_Battle"), game.Store.Int("metrix1"), CurrentBattle(game).Own.Name));
        game.PressButton("btn_battle");
        Assert.True(game.IsVisible("panel_Battle_not_started"));
        game.World.Run(100);
        Assert.Equal((1, false), (game.Store.Int("active_Battle"), game.IsVisible("panel_Battle_not_started")));
        game.World.Run(100);
        Assert.Equal(2, game.Store.Int("active_Battle"));
        // The start belongs to the battle and the end doesn't: one second before the start gives
        // status 0, seconds 0 and 99 give 1, and second 100 gives 2.
        Assert.Equal([0, 1, 1, 2], ((long[])[-1, 0, 99, 100]).Select(time => (int)CurrentBattle(game).StatusAt(start + time)));
    }

    /// <summary>
    /// The first visit sends 4. The next sends 4 + 1 + 2 = 7 and is refused, so the visit after it
    /// must send 7 again. That one succeeds and shows 7 - 4 = +3. The last visit finds no growth
    /// and sends nothing, which leaves three requests.
    /// </summary>
    [Fact]
    public void Totals_are_sent_when_they_have_grown_and_only_the_growth_is_shown()
    {
        using var game = CreateGameInBattle();
        game.WinStars(4);
        game.ReopenMainPage();
        game.WinStars(1);
        game.WinStars(2);
        game.ReplaceReply(Endpoints.updateUserInGrpBattle, forbiddenReply, 1);
        game.ReopenMainPage();
        game.ReopenMainPage(3);
        Assert.Equal("+3", game.TextOf("btn_battle/gain/txt_gain"));
        game.ReopenMainPage();
        Assert.Equal([4, 7, 7], game.RequestsTo(Endpoints.updateUserInGrpBattle).Select(static asked => asked.Int("metrix1")));
    }

    [Fact]
    public void Won_matches_and_challenges_count_beside_the_stars()
    {
        using var game = StartBattle(new TestGameWithTown(group: "town01", prepare: static store => store.Set(("football_team", 0), ("gemNumber", 50))));
        game.OpenStadium().PressButton("btn_raghib_shansi");
        game.WaitFor("scoreboard");
        FootballActions.AutoPlay(game, "champion");
        game.Do(() => game.World.Scenes.Load(SceneIndex.Main));
        game.World.Run(1);
        // Raises the counter to the number that the challenge needs, so that its reward can be
        // collected in the next line.
        game.Store.Set("ch_gerefteShodeTotal", game.Store.Int("chaleshTedad_lazem"));
        game.Do(game.FindComponent<chalesh_mgr>().daryaft_jayeze);
        game.Store.Set(("user_step_num_chbig", 1), ("step1_param_ch_big", 5), ("chbig_tedadBeforLevel_1", 5));
        game.ReopenMainPage();
        // The last request holds the final totals: no stars, one won match, and two challenges,
        // which are the collected one and the big one set up through the store.
        var sent = game.RequestsTo(Endpoints.updateUserInGrpBattle)[^1];
        Assert.Equal((0, 1, 2), (sent.Int("metrix1"), sent.Int("metrix2"), sent.Int("metrix3")));
    }

    [Theory]
    [InlineData(9, "Panel_10_member_need_for_Battle")]
    [InlineData(10, "panel_GrpBattle")]
    public void It_needs_ten_members_and_opens_only_when_it_is_asked_for(int members, string window)
    {
        using var game = CreateGameInBattle();
        // The player isn't in this list, so keeping members - 1 others leaves the wanted size. For
        // 9, eight others stay and the rest lose their group.
        foreach (var member in game.Town.Members(game.Town.RequireGroup("town01")).Where(one => one != game.PlayerInTown).Skip(members - 1))
        {
            member.GroupCode = TownGroup.None;
        }
        game.Store.Set("number_of_member", 0);
        game.ReopenMainPage();
        game.PressButton("btn_battle");
        Assert.True(game.IsVisible(window));
        game.PressButton("btn_close");
        // Loads the member list once more after the window was closed. A list that arrives without
        // a press on the button must not open the window again.
        game.Do(game.Client.InvalidateGroupLists);
        game.Do(() => game.FindComponent<OwnGroup>().startdisplayMyGroup());
        game.World.Run(1);
        Assert.False(game.IsVisible(window));
    }

    /// <summary>
    /// Own and rival stars decide the title, but coins also need a share in the win: 30 to 20 pays
    /// 50 to a player with 3 stars and nothing to one with 0. A draw or a defeat pays nothing.
    /// </summary>
    [Theory]
    [InlineData(3, 30, 20, "بردیم!", 50)]
    [InlineData(0, 30, 20, "بردیم!", 0)]
    [InlineData(3, 12, 12, "مساوی شد", 0)]
    [InlineData(3, 12, 13, "این بار باختیم", 0)]
    public void The_end_is_told_once_and_a_win_pays_who_took_part(int stars, int own, int rival, string title, int coins)
    {
        using var game = CreateGameInBattle();
        var (battle, before) = (CurrentBattle(game), game.Coins);
        game.WinStars(stars);
        // The rival comes first, the player's group last, and a group outside this battle has the
        // highest number. The game must therefore find both rows by their code and not by position
        // or size.
        game.ReplaceReply(Endpoints.displayResultMyGrpBattle, new Reply($"{battle.Rival.Code};{rival};9;9;12~other;99;0;0;1~town01;{own};0;0;12~"));
        game.SetClockTo(battle.End + 60);
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.Equal(title, game.TextOf("panel_Battle_finish/ribbon/title"));
        // A second visit must neither open the result again nor pay again.
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.Equal((false, before + coins), (game.IsVisible("panel_Battle_finish"), game.Coins));
    }

    [Fact]
    public void Who_never_waits_for_the_stars_hears_the_end_at_the_next_visit()
    {
        using var game = CreateGameInBattle();
        game.EnableAutomaticWindows();
        game.WinStars(5000);
        game.Store.Set("star_turnoment_user", 0);
        game.SetClockTo(CurrentBattle(game).End + 60);
        // Each visit begins with three new stars and lasts 1.5 seconds. The result must stay away
        // at the first visit, appear at the second and be gone at the third, because it has been
        // told by then.
        foreach (var told in (bool[])[false, true, false])
        {
            game.Do(static () => NewStars.Add(3));
            game.ReopenMainPage(1.5f);
            Assert.Equal(told, game.IsVisible("panel_Battle_finish"));
        }
    }

    [Fact]
    public void The_prize_outlasts_weeks_and_an_absent_server_and_does_not_come_back_with_the_clock()
    {
        using var game = CreateGameInBattle();
        var (battle, before) = (CurrentBattle(game), game.Coins);
        game.WinStars(5000);
        game.SkipHours(24 * 28);
        // Two refused replies must not cost the prize. The coins stay the same until a later press
        // gets a real answer, and metrix1 is 0 because the stars of the old battle don't count for
        // the current one.
        game.ReplaceReply(Endpoints.displayResultMyGrpBattle, forbiddenReply, 2);
        game.ReopenMainPage();
        game.PressButton("btn_battle");
        game.ReopenMainPage();
        Assert.Equal((before, 0), (game.Coins, game.Store.Int("metrix1")));
        game.PressButton("btn_battle");
        Assert.Equal(before + 50, game.Coins);

        // Goes back into the battle that has been paid and lets it end again. The window may tell
        // the win once more, but the coins must stay at before + 50.
        game.SetClockTo(battle.Start + 60);
        game.ReopenMainPage();
        game.WinStars(1);
        game.SetClockTo(battle.End + 60);
        game.ReopenMainPage();
        game.PressButton("btn_battle");
        Assert.Equal(("بردیم!", before + 50), (game.TextOf("panel_Battle_finish/ribbon/title"), game.Coins));
    }

    [Fact]
    public void It_outlasts_weeks_also_for_the_second_group_of_a_pair()
    {
        using var other = new TestGameWithTown();
        // Asks the town for the pair first, so that the player can be put into the group that is
        // listed second in it.
        var battle = other.Town.Service<BattleService>().BattleOf(other.Town.RequireGroup("town01"));
        using var game = StartBattle(new TestGameWithTown(name: "کیان", group: battle.Second, server: other.Server));
        var before = game.Coins;
        game.WinStars(5000);
        game.SkipHours(24 * 28);
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.Equal(("بردیم!", before + 50), (game.TextOf("panel_Battle_finish/ribbon/title"), game.Coins));
    }

    [Fact]
    public void Two_ends_that_are_due_are_told_one_after_the_other()
    {
        using var game = CreateGameInBattle();
        var before = game.Coins;
        game.WinStars(5000);
        // A week later the first battle has ended without being told. Moving to the end of the
        // next one makes two results due at once.
        game.SkipHours(24 * 7);
        game.ReopenMainPage();
        game.SetClockTo(CurrentBattle(game).End + 60);
        game.ReopenMainPage();
        for (var told = 0; told < 2; told++)
        {
            game.PressButton("btn_battle", 2);
            // Counts the active windows, because a check for visibility would also pass with two
            // of them on top of each other.
            Assert.Single(game.Do(() => game.World.Scenes.AllObjects().Where(static one => one.ActiveInHierarchy && one.Name == "panel_Battle_finish")));
            game.ReopenMainPage();
        }
        // A third press finds nothing left to tell. The sum is 50 and not 100, because the player
        // won no stars in the second battle.
        game.PressButton("btn_battle", 2);
        Assert.Equal((false, before + 50), (game.IsVisible("panel_Battle_finish"), game.Coins));
    }

    [Theory]
    [InlineData(-2, 24)]
    [InlineData(-24 * 7, 24)]
    [InlineData(-24 * 7, 24 * 8)]
    public void Stars_outlast_a_clock_that_was_set_back_for_a_while(double hoursBack, double hoursOn)
    {
        using var game = CreateGameInBattle();
        var (battle, before) = (CurrentBattle(game), game.Coins);
        game.WinStars(5000);
        // The second step undoes the first and adds hoursOn. With -2 and 24 the clock goes back 2
        // hours and then forward 26, which is 24 hours after the starting point. With hoursOn at
        // 24 * 8, it returns to a time more than a week later.
        foreach (var hours in (double[])[hoursBack, hoursOn - hoursBack])
        {
            game.SkipHours(hours);
            game.ReopenMainPage();
        }
        game.SkipHours(24 * 7);
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.Equal((before + 50, 1), (game.Coins, game.Store.Int($"Battle_paid_{battle.Id}")));
    }

    [Fact]
    public void A_page_that_is_no_result_decides_nothing()
    {
        using var game = CreateGameInBattle();
        var before = game.Coins;
        game.WinStars(5000);
        game.SetClockTo(CurrentBattle(game).End + 60);
        // Text that can't be read as a result must count as no answer, not as a defeat. Otherwise
        // the battle would be settled here and the next visit couldn't pay.
        game.ReplaceReply(Endpoints.displayResultMyGrpBattle, new Reply("<html>"), 2);
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.False(game.IsVisible("panel_Battle_finish"));
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.Equal(before + 50, game.Coins);
    }

    [Theory]
    [InlineData(9, 0)]
    [InlineData(10, 50)]
    public void A_group_that_has_grown_since_it_was_counted_gets_its_prize(int members, int coins)
    {
        using var game = CreateGameInBattle();
        var before = game.Coins;
        game.EnableAutomaticWindows();
        // The stored count of 9 is out of date. The last field of the result row holds the real
        // one, and ten members are enough for the prize while nine aren't.
        game.Store.Set("number_of_member", 9);
        game.WinStars(5);
        game.ReplaceReply(Endpoints.displayResultMyGrpBattle, new Reply($"town01;30;0;0;{members}~"));
        game.SetClockTo(CurrentBattle(game).End + 60);
        game.Store.Set("end_Time_turnoment_star", $"{CurrentBattle(game).End + 3600}");
        game.Store.Set("show_leaderB_start", 1);
        // No button is pressed here. With automatic windows on, the visit itself must bring the
        // prize.
        game.ReopenMainPage(4);
        Assert.Equal(before + coins, game.Coins);
    }

    [Fact]
    public void What_has_failed_behind_the_icon_is_told_and_asked_for_again()
    {
        using var game = CreateGameInBattle();
        game.Store.Set("number_of_member", 0);
        // Each of the two requests behind the button fails once, the second after a delay. Each
        // failure must open the panel, and btn_ok must lead to a new request that gets the real
        // reply.
        game.ReplaceReply(Endpoints.myGroupURL, new Reply("nonsense~"), 1);
        game.PressButton("btn_battle");
        game.PressButton("panel_check_net/answers/btn_ok");
        game.ChangeReply(Endpoints.displayResultMyGrpBattle, static _ => forbiddenReply with { Delay = TimeSpan.FromSeconds(1) }, 1);
        game.PressButton("btn_battle", 2);
        game.PressButton("panel_check_net/answers/btn_ok");
        game.PressButton("btn_metrix2");
        Assert.NotEqual("…", game.TextOf("txt_My_metrix/sum"));
    }

    [Fact]
    public void Killed_at_any_save_it_pays_once()
    {
        // The first callback sets this and the second compares with it, so the check uses the
        // coins from just before the battle's end.
        var before = 0;
        ContestActions.KillAtEachSave(5, "town01", (game, arm) =>
        {
            StartBattle(game).WinStars(5000);
            before = game.Coins;
            // Armed after the stars are won, so that the saves at risk are those around the end
            // and the payment.
            arm();
            game.SetClockTo(CurrentBattle(game).End + 60);
            game.World.Run(1);
            game.PressButton("btn_battle", 2);
        }, game =>
        {
            game.PressButton("btn_battle", 2);
            Assert.Equal(before + 50, game.Coins);
        });
    }

    /// <summary>
    /// Both groups have 60 stars and 10 members together, an average of 6. From the average
    /// upwards, the bar shows the share in the member's own group: 12 of 40 is +30%, 12 of 20 is
    /// +60%, and 6 of 40 is +15%. Below it, the score is compared with the average, so 3 gives
    /// -50%.
    /// </summary>
    [Theory]
    [InlineData(12, true, "+30٪", 0.3)]
    [InlineData(12, false, "+60٪", 0.6)]
    [InlineData(6, true, "+15٪", 0.15)]
    [InlineData(3, true, "-50٪", 0.5)]
    public void A_member_is_measured_against_the_average_of_both_groups(int score, bool ownSide, string text, double fill)
    {
        var totals = new BattleTotals(new([40, 0, 0], 5), new([20, 0, 0], 5));
        var bar = totals.ContributionOf(score, RaceMetric.Stars, ownSide)!.Value;
        Assert.Equal((text, fill), (bar.Text, bar.BarFill));
        // The ?? makes this null if both results are null: there is no bar for a metric whose
        // totals are 0, nor before the totals are known.
        Assert.Null(totals.ContributionOf(score, RaceMetric.All[1], ownSide) ?? BattleTotals.None.ContributionOf(score, RaceMetric.Stars, ownSide));
    }

    [Fact]
    public void Rows_that_come_before_the_totals_get_their_bars_later()
    {
        using var game = CreateGameInBattle();
        game.SkipHours(48);
        // The totals take 4 seconds. Two seconds after the press the rows are there without bars,
        // and 3 seconds later the bars must have been added to them.
        game.ChangeReply(Endpoints.displayResultMyGrpBattle, static reply => reply with { Delay = TimeSpan.FromSeconds(4) });
        game.PressButton("btn_battle", 2);
        Assert.Equal((true, false), (game.IsVisible("user_2"), game.IsVisible("impression")));
        game.World.Run(3);
        Assert.True(game.IsVisible("impression"));
    }

    [Fact]
    public void Two_players_groups_fight_one_battle_whose_result_is_the_same_for_both()
    {
        using var sara = CreateGameInBattle();
        var battle = CurrentBattle(sara);
        using var kian = new TestGameWithTown(name: "کیان", group: battle.Rival.Code, server: sara.Server);
        void Both(Action<TestGameWithTown> action) => Array.ForEach([sara, kian], action);
        Both(static game => game.ReopenMainPage());
        Assert.Equal((battle.Id, battle.Own), (CurrentBattle(kian).Id, CurrentBattle(kian).Rival));
        string Result() => sara.SendRequest(Endpoints.displayResultMyGrpBattle, ("id_Battle", battle.Id))!;
        // Reads the second field of the first row, which holds the stars of Sara's group.
        int Stars() => int.Parse(Result().Split(';')[1], System.Globalization.CultureInfo.InvariantCulture);

        // What somebody has won for a group stays there. Later it counts for the next.
        var before = Stars();
        sara.WinStars(3000);
        sara.ReopenMainPage();
        sara.OpenFriendsTab().LeaveGroup();
        Assert.Equal(before + 3000, Stars());
        // Sara comes back with 3000 stars that the group already has. Her next 20 must raise it to
        // 3020, so the earlier ones must not be added twice.
        sara.JoinGroup("town01");
        sara.PressButton("tab_main");
        sara.WinStars(20);
        sara.ReopenMainPage();
        Assert.Equal(before + 3020, Stars());

        // Who hears the result first has heard the one that stands, and no stars come in after it.
        kian.WinStars(2000);
        kian.ReopenMainPage();
        kian.WinStars(9000);
        // Kian's 9000 stars haven't been sent yet. They would turn the result round, but Sara asks
        // first, and that fixes it.
        Both(game => game.SetClockTo(battle.End + 60));
        var coins = sara.Coins;
        string End(TestGameWithTown game)
        {
            game.ReopenMainPage();
            game.PressButton("btn_battle", 2);
            return game.TextOf("panel_Battle_finish/ribbon/title");
        }

        // Tuple elements are evaluated from left to right, so Sara hears the result before her
        // coins are read. The same order below lets Kian hear it before the stored result is
        // compared with the one Sara was told.
        Assert.Equal(("بردیم!", coins + 50), (End(sara), sara.Coins));
        var told = Result();
        sara.PressButton("panel_Battle_finish/btn_ok");
        sara.OpenFriendsTab().LeaveGroup();
        Assert.Equal(("این بار باختیم", told), (End(kian), Result()));
    }

    [Fact]
    public void Members_of_one_group_hear_the_same_result_though_one_has_stars_that_come_late()
    {
        using var sara = CreateGameInBattle();
        using var kian = new TestGameWithTown(name: "کیان", group: "town01", server: sara.Server);
        // Brings Kian's clock to Sara's time. The difference is in seconds, and SkipHours takes
        // hours.
        kian.SkipHours((sara.Now - kian.Now) / 3600.0);
        kian.ReopenMainPage();
        sara.WinStars(1);
        kian.WinStars(9000);
        string End(TestGameWithTown game)
        {
            game.SetClockTo(CurrentBattle(game).End + 60);
            game.ReopenMainPage();
            game.PressButton("btn_battle", 2);
            return game.TextOf("panel_Battle_finish/ribbon/title");
        }

        // Sara asks first, while Kian's 9000 stars are still unsent. He must hear the same defeat
        // afterwards, although his stars come with his visit.
        Assert.Equal(("این بار باختیم", "این بار باختیم"), (End(sara), End(kian)));
    }

    [Fact]
    public void Groups_that_two_players_have_founded_soon_fight_each_other()
    {
        using var sara = FriendsTabActions.CreateGroupFounder();
        // Both games have the same device, which numbers its groups.
        using var kian = new TestGameWithTown(name: "کیان", server: sara.Server, prepare: static store => store.Set("MyGrp_counter", "5")).OpenFriendsTab();
        kian.PressButton("btn_CreateGroup", 0.1f);
        kian.EnterText("name_GRP_Input", "قند و عسل");
        kian.PressButton("btn_CreateGroup_action", 2.5f);
        // Moves on to the next week's battle, in which the two founded groups must meet.
        sara.SkipHours(24 * 7);
        sara.ReopenMainPage();
        Assert.Equal(kian.Store.Text("code_GRP"), CurrentBattle(sara).Rival.Code);
    }

    [Fact]
    public void A_group_that_comes_when_all_are_fighting_gets_a_rival_whose_players_have_no_other_battle()
    {
        using var sara = new TestGameWithTown();
        var office = sara.Town.Service<BattleService>();
        var smallest = sara.Town.Groups.MinBy(group => sara.Town.Members(group).Sum(static one => one.Zeal))!.Code;
        using var kian = new TestGameWithTown(name: "کیان", group: smallest, server: sara.Server);
        // The results aren't used. The calls give each existing group a battle before the new
        // group arrives, so that none is left without one.
        foreach (var group in sara.Town.Groups) office.BattleOf(group);
        var mine = sara.Town.CreateGroup("mine", "ما");
        // The new group must get a battle of its own, but not against the group that Kian plays
        // in, since he already has a battle.
        Assert.Equal(("mine", false), (office.BattleOf(mine).First, office.BattleOf(mine).Has(smallest)));
    }

    [Fact]
    public void Who_moves_into_a_group_brings_no_stars_of_the_days_before()
    {
        using var game = CreateGameInBattle();
        game.SkipHours(24 * 5);
        (string, object)[] at = [("code_GRP", "mine"), ("name_GRP", "ما")];
        game.SendRequest(Endpoints.UserLeaveGroup_2func, ("code_user_jaaneshin_admin", ""));
        game.SendRequest(Endpoints.CreateGroups_2func, [.. at, ("avator", 1), ("disc_GRP", ""), ("level_need", 0), ("type_GRP", 0), ("ad_rank", 20)]);
        game.SkipHours(1);
        var office = game.Town.Service<BattleService>();
        var group = game.Town.RequireGroup("mine");
        game.SendRequest(Endpoints.myGrpBattle_, at);
        // Checks the member count too, because a total of 0 would prove nothing for an empty
        // group. The ten or more members must have brought no stars from the five days before.
        Assert.Equal((true, 0), (game.Town.Members(group).Length >= 10, (int)office.Totals(office.BattleOf(group), "mine")[0]));
    }
}
