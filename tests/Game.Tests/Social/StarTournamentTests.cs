/*
 * Tests the star tournament from start to prize: when it begins, how opponents gain stars, how the
 * standings are sorted, and how the result is paid and reported. Most tests play a whole game
 * against a simulated server and move its clock with SkipHours; afterwards a frame, some seconds
 * or a reopened page lets the game notice the new time. EndTournamentAtRank brings such a game to
 * a chosen final rank. The rules for opponents and sorting are also tested directly, without a
 * page. State is checked in storage, on the screen and in the requests the server has received.
 */
using System.Net;
using Tarnvik.Server;
using Opponents = Tarnvik.Social.turnament_enferadi_Marhaleii;

namespace Tarnvik.Game.Tests.Social;

public class StarTournamentTests
{
    /// <summary>
    /// With a count, this refusal meets that many requests; without one, the test expects the
    /// refusals to go on.
    /// </summary>
    private static readonly ServerResponse forbiddenResponse = new("", HttpStatusCode.Forbidden);

    /// <summary>
    /// Ends the tournament with the player at this rank. All opponents get the player's name, to test that the game doesn't confuse them with the player.
    /// </summary>
    /// <param name="beforeEnd">Called just before the tournament ends.</param>
    private static void EndTournamentAtRank(TestGameWithLocalServer game, int rank, Action? beforeEnd = null)
    {
        // The player's 500 stars lie between the 1000 and 0 given to the opponents. For rank 4,
        // slots 1 to 3 get 1000 and the other 26 get 0; for rank 1 nobody is ahead, and for rank
        // 30 all 29 are.
        game.WinStars(500);
        for (var slot = 1; slot < 30; slot++)
        {
            game.Storage.Set($"nameHT{slot}", "سارا");
            game.Storage.Set($"emtiazHT{slot}", slot < rank ? 1000 : 0);
        }
        // The stored rank is 3 whatever rank was asked for, so a result that relied on it instead
        // of the stars would be wrong in most cases.
        game.Storage.Set("myRank_Tur", 3);
        // Comes after the preparation, so a crash switched on here can't hit the writes above.
        beforeEnd?.Invoke();
        // The first tournament lasts 16 hours, so this is enough to end it.
        game.SkipHours(16);
        game.World.RunFrame();
    }

    /// <summary>
    /// The result is in seconds, and is negative once the end has passed.
    /// </summary>
    private static long GetSecondsUntilTournamentEnd(TestGameWithLocalServer game) => game.RunInWorld(static () => timer_turnoment_star.End - DeviceClock.Now);

