/*
 * Plays the battles between two groups end to end, each test driving one or more simulated games
 * against a local server. A test usually enters a running battle, wins stars, moves the device
 * clock past the battle's end, and then reopens the main page and presses the battle icon, which
 * is how results get shown and prizes paid. Checks read the visible labels, the coins, the stored
 * values and the requests the server received. Stars reach the server when the main page is
 * reopened, so the order of winning, reopening and moving the clock decides what a test proves.
 * Replaced server replies provide errors, delays and fixed scores, and tests with two players let
 * both games share one server.
 */
using System.Net;
using Tarnvik.Game.Tests.Football;
using Tarnvik.Game.Tests.Progression;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

public class GroupBattleTests
{
    /// <summary>
    /// Shared by several tests. The one that needs a delay makes its own copy using a with
    /// expression, so this instance keeps its values.
    /// </summary>
    private static readonly ServerResponse forbiddenResponse = new("", HttpStatusCode.Forbidden);

    /// <summary>
    /// Reads the battle inside the world of the given game, which matters in tests that run two
    /// games. The game must already have loaded a battle by opening the main page. Otherwise the
    /// result is null despite the exclamation mark, and the caller fails when it uses it.
    /// </summary>
    private static Contest GetCurrentBattle(TestGameWithLocalServer game) => game.RunInWorld(static () => ContestRepository.Battle.CurrentContest!);

    /// <summary>
    /// Brings a game of a group member to one hour after the start of its battle, and returns the
    /// same game so that calls can be chained.
    /// </summary>
    private static TestGameWithLocalServer EnterRunningBattle(TestGameWithLocalServer game)
    {
        // The first visit loads the battle, whose start time the next line needs. The second
        // visit, after the clock has moved, lets the page see the battle as running.
        game.ReopenMainPage();
        game.SetDeviceClockTo(GetCurrentBattle(game).StartTime + 3600);
        game.ReopenMainPage();
        return game;
    }

    /// <summary>
    /// The caller owns the returned game and has to dispose it.
    /// </summary>
    private static TestGameWithLocalServer CreateGameInBattle() => EnterRunningBattle(new TestGameWithLocalServer(groupCode: "town01"));

    [Fact]
    public void A_group_battle_starts_and_ends_at_its_scheduled_times()
    {
        using var game = new TestGameWithLocalServer(groupCode: "town01");
        // The battle starts 100 seconds from now and lasts 100 seconds, so each of the two runs of
        // 100 seconds below crosses exactly one boundary.
        var start = game.RunInWorld(static () => DeviceClock.Now) + 100;
        // The player's group, town01, comes second in this record, after town09. The check of the
        // own side's name below therefore fails if the game takes the first group for its own.
        game.ReplaceResponse(Endpoints.myGrpBattle_, new ServerResponse($"short;record~7;town09;town01;آنها;ما;{start};1;{start + 100};1~"));
        game.ReopenMainPage();
        game.WinStars(3);
        // Three stars were won, but metrix1 stays 0 because the battle hasn't started yet.
        Assert.Equal((0, 0, "ما"), (game.Storage.GetInt("active_Battle"), game.Storage.GetInt("metrix1"), GetCurrentBattle(game).OwnSide.GroupName));
        game.PressButton("btn_battle");
        Assert.True(game.IsVisible("panel_Battle_not_started"));
        // The page isn't reopened from here on, so an open page has to notice both the start and
        // the end by itself.
        game.World.RunForSeconds(100);
        Assert.Equal((1, false), (game.Storage.GetInt("active_Battle"), game.IsVisible("panel_Battle_not_started")));
        game.World.RunForSeconds(100);
        Assert.Equal(2, game.Storage.GetInt("active_Battle"));
        // The start belongs to the battle and the end doesn't: one second before the start gives
        // 0, the start itself and second 99 give 1, and second 100 gives 2.
        Assert.Equal([0, 1, 1, 2], ((long[])[-1, 0, 99, 100]).Select(time => (int)GetCurrentBattle(game).GetStatusAt(start + time)));
    }

