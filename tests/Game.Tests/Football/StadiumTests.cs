namespace Tarnvik.Game.Tests.Football;

public sealed class StadiumTests
{
    private const int Matches = 200;

    [Fact]
    public void Matches_and_levels_end_and_leave_the_puzzle_as_it_was()
    {
        using var game = FootballGame.OnPage(static store =>
        {
            store.Set("chaleshRuzane_active", 4);
            store.Set("ch_gerefteShodeTotal", 2);
            foreach (var option in MatchOption.All) store.Set($"football_option_{option.Id}", 60);
        }).InStadium();
        string[] shared = ["gemNumber", "niaz_be_updateUser", "DateOfExit"];
        var before = game.Store.Keys.Where(key => !shared.Contains(key) && !key.StartsWith("football_", StringComparison.Ordinal))
            .ToDictionary(static key => key, key => game.Store.Written(key));

        game.StartLevel(1);
        game.Play("champion");
        game.Press("etmame_marhale/btn_close");
        Assert.True(game.Shows("StarAnimBais"));
        game.Press("btn_raghib_shansi");
        for (var match = 1; match <= Matches; match++)
        {
            game.Until("Panel_vs_found");
            var words = game.Do(() => game.World.Scenes.Everything().OfType<Label>().Select(static label => label.Text).ToHashSet());
            Assert.Equal(2, Squad.All.Count(team => words.Contains(team.Name)));
            game.Play("football");
            Assert.Equal(match, game.Store.Int("sumOf_TedadeBazi"));
            if (match < Matches) game.Press("btn_tekrar");
        }

        Assert.Empty(game.Errors);
        Assert.Equal(1, game.Store.Int("football_akharinMarhale"));
        Assert.Equal(before, before.Keys.ToDictionary(static key => key, key => game.Store.Written(key)));
    }

