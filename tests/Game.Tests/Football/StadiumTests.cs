/*
 * Plays the football stadium in a simulated world and checks what the player would see, what is
 * stored and what is sent to the server. Most tests prepare a store, build the main page on it,
 * open the stadium and then press named buttons, tap at points or let an automatic player take
 * over. The tests with TestGameWithTown also set the server's reply, and do so before they open
 * the stadium, because opening it already uses the answer. Time passes when the world is run or
 * its wall clock is shifted, so waiting for a panel must come before reading its labels.
 */
namespace Tarnvik.Game.Tests.Football;

public sealed class StadiumTests
{
    /// <summary>
    /// The stored match counter is compared after each match, so the loop stops at the first one
    /// that is counted twice or not at all.
    /// </summary>
    private const int MatchesToPlay = 200;

    [Fact]
    public void Matches_and_levels_end_and_leave_the_puzzle_as_it_was()
    {
        using var game = FootballActions.CreateMainPage(static store =>
        {
            store.Set("chaleshRuzane_active", 4);
            store.Set("ch_gerefteShodeTotal", 2);
            // Gives a stock of 60 of each option, under the same kind of key that a purchase
            // raises.
            foreach (var option in OptionCard.All) store.Set($"football_option_{option.Id}", 60);
        }).OpenStadium();
        // The stadium may change these three keys and those that begin with football_. The rest is
        // copied before the first match and compared at the end, key by key, so the check covers
        // the keys that exist now.
        string[] shared = ["gemNumber", "niaz_be_updateUser", "DateOfExit"];
        var before = game.Store.Keys.Where(key => !shared.Contains(key) && !key.StartsWith("football_", StringComparison.Ordinal))
            .ToDictionary(static key => key, key => game.Store.GetAsText(key));

        game.StartLevel(1);
        game.AutoPlay("champion");
        game.PressButton("etmame_marhale/btn_close");
        Assert.True(game.IsVisible("StarAnimBais"));
        game.PressButton("btn_raghib_shansi");
        for (var match = 1; match <= MatchesToPlay; match++)
        {
            // The names of both teams can be read once this panel is there.
            game.WaitFor("Panel_vs_found");
            var words = game.Do(() => game.World.Scenes.AllObjects().OfType<Label>().Select(static label => label.Text).ToHashSet());
            // Counts teams, not labels: a team that met itself would give 1 however often its name
            // is shown.
            Assert.Equal(2, FootballTeam.All.Count(team => words.Contains(team.Name)));
            game.AutoPlay("football");
            // The level won before the loop must not count as a match, or the first comparison
            // would find 2.
            Assert.Equal(match, game.Store.Int("sumOf_TedadeBazi"));
            if (match < MatchesToPlay) game.PressButton("btn_tekrar");
        }

        Assert.Empty(game.Errors);
        // Level 1 was won once, and the matches after it must not move the progress in the levels.
        Assert.Equal(1, game.Store.Int("football_akharinMarhale"));
        Assert.Equal(before, before.Keys.ToDictionary(static key => key, key => game.Store.GetAsText(key)));
    }