    [Fact]
    public void Stars_count_for_a_new_battle_and_makers_cup_even_if_the_game_stayed_open_overnight()
    {
        // The next day is the first Saturday of a Persian month. A battle and the maker's cup begin that morning.
        using var game = new TestGameWithLocalServer(
            groupCode: "town01", prepareStorage: static _ => World.Current.Clock.SetLocalTime(new(2026, 4, 24, 12, 0, 0)));
        // The cup has to be switched on before the page is opened for the first time.
        game.RunInWorld(static () => ContestSettings.Current.makersCup = true);
        game.ReopenMainPage();
        // The clock goes from noon to 09:00 the next morning while the page stays open. The stars
        // are won before the next visit, so the new contests can't depend on that visit to start
        // counting.
        game.SkipHours(21);
        game.World.RunForSeconds(1);
        game.WinStars(3);
        game.ReopenMainPage();
        Assert.Equal((3, 3), (game.Storage.GetInt("metrix1"), game.Storage.GetInt("metrix1_TVK")));
    }

    [Fact]
    public void An_increased_star_total_is_sent_to_the_server_and_the_icon_shows_the_gain()
    {
        using var game = CreateGameInBattle();
        game.WinStars(4);
        game.ReopenMainPage();
        game.WinStars(1);
        game.WinStars(2);
        // Only one request is refused. The total is then 4 + 1 + 2 = 7, of which the server knows
        // 4, so the icon has to show a gain of 3.
        game.ReplaceResponse(Endpoints.updateUserInGrpBattle, forbiddenResponse, 1);
        game.ReopenMainPage();
        game.ReopenMainPage(3);
        Assert.Equal("+3", game.GetLabelText("btn_battle/gain/txt_gain"));
        game.ReopenMainPage();
        // Requests carry the whole total, not the gain: 4, then the refused 7, then 7 again. The
        // last visit adds no fourth request because the total hasn't grown since.
        Assert.Equal([4, 7, 7], game.GetReceivedRequests(Endpoints.updateUserInGrpBattle).Select(static request => request.ReadInt("metrix1")));
    }

    [Fact]
    public void Stadium_wins_and_completed_challenges_also_count_for_the_group_battle()
    {
        using var game = EnterRunningBattle(
            new TestGameWithLocalServer(groupCode: "town01", prepareStorage: static storage => storage.Set(("football_team", 0), ("gemNumber", 50))));
        game.OpenFootballStadium().PressButton("btn_raghib_shansi");
        game.WaitForElement("scoreboard");
        StadiumTestActions.PlayAutomatically(game, "champion");
        game.RunInWorld(() => game.World.Scenes.LoadScene(SceneIndex.Main));
        game.World.RunForSeconds(1);
        // Raising the collected count to the required one completes a challenge without playing
        // it. The next line collects its prize.
        game.Storage.Set("ch_gerefteShodeTotal", game.Storage.GetInt("chaleshTedad_lazem"));
        game.RunInWorld(game.FindComponent<chalesh_mgr>().daryaft_jayeze);
        // These values complete a second challenge of another kind, which is why metrix3 is
        // expected to be 2 below.
        game.Storage.Set(("user_step_num_chbig", 1), ("step1_param_ch_big", 5), ("chbig_tedadBeforLevel_1", 5));
        game.ReopenMainPage();
        // Each request carries running totals, so the last one is enough to check the stadium win
        // and both challenges. No stars were won, so metrix1 is 0.
        var lastUpdateRequest = game.GetReceivedRequests(Endpoints.updateUserInGrpBattle)[^1];
        Assert.Equal((0, 1, 2), (lastUpdateRequest.ReadInt("metrix1"), lastUpdateRequest.ReadInt("metrix2"), lastUpdateRequest.ReadInt("metrix3")));
    }

    [Fact]
    public void A_completed_challenge_counts_for_the_group_battle_even_if_its_prize_is_paid_on_the_next_day()
    {
        using var game = EnterRunningBattle(new TestGameWithLocalServer(groupCode: "town01"));
        // The challenge is complete here, but its prize isn't collected before the day changes.
        // The visit on the next day has to show the owed prize and still count the challenge in
        // metrix3.
        game.Storage.Set("ch_gerefteShodeTotal", game.Storage.GetInt("chaleshTedad_lazem"));
        game.SkipHours(24);
        game.ReopenMainPage(6);
        Assert.Equal((true, 1), (game.IsVisible("panel_chalesh_owed"), game.Storage.GetInt("metrix3")));
    }

