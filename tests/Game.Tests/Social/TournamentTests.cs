/*
 * Runs the star tournament in a simulated game: how it begins, how opponents gain stars, how the
 * place is shown and how the prize is paid. Most tests build a TestGameWithTown, move its clock
 * with SkipHours or World.Run, press buttons, and then read the store, the visible windows and the
 * requests that reached the server. Tests about the end share EndTournamentAtPlace, which fixes
 * the scores and lets the first 16 hours run out. Tests of ranking and growth call
 * TournamentStandings or Opponents directly, the latter inside an entered World because it works
 * through static members.
 */
using System.Net;
using Tarnvik.Server;
using Opponents = Tarnvik.Social.turnament_enferadi_Marhaleii;

namespace Tarnvik.Game.Tests.Social;

public class TournamentTests
{
    private static readonly Reply forbiddenReply = new("", HttpStatusCode.Forbidden);

    /// <summary>Ends the tournament with the player at this place. All opponents bear the player's name.</summary>
    /// <param name="before">Done just before its time is up.</param>
    private static void EndTournamentAtPlace(TestGameWithTown game, int place, Action? before = null)
    {
        // The player has 500 stars, and each opponent is put either above at 1000 or below at 0,
        // so no tie can blur the place. For place 3, slots 1 and 2 get 1000 and the other 27 get
        // 0; for place 30 all 29 are ahead.
        game.WinStars(500);
        for (var slot = 1; slot < 30; slot++)
        {
            game.Store.Set($"nameHT{slot}", "سارا");
            game.Store.Set($"emtiazHT{slot}", slot < place ? 1000 : 0);
        }
        // The stored rank is 3 whatever place is asked for, so a report that merely copied it
        // would fail for the other places.
        game.Store.Set("myRank_Tur", 3);
        // Called only after the scores are written, so the caller's action does not meet the saves
        // of the setup.
        before?.Invoke();
        // The first tournament lasts 16 hours, so this reaches its end; the single step then lets
        // the game run once past it.
        game.SkipHours(16);
        game.World.Step();
    }

    /// <summary>
    /// Both values are in seconds, which is why callers divide by 3600 before SkipHours.
    /// </summary>
    private static long SecondsLeft(TestGameWithTown game) => game.Do(static () => timer_turnoment_star.End - DeviceClock.Now);