    [Fact]
    public void Wild_taps_break_nothing()
    {
        var lessons = Assets.Open(AssetMode.NoPictures).Text("Settings/Lessons")!;
        using var game = FootballActions.CreateMainPage(static store => store.Set("coinNumber", 90_000), lessons).OpenStadium();
        // A fixed seed repeats the same taps in each run, so a failure can be reproduced.
        var random = new RandomStream(5);
        for (var tap = 0; tap < 20_000; tap++)
        {
            // A tap can lead out of the stadium. It is opened again before the next one, so that
            // the taps don't get spent on another scene.
            if (game.World.Scenes.ActiveIndex != SceneIndex.Football) game.OpenStadium();
            // Happens at taps 0, 500, 1000 and so on, 40 times in all. The wall clock thus moves
            // 360 hours, or 15 days, and whatever waits for a time of day or a date gets its turn.
            if (tap % 500 == 0) game.World.Clock.ShiftWallClock(TimeSpan.FromHours(9));
            game.Tap(random.Range(0, 720), random.Range(0, 1280));
        }
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_match_that_nobody_plays_ends_by_its_timer_and_has_cost_its_entry()
    {
        using var game = FootballActions.CreateMainPage(static store => store.Set("gemNumber", 9)).OpenStadium();
        game.PressButton("btn_raghib_shansi");
        game.WaitFor("Panel_game_end");
        // Of 9 gems 7 are left: the entry costs 2, and a lost match gives nothing back.
        Assert.Equal(7, game.Store.Int("gemNumber"));
        Assert.Equal("این بار نشد", game.TextOf("txt_geme_end_title"));
    }

    /// <summary>
    /// After 20 seconds the level still runs, and leaving it by the menu or by closing the game
    /// costs no heart and keeps the streak of 2. After 120 seconds its time is over, so closing the
    /// game costs one heart and sets the streak to 0.
    /// </summary>
    [Theory]
    [InlineData(20, false, 0, 2)]
    [InlineData(20, true, 0, 2)]
    [InlineData(120, true, 1, 0)]
    public void Only_who_leaves_a_level_after_the_end_of_its_time_has_paid_for_it(float seconds, bool closes, int hearts, int streak)
    {
        using var game = FootballActions.CreateMainPage(static store => store.Set("numberEftekhar", 2)).OpenStadium();
        // Read before the level starts, so that a heart taken at any later point shows in the
        // difference.
        var before = game.Do(static () => Hearts.Count);
        game.StartLevel(1);
        game.World.Run(seconds);
        if (!closes)
        {
            game.PressButton("btn_pause");
            game.PressButton("safheAsli_pause", 3);
            Assert.True(game.IsVisible("btnStart"));
        }
        game.World.Quit();
        // Settles a lost level after the game has quit. The streak must be read after this call.
        game.Do(static () => HonourStreak.ResetIfLost());
        Assert.Equal((before - hearts, streak), (game.Do(static () => Hearts.Count), game.Store.Int("numberEftekhar")));
    }

    [Theory]
    [InlineData(25, false)]
    [InlineData(26, true)]
    public void The_shoe_stands_in_the_garden_before_anybody_has_been_in_the_stadium(int won, bool isThere)
    {
        // The stadium is deliberately not opened here: the icon has to appear on the main page
        // from the number of won levels alone, with the limit between 25 and 26.
        using var game = FootballActions.CreateMainPage(store => store.Set("akharinMarhale", won));
        game.World.Run(1);
        Assert.Equal(isThere, game.IsVisible("btnStart_eftekharIcon"));
    }

    [Fact]
    public void The_opponent_has_the_servers_name_and_the_real_goals_are_reported()
    {
        using var game = new TestGameWithTown(prepare: static store => store.Set("football_team", 0));
        // Each opponent ends with ~ and has four fields separated by semicolons. The first one is
        // taken: its second field becomes the name on the scoreboard, and its first, c1, comes
        // back as code_user2 in the report.
        game.ReplaceReply(Endpoints.displayUsersForOnline, new Tarnvik.Server.Reply("c1;بهار;g1;گلها~c2;دومی;g2;دیگر~"));
        game.OpenStadium().PressButton("btn_raghib_shansi");
        game.WaitFor("scoreboard");
        Assert.Equal("بهار", game.TextOf("txt_OtherPlayerName"));
        game.AutoPlay("champion");
        var report = Assert.Single(game.RequestsTo(Endpoints.addOnlineResult));
        // The automatic player wins 3 to 0, and exactly one report with these goals may be sent.
        Assert.Equal(("c1", "3", "0"), (report["code_user2"], report["tedadGoal1"], report["tedadGoal2"]));
    }

    /// <summary>
    /// The first three answers give no opponent: an empty one, one with two fields instead of four,
    /// and one whose name is just a direction mark between spaces. The last has a usable name with
    /// a direction mark, a line break and too many words, so it is taken but has to be cleaned and
    /// shortened.
    /// </summary>
    [Theory]
    [InlineData("", false)]
    [InlineData("c1;بهار~", false)]
    [InlineData("c1; \u202e ;g1;گلها~", false)]
    [InlineData("c1;\u202eبهار\nبهار بهار بهار بهار بهار بهار بهار;g1;گلها~", true)]
    public void A_strange_opponent_is_passed_over_or_shown_plainly(string answer, bool isTaken)
    {
        using var game = new TestGameWithTown(prepare: static store => store.Set("football_team", 0));
        game.ReplaceReply(Endpoints.displayUsersForOnline, new Tarnvik.Server.Reply(answer));
        Assert.Equal(isTaken, game.OpenStadium().IsVisible("faal_Online"));
        game.PressButton("btn_online");
        // Without an opponent the online button leads to an explanation. It has to be closed
        // before a random match can be started in its place.
        game.PressButton(isTaken ? "btn_playOnline" : "panel_tozih_Online/btn_ok");
        if (!isTaken) game.PressButton("btn_raghib_shansi");
        game.WaitFor("scoreboard");
        // Holds for the server's opponent and the drawn one alike: 2 to 16 letters, digits,
        // underscores or spaces, then perhaps an ellipsis. A direction mark would fail the match.
        Assert.Matches(@"^[\w ]{2,16}…?$", game.TextOf("txt_OtherPlayerName"));
        game.AutoPlay("champion");
        // A match against a drawn opponent is not reported.
        Assert.Equal(isTaken ? 1 : 0, game.RequestsTo(Endpoints.addOnlineResult).Length);
    }

    [Fact]
    public void Every_option_shows_on_the_pitch_as_no_other_does()
    {
        using var game = FootballActions.CreateMainPage().OpenStadium();
        // The pitch gets this same object, so the flags that Look switches decide what it draws.
        var flags = new ActiveOptions();
        var pitch = game.Do(() => new FootballPitch(flags, FootballTeam.All[0], FootballTeam.All[1]));
        game.Do(() => game.World.Scenes.Find("Canvas_football")!.Add(pitch));
        // The first magician does nothing, and the fire ball paints its own flames.
        int[] options = [.. CardPools.defaeiha_arr.Except([OptionCard.FirstMagicianId]), .. OptionOffers.AidIds];
        var plain = Look(OptionCard.FirstMagicianId);
        // Except works on sets, so it drops repeated looks as well as the plain one. The count
        // reaches the number of options only if each look differs from the plain pitch and from
        // the others; two equal looks would make it one short.
        Assert.Equal(options.Length, options.Select(Look).Except([plain]).Count());

        string Look(int option)
        {
            // Clears the option of the call before. Otherwise the looks would add up and differ
            // for the wrong reason.
            flags.all_option_false();
            game.Do(() => flags.active_option(option));
            game.World.Run(0.1f);
            // Describes the visible parts in order, by the name of their picture, or by their own
            // name if they have none.
            return string.Join(' ', pitch.SelfAndDescendants().Where(static part => part.ActiveInHierarchy)
                .Select(static part => (part as Image)?.Sprite?.Name ?? part.Name));
        }
    }

    [Fact]
    public void A_heart_that_comes_in_the_shop_begins_no_level_behind_it()
    {
        using var game = FootballActions.CreateMainPage(static store =>
        {
            store.Set("coinNumber", 0);
            // Takes all five hearts. With no coins either, the level can't begin and btn_fill
            // leads to the shop.
            Hearts.Spend(5);
        }).OpenStadium();
        game.OpenLevel(1);
        game.PressButton("btn_fill");
        // An hour is enough for a heart to come back while the shop is open. The list of missions
        // has to wait until the shop is closed.
        game.World.Clock.ShiftWallClock(TimeSpan.FromHours(1));
        game.World.Run(1);
        Assert.False(game.IsVisible("listMamuruat"));
        game.PressButton("btn_exit_psnel_shop");
        Assert.True(game.IsVisible("listMamuruat"));
    }

    [Fact]
    public void Without_the_server_the_player_is_told_once_and_meets_a_drawn_opponent()
    {
        using var game = new TestGameWithTown(prepare: static store =>
        {
            store.Set("football_team", 0);
            // A name left in the store from an earlier opponent. It must not turn up on any label
            // when the server can't be reached.
            store.Set("name_user2", "دیروزی");
        });
        game.ChangeReply(Endpoints.displayUsersForOnline, static reply => reply with { DropsConnection = true });
        game.OpenStadium().WaitFor("panel_check_net");
        game.PressButton("answers/btn_ok");
        game.PressButton("btn_raghib_shansi");
        game.AutoPlay("football");
        Assert.Empty(game.RequestsTo(Endpoints.addOnlineResult));
        Assert.DoesNotContain(game.Do(() => game.World.Scenes.AllObjects().OfType<Label>().ToArray()), static one => one.Text == "دیروزی");
    }

    /// <summary>Right are those before the first character, left those after it.</summary>
    [Fact]
    public void A_press_beside_the_character_on_show_turns_to_the_next_and_a_double_click_no_further()
    {
        using var game = FootballActions.CreateMainPage().OpenStadium();
        // Taps at the given height-centred point so many times, lets the movement end and returns
        // the name of the character then on show.
        string Press(float x, int times)
        {
            for (; times > 0; times--) game.Tap(x, 640);
            game.World.Run(1);
            return game.TextOf("txt_bazikon");
        }
        // The row starts at زبل. One press at the right shows برفی and one at the left goes back;
        // the double presses move by one place each, to پفک and back to زبل.
        Assert.Equal(["برفی", "زبل", "پفک", "زبل"], [Press(612, 1), Press(108, 1), Press(108, 2), Press(612, 2)]);
        Assert.False(game.IsVisible("Panel_lock_kharid_bazikon"));
        for (var player = 0; player < 3; player++) Press(108, 1);
        // Four presses from زبل reach the left end. The fifth changes nothing, and one to the
        // right leaves the end again.
        Assert.Equal(["جام جهانی", "جام جهانی", "شیرک"], [Press(108, 1), Press(108, 1), Press(612, 1)]);
    }

    [Fact]
    public void Two_taps_on_the_keeper_take_a_dive_back()
    {
        using var game = FootballActions.CreateMainPage(static store => store.Set("Amoozesh_shoot_done", 1)).OpenStadium();
        game.PressButton("btn_tamrin");
        game.AutoPlay("kick");
        game.WaitFor("glove");
        game.World.Run(0.5f);
        // One tap to the side chooses a dive and hides the progress bar. The two taps on the
        // keeper below must bring it back.
        game.Tap(580, 516);
        Assert.False(game.IsVisible("bg_progress"));
        game.Tap(360, 630);
        game.Tap(360, 630);
        Assert.True(game.IsVisible("bg_progress"));
    }

    [Theory]
    [InlineData(3300, "Panel_Unlock_lig_jadid", 3400)]
    [InlineData(3400, "Panel_levelUP_reward", 3500)]
    [InlineData(400, "Panel_tajrobe_laghab_UP", 500)]
    public void A_new_level_is_told_once_and_its_panel_closes(int before, string panel, int after)
    {
        using var game = FootballActions.CreateMainPage(store =>
        {
            // The gain is the difference between these two numbers. Going from 3300 to 3400, for
            // example, has to open the panel for a new league.
            store.Set("currentValueTajrobe_ghabl_bazi", before);
            store.Set("currentValueTajrobe", after);
        }).OpenStadium();
        game.PressButton($"{panel}/btn_ok");
        Assert.False(game.IsVisible(panel));
        // Opens the stadium a second time without touching the store, so the panel stays away only
        // if the first showing was recorded.
        Assert.False(game.OpenStadium().IsVisible(panel));
    }

    [Fact]
    public void Buying_in_a_level_holds_its_clock_and_closing_lets_it_run_on()
    {
        using var game = FootballActions.CreateMainPage(static store => store.Set("football_akharinMarhale", 5)).OpenStadium();
        game.StartLevel(6);
        game.WaitFor("place_1");
        game.PressButton("btn_plus_27");
        // The time is read with the purchase panel already open, as the value at which the clock
        // has to stand.
        var held = game.TextOf("txt_time");
        game.PressButton("btn_kharid", 9);
        Assert.True(game.IsVisible("GemsShop"));
        // Too few coins lead to the shop instead of a purchase: the clock hasn't moved and no
        // option was added.
        Assert.Equal((held, 0), (game.TextOf("txt_time"), game.Store.Int("football_option_27")));
        game.PressButton("btn_exit_psnel_shop");
        game.Store.Set("coinNumber", 200);
        game.PressButton("btn_kharid", 2);
        // The 200 coins pay for exactly one option, and the clock then runs on without a further
        // press.
        Assert.Equal((0, 1), (game.Coins, game.Store.Int("football_option_27")));
        Assert.NotEqual(held, game.TextOf("txt_time"));
    }

    [Fact]
    public void Giving_up_costs_the_heart_and_the_streak_and_a_retry_waits_for_a_heart()
    {
        using var game = FootballActions.CreateMainPage(static store =>
        {
            store.Set("football_akharinMarhale", 26);
            store.Set("numberEftekhar", 2);
            // Leaves one heart, which giving up will cost. The heart saved in the next step lies
            // in the inbox and isn't counted until it is used.
            Hearts.Spend(4);
            HeartSlots.save_heart_in_myGame_sandoogh("دوست");
        }).OpenStadium();
        game.StartLevel(27);
        game.WaitFor("pishnahad");
        game.PressButton("pishnahad/btn_decline");
        game.PressButton("panel_bishtarFekrKon/btn_decline");
        Assert.Equal((0, 0), (game.Do(static () => Hearts.Count), game.Store.Int("numberEftekhar")));
        game.PressButton("btn_tekrar_marhale");
        // The retry has found no heart, so no level has begun and the lost one isn't counted yet.
        // The count becomes 1 when the heart from the inbox starts the level.
        Assert.Equal(0, game.Store.Int("bakhtMarhaleii_profile"));
        game.PressButton("btn_use_ghalb_inbox");
        game.WaitFor("place_1");
        Assert.Equal(1, game.Store.Int("bakhtMarhaleii_profile"));
    }

    /// <summary>The missions of level 6 are a diamond, and a star that nobody can get.</summary>
    private static MainScene.MainPage CreateGameBeforeGemMission() => FootballActions.CreateMainPage(static store =>
    {
        // With level 5 done, level 6 is the next that can be started.
        store.Set("football_akharinMarhale", 5);
        store.Set("set_mamuriatHA", 6);
        store.Set("minShekarAlmas_mamuriat", 1);
        store.Set("gusheDarvaze2_mamuriat", 91);
    }).OpenStadium();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_gem_that_was_shot_stays_when_the_time_is_over(bool goesOn)
    {
        using var game = CreateGameBeforeGemMission();
        // Going on after the end of the time has to be paid for with coins.
        game.Store.Set("coinNumber", 1000);
        game.StartLevel(6);
        game.AutoPlay("goal");
        game.WaitFor("pishnahad");
        // The gem is already the player's when the offer appears, whether it is accepted or not.
        Assert.Equal(1, game.Store.Int("gemNumber"));
        if (!goesOn) return;
        game.PressButton("baziMikonam_nofree");
        game.AutoPlay("champion");
        game.WaitFor("etmame_marhale");
        // Winning after going on must not pay out the same gem again, which would make 2.
        Assert.Equal(1, game.Store.Int("gemNumber"));
    }

    [Fact]
    public void The_gem_that_was_shot_is_the_players_and_a_missing_star_can_be_tried_for_at_once()
    {
        using var game = CreateGameBeforeGemMission();
        game.StartLevel(6);
        game.WaitFor("place_1");
        game.PressButton("btn_pause");
        Assert.True(game.IsVisible("pause_plane/missions/Panel_star3"));
        game.PressButton("cancel_pause_plane");
        // Read before the shot, so the check below sees what the level itself adds.
        var gems = game.Do(static () => Common.Wallet.Gems.Amount);
        game.AutoPlay("champion");
        game.WaitFor("etmame_marhale");
        // Two stars, because the mission with the unreachable star stays open.
        Assert.Equal((gems + 1, 2), (game.Do(static () => Common.Wallet.Gems.Amount), game.Store.Int("football_stars_6")));

        game.PressButton("btn_setare_mande");
        game.WaitFor("place_1");
        game.PressButton("btn_pause");
        Assert.True(game.IsVisible("pause_plane/missions/Panel_star2/flag"));
    }

    /// <summary>
    /// Nine won and one lost make 9 of 10, or 90٪, and 16 shots for 10 goals make 1٫6. With all
    /// counts at zero both figures are 0, so neither division may be carried out blindly.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0, "0٪", "0"), InlineData(9, 1, 10, 16, "90٪", "1٫6"), InlineData(2, 2, 4, 8, "50٪", "2")]
    public void The_players_figures_are_worked_out_from_the_counts(int won, int lost, int goals, int shots, string share, string perGoal)
    {
        using var world = new World();
        // The statistics are read through a static member, which needs this world to be the
        // current one.
        using var _ = world.Enter();
        world.Store.Set("football_akharinMarhale", won);
        world.Store.Set("bakhtMarhaleii_profile", lost);
        world.Store.Set("tedadGoalZadeMarhaleii_profile", goals);
        world.Store.Set("shootZadeMarhaleii_profile", shots);
        var figures = FootballProgress.Statistics.ToDictionary(static one => one.Title, static one => one.Value);
        Assert.Equal((share, perGoal, $"{lost}"), (figures["درصد برد"], figures["شوت برای هر گل"], figures["باخت در مرحلهها"]));
    }

    [Fact]
    public void The_free_chest_comes_once_and_is_announced_after_two_days()
    {
        using var game = FootballActions.CreateMainPage().OpenStadium();
        game.PressButton("btn_sandoogh");
        game.PressButton("btn_free_sandoogh");
        // The second press must not put another chest into a slot.
        game.PressButton("btn_free_sandoogh");
        Assert.Equal(1, game.Do(static () => sandoogh.Slots.Count(static slot => slot.Kind != null)));
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(2));
        Assert.Equal("صندوق رایگان در دسترس است", game.Do(Reminders.TakeDue)?.Message);
    }
}