    [Theory]
    [InlineData(9, "Panel_10_member_need_for_Battle")]
    [InlineData(10, "panel_GrpBattle")]
    public void The_battle_window_needs_ten_group_members_and_opens_only_on_request(int memberCount, string expectedWindow)
    {
        using var game = CreateGameInBattle();
        // The player counts as a member too, so memberCount - 1 others stay. With 9, the player
        // and 8 others remain and everyone after them is removed from the group.
        foreach (var member in game.ServerState.GetMembers(game.ServerState.GetExistingGroup("town01")).Where(player => player != game.PlayerOnServer)
            .Skip(memberCount - 1))
        {
            member.GroupCode = PlayerGroup.None;
        }
        // The stored count is 0 in both cases, yet with 10 members the battle window is expected.
        // The decision therefore can't come from the stored number.
        game.Storage.Set("number_of_member", 0);
        game.ReopenMainPage();
        game.PressButton("btn_battle");
        Assert.True(game.IsVisible(expectedWindow));
        game.PressButton("btn_close");
        // Loads the group again after the window was closed. The earlier press must not open the
        // window a second time when the new list arrives.
        game.RunInWorld(game.ServerClient.InvalidateGroupLists);
        game.RunInWorld(() => game.FindComponent<JoinedGroup>().startdisplayMyGroup());
        game.World.RunForSeconds(1);
        Assert.False(game.IsVisible(expectedWindow));
    }

    [Fact]
    public void The_battle_window_opens_even_if_the_main_page_is_refreshed_while_the_player_waits()
    {
        using var game = CreateGameInBattle();
        game.ModifyResponse(Endpoints.myGrpBattle_, static response => response with { Delay = TimeSpan.FromSeconds(1) });
        // After a win in the stadium, the main page is refreshed again 1.5 seconds after it was opened.
        game.Storage.Set("afzayeshNumberEftekhar", 1);
        game.ReopenMainPage();
        // Waits 3 seconds, longer than both the delayed reply and the refresh after 1.5 seconds,
        // so that a refresh which closes the window or drops the request would be noticed.
        game.PressButton("btn_battle", 3);
        Assert.True(game.IsVisible("panel_GrpBattle"));
    }

    [Fact]
    public void The_battle_window_opens_even_if_the_player_keeps_pressing_its_icon_while_the_group_is_loading()
    {
        using var game = CreateGameInBattle();
        game.Storage.Set("number_of_member", 0);
        // One round of the loop takes 1.2 seconds (0.2 in the click and 1 after it), so the icon
        // is clicked again before a reply delayed by 2 seconds can arrive.
        game.ModifyResponse(Endpoints.myGroupURL, static response => response with { Delay = TimeSpan.FromSeconds(2) });
        for (var i = 0; i < 4; i++)
        {
            // Clicks at the icon's position instead of pressing it directly, so anything that
            // covers the icon takes the click, as it would for a player.
            game.ClickButton("btn_battle");
            game.World.RunForSeconds(1);
        }
        Assert.True(game.IsVisible("panel_GrpBattle"));
    }

    /// <summary>
    /// The 50 coins need both a win and own stars: 30 to 20 pays with 3 stars but not with 0. A
    /// draw at 12 to 12 and a defeat at 12 to 13 pay nothing.
    /// </summary>
    [Theory]
    [InlineData(3, 30, 20, "بردیم!", 50)]
    [InlineData(0, 30, 20, "بردیم!", 0)]
    [InlineData(3, 12, 12, "مساوی شد", 0)]
    [InlineData(3, 12, 13, "این بار باختیم", 0)]
    public void The_battle_result_is_shown_once_and_a_win_pays_only_members_who_took_part(
        int playerStars, int ownGroupStars, int rivalGroupStars, string expectedTitle, int expectedReward)
    {
        using var game = CreateGameInBattle();
        var (battle, coinsBefore) = (GetCurrentBattle(game), game.Coins);
        game.WinStars(playerStars);
        // The rival comes first and an unrelated group with 99 stars second, so both sides have to
        // be found by their codes. The rival also leads 9 to 0 in the next two values, which must
        // not turn a win by stars into a defeat.
        game.ReplaceResponse(Endpoints.displayResultMyGrpBattle,
            new ServerResponse($"{battle.RivalSide.GroupCode};{rivalGroupStars};9;9;12~other;99;0;0;1~town01;{ownGroupStars};0;0;12~"));
        game.SetDeviceClockTo(battle.EndTime + 60);
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.Equal(expectedTitle, game.GetLabelText("panel_Battle_finish/ribbon/title"));
        // A second visit with another press must neither show the result again nor pay again.
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.Equal((false, coinsBefore + expectedReward), (game.IsVisible("panel_Battle_finish"), game.Coins));
    }