    [Fact]
    public void A_new_tournament_starts_one_hour_after_the_previous_one()
    {
        using var game = new TestGameWithLocalServer();
        // The index is the number of tournaments before this one, and each start asks for opponent
        // names once. That makes index + 1 requests in total.
        foreach (var (previousTournaments, expectedHours) in ((int[])[16, 46, 66, 46]).Index())
        {
            game.ReopenMainPage();
            Assert.Equal((expectedHours, previousTournaments + 1),
                (game.Storage.GetInt("total_Time_Tur1"), game.GetReceivedRequests(Endpoints.displayUsersForTur).Length));
            // Goes to 59 minutes after the end, where no tournament may have started yet. The last
            // minute is skipped at the end of the loop, and the next round then expects the new
            // tournament.
            game.SkipHours((GetSecondsUntilTournamentEnd(game) + 59 * 60) / 3600.0);
            game.ReopenMainPage();
            Assert.Equal("false", game.Storage.GetText("timer_on_turnoment_star"));
            game.SkipHours(1 / 60.0);
        }
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Below_the_required_level_the_tournament_button_only_explains_when_it_unlocks()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 24);
        // The press must not touch this value, so it is read before and compared after.
        var clock = game.RunInWorld(static () => group_mgr.timeServer2);
        game.PressButton("btn_tournament");
        Assert.Equal((true, clock), (game.IsVisible("Panel_tozih_Active_Tur_setare"), game.RunInWorld(static () => group_mgr.timeServer2)));
        Assert.Empty(game.GetReceivedRequests(Endpoints.displayUsersForTur));
    }

    [Fact]
    public void A_tournament_waits_for_the_opponent_names_and_then_starts_exactly_once()
    {
        using var game = new TestGameWithLocalServer();
        game.ReplaceResponse(Endpoints.displayUsersForTur, forbiddenResponse, 1);
        // By now the first tournament has ended and the pause of an hour is over, so a new one is
        // due. It can't start without names, and the refusal must not lead to a flood of requests:
        // the second one in total is the refused one.
        game.SkipHours(20);
        game.World.RunForSeconds(30);
        Assert.Equal(("false", 2), (game.Storage.GetText("timer_on_turnoment_star"), game.GetReceivedRequests(Endpoints.displayUsersForTur).Length));
        // The first name looks like the beginning of a web page.
        game.ModifyResponse(
            Endpoints.displayUsersForTur, static response => response with { Text = "<3 Ali;" + response.Text, Delay = TimeSpan.FromSeconds(5) });
        // The names need 5 seconds, and in that time the page, the data refresh and the button can
        // each try to start the tournament. A counter of 2 means that just one start was added to
        // the first tournament.
        game.ReopenMainPage();
        game.RunInWorld(game.Page.PlayerDataSync.Read_Option);
        game.PressButton("btn_tournament", 8);
        Assert.Equal(("true", 2), (game.Storage.GetText("timer_on_turnoment_star"), game.Storage.GetInt("turCounter")));
    }

    [Fact]
    public void The_tournament_button_works_while_opponent_names_are_still_loading()
    {
        using var game = new TestGameWithLocalServer();
        game.ModifyResponse(Endpoints.displayUsersForTur, static response => response with { Delay = TimeSpan.FromSeconds(10) }, 1);
        game.SkipHours(20);
        // After one second the names, which take 10, are still on their way. The window must open
        // now, and the start has to follow when they arrive.
        game.World.RunForSeconds(1);
        game.PressButton("btn_tournament");
        Assert.True(game.IsVisible("panel_turnament_fardi_start"));
        game.World.RunForSeconds(12);
        Assert.Equal(2, game.Storage.GetInt("turCounter"));
    }

    [Fact]
    public void The_tournament_icon_shows_the_players_rank_unless_it_is_the_last_one()
    {
        using var game = new TestGameWithLocalServer();
        game.WinStars(5);
        game.ReopenMainPage(5);
        Assert.Equal(("1", 1), (game.GetLabelText("txt_rotbeKarbar"), game.RunInWorld(static () => Tur_mgr.rank_Tur_Star_curr)));
        // Six stars for all 29 opponents put the player, who has 5, in the last place.
        for (var slot = 1; slot < 30; slot++) game.Storage.Set($"emtiazHT{slot}", 6);
        game.ReopenMainPage(2);
        Assert.False(game.IsVisible("btn_tournament/rank"));
    }

    [Fact]
    public void Players_without_stars_are_told_whether_the_tournament_is_new_or_well_under_way()
    {
        using var game = new TestGameWithLocalServer();
        // The second visit takes place 5 hours into the same tournament, which lasts 16.
        foreach (var (hours, expectedHeading) in ((int, string)[])[(0, "مسابقه شروع شد!"), (5, "مسابقه داغ شده!")])
        {
            game.SkipHours(hours);
            game.PressButton("btn_tournament");
            Assert.Equal(expectedHeading, game.GetLabelText("panel_turnament_fardi_start/field/heading"));
            game.PressButton("btn_ok");
        }
        // The player has won nothing, so a first entry with at least 4 stars shows that opponents
        // have been gaining some.
        Assert.InRange(game.RunInWorld(static () => TournamentStandings.userTur_arr[0].emtiaz), 4, 100);
    }

    /// <param name="playerStars">The player's stars. The opponents have 20, 19, 18 and so on.</param>
    [Theory]
    [InlineData(25, "5 ستاره جلوتری")]
    [InlineData(20, "مساوی با نفر دوم")]
    [InlineData(15, "1 ستاره تا رتبهٔ 5")]
    [InlineData(11, "1 ستاره تا رتبهٔ 9")]
    [InlineData(10, "1 ستاره تا جایزه")]
    [InlineData(3, "8 ستاره تا جایزه")]
    public void The_standings_tell_the_player_how_many_stars_the_next_rank_or_prize_needs(int playerStars, string expectedText)
    {
        // The player stands above opponents with equally many stars, so reaching a rank takes a
        // draw, not a lead. With 15 stars, five opponents have more, and one star is enough for
        // rank 5. With 3 stars the prize needs 11, the stars of the tenth opponent, so 8 are
        // missing.
        var entries = Enumerable.Range(0, 20).Select(static i => new userTur_struc(0, "سارا", 20 - i, IsPlayer: false))
            .Append(new userTur_struc(0, "آرمان", playerStars, IsPlayer: true));
        Assert.Equal(expectedText, TournamentStandings.GetStarsToNextRankText(TournamentStandings.sort_tur(entries)));
    }

    [Fact]
    public void A_player_without_a_chosen_name_has_the_same_generated_name_in_all_standings()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 40, playerName: null, prepareStorage: static storage => storage.Set("user_IranCup_id", 8412));
        game.WinStars(900);
        foreach (var icon in (string[])["btn_tournament", "icon_iranCup"])
        {
            game.PressButton(icon, 2);
            // The path of the label tells the player's own row from those of the opponents. The
            // comparison below also fixes the number of such labels at two in each window.
            var names = game.RunInWorld(() => game.World.Scenes.GetAllObjects().OfType<Label>()
                .Where(static label => label.Name == "txt_USER" && $"{label}".Contains("/user_me/")).Select(static label => label.Text).ToArray());
            Assert.Equal([game.Storage.GetText("username"), game.Storage.GetText("username")], names);
            game.PressButton("btn_close");
        }
    }

    [Fact]
    public void The_start_of_a_tournament_is_announced_only_once_even_if_the_game_restarts()
    {
        var storage = new KeyValueStorage();
        // This game creates the server and the first tournament, but doesn't turn on windows that
        // open by themselves. The announcement is therefore left for the first restart.
        using var firstGame = new TestGameWithLocalServer(storage: storage);
        foreach (var isAnnouncementExpected in (bool[])[true, false])
        {
            using var restartedGame = new TestGameWithLocalServer(storage: storage, server: firstGame.Server,
                prepareStorage: static _ => ContestSettings.Current.opensByItself = true);
            restartedGame.World.RunForSeconds(2);
            Assert.Equal(isAnnouncementExpected, restartedGame.IsVisible("panel_turnament_fardi_start"));
        }
    }

    [Fact]
    public void No_window_opens_if_a_new_tournament_cannot_start_because_the_server_refuses()
    {
        using var game = new TestGameWithLocalServer();
        game.SkipHours(20);
        game.ReplaceResponse(Endpoints.displayUsersForTur, forbiddenResponse);
        // Calls the start directly, so the test doesn't depend on the page trying it. The refusal
        // isn't limited to a number of requests, so later attempts fail too.
        game.RunInWorld(game.FindComponent<Tur_mgr>().BeginTournamentIfNotRunning);
        game.World.RunForSeconds(3);
        Assert.True(game.Page.Windows.HasNoOpenWindow);
    }

    /// <summary>Simulates a player who plays for an hour every evening, and wins 15 levels in that time.</summary>
    [Fact]
    public void A_frequent_player_sometimes_finishes_a_tournament_in_the_top_ten()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });
        using var _ = world.Enter();
        const int TournamentCount = 300, LevelsPerEvening = 15;
        // An average level brings 2.2 stars. The loop below plays 8 levels on the first evening
        // and 15 on the second, which makes about 51 stars.
        int[] possibleStars = [1, 2, 2, 3, 3];
        var prizeCount = Enumerable.Range(0, TournamentCount).Count(_ =>
        {
            // Sets the opponents up again for each round, because the 300 tournaments share one
            // world.
            Opponents.SetOpponents([]);
            Opponents.OpponentSlowness = ContestSettings.Current.opponentsSlowness;
            var stars = 0;
            // The tournament starts in the middle of the first evening, and ends before the third. So only half of the levels from the first evening count.
            foreach (var eveningStartMinute in (int[])[0, 1410])
            {
                // 15 / 2 is 7, so the first evening runs from level 7 to 14, at minutes 28 to 56.
                // The second starts at minute 1410, half an hour less than a day later.
                for (var level = eveningStartMinute == 0 ? LevelsPerEvening / 2 : 0; level < LevelsPerEvening; level++)
                {
                    stars += world.GameplayRandom.PickItem(possibleStars);
                    // Opponents are brought up to date after each level, in rising order of time,
                    // as in a game where the player keeps coming back.
                    Opponents.mohasebeTurnament(eveningStartMinute + 4 * level);
                }
            }
            // The tournament ends after 46 hours, so opponents also gain stars in the time when
            // the player is away.
            Opponents.mohasebeTurnament(46 * 60);
            // Counts opponents with strictly more stars, because a draw goes to the player. Fewer
            // of them than the last rewarded rank means a prize.
            return Opponents.OpponentSlots.Count(slot => Opponents.GetOpponentStars(slot) > stars) < ContestPrize.LastRewardedRank;
        });
        // The opponents are random, so the range is wide: 60 to 225 prizes in 300 tournaments
        // pass.
        Assert.InRange(prizeCount / (float)TournamentCount, 0.2f, 0.75f);
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(4, false)]
    public void The_standings_open_once_after_the_player_wins_their_first_tournament_stars(int stars, bool shouldOpen)
    {
        using var game = new TestGameWithLocalServer();
        game.EnableAutomaticContestWindows();
        // Uses up the daily opening of the window. If it opens now, the first stars must be the
        // reason.
        game.RunInWorld(static () => Tournament.TryMarkWindowOpenedToday());
        game.WinStars(stars);
        // The second visit must not open the window again, whatever happened on the first.
        foreach (var expected in (bool[])[shouldOpen, false])
        {
            game.ReopenMainPage(5);
            Assert.Equal(expected, game.IsVisible("panel_turnament_fardi_leaderbord"));
        }
    }

    [Fact]
    public void The_tournament_standings_open_at_the_first_game_start_of_a_day()
    {
        var storage = new KeyValueStorage();
        LocalServer? server = null;
        var time = new DateTime(2026, 1, 3, 21, 0, 0);
        // The hours are added up: the game starts at 21:00, 22:00, 23:00 and 8:00 the next day.
        // The first start has no stars to show yet, the second opens the window, the third is on
        // the same day, and the fourth is on a new one.
        foreach (var (hours, shouldOpen) in ((int, bool)[])[(0, false), (1, true), (1, false), (9, true)])
        {
            time = time.AddHours(hours);
            using var game = new TestGameWithLocalServer(server: server, storage: storage, prepareStorage: _ =>
            {
                World.Current.Clock.SetLocalTime(time);
                ContestSettings.Current.opensByItself = true;
            });
            game.World.RunForSeconds(5);
            Assert.Equal(shouldOpen, game.IsVisible("panel_turnament_fardi_leaderbord"));
            // The stars are won in the first game, after its check. The later games find them
            // because they share the storage and the server.
            if (server == null) game.WinStars(9);
            server = game.Server;
        }
    }

    [Fact]
    public void Stars_won_after_a_tournament_has_ended_do_not_count_for_it()
    {
        using var game = new TestGameWithLocalServer();
        game.WinStars(3);
        game.WinStars(2);
        // Win more stars after the tournament's end, but before the main page opens and notices the end. These stars must not count.
        game.SkipHours(17);
        game.WinStars(3);
        game.ReopenMainPage(3);
        // 3 + 2 stars were won in time. A result of 8 would include the late ones.
        Assert.Equal(5, game.RunInWorld(static () => Assert.Single(TournamentResult.UnseenResults).Stars));
    }

    [Theory]
    [InlineData(1, 1000, 0, true)]
    [InlineData(2, 500, 0, false)]
    [InlineData(3, 250, 0, true)]
    [InlineData(4, 0, 3, false)]
    [InlineData(10, 0, 3, true)]
    [InlineData(11, 0, 0, true)]
    [InlineData(30, 0, 0, true)]
    [InlineData(30, 0, 0, false)]
    public void The_final_tournament_rank_is_rewarded_once_and_reported_to_the_server(int rank, int expectedCoins, int expectedBoosters, bool waitsForList)
    {
        using var game = new TestGameWithLocalServer();
        EndTournamentAtRank(game, rank);
        // Read after the tournament, so that coins gained while winning the stars don't count as
        // part of the prize.
        var rewardsBefore = (Coins: game.Coins, Boosters: game.Storage.GetInt("ExplodeArea"));
        // Looks at the standings twice and leaves without collecting. Neither visit may pay or
        // lose the prize, and the list must have all 30 entries, the player and 29 opponents.
        for (var visit = 0; waitsForList && visit < 2; visit++)
        {
            game.PressButton("btn_tournament", 2);
            Assert.Equal(30, game.RunInWorld(() => ((VirtualListView)game.World.Scenes.FindObject("standings")!.Find("list")!).Count));
            game.ReopenMainPage();
        }
        // Half a second is meant to press the prize button early, while 2 seconds is the wait that
        // was enough for the full list above.
        game.PressButton("btn_tournament", waitsForList ? 2 : 0.5f);
        game.PressButton("btn_daryaft_jayeze", 5);

        Assert.Equal((rewardsBefore.Coins + expectedCoins, rewardsBefore.Boosters + expectedBoosters), (game.Coins, game.Storage.GetInt("ExplodeArea")));
        // Demands one report in total, however often the window was opened. The 500 in it are the
        // stars from EndTournamentAtRank, and ranks 1 to 3 also bring a statue.
        var result = Assert.Single(game.GetReceivedRequests(Endpoints.addTur_Chalesh_Result));
        Assert.Equal((rank, 500, expectedCoins, rank <= 3 ? 1 : 0),
            (result.ReadInt("rank_Tur_Chalesh"), result.ReadInt("numSetare"), result.ReadInt("rewardTurChalesh"), result.ReadInt("Statue_tedad")));
        Assert.Empty(game.LoggedErrors);
    }

    [Theory]
    [InlineData(0.5f, 2, 500, 0), InlineData(3, 2, 500, 0), InlineData(0.5f, 7, 0, 3), InlineData(3, 20, 0, 0)]
    public void Closing_the_result_window_still_pays_the_prize_and_lets_the_next_tournament_start(
        float secondsBeforeClosing, int rank, int expectedCoins, int expectedBoosters)
    {
        // The cases close the window early and late, with a prize in coins, one in boosters, and
        // none.
        using var game = new TestGameWithLocalServer();
        game.EnableAutomaticContestWindows();
        EndTournamentAtRank(game, rank);
        var rewardsBefore = (game.Coins, Boosters: game.Storage.GetInt("ExplodeArea"));
        game.ReopenMainPage();
        // The window opens by itself after the page does, at a moment the test doesn't fix, so it
        // waits up to 10 seconds.
        Assert.True(game.World.RunUntil(() => game.IsVisible("panel_turnament_payan"), 10));
        game.World.RunForSeconds(secondsBeforeClosing);
        game.PressButton("btn_close", 5);
        Assert.Equal((rewardsBefore.Coins + expectedCoins, rewardsBefore.Boosters + expectedBoosters), (game.Coins, game.Storage.GetInt("ExplodeArea")));

        // Completes the hour of pause. Had closing the window left the old result open, it would
        // show again here or hold up the second tournament.
        game.SkipHours(1);
        game.ReopenMainPage(3);
        Assert.Equal((false, "true", 2),
            (game.IsVisible("panel_turnament_payan"), game.Storage.GetText("timer_on_turnoment_star"), game.Storage.GetInt("turCounter")));
        game.WinStars(3);
        // The 500 stars of the old tournament must not be carried over into the new one.
        Assert.Equal(3, game.Storage.GetInt("star_turnoment_user"));
    }

    [Fact]
    public void A_result_the_server_did_not_accept_is_sent_again_with_the_same_event_ID()
    {
        using var game = new TestGameWithLocalServer();
        EndTournamentAtRank(game, 2);
        // Just the first report is refused. The page is then reopened twice, so the report can go
        // out again, and a needless third one would be noticed.
        game.ReplaceResponse(Endpoints.addTur_Chalesh_Result, forbiddenResponse, 1);
        game.PressButton("btn_tournament", 2);
        game.PressButton("btn_daryaft_jayeze");
        game.ReopenMainPage();
        game.ReopenMainPage();
        var resultRequests = game.GetReceivedRequests(Endpoints.addTur_Chalesh_Result);
        // The same ID in both requests marks them as one event, and the server has counted the
        // trophy once.
        Assert.Equal((2, resultRequests[0]["fc_event_id"], 1),
            (resultRequests.Length, resultRequests[1]["fc_event_id"], game.PlayerOnServer.Honors["setare2"]));
        Assert.Matches("^[0-9a-f]{32}$", resultRequests[0]["fc_event_id"]);
    }

    [Fact]
    public void The_tournament_prize_is_paid_exactly_once_even_if_the_game_crashes_while_saving()
    {
        var coinsBefore = 0;
        // The first function plays up to the prize with crashes switched on, and the second
        // continues afterwards and checks the outcome. coinsBefore is shared between them and set
        // again for each repetition.
        ContestTestHelpers.RepeatWithCrashAtEachSave(6, groupCode: null, (game, enableCrash) =>
        {
            coinsBefore = game.Coins;
            // Crashes are enabled just before the end, so they hit the saving of the result and
            // the prize, not the preparation.
            EndTournamentAtRank(game, 1, enableCrash);
            CollectPrize(game);
        }, game =>
        {
            CollectPrize(game);
            game.ReopenMainPage();
            // Coins, statue and the trophy on the server are compared together, because a crash
            // between two saves could leave one of them missing or doubled.
            Assert.Equal((coinsBefore + 1000, 1, 1), (game.Coins, game.Storage.GetInt("Statue_tedad_setare1"), game.PlayerOnServer.Honors["setare1"]));
        });

        static void CollectPrize(TestGameWithLocalServer game)
        {
            game.PressButton("btn_tournament", 2);
            // If the prize was already paid before the crash, there is no button left to press,
            // and pressing it regardless would break the test.
            if (game.IsVisible("btn_daryaft_jayeze")) game.PressButton("btn_daryaft_jayeze", 3);
        }
    }

    [Fact]
    public void Setting_the_device_clock_back_does_not_block_tournaments()
    {
        using var game = new TestGameWithLocalServer();
        // Moves the clock first and then updates the stars to that time, so the sum belongs to the
        // hour asked for. The first five slots are the tier that gains most reliably.
        int GetStarsOfMostActiveOpponentsAfter(double hours)
        {
            game.SkipHours(hours);
            return game.RunInWorld(static () =>
            {
                TournamentStandings.UpdateOpponentStars(DeviceClock.Now);
                return Opponents.OpponentSlots.Take(5).Sum(Opponents.GetOpponentStars);
            });
        }
        var opponentStars = GetStarsOfMostActiveOpponentsAfter(hours: 15);
        // The end, about an hour away until now, would be 30 days off if it stayed where it was.
        // The next check demands that it is at most 16 hours away.
        game.SkipHours(-24 * 30);
        game.World.RunFrame();
        Assert.InRange(GetSecondsUntilTournamentEnd(game), 1, 16 * 3600);
        // The opponents must go on gaining from the new time, and keep what they had.
        Assert.InRange(GetStarsOfMostActiveOpponentsAfter(hours: 10), opponentStars + 1, int.MaxValue);
        EndTournamentAtRank(game, 1);
        // Sets the clock back a second time, now with a finished tournament whose prize hasn't
        // been collected. Afterwards the next one must still start an hour later, with the 46
        // hours of a second tournament.
        game.SkipHours(-24 * 7);
        game.PressButton("btn_tournament", 2);
        game.PressButton("btn_daryaft_jayeze");
        game.SkipHours(1);
        game.World.RunForSeconds(1);
        Assert.Equal(("true", 46), (game.Storage.GetText("timer_on_turnoment_star"), game.Storage.GetInt("total_Time_Tur1")));
    }

    /// <summary>
    /// The player is b, and a has the same 12 stars but comes earlier in the input. Sorting by
    /// stars alone and keeping the order of equals would give "cabd".
    /// </summary>
    [Fact]
    public void The_player_ranks_above_opponents_who_have_equally_many_stars() => Assert.Equal("cbad", string.Concat(
        TournamentStandings.sort_tur([new(0, "a", 12, false), new(0, "d", 1, false), new(0, "c", 13, false), new(0, "b", 12, true)])
            .Select(player => player.name)));

    [Fact]
    public void Tournament_opponents_gain_stars_depending_on_their_tier_and_the_elapsed_time()
    {
        using var world = new World(new WorldOptions());
        using var _ = world.Enter();
        // The 29 slots fall into tiers of 5, 8, 6 and 10. The slices below build on this: [..5] is
        // the first tier and [19..] the last.
        Assert.Equal([5, 8, 6, 10], Opponents.OpponentSlots.CountBy(Opponents.GetActivityTier).Select(static tier => tier.Value));

        int[] SimulateStarGains(int minute, int difficulty = 0, float slowness = 0)
        {
            // Both settings are written on each call, so a value from an earlier simulation can't
            // remain. They are in place before the opponents are set up.
            world.Storage.Set("sakhti_ture_fardi", difficulty);
            world.Storage.Set("zarib_roshd_turFardi", slowness);
            Opponents.SetOpponents([]);
            // Stars at the start are subtracted later, because only the gain is of interest. Slots
            // count from 1 and the array from 0, hence slot - 1.
            int[] startingStars = [.. Opponents.OpponentSlots.Select(Opponents.GetOpponentStars)];
            Opponents.mohasebeTurnament(minute);
            return [.. Opponents.OpponentSlots.Select(slot => Opponents.GetOpponentStars(slot) - startingStars[slot - 1])];
        }
        // A single run varies too much to compare, so this averages the total gain of all
        // opponents over 60 runs of 2000 minutes.
        double GetAverageStarGain(int difficulty, float slowness) => Enumerable.Range(0, 60).Average(_ => SimulateStarGains(2000, difficulty, slowness).Sum());

        // Repeats the checks 50 times, since a rare random outcome could slip through a single
        // round.
        for (var round = 0; round < 50; round++)
        {
            // No opponent wins a star within ten minutes, and the least active opponents don't win one within 50 minutes either.
            // If the clock has been set back, the elapsed time is negative, and nobody wins stars.
            Assert.Equal(0, SimulateStarGains(10).Sum() + SimulateStarGains(50)[19..].Sum() + SimulateStarGains(-500).Sum());
            Assert.All(SimulateStarGains(120)[..5], static gain => Assert.InRange(gain, 1, 18));
        }
        // Doubling the slowness should about halve the gain, and the next line expects difficulty
        // 7 to about double it. Both ranges leave room for chance.
        Assert.InRange(GetAverageStarGain(0, 2) / GetAverageStarGain(0, 1), 0.42, 0.58);
        Assert.InRange(GetAverageStarGain(7, 1) / GetAverageStarGain(0, 1), 1.7, 2.3);
    }
}