    [Fact]
    public void Wild_taps_break_nothing()
    {
        var lessons = Assets.Open(AssetMode.NoPictures).Text("Settings/Lessons")!;
        using var game = FootballGame.OnPage(static store => store.Set("coinNumber", 90_000), lessons).InStadium();
        var random = new RandomStream(5);
        for (var tap = 0; tap < 20_000; tap++)
        {
            if (game.World.Scenes.ActiveIndex != SceneIndex.Football) game.InStadium();
            if (tap % 500 == 0) game.World.Clock.Turn(TimeSpan.FromHours(9));
            game.Tap(random.Range(0, 720), random.Range(0, 1280));
        }
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_match_that_nobody_plays_ends_by_its_timer_and_has_cost_its_entry()
    {
        using var game = FootballGame.OnPage(static store => store.Set("gemNumber", 9)).InStadium();
        game.Press("btn_raghib_shansi");
        game.Until("Panel_game_end");
        Assert.Equal(7, game.Store.Int("gemNumber"));
        Assert.Equal("این بار نشد", game.Text("txt_geme_end_title"));
    }

    [Theory]
    [InlineData(20, false, 0, 2)]
    [InlineData(20, true, 0, 2)]
    [InlineData(120, true, 1, 0)]
    public void Only_who_leaves_a_level_after_the_end_of_its_time_has_paid_for_it(float seconds, bool closes, int hearts, int streak)
    {
        using var game = FootballGame.OnPage(static store => store.Set("numberEftekhar", 2)).InStadium();
        var before = game.Do(static () => Hearts.Count);
        game.StartLevel(1);
        game.World.Run(seconds);
        if (!closes)
        {
            game.Press("btn_pause");
            game.Press("safheAsli_pause", 3);
            Assert.True(game.Shows("btnStart"));
        }
        game.World.Quit();
        game.Do(static () => Honour.Settle());
        Assert.Equal((before - hearts, streak), (game.Do(static () => Hearts.Count), game.Store.Int("numberEftekhar")));
    }

    [Theory]
    [InlineData(25, false)]
    [InlineData(26, true)]
    public void The_shoe_stands_in_the_garden_before_anybody_has_been_in_the_stadium(int won, bool isThere)
    {
        using var game = FootballGame.OnPage(store => store.Set("akharinMarhale", won));
        game.World.Run(1);
        Assert.Equal(isThere, game.Shows("btnStart_eftekharIcon"));
    }

    [Fact]
    public void The_opponent_has_the_servers_name_and_the_real_goals_are_reported()
    {
        using var game = new TownGame(prepare: static store => store.Set("football_team", 0));
        game.Order(Endpoints.displayUsersForOnline, new Tarnvik.Server.Reply("c1;بهار;g1;گلها~c2;دومی;g2;دیگر~"));
        game.InStadium().Press("btn_raghib_shansi");
        game.Until("scoreboard");
        Assert.Equal("بهار", game.Text("txt_OtherPlayerName"));
        game.Play("champion");
        var report = Assert.Single(game.Heard(Endpoints.addOnlineResult));
        Assert.Equal(("c1", "3", "0"), (report["code_user2"], report["tedadGoal1"], report["tedadGoal2"]));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("c1;بهار~", false)]
    [InlineData("c1; \u202e ;g1;گلها~", false)]
    [InlineData("c1;\u202eبهار\nبهار بهار بهار بهار بهار بهار بهار;g1;گلها~", true)]
    public void A_strange_opponent_is_passed_over_or_shown_plainly(string answer, bool isTaken)
    {
        using var game = new TownGame(prepare: static store => store.Set("football_team", 0));
        game.Order(Endpoints.displayUsersForOnline, new Tarnvik.Server.Reply(answer));
        Assert.Equal(isTaken, game.InStadium().Shows("faal_Online"));
        game.Press("btn_online");
        game.Press(isTaken ? "btn_playOnline" : "panel_tozih_Online/btn_ok");
        if (!isTaken) game.Press("btn_raghib_shansi");
        game.Until("scoreboard");
        Assert.Matches(@"^[\w ]{2,16}…?$", game.Text("txt_OtherPlayerName"));
        game.Play("champion");
        Assert.Equal(isTaken ? 1 : 0, game.Heard(Endpoints.addOnlineResult).Length);
    }

    [Fact]
    public void Every_option_shows_on_the_pitch_as_no_other_does()
    {
        using var game = FootballGame.OnPage().InStadium();
        var flags = new OptionFlags();
        var pitch = game.Do(() => new Pitch(flags, Squad.All[0], Squad.All[1]));
        game.Do(() => game.World.Scenes.Find("Canvas_football")!.Add(pitch));
        // The first magician does nothing, and the fire ball paints its own flames.
        int[] options = [.. CardPools.defaeiha_arr.Except([MatchOption.FirstMagician]), .. OptionOffers.Aids];
        var plain = Look(MatchOption.FirstMagician);
        Assert.Equal(options.Length, options.Select(Look).Except([plain]).Count());

        string Look(int option)
        {
            flags.all_option_false();
            game.Do(() => flags.active_option(option));
            game.World.Run(0.1f);
            return string.Join(' ', pitch.Tree().Where(static part => part.ActiveInHierarchy)
                .Select(static part => (part as Image)?.Sprite?.Name ?? part.Name));
        }
    }

    [Fact]
    public void A_heart_that_comes_in_the_shop_begins_no_level_behind_it()
    {
        using var game = FootballGame.OnPage(static store =>
        {
            store.Set("coinNumber", 0);
            Hearts.Spend(5);
        }).InStadium();
        game.OpenLevel(1);
        game.Press("btn_fill");
        game.World.Clock.Turn(TimeSpan.FromHours(1));
        game.World.Run(1);
        Assert.False(game.Shows("listMamuruat"));
        game.Press("btn_exit_psnel_shop");
        Assert.True(game.Shows("listMamuruat"));
    }

    [Fact]
    public void Without_the_server_the_player_is_told_once_and_meets_a_drawn_opponent()
    {
        using var game = new TownGame(prepare: static store =>
        {
            store.Set("football_team", 0);
            store.Set("name_user2", "دیروزی");
        });
        game.Spoil(Endpoints.displayUsersForOnline, static reply => reply with { Cut = true });
        game.InStadium().Until("panel_check_net");
        game.Press("answers/btn_ok");
        game.Press("btn_raghib_shansi");
        game.Play("football");
        Assert.Empty(game.Heard(Endpoints.addOnlineResult));
        Assert.DoesNotContain(game.Do(() => game.World.Scenes.Everything().OfType<Label>().ToArray()), static one => one.Text == "دیروزی");
    }

    /// <summary>Right are those before the first character, left those after it.</summary>
    [Fact]
    public void A_press_beside_the_character_on_show_turns_to_the_next_and_a_double_click_no_further()
    {
        using var game = FootballGame.OnPage().InStadium();
        string Press(float x, int times)
        {
            for (; times > 0; times--) game.Tap(x, 640);
            game.World.Run(1);
            return game.Text("txt_bazikon");
        }
        Assert.Equal(["برفی", "زبل", "پفک", "زبل"], [Press(612, 1), Press(108, 1), Press(108, 2), Press(612, 2)]);
        Assert.False(game.Shows("Panel_lock_kharid_bazikon"));
        for (var player = 0; player < 3; player++) Press(108, 1);
        Assert.Equal(["جام جهانی", "جام جهانی", "شیرک"], [Press(108, 1), Press(108, 1), Press(612, 1)]);
    }

    [Fact]
    public void Two_taps_on_the_keeper_take_a_dive_back()
    {
        using var game = FootballGame.OnPage(static store => store.Set("Amoozesh_shoot_done", 1)).InStadium();
        game.Press("btn_tamrin");
        game.Play("kick");
        game.Until("glove");
        game.World.Run(0.5f);
        game.Tap(580, 516);
        Assert.False(game.Shows("bg_progress"));
        game.Tap(360, 630);
        game.Tap(360, 630);
        Assert.True(game.Shows("bg_progress"));
    }

    [Theory]
    [InlineData(3300, "Panel_Unlock_lig_jadid", 3400)]
    [InlineData(3400, "Panel_levelUP_reward", 3500)]
    [InlineData(400, "Panel_tajrobe_laghab_UP", 500)]
    public void A_new_level_is_told_once_and_its_panel_closes(int before, string panel, int after)
    {
        using var game = FootballGame.OnPage(store =>
        {
            store.Set("currentValueTajrobe_ghabl_bazi", before);
            store.Set("currentValueTajrobe", after);
        }).InStadium();
        game.Press($"{panel}/btn_ok");
        Assert.False(game.Shows(panel));
        Assert.False(game.InStadium().Shows(panel));
    }

    [Fact]
    public void Buying_in_a_level_holds_its_clock_and_closing_lets_it_run_on()
    {
        using var game = FootballGame.OnPage(static store => store.Set("football_akharinMarhale", 5)).InStadium();
        game.StartLevel(6);
        game.Until("place_1");
        game.Press("btn_plus_27");
        var held = game.Text("txt_time");
        game.Press("btn_kharid", 9);
        Assert.True(game.Shows("GemsShop"));
        Assert.Equal((held, 0), (game.Text("txt_time"), game.Store.Int("football_option_27")));
        game.Press("btn_exit_psnel_shop");
        game.Store.Set("coinNumber", 200);
        game.Press("btn_kharid", 2);
        Assert.Equal((0, 1), (game.Coins, game.Store.Int("football_option_27")));
        Assert.NotEqual(held, game.Text("txt_time"));
    }

    [Fact]
    public void Giving_up_costs_the_heart_and_the_streak_and_a_retry_waits_for_a_heart()
    {
        using var game = FootballGame.OnPage(static store =>
        {
            store.Set("football_akharinMarhale", 26);
            store.Set("numberEftekhar", 2);
            Hearts.Spend(4);
            HeartSlots.save_heart_in_myGame_sandoogh("دوست");
        }).InStadium();
        game.StartLevel(27);
        game.Until("pishnahad");
        game.Press("pishnahad/btn_decline");
        game.Press("panel_bishtarFekrKon/btn_decline");
        Assert.Equal((0, 0), (game.Do(static () => Hearts.Count), game.Store.Int("numberEftekhar")));
        game.Press("btn_tekrar_marhale");
        Assert.Equal(0, game.Store.Int("bakhtMarhaleii_profile"));
        game.Press("btn_use_ghalb_inbox");
        game.Until("place_1");
        Assert.Equal(1, game.Store.Int("bakhtMarhaleii_profile"));
    }

    /// <summary>The missions of level 6 are a diamond, and a star that nobody can get.</summary>
    private static MainScene.MainPage BeforeTheGem() => FootballGame.OnPage(static store =>
    {
        store.Set("football_akharinMarhale", 5);
        store.Set("set_mamuriatHA", 6);
        store.Set("minShekarAlmas_mamuriat", 1);
        store.Set("gusheDarvaze2_mamuriat", 91);
    }).InStadium();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_gem_that_was_shot_stays_when_the_time_is_over(bool goesOn)
    {
        using var game = BeforeTheGem();
        game.Store.Set("coinNumber", 1000);
        game.StartLevel(6);
        game.Play("goal");
        game.Until("pishnahad");
        Assert.Equal(1, game.Store.Int("gemNumber"));
        if (!goesOn) return;
        game.Press("baziMikonam_nofree");
        game.Play("champion");
        game.Until("etmame_marhale");
        Assert.Equal(1, game.Store.Int("gemNumber"));
    }

    [Fact]
    public void The_gem_that_was_shot_is_the_players_and_a_missing_star_can_be_tried_for_at_once()
    {
        using var game = BeforeTheGem();
        game.StartLevel(6);
        game.Until("place_1");
        game.Press("btn_pause");
        Assert.True(game.Shows("pause_plane/missions/Panel_star3"));
        game.Press("cancel_pause_plane");
        var gems = game.Do(static () => Common.Wallet.Gems.Amount);
        game.Play("champion");
        game.Until("etmame_marhale");
        Assert.Equal((gems + 1, 2), (game.Do(static () => Common.Wallet.Gems.Amount), game.Store.Int("football_stars_6")));

        game.Press("btn_setare_mande");
        game.Until("place_1");
        game.Press("btn_pause");
        Assert.True(game.Shows("pause_plane/missions/Panel_star2/flag"));
    }

    [Theory]
    [InlineData(0, 0, 0, 0, "0٪", "0"), InlineData(9, 1, 10, 16, "90٪", "1٫6"), InlineData(2, 2, 4, 8, "50٪", "2")]
    public void The_players_figures_are_worked_out_from_the_counts(int won, int lost, int goals, int shots, string share, string perGoal)
    {
        using var world = new World();
        using var _ = world.Enter();
        world.Store.Set("football_akharinMarhale", won);
        world.Store.Set("bakhtMarhaleii_profile", lost);
        world.Store.Set("tedadGoalZadeMarhaleii_profile", goals);
        world.Store.Set("shootZadeMarhaleii_profile", shots);
        var figures = FootballProgress.Totals.ToDictionary(static one => one.Title, static one => one.Value);
        Assert.Equal((share, perGoal, $"{lost}"), (figures["درصد برد"], figures["شوت برای هر گل"], figures["باخت در مرحلهها"]));
    }

    [Fact]
    public void The_free_chest_comes_once_and_is_announced_after_two_days()
    {
        using var game = FootballGame.OnPage().InStadium();
        game.Press("btn_sandoogh");
        game.Press("btn_free_sandoogh");
        game.Press("btn_free_sandoogh");
        Assert.Equal(1, game.Do(static () => sandoogh.All.Count(static slot => slot.Kind != null)));
        game.World.Clock.Turn(TimeSpan.FromDays(2));
        Assert.Equal("صندوق رایگان در دسترس است", game.Do(Reminders.TakeDue)?.Message);
    }
}