    [Fact]
    public void A_battle_result_delayed_by_the_star_animation_is_shown_on_the_next_visit()
    {
        using var game = CreateGameInBattle();
        // This test never presses the battle icon, so the result window has to open by itself.
        game.EnableAutomaticContestWindows();
        game.WinStars(5000);
        game.Storage.Set("star_turnoment_user", 0);
        game.SetDeviceClockTo(GetCurrentBattle(game).EndTime + 60);
        // New stars are added before each visit. The first visit has no room for the result, the
        // second has to show it although stars are new again, and the third must not repeat it.
        foreach (var isResultExpected in (bool[])[false, true, false])
        {
            game.RunInWorld(static () => NewlyWonStars.Add(3));
            game.ReopenMainPage(1.5f);
            Assert.Equal(isResultExpected, game.IsVisible("panel_Battle_finish"));
        }
    }

    [Fact]
    public void The_battle_prize_is_paid_once_despite_weeks_of_absence_server_errors_and_clock_changes()
    {
        using var game = CreateGameInBattle();
        var (battle, coinsBefore) = (GetCurrentBattle(game), game.Coins);
        game.WinStars(5000);
        game.SkipHours(24 * 28);
        // Two refusals cover the request and its one repetition, so the first press can't get a
        // result.
        game.ReplaceResponse(Endpoints.displayResultMyGrpBattle, forbiddenResponse, 2);
        game.ReopenMainPage();
        game.PressButton("btn_battle");
        game.ReopenMainPage();
        // The star counter is already back to 0 while the prize is still unpaid. The later payment
        // therefore can't rely on metrix1 to know that the player took part.
        Assert.Equal((coinsBefore, 0), (game.Coins, game.Storage.GetInt("metrix1")));
        game.PressButton("btn_battle");
        Assert.Equal(coinsBefore + 50, game.Coins);

        // Turning the clock back makes the finished and paid battle run again. Its result may be
        // shown a second time, but the coins must stay at one prize of 50.
        game.SetDeviceClockTo(battle.StartTime + 60);
        game.ReopenMainPage();
        game.WinStars(1);
        game.SetDeviceClockTo(battle.EndTime + 60);
        game.ReopenMainPage();
        game.PressButton("btn_battle");
        Assert.Equal(("بردیم!", coinsBefore + 50), (game.GetLabelText("panel_Battle_finish/ribbon/title"), game.Coins));
    }

    [Fact]
    public void Members_of_the_second_group_in_a_battle_also_get_their_prize_weeks_later()
    {
        using var firstGame = new TestGameWithLocalServer();
        // Asking the server for the battle of town01 gives the code of the opposing group, which
        // the second game needs before it can be created.
        var battle = firstGame.ServerState.GetService<BattleService>().GetBattle(firstGame.ServerState.GetExistingGroup("town01"));
        // Uses the server of the first game. Variables declared with using are disposed in reverse
        // order, so this game goes before the one that created the server.
        using var game = EnterRunningBattle(new TestGameWithLocalServer(playerName: "کیان", groupCode: battle.Second, server: firstGame.Server));
        var coinsBefore = game.Coins;
        game.WinStars(5000);
        game.SkipHours(24 * 28);
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.Equal(("بردیم!", coinsBefore + 50), (game.GetLabelText("panel_Battle_finish/ribbon/title"), game.Coins));
    }

    [Fact]
    public void Two_pending_battle_results_are_shown_one_after_the_other()
    {
        using var game = CreateGameInBattle();
        var coinsBefore = game.Coins;
        game.WinStars(5000);
        game.SkipHours(24 * 7);
        game.ReopenMainPage();
        // After a week the current battle is a new one, in which the player wins nothing. Moving
        // past its end leaves two results waiting, of which only the first can pay.
        game.SetDeviceClockTo(GetCurrentBattle(game).EndTime + 60);
        game.ReopenMainPage();
        for (var shownResults = 0; shownResults < 2; shownResults++)
        {
            game.PressButton("btn_battle", 2);
            // Checking only for visibility would also pass with two result windows on top of each
            // other. This requires exactly one.
            Assert.Single(game.RunInWorld(
                () => game.World.Scenes.GetAllObjects()
                    .Where(static sceneObject => sceneObject.IsActiveInHierarchy && sceneObject.Name == "panel_Battle_finish")));
            game.ReopenMainPage();
        }
        game.PressButton("btn_battle", 2);
        Assert.Equal((false, coinsBefore + 50), (game.IsVisible("panel_Battle_finish"), game.Coins));
    }