    [Fact]
    public void Tournaments_follow_each_other_after_a_whole_hour()
    {
        using var game = new TestGameWithTown();
        // Index() pairs each length with the number of tournaments before it. As each start asks
        // once for names, the requests must number one more than that.
        foreach (var (earlier, hours) in ((int[])[16, 46, 66, 46]).Index())
        {
            game.ReopenMainPage();
            Assert.Equal((hours, earlier + 1), (game.Store.Int("total_Time_Tur1"), game.RequestsTo(Endpoints.displayUsersForTur).Length));
            // Lands 59 minutes after the end, where none may run yet. With a full 16 hours left
            // that is 57600 + 3540 seconds. The extra minute at the foot of the loop completes the
            // hour, and the next pass reopens the page to begin the next tournament.
            game.SkipHours((SecondsLeft(game) + 59 * 60) / 3600.0);
            game.ReopenMainPage();
            Assert.Equal("false", game.Store.Text("timer_on_turnoment_star"));
            game.SkipHours(1 / 60.0);
        }
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Below_its_level_it_only_says_when_it_opens()
    {
        using var game = new TestGameWithTown(won: 24);
        // The clock value is kept so that the press can be shown to leave it unchanged.
        var clock = game.Do(static () => group_mgr.timeServer2);
        game.PressButton("btn_tournament");
        Assert.Equal((true, clock), (game.IsVisible("Panel_tozih_Active_Tur_setare"), game.Do(static () => group_mgr.timeServer2)));
        Assert.Empty(game.RequestsTo(Endpoints.displayUsersForTur));
    }

    [Fact]
    public void Without_names_none_begins_and_a_slow_answer_begins_only_one()
    {
        using var game = new TestGameWithTown();
        // Only one answer is refused. The 20 hours cover the 16 of the first tournament and the
        // hour of pause, so the game asks for names again and meets the refusal.
        game.ReplaceReply(Endpoints.displayUsersForTur, forbiddenReply, 1);
        game.SkipHours(20);
        game.World.Run(30);
        // One request came from the first tournament and one from the refused attempt; 30 seconds
        // of running must not add more.
        Assert.Equal(("false", 2), (game.Store.Text("timer_on_turnoment_star"), game.RequestsTo(Endpoints.displayUsersForTur).Length));
        game.ChangeReply(Endpoints.displayUsersForTur, static reply => reply with { Delay = TimeSpan.FromSeconds(5) });
        // Reopening the page, reading the options and pressing the button can each ask for a start
        // while the answer is still 5 seconds away. The counter may still rise only from 1 to 2.
        game.ReopenMainPage();
        game.Do(game.Page.Profile.Read_Option);
        game.PressButton("btn_tournament", 8);
        Assert.Equal(("true", 2), (game.Store.Text("timer_on_turnoment_star"), game.Store.Int("turCounter")));
    }

    [Fact]
    public void A_press_does_not_wait_for_names_that_were_asked_for_in_the_background()
    {
        using var game = new TestGameWithTown();
        // Only the background request is slow. The press makes its own, which is answered at once
        // and opens the start window.
        game.ChangeReply(Endpoints.displayUsersForTur, static reply => reply with { Delay = TimeSpan.FromSeconds(10) }, 1);
        game.SkipHours(20);
        game.World.Run(1);
        game.PressButton("btn_tournament");
        Assert.True(game.IsVisible("panel_turnament_fardi_start"));
        // Twelve seconds outlast the delay of ten, so the late answer has arrived by now and must
        // not begin a third tournament.
        game.World.Run(12);
        Assert.Equal(2, game.Store.Int("turCounter"));
    }

    [Fact]
    public void The_icon_and_the_sale_know_the_place_and_the_last_place_is_not_worn()
    {
        using var game = new TestGameWithTown();
        game.WinStars(5);
        game.ReopenMainPage(5);
        Assert.Equal(("1", 1), (game.TextOf("txt_rotbeKarbar"), game.Do(static () => Tur_mgr.rank_Tur_Star_curr)));
        // Six stars for all 29 opponents beat the player's five and push him from first to place
        // 30, where the icon shows no rank.
        for (var slot = 1; slot < 30; slot++) game.Store.Set($"emtiazHT{slot}", 6);
        game.ReopenMainPage(2);
        Assert.False(game.IsVisible("btn_tournament/rank"));
    }

    [Fact]
    public void Who_has_no_stars_hears_how_far_the_others_are()
    {
        using var game = new TestGameWithTown();
        // The hours add up within one game: the first look is at the very start, the second five
        // hours later.
        foreach (var (hours, heading) in ((int, string)[])[(0, "مسابقه شروع شد!"), (5, "مسابقه داغ شده!")])
        {
            game.SkipHours(hours);
            game.PressButton("btn_tournament");
            Assert.Equal(heading, game.TextOf("panel_turnament_fardi_start/field/heading"));
            game.PressButton("btn_ok");
        }
        // Entry 0 is the leader, whose stars must have grown to a believable number after five
        // hours.
        Assert.InRange(game.Do(static () => TournamentStandings.userTur_arr[0].emtiaz), 4, 100);
    }

    /// <param name="stars">Of the player. One opponent has 20, the next 19, and so on.</param>
    [Theory]
    [InlineData(25, "5 ستاره جلوتری")]
    [InlineData(20, "مساوی با نفر دوم")]
    [InlineData(15, "1 ستاره تا رتبهٔ 5")]
    [InlineData(11, "1 ستاره تا رتبهٔ 9")]
    [InlineData(10, "1 ستاره تا جایزه")]
    [InlineData(3, "8 ستاره تا جایزه")]
    public void The_own_line_says_what_the_next_stars_are_good_for(int stars, string outlook)
    {
        // The opponents hold 20 down to 1, and the player is appended last, so his place comes
        // from sorting alone.
        var entries = Enumerable.Range(0, 20).Select(static i => new userTur_struc(0, "سارا", 20 - i, IsPlayer: false))
            .Append(new userTur_struc(0, "آرمان", stars, IsPlayer: true));
        // The text relies on sorted entries and on the player winning ties. With 15 stars five
        // opponents are ahead, so he is sixth, and one more star draws level with 16 for place 5.
        // With 3 he needs 11, the score of the tenth opponent, hence 8.
        Assert.Equal(outlook, TournamentStandings.NextGoalText(TournamentStandings.sort_tur(entries)));
    }

    [Fact]
    public void A_guest_stands_in_the_tables_under_the_name_that_others_see()
    {
        // No name is given, so the labels must show the username that the store holds. The cup id
        // is set before the start.
        using var game = new TestGameWithTown(won: 40, name: null, prepare: static store => store.Set("user_IranCup_id", 8412));
        game.WinStars(900);
        foreach (var icon in (string[])["btn_tournament", "icon_iranCup"])
        {
            game.PressButton(icon, 2);
            // The path is searched because other rows have labels of the same name; only those
            // under user_me are the player's, and each window must have exactly two.
            var names = game.Do(() => game.World.Scenes.AllObjects().OfType<Label>()
                .Where(static label => label.Name == "txt_USER" && $"{label}".Contains("/user_me/")).Select(static label => label.Text).ToArray());
            Assert.Equal([game.Store.Text("username"), game.Store.Text("username")], names);
            game.PressButton("btn_close");
        }
    }

    [Fact]
    public void Its_beginning_is_told_once_however_often_the_game_starts()
    {
        var store = new Store();
        // This game begins the tournament and stays alive as the owner of the server that the
        // later starts use.
        using var first = new TestGameWithTown(store: store);
        foreach (var shows in (bool[])[true, false])
        {
            // The shared store carries over what has been told: the first of these starts shows
            // the window, the second must not.
            using var next = new TestGameWithTown(store: store, server: first.Server,
                prepare: static _ => ContestSettings.Current.opensByItself = true);
            next.World.Run(2);
            Assert.Equal(shows, next.IsVisible("panel_turnament_fardi_start"));
        }
    }

    [Fact]
    public void The_lesson_of_a_tournament_that_can_t_begin_says_nothing()
    {
        using var game = new TestGameWithTown();
        game.SkipHours(20);
        // Without a count the refusal holds for every request from here on, so the direct call
        // below cannot get names either.
        game.ReplaceReply(Endpoints.displayUsersForTur, forbiddenReply);
        game.Do(game.FindComponent<Tur_mgr>().BeginIfNotRunning);
        game.World.Run(3);
        Assert.True(game.Page.Windows.IsEmpty);
    }

    /// <summary>Fifteen levels an hour, for a player who comes every evening.</summary>
    [Fact]
    public void An_eager_player_is_now_and_then_among_the_first_ten()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        using var _ = world.Enter();
        const int Rounds = 300, Levels = 15;
        int[] won = [1, 2, 2, 3, 3];
        // Each round plays one whole tournament without any pages, and counts if the player ends
        // among the prize places.
        var prizes = Enumerable.Range(0, Rounds).Count(_ =>
        {
            // Opponents keep their stars between calls, so each round must start them afresh.
            Opponents.SetOpponents([]);
            Opponents.Slowness = ContestSettings.Current.opponentsSlowness;
            var stars = 0;
            // A tournament of 46 hours that begins after half of an evening's play.
            foreach (var evening in (int[])[0, 1410])
            {
                // 15 / 2 is 7 in whole numbers, so the first evening has levels 7 to 14, at
                // minutes 28 to 56. The second has all 15, at minutes 1410 to 1466. That makes 23
                // levels, at 2.2 stars each on average.
                for (var level = evening == 0 ? Levels / 2 : 0; level < Levels; level++)
                {
                    stars += world.GameRandom.Pick(won);
                    Opponents.mohasebeTurnament(evening + 4 * level);
                }
            }
            // Opponents go on gaining after the player's last level, so they are brought to the
            // final minute before the count.
            Opponents.mohasebeTurnament(46 * 60);
            // Only opponents with strictly more stars count as ahead, since the player wins ties.
            // Fewer than LastPlace of them means a prize.
            return Opponents.OpponentSlots.Count(slot => Opponents.OpponentStars(slot) > stars) < Prize.LastPlace;
        });
        // Between 60 and 225 of the 300 rounds may win; the wide range leaves room for chance.
        Assert.InRange(prizes / (float)Rounds, 0.2f, 0.75f);
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(4, false)]
    public void The_first_stars_open_the_list_once_whatever_the_day_has_shown(int stars, bool opens)
    {
        using var game = new TestGameWithTown();
        game.EnableAutomaticWindows();
        // Uses up the day's automatic opening first, so a list that still opens does so because of
        // the stars.
        game.Do(static () => Tournament.TryUseDailyAutoOpen());
        game.WinStars(stars);
        // The second look expects false in both cases, as the list opens for the first stars only
        // once.
        foreach (var expected in (bool[])[opens, false])
        {
            game.ReopenMainPage(5);
            Assert.Equal(expected, game.IsVisible("panel_turnament_fardi_leaderbord"));
        }
    }