    [Theory]
    [InlineData(-2, 24)]
    [InlineData(-24 * 7, 24)]
    [InlineData(-24 * 7, 24 * 8)]
    public void Battle_stars_are_kept_when_the_device_clock_is_temporarily_set_back(double firstClockOffsetHours, double secondClockOffsetHours)
    {
        using var game = CreateGameInBattle();
        var (battle, coinsBefore) = (GetCurrentBattle(game), game.Coins);
        game.WinStars(5000);
        // Both offsets are measured from the original time, but SkipHours moves from the present
        // one. For -168 and 192, the steps are -168 and then 192 + 168 = 360 hours.
        foreach (var hours in (double[])[firstClockOffsetHours, secondClockOffsetHours - firstClockOffsetHours])
        {
            game.SkipHours(hours);
            game.ReopenMainPage();
        }
        game.SkipHours(24 * 7);
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        // The payment is also recorded under the battle's ID, which shows that the coins came from
        // the battle played before the clock was changed.
        Assert.Equal((coinsBefore + 50, 1), (game.Coins, game.Storage.GetInt($"Battle_paid_{battle.Id}")));
    }

    [Fact]
    public void An_invalid_server_response_does_not_decide_the_battle()
    {
        using var game = CreateGameInBattle();
        var coinsBefore = game.Coins;
        game.WinStars(5000);
        game.SetDeviceClockTo(GetCurrentBattle(game).EndTime + 60);
        // Lasts for the request and its repetition. The unreadable text must count neither as a
        // defeat nor as a result already seen, so that the next visit can still pay.
        game.ReplaceResponse(Endpoints.displayResultMyGrpBattle, new ServerResponse("<html>"), 2);
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.False(game.IsVisible("panel_Battle_finish"));
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.Equal(coinsBefore + 50, game.Coins);
    }

    [Fact]
    public void The_battle_prize_is_paid_even_if_the_server_refuses_scores_after_the_end()
    {
        using var game = CreateGameInBattle();
        var coinsBefore = game.Coins;
        game.WinStars(5000);
        // This visit sends the stars while the battle is running. Without it, the server would
        // never learn of them, because updates after the end are refused.
        game.ReopenMainPage();
        game.SetDeviceClockTo(GetCurrentBattle(game).EndTime + 60);
        game.ReplaceResponse(Endpoints.updateUserInGrpBattle, forbiddenResponse);
        game.ReopenMainPage();
        game.PressButton("btn_battle", 2);
        Assert.Equal(coinsBefore + 50, game.Coins);
    }

    [Fact]
    public void Stars_that_a_busy_server_has_refused_still_decide_the_battle()
    {
        using var game = CreateGameInBattle();
        var coinsBefore = game.Coins;
        game.WinStars(5000);
        game.SetDeviceClockTo(GetCurrentBattle(game).EndTime + 60);
        // The stars haven't been sent before the end, so this refusal hits the update that has to
        // deliver them. Unlike a final refusal, it must lead to another attempt.
        game.ReplaceResponse(Endpoints.updateUserInGrpBattle, new ServerResponse("", HttpStatusCode.TooManyRequests), 1);
        // Two visits leave time for the repeated update. The coins are compared only afterwards,
        // so it doesn't matter which visit pays, as long as just one does.
        for (var visit = 0; visit < 2; visit++)
        {
            game.ReopenMainPage();
            game.PressButton("btn_battle", 2);
        }
        Assert.Equal(coinsBefore + 50, game.Coins);
    }

    [Theory]
    [InlineData(9, 0)]
    [InlineData(10, 50)]
    public void The_battle_prize_depends_on_the_servers_member_count_not_on_the_stored_one(int memberCount, int expectedReward)
    {
        using var game = CreateGameInBattle();
        var coinsBefore = game.Coins;
        game.EnableAutomaticContestWindows();
        // The stored count is 9 in both cases, while the server reports 9 or 10. Only the server's
        // 10 may bring the 50 coins.
        game.Storage.Set("number_of_member", 9);
        game.WinStars(5);
        game.ReplaceResponse(Endpoints.displayResultMyGrpBattle, new ServerResponse($"town01;30;0;0;{memberCount}~"));
        game.SetDeviceClockTo(GetCurrentBattle(game).EndTime + 60);
        game.Storage.Set("end_Time_turnoment_star", $"{GetCurrentBattle(game).EndTime + 3600}");
        game.Storage.Set("show_leaderB_start", 1);
        // The icon isn't pressed. The prize has to be paid through the windows that open by
        // themselves during these 4 seconds.
        game.ReopenMainPage(4);
        Assert.Equal(coinsBefore + expectedReward, game.Coins);
    }

    [Fact]
    public void Failed_requests_for_battle_data_show_an_error_and_are_sent_again()
    {
        using var game = CreateGameInBattle();
        // With a stored count of 0, the first press has to ask the server for the group, and so
        // meets the unusable reply.
        game.Storage.Set("number_of_member", 0);
        game.ReplaceResponse(Endpoints.myGroupURL, new ServerResponse("nonsense~"), 1);
        game.PressButton("btn_battle");
        game.PressButton("panel_check_net/answers/btn_ok");
        // The delay lets the refusal arrive after the press, within the 2 seconds that follow it.
        // Only one request is refused, so the next one can succeed.
        game.ModifyResponse(Endpoints.displayResultMyGrpBattle, static _ => forbiddenResponse with { Delay = TimeSpan.FromSeconds(1) }, 1);
        game.PressButton("btn_battle", 2);
        game.PressButton("panel_check_net/answers/btn_ok");
        game.PressButton("btn_metrix2");
        // The label shows an ellipsis as long as the totals are missing. Any other text proves
        // that they were requested again.
        Assert.NotEqual("…", game.GetLabelText("txt_My_metrix/sum"));
    }

    [Fact]
    public void The_battle_prize_is_paid_exactly_once_even_if_the_game_crashes_while_saving()
    {
        // Declared outside because the first function sets it and the second one compares with it.
        var coinsBefore = 0;
        ContestTestHelpers.RepeatWithCrashAtEachSave(5, "town01", (game, enableCrash) =>
        {
            EnterRunningBattle(game).WinStars(5000);
            coinsBefore = game.Coins;
            // Crashes are enabled only after the battle is entered, the stars are won and the
            // coins are read, so they can only hit the steps that finish the battle and pay.
            enableCrash();
            game.SetDeviceClockTo(GetCurrentBattle(game).EndTime + 60);
            game.World.RunForSeconds(1);
            game.PressButton("btn_battle", 2);
        }, game =>
        {
            // Pressing again has to complete a payment that the crash interrupted, but must not
            // repeat one that was already saved.
            game.PressButton("btn_battle", 2);
            Assert.Equal(coinsBefore + 50, game.Coins);
        });
    }

    [Theory]
    [InlineData(12, true, "+30٪", 0.3)]
    [InlineData(12, false, "+60٪", 0.6)]
    [InlineData(6, true, "+15٪", 0.15)]
    [InlineData(3, true, "-50٪", 0.5)]
    public void A_members_contribution_is_compared_with_the_average_of_both_groups(int score, bool isOwnGroup, string expectedText, double expectedBarFill)
    {
        // The average is (40 + 20) / 10 members = 6 stars. From 6 upwards, the text gives the
        // share of the member's own group: 12 of 40 is 30%, 12 of 20 is 60%, 6 of 40 is 15%. Below
        // it, the text gives the distance from the average: 3 is 50% less than 6.
        var totals = new BattleScores(new([40, 0, 0], 5), new([20, 0, 0], 5));
        var bar = totals.CalculateMemberContribution(score, ContestMetric.Stars, isOwnGroup)!.Value;
        Assert.Equal((expectedText, expectedBarFill), (bar.PercentText, bar.BarFillFraction));
        // The ?? operator passes on the first value that isn't null, so this succeeds only if both
        // are null: for a metric in which neither group has scored, and for a battle without
        // scores.
        Assert.Null(totals.CalculateMemberContribution(score, ContestMetric.AllMetrics[1], isOwnGroup)
            ?? BattleScores.None.CalculateMemberContribution(score, ContestMetric.Stars, isOwnGroup));
    }