    [Fact]
    public void The_running_table_opens_at_the_first_start_of_a_day()
    {
        var store = new Store();
        LocalServer? server = null;
        var time = new DateTime(2026, 1, 3, 21, 0, 0);
        // The hours add up to starts at 21:00, 22:00, 23:00 and 8:00 on the next day. The first
        // has no stars yet, the second uses up the day's opening, and the last falls on a new day
        // while the 16 hours still run.
        foreach (var (hours, opens) in ((int, bool)[])[(0, false), (1, true), (1, false), (9, true)])
        {
            time = time.AddHours(hours);
            using var game = new TestGameWithTown(server: server, store: store, prepare: _ =>
            {
                World.Current.Clock.SetLocalTime(time);
                ContestSettings.Current.opensByItself = true;
            });
            game.World.Run(5);
            Assert.Equal(opens, game.IsVisible("panel_turnament_fardi_leaderbord"));
            // A null server marks the first pass, so the stars must be won before the server is
            // remembered in the next line.
            if (server == null) game.WinStars(9);
            server = game.Server;
        }
    }

    [Fact]
    public void Stars_count_for_what_ran_when_they_were_won()
    {
        using var game = new TestGameWithTown();
        game.WinStars(3);
        game.WinStars(2);
        // The page is not seen in between, so nobody has noticed the end.
        game.SkipHours(17);
        // These come after the 16 hours are over, so the unseen result must keep 3 + 2 = 5 and not
        // grow to 8.
        game.WinStars(3);
        game.ReopenMainPage(3);
        Assert.Equal(5, game.Do(static () => Assert.Single(TournamentResult.Unseen).Stars));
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
    public void The_final_place_is_paid_once_and_reported(int place, int coins, int boosters, bool waitsForList)
    {
        using var game = new TestGameWithTown();
        EndTournamentAtPlace(game, place);
        // Taken after the end but before the result is opened, so the difference is exactly what
        // collecting pays.
        var before = (Coins: game.Coins, Boosters: game.Store.Int("ExplodeArea"));
        // Looks at the result twice without collecting. Neither look may pay or use up the prize,
        // and the list must hold all 30: 29 opponents and the player.
        for (var look = 0; waitsForList && look < 2; look++)
        {
            game.PressButton("btn_tournament", 2);
            Assert.Equal(30, game.Do(() => ((VirtualListView)game.World.Scenes.Find("standings")!.Find("list")!).Count));
            game.ReopenMainPage();
        }
        game.PressButton("btn_tournament", waitsForList ? 2 : 0.5f);
        game.PressButton("btn_daryaft_jayeze", 5);

        Assert.Equal((before.Coins + coins, before.Boosters + boosters), (game.Coins, game.Store.Int("ExplodeArea")));
        // Exactly one report may go out, however often the result was looked at. Places 1 to 3
        // also bring one statue.
        var result = Assert.Single(game.RequestsTo(Endpoints.addTur_Chalesh_Result));
        Assert.Equal((place, 500, coins, place <= 3 ? 1 : 0),
            (result.Int("rank_Tur_Chalesh"), result.Int("numSetare"), result.Int("rewardTurChalesh"), result.Int("Statue_tedad")));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(0.5f, 2, 500, 0), InlineData(3, 2, 500, 0), InlineData(0.5f, 7, 0, 3), InlineData(3, 20, 0, 0)]
    public void Whoever_closes_the_result_by_its_cross_has_the_prize_and_the_next_tournament_comes(float look, int place, int coins, int boosters)
    {
        using var game = new TestGameWithTown();
        // Must come before the end, because the result window is expected to open by itself within
        // 10 seconds.
        game.EnableAutomaticWindows();
        EndTournamentAtPlace(game, place);
        var before = (game.Coins, Boosters: game.Store.Int("ExplodeArea"));
        game.ReopenMainPage();
        Assert.True(game.World.RunUntil(() => game.IsVisible("panel_turnament_payan"), 10));
        game.World.Run(look);
        // The collect button is never pressed here, so the prize has to come from closing alone,
        // whether after half a second or after three.
        game.PressButton("btn_close", 5);
        Assert.Equal((before.Coins + coins, before.Boosters + boosters), (game.Coins, game.Store.Int("ExplodeArea")));

        // Completes the hour of pause, so the second tournament runs, the old result stays away,
        // and new stars count from zero.
        game.SkipHours(1);
        game.ReopenMainPage(3);
        Assert.Equal((false, "true", 2), (game.IsVisible("panel_turnament_payan"), game.Store.Text("timer_on_turnoment_star"), game.Store.Int("turCounter")));
        game.WinStars(3);
        Assert.Equal(3, game.Store.Int("star_turnoment_user"));
    }

    [Fact]
    public void A_result_that_the_server_missed_is_sent_again_as_the_same_event()
    {
        using var game = new TestGameWithTown();
        EndTournamentAtPlace(game, 2);
        // Only the first report is refused. The first reopening sends it again, and the second
        // must send nothing, which leaves two requests.
        game.ReplaceReply(Endpoints.addTur_Chalesh_Result, forbiddenReply, 1);
        game.PressButton("btn_tournament", 2);
        game.PressButton("btn_daryaft_jayeze");
        game.ReopenMainPage();
        game.ReopenMainPage();
        var heard = game.RequestsTo(Endpoints.addTur_Chalesh_Result);
        // The same event id on both lets the repeat be known as one event, and the honour is
        // counted once.
        Assert.Equal((2, heard[0]["fc_event_id"], 1), (heard.Length, heard[1]["fc_event_id"], game.PlayerInTown.Honors["setare2"]));
        Assert.Matches("^[0-9a-f]{32}$", heard[0]["fc_event_id"]);
    }

    [Fact]
    public void Killed_at_any_save_it_pays_once()
    {
        var before = 0;
        // The coins are noted in the first action and compared in the second, through the shared
        // variable. The arm action is passed on as the one done just before time is up, so the
        // setup lies before it.
        ContestActions.KillAtEachSave(6, group: null, (game, arm) =>
        {
            before = game.Coins;
            EndTournamentAtPlace(game, 1, arm);
            Collect(game);
        }, game =>
        {
            Collect(game);
            game.ReopenMainPage();
            Assert.Equal((before + 1000, 1, 1), (game.Coins, game.Store.Int("Statue_tedad_setare1"), game.PlayerInTown.Honors["setare1"]));
        });

        static void Collect(TestGameWithTown game)
        {
            game.PressButton("btn_tournament", 2);
            // The prize may already have been collected before the game was killed, and then there
            // is no button to press.
            if (game.IsVisible("btn_daryaft_jayeze")) game.PressButton("btn_daryaft_jayeze", 3);
        }
    }

    [Fact]
    public void A_clock_that_is_set_back_leaves_nothing_stuck()
    {
        using var game = new TestGameWithTown();
        game.SkipHours(-24 * 30);
        game.World.Step();
        // Setting the clock back 30 days must not leave 30 days to wait: what remains is at most
        // one full first tournament.
        Assert.InRange(SecondsLeft(game), 1, 16 * 3600);
        EndTournamentAtPlace(game, 1);
        // Now the clock goes back between the end and the collecting. The prize must still be
        // reachable, and an hour later the 46-hour tournament must run.
        game.SkipHours(-24 * 7);
        game.PressButton("btn_tournament", 2);
        game.PressButton("btn_daryaft_jayeze");
        game.SkipHours(1);
        game.World.Run(1);
        Assert.Equal(("true", 46), (game.Store.Text("timer_on_turnoment_star"), game.Store.Int("total_Time_Tur1")));
    }

    [Fact]
    public void The_player_wins_ties() => Assert.Equal("cbad", string.Concat(
        TournamentStandings.sort_tur([new(0, "a", 12, false), new(0, "d", 1, false), new(0, "c", 13, false), new(0, "b", 12, true)]).Select(one => one.name)));

    [Fact]
    public void Opponents_grow_by_their_tier_and_by_the_time_that_has_passed()
    {
        using var world = new World(new WorldSetup());
        using var _ = world.Enter();
        // The tiers come in order of first appearance and add up to 29 slots. The first three make
        // 19, so the slice from index 19 below is the last tier.
        Assert.Equal([5, 8, 6, 10], Opponents.OpponentSlots.CountBy(Opponents.TierOf).Select(static tier => tier.Value));

        // Returns what each slot gained since a fresh start, at index slot - 1. The opening stars
        // are copied into an array before time moves, as a lazy query would read the later values.
        int[] Gains(int minute, int difficulty = 0, float slowness = 0)
        {
            world.Store.Set("sakhti_ture_fardi", difficulty);
            world.Store.Set("zarib_roshd_turFardi", slowness);
            Opponents.SetOpponents([]);
            int[] opening = [.. Opponents.OpponentSlots.Select(Opponents.OpponentStars)];
            Opponents.mohasebeTurnament(minute);
            return [.. Opponents.OpponentSlots.Select(slot => Opponents.OpponentStars(slot) - opening[slot - 1])];
        }
        // Averages the total gain at minute 2000 over 60 fresh starts, so that chance weighs
        // little in the ratios below.
        double Pace(int difficulty, float slowness) => Enumerable.Range(0, 60).Average(_ => Gains(2000, difficulty, slowness).Sum());

        for (var round = 0; round < 50; round++)
        {
            // Half a game is none, and the lazy rest for longer than this.
            Assert.Equal(0, Gains(10).Sum() + Gains(50)[19..].Sum() + Gains(-500).Sum());
            Assert.All(Gains(120)[..5], static gain => Assert.InRange(gain, 1, 18));
        }
        // Doubling the slowness should about halve the gain, and difficulty 7 should about double
        // it.
        Assert.InRange(Pace(0, 2) / Pace(0, 1), 0.42, 0.58);
        Assert.InRange(Pace(7, 1) / Pace(0, 1), 1.7, 2.3);
    }
}