    [Fact]
    public void Member_rows_show_their_contribution_bars_once_the_group_totals_arrive()
    {
        using var game = CreateGameInBattle();
        game.SkipHours(48);
        // After 2 seconds the rows must be there without bars. The 3 seconds added below make 5 in
        // total, which is past the delay of 4.
        game.ModifyResponse(Endpoints.displayResultMyGrpBattle, static response => response with { Delay = TimeSpan.FromSeconds(4) });
        game.PressButton("btn_battle", 2);
        Assert.Equal((true, false), (game.IsVisible("user_2"), game.IsVisible("impression")));
        game.World.RunForSeconds(3);
        Assert.True(game.IsVisible("impression"));
    }

    [Fact]
    public void Both_groups_of_a_battle_see_the_same_final_result()
    {
        using var saraGame = CreateGameInBattle();
        var battle = GetCurrentBattle(saraGame);
        using var kianGame = new TestGameWithLocalServer(playerName: "کیان", groupCode: battle.RivalSide.GroupCode, server: saraGame.Server);
        void ForBothPlayers(Action<TestGameWithLocalServer> action) => Array.ForEach([saraGame, kianGame], action);
        ForBothPlayers(static game => game.ReopenMainPage());
        // Both games have to know the same battle from opposite sides: Sara's own side is Kian's
        // rival side.
        Assert.Equal((battle.Id, battle.OwnSide), (GetCurrentBattle(kianGame).Id, GetCurrentBattle(kianGame).RivalSide));
        // Asks the server directly, so the result can be read without opening a window or marking
        // it as seen.
        string FetchResult() => saraGame.SendRequest(Endpoints.displayResultMyGrpBattle, ("id_Battle", battle.Id))!;
        // Takes the second value of the first record, so it relies on town01 coming first in the
        // reply.
        int FetchGroupStars() => int.Parse(FetchResult().Split(';')[1], System.Globalization.CultureInfo.InvariantCulture);

        // A group keeps the stars that a member has won for it, even if the member leaves. Later stars count for the member's next group, here the same one.
        var starsBefore = FetchGroupStars();
        saraGame.WinStars(3000);
        saraGame.ReopenMainPage();
        saraGame.OpenFriendsTab().LeaveGroup();
        // Sara has left by now, but the 3000 stars sent before that must stay with the group.
        Assert.Equal(starsBefore + 3000, FetchGroupStars());
        saraGame.JoinGroup("town01");
        saraGame.PressButton("tab_main");
        saraGame.WinStars(20);
        saraGame.ReopenMainPage();
        // Only the 20 new stars are added. A sum of 6020 would mean that rejoining had counted the
        // first 3000 twice.
        Assert.Equal(starsBefore + 3020, FetchGroupStars());

        // Kian's game sends the first 2000 stars in time. It sends the other 9000 only after Sara has seen the final result, so they must not count.
        kianGame.WinStars(2000);
        kianGame.ReopenMainPage();
        kianGame.WinStars(9000);
        // Both clocks pass the end before either player looks, so Kian's unsent stars are late
        // whatever happens next.
        ForBothPlayers(game => game.SetDeviceClockTo(battle.EndTime + 60));
        var coinsBefore = saraGame.Coins;
        string ReadResultTitle(TestGameWithLocalServer game)
        {
            game.ReopenMainPage();
            game.PressButton("btn_battle", 2);
            return game.GetLabelText("panel_Battle_finish/ribbon/title");
        }

        // The values of a tuple are evaluated from left to right. Sara's coins are therefore read
        // after her result was opened and the prize paid.
        Assert.Equal(("بردیم!", coinsBefore + 50), (ReadResultTitle(saraGame), saraGame.Coins));
        // Kept as raw text to compare after Sara has left the group and Kian has sent his late
        // stars. Neither may change a result that was already given out.
        var firstResult = FetchResult();
        saraGame.PressButton("panel_Battle_finish/btn_ok");
        saraGame.OpenFriendsTab().LeaveGroup();
        Assert.Equal(("این بار باختیم", firstResult), (ReadResultTitle(kianGame), FetchResult()));
    }

    [Fact]
    public void Members_of_one_group_see_the_same_result_even_if_one_sends_stars_too_late()
    {
        using var saraGame = CreateGameInBattle();
        using var kianGame = new TestGameWithLocalServer(playerName: "کیان", groupCode: "town01", server: saraGame.Server);
        // Brings Kian's clock to the time of Sara's, which was moved into the battle. Dividing by
        // 3600.0 keeps fractions of an hour: 5400 seconds become 1.5 hours, not 1.
        kianGame.SkipHours((saraGame.Now - kianGame.Now) / 3600.0);
        kianGame.ReopenMainPage();
        // Neither player reopens the page before the end, so no stars are sent in time.
        saraGame.WinStars(1);
        kianGame.WinStars(9000);
        string ReadResultTitle(TestGameWithLocalServer game)
        {
            game.SetDeviceClockTo(GetCurrentBattle(game).EndTime + 60);
            game.ReopenMainPage();
            game.PressButton("btn_battle", 2);
            return game.GetLabelText("panel_Battle_finish/ribbon/title");
        }

        // Sara's result is read first and settles the battle. Kian's 9000 stars arrive only when
        // his page is opened afterwards, and he must see the same defeat.
        Assert.Equal(("این بار باختیم", "این بار باختیم"), (ReadResultTitle(saraGame), ReadResultTitle(kianGame)));
    }

    [Fact]
    public void Two_groups_created_by_players_are_soon_matched_against_each_other()
    {
        using var saraGame = FriendsTabTestHelpers.CreateGameAsGroupFounder();
        // The code of a new group consists of the device's ID and a counter. Both games have the same ID, so change the counter to get a different code.
        using var kianGame = new TestGameWithLocalServer(
            playerName: "کیان", server: saraGame.Server, prepareStorage: static storage => storage.Set("MyGrp_counter", "5")).OpenFriendsTab();
        kianGame.PressButton("btn_CreateGroup", 0.1f);
        kianGame.EnterText("name_GRP_Input", "قند و عسل");
        kianGame.PressButton("btn_CreateGroup_action", 2.5f);
        // Both groups exist before the week passes, so the next battle can pair them. Only Sara's
        // clock moves, which is enough because the rival is read from her game.
        saraGame.SkipHours(24 * 7);
        saraGame.ReopenMainPage();
        Assert.Equal(kianGame.Storage.GetText("code_GRP"), GetCurrentBattle(saraGame).RivalSide.GroupCode);
    }

    [Fact]
    public void A_new_group_is_matched_with_a_rival_that_has_no_real_players()
    {
        using var saraGame = new TestGameWithLocalServer();
        var battleService = saraGame.ServerState.GetService<BattleService>();
        // Picks the group whose members have the lowest sum of Zeal. Kian joins it, so the weakest
        // group is the one with a real player.
        var weakestGroupCode = saraGame.ServerState.Groups.MinBy(group => saraGame.ServerState.GetMembers(group).Sum(static member => member.Zeal))!.Code;
        using var kianGame = new TestGameWithLocalServer(playerName: "کیان", groupCode: weakestGroupCode, server: saraGame.Server);
        // Gives all existing groups their battles before the new group is created, so the new one
        // has to find its rival among groups that are already matched.
        foreach (var group in saraGame.ServerState.Groups) battleService.GetBattle(group);
        var newGroup = saraGame.ServerState.CreateGroup("mine", "ما");
        Assert.Equal(("mine", false), (battleService.GetBattle(newGroup).First, battleService.GetBattle(newGroup).HasGroup(weakestGroupCode)));
    }

    [Fact]
    public void Stars_that_members_won_before_joining_do_not_count_for_their_new_group()
    {
        using var game = CreateGameInBattle();
        game.SkipHours(24 * 5);
        (string, object)[] groupFields = [("code_GRP", "mine"), ("name_GRP", "ما")];
        // The player leaves town01 before founding the new group. Both steps are sent as plain
        // requests, without going through the friends tab.
        game.SendRequest(Endpoints.UserLeaveGroup_2func, ("code_user_jaaneshin_admin", ""));
        game.SendRequest(Endpoints.CreateGroups_2func, [.. groupFields, ("avator", 1), ("disc_GRP", ""), ("level_need", 0), ("type_GRP", 0), ("ad_rank", 20)]);
        game.SkipHours(1);
        var battleService = game.ServerState.GetService<BattleService>();
        var group = game.ServerState.GetExistingGroup("mine");
        game.SendRequest(Endpoints.myGrpBattle_, groupFields);
        // The member count guards against an empty success, since a group that nobody joined would
        // have 0 stars too. With at least ten members, the 0 shows that their earlier stars were
        // left behind.
        Assert.Equal((true, 0), (game.ServerState.GetMembers(group).Length >= 10,
            (int)battleService.GetGroupScores(battleService.GetBattle(group), "mine")[0]));
    }
}
