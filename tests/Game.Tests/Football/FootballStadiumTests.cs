namespace Tarnvik.Game.Tests.Football;

public sealed class FootballStadiumTests
{
    private const int MatchesToPlay = 200;

    [Fact]
    public void Football_matches_always_end_and_do_not_change_progress_in_the_puzzle_game()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(static storage =>
        {
            storage.Set("chaleshRuzane_active", 4);
            storage.Set("ch_gerefteShodeTotal", 2);
            foreach (var option in FootballCard.All) storage.Set($"football_option_{option.Id}", 60);
        }).OpenFootballStadium();
        string[] sharedKeys = ["gemNumber", "niaz_be_updateUser", "DateOfExit"];
        var valuesBefore = game.Storage.Keys.Where(key => !sharedKeys.Contains(key) && !key.StartsWith("football_", StringComparison.Ordinal))
            .ToDictionary(static key => key, key => game.Storage.GetAsText(key));

        game.StartFootballLevel(1);
        game.PlayAutomatically("champion");
        game.PressButton("etmame_marhale/btn_close");
        Assert.True(game.IsVisible("StarAnimBais"));
        game.PressButton("btn_raghib_shansi");
        for (var match = 1; match <= MatchesToPlay; match++)
        {
            game.WaitForElement("Panel_vs_found");
            var labelTexts = game.RunInWorld(() => game.World.Scenes.GetAllObjects().OfType<Label>().Select(static label => label.Text).ToHashSet());
            Assert.Equal(2, FootballTeam.All.Count(team => labelTexts.Contains(team.Name)));
            game.PlayAutomatically("football");
            Assert.Equal(match, game.Storage.GetInt("sumOf_TedadeBazi"));
            if (match < MatchesToPlay) game.PressButton("btn_tekrar");
        }

        Assert.Empty(game.LoggedErrors);
        Assert.Equal(1, game.Storage.GetInt("football_akharinMarhale"));
        Assert.Equal(valuesBefore, valuesBefore.Keys.ToDictionary(static key => key, key => game.Storage.GetAsText(key)));
    }

    [Fact]
    public void Random_taps_in_the_stadium_cause_no_errors()
    {
        var lessons = Assets.Open(AssetLoadingMode.NoImages).FindText("Settings/Lessons")!;
        using var game = StadiumTestActions.CreateMainPageForStadium(static storage => storage.Set("coinNumber", 90_000), lessons).OpenFootballStadium();
        var random = new RandomStream(5);
        for (var tap = 0; tap < 20_000; tap++)
        {
            if (game.World.Scenes.ActiveSceneIndex != SceneIndex.Football) game.OpenFootballStadium();
            if (tap % 500 == 0) game.World.Clock.ShiftWallClock(TimeSpan.FromHours(9));
            game.Tap(random.NextInRange(0, 720), random.NextInRange(0, 1280));
        }
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void The_gem_counter_stays_in_its_place_while_the_window_with_the_chests_opens()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium().OpenFootballStadium();
        game.PressButton("btn_sandoogh", secondsAfter: 0);
        for (var frame = 0; frame < 40; frame++)
        {
            game.World.RunForSeconds(1 / 60f);
            var positions = game.RunInWorld(() => game.World.Scenes.GetAllObjects().OfType<BalanceCounter>()
                .Where(static counter => counter is { Name: "gems", Alpha: > 0 })
                .Select(static counter => MathF.Round(counter.ScreenBounds.MidY / 4)).ToArray());
            Assert.Single(positions.Distinct());
        }
    }

    [Fact]
    public void A_football_match_without_any_input_is_lost_on_time_and_still_costs_its_entry_fee()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(static storage => storage.Set("gemNumber", 9)).OpenFootballStadium();
        game.PressButton("btn_raghib_shansi");
        game.WaitForElement("Panel_vs_found");
        // A player who closes the game before the match begins must keep the fee.
        Assert.Equal(9, game.Storage.GetInt("gemNumber"));
        game.WaitForElement("Panel_game_end");
        Assert.Equal(7, game.Storage.GetInt("gemNumber"));
        Assert.Equal("این بار نشد", game.GetLabelText("txt_geme_end_title"));
    }

    [Fact]
    public void A_cheaper_football_league_stays_selected_after_a_match_and_a_demo_match()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(static storage =>
        {
            storage.Set("gemNumber", 700);
            storage.Set("currentValueTajrobe", 1200);
            storage.Set("currentValueTajrobe_ghabl_bazi", 1200);
        }).OpenFootballStadium();
        Assert.Equal("ورودی: 500", game.GetLabelText("txt_vorood_num_lig"));
        // Start the match while the slider is still moving to the new league.
        game.PressButton("btn_lig1", secondsAfter: 0.1f);
        game.PressButton("btn_raghib_shansi");
        game.WaitForElement("scoreboard");
        Assert.Equal(698, game.Storage.GetInt("gemNumber"));
        game.WaitForElement("Panel_game_end");
        game.PressButton("btn_daryaft_coin_va_tajrobe");
        Assert.Equal("ورودی: 2", game.GetLabelText("txt_vorood_num_lig"));
        // The demo match loads the stadium again.
        game.PressButton("btn_team");
        game.PressButton("btn_tizer");
        game.PressButton("btn_tizer_end", 3);
        Assert.Equal("ورودی: 2", game.GetLabelText("txt_vorood_num_lig"));
    }

    [Theory]
    [InlineData(20, false, 0, 2)]
    [InlineData(20, true, 0, 2)]
    [InlineData(120, true, 1, 0)]
    public void Leaving_a_football_level_before_its_time_is_up_costs_no_heart_and_keeps_the_streak(
        float secondsInLevel, bool closesGame, int expectedLostHearts, int expectedStreak)
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(static storage => storage.Set("numberEftekhar", 2)).OpenFootballStadium();
        var heartsBefore = game.RunInWorld(static () => Hearts.Count);
        game.StartFootballLevel(1);
        game.World.RunForSeconds(secondsInLevel);
        if (!closesGame)
        {
            game.PressButton("btn_pause");
            game.PressButton("safheAsli_pause", 3);
            Assert.True(game.IsVisible("btnStart"));
        }
        game.World.NotifyQuitAndSave();
        game.RunInWorld(static () => FootballWinStreak.ResetIfBroken());
        Assert.Equal((heartsBefore - expectedLostHearts, expectedStreak), (game.RunInWorld(static () => Hearts.Count), game.Storage.GetInt("numberEftekhar")));
    }

    [Theory]
    [InlineData(25, false)]
    [InlineData(26, true)]
    public void The_football_streak_icon_appears_on_the_main_page_from_level_26(int wonLevels, bool shouldShow)
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(storage => storage.Set("akharinMarhale", wonLevels));
        game.World.RunForSeconds(1);
        Assert.Equal(shouldShow, game.IsVisible("btnStart_eftekharIcon"));
    }

    [Fact]
    public void A_football_opponents_name_comes_from_the_server_and_the_score_is_sent_back()
    {
        using var game = new TestGameWithLocalServer(prepareStorage: static storage => storage.Set("football_team", 0));
        game.ReplaceResponse(Endpoints.displayUsersForOnline, new Tarnvik.Server.ServerResponse("c1;بهار;g1;گلها~c2;دومی;g2;دیگر~"));
        game.OpenFootballStadium().PressButton("btn_raghib_shansi");
        game.WaitForElement("scoreboard");
        Assert.Equal("بهار", game.GetLabelText("txt_OtherPlayerName"));
        game.PlayAutomatically("champion");
        var report = Assert.Single(game.GetReceivedRequests(Endpoints.addOnlineResult));
        Assert.Equal(("c1", "3", "0"), (report["code_user2"], report["tedadGoal1"], report["tedadGoal2"]));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("c1;بهار~", false)]
    [InlineData("c1; \u202e ;g1;گلها~", false)]
    [InlineData("c1;\u202eبهار\nبهار بهار بهار بهار بهار بهار بهار;g1;گلها~", true)]
    public void Invalid_opponent_data_from_the_server_is_skipped_or_displayed_as_plain_text(string responseText, bool isOpponentValid)
    {
        using var game = new TestGameWithLocalServer(prepareStorage: static storage => storage.Set("football_team", 0));
        game.ReplaceResponse(Endpoints.displayUsersForOnline, new Tarnvik.Server.ServerResponse(responseText));
        Assert.Equal(isOpponentValid, game.OpenFootballStadium().IsVisible("faal_Online"));
        game.PressButton("btn_online");
        game.PressButton(isOpponentValid ? "btn_playOnline" : "panel_tozih_Online/btn_ok");
        if (!isOpponentValid) game.PressButton("btn_raghib_shansi");
        game.WaitForElement("scoreboard");
        Assert.Matches(@"^[\w ]{2,16}…?$", game.GetLabelText("txt_OtherPlayerName"));
        game.PlayAutomatically("champion");
        Assert.Equal(isOpponentValid ? 1 : 0, game.GetReceivedRequests(Endpoints.addOnlineResult).Length);
    }

    [Fact]
    public void Every_football_option_card_has_its_own_visible_effect_on_the_pitch()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium().OpenFootballStadium();
        var activeOptions = new ActiveCardEffects();
        var pitch = game.RunInWorld(() => new FootballPitch(activeOptions, FootballTeam.All[0], FootballTeam.All[1]));
        game.RunInWorld(() => game.World.Scenes.FindObject("Canvas_football")!.Add(pitch));
        // The magic hat has no visible effect on the pitch, so leave it out.
        int[] options = [.. CardPools.defaeiha_arr.Except([FootballCard.MagicHatCardId]), .. FootballCardSelector.PowerUpCardIds];
        var spritesWithoutEffect = GetVisibleSprites(FootballCard.MagicHatCardId);
        Assert.Equal(options.Length, options.Select(GetVisibleSprites).Except([spritesWithoutEffect]).Count());

        string GetVisibleSprites(int option)
        {
            activeOptions.all_option_false();
            game.RunInWorld(() => activeOptions.active_option(option));
            game.World.RunForSeconds(0.1f);
            return string.Join(' ', pitch.GetSelfAndDescendants().Where(static part => part.IsActiveInHierarchy)
                .Select(static part => (part as Image)?.Sprite?.Name ?? part.Name));
        }
    }

    [Fact]
    public void Getting_a_heart_while_the_shop_is_open_does_not_open_the_football_level_behind_it()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(static storage =>
        {
            storage.Set("coinNumber", 0);
            Hearts.SpendHearts(5);
        }).OpenFootballStadium();
        game.OpenFootballLevel(1);
        game.PressButton("btn_fill");
        game.World.Clock.ShiftWallClock(TimeSpan.FromHours(1));
        game.World.RunForSeconds(1);
        Assert.False(game.IsVisible("listMamuruat"));
        game.PressButton("btn_exit_psnel_shop");
        Assert.True(game.IsVisible("listMamuruat"));
    }

    [Fact]
    public void Without_a_server_the_player_sees_an_error_and_plays_against_a_random_opponent()
    {
        using var game = new TestGameWithLocalServer(prepareStorage: static storage =>
        {
            storage.Set("football_team", 0);
            storage.Set("name_user2", "دیروزی");
        });
        game.ModifyResponse(Endpoints.displayUsersForOnline, static response => response with { DropsConnection = true });
        game.OpenFootballStadium().WaitForElement("panel_check_net");
        game.PressButton("answers/btn_ok");
        game.PressButton("btn_raghib_shansi");
        game.PlayAutomatically("football");
        Assert.Empty(game.GetReceivedRequests(Endpoints.addOnlineResult));
        Assert.DoesNotContain(game.RunInWorld(() => game.World.Scenes.GetAllObjects().OfType<Label>().ToArray()), static label => label.Text == "دیروزی");
    }

    [Fact]
    public void The_practice_match_offered_without_a_server_starts_behind_a_scene_transition()
    {
        using var game = new TestGameWithLocalServer();
        game.ModifyResponse(Endpoints.displayUsersForOnline, static response => response with { DropsConnection = true });
        // The offer must wait until the new player has chosen a team.
        game.OpenFootballStadium().PressButton("btn_select_team");
        game.PressButton("btn_bashe");
        game.WaitForElement("panel_check_net");
        game.PressButton("btn_bazi_offline", secondsAfter: 0);
        Assert.True(game.IsVisible("Panel_relodScene"));
        game.WaitForElement("scoreboard");
    }

    /// <summary>The characters are arranged from right to left, so a click on the right selects the previous character.</summary>
    [Fact]
    public void Clicking_beside_the_shown_football_character_selects_its_neighbour()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium().OpenFootballStadium();
        string ClickAndReadCharacter(float x, int clickCount)
        {
            for (; clickCount > 0; clickCount--) game.Tap(x, 640);
            game.World.RunForSeconds(1);
            return game.GetLabelText("txt_bazikon");
        }
        Assert.Equal(["برفی", "زبل", "پفک", "زبل"],
            [ClickAndReadCharacter(612, 1), ClickAndReadCharacter(108, 1), ClickAndReadCharacter(108, 2), ClickAndReadCharacter(612, 2)]);
        Assert.False(game.IsVisible("Panel_lock_kharid_bazikon"));
        for (var player = 0; player < 3; player++) ClickAndReadCharacter(108, 1);
        Assert.Equal(["جام جهانی", "جام جهانی", "شیرک"], [ClickAndReadCharacter(108, 1), ClickAndReadCharacter(108, 1), ClickAndReadCharacter(612, 1)]);
    }

    [Fact]
    public void The_shown_footballer_plays_as_soon_as_the_player_has_got_him_from_a_chest()
    {
        var footballer = FootballTeam.All[0].Players[1];
        using var game = StadiumTestActions.CreateMainPageForStadium().OpenFootballStadium();
        game.PressButton("next_btn");
        game.PressButton("btn_sandoogh");
        game.RunInWorld(() => new FootballChestCard(footballer.CardId, 1).GiveToPlayer());
        game.PressButton("Panel_sandooghha/btn_close");
        Assert.Equal(footballer.Name, game.RunInWorld(static () => FootballCareer.entekhabMainPlayer.Name));
    }

    [Fact]
    public void Tapping_the_goalkeeper_twice_cancels_the_chosen_dive()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(static storage => storage.Set("Amoozesh_shoot_done", 1)).OpenFootballStadium();
        game.PressButton("btn_tamrin");
        game.PlayAutomatically("kick");
        Assert.True(game.World.RunUntil(() => game.IsVisible("glove")));
        Assert.Equal(game.World.Input.PointerPosition, game.RunInWorld(() => game.World.Scenes.FindObject("glove")!.WorldPosition));
        game.World.RunForSeconds(0.5f);
        game.Tap(580, 516);
        Assert.False(game.IsVisible("bg_progress"));
        game.Tap(360, 630);
        game.Tap(360, 630);
        Assert.True(game.IsVisible("bg_progress"));
    }

    [Fact]
    public void A_player_who_watches_the_demo_match_can_still_confirm_the_team_that_was_selected_before()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium().OpenFootballStadium();
        game.PressButton("btn_team");
        game.PressButton("btn_clubB");
        game.PressButton("btn_tizer");
        game.PressButton("btn_tizer_end", 3);
        game.PressButton("btn_select_team");
        Assert.Equal(1, game.Storage.GetInt("football_team"));
        Assert.False(game.IsVisible("Panel_select_team"));
    }

    [Theory]
    [InlineData(3300, "Panel_Unlock_lig_jadid", 3400)]
    [InlineData(3400, "Panel_levelUP_reward", 3500)]
    [InlineData(400, "Panel_tajrobe_laghab_UP", 500)]
    public void A_new_football_level_or_league_is_announced_once(int experienceBefore, string panelName, int experienceAfter)
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(storage =>
        {
            storage.Set("currentValueTajrobe_ghabl_bazi", experienceBefore);
            storage.Set("currentValueTajrobe", experienceAfter);
        }).OpenFootballStadium();
        game.PressButton($"{panelName}/btn_ok");
        Assert.False(game.IsVisible(panelName));
        Assert.False(game.OpenFootballStadium().IsVisible(panelName));
    }

    [Fact]
    public void The_football_level_timer_pauses_while_the_shop_is_open()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(static storage => storage.Set("football_akharinMarhale", 5)).OpenFootballStadium();
        game.StartFootballLevel(6);
        game.WaitForElement("place_1");
        game.PressButton("btn_plus_27");
        var pausedTime = game.GetLabelText("txt_time");
        game.PressButton("btn_kharid", 9);
        Assert.True(game.IsVisible("GemsShop"));
        Assert.Equal((pausedTime, 0), (game.GetLabelText("txt_time"), game.Storage.GetInt("football_option_27")));
        game.PressButton("btn_exit_psnel_shop");
        game.Storage.Set("coinNumber", 200);
        game.PressButton("btn_kharid", 2);
        Assert.Equal((0, 1), (game.Coins, game.Storage.GetInt("football_option_27")));
        Assert.NotEqual(pausedTime, game.GetLabelText("txt_time"));
    }

    [Fact]
    public void Giving_up_a_football_level_costs_a_heart_and_the_streak_and_retrying_needs_a_heart()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(static storage =>
        {
            storage.Set("football_akharinMarhale", 26);
            storage.Set("numberEftekhar", 2);
            Hearts.SpendHearts(4);
            ReceivedHeartSlots.save_heart_in_myGame_sandoogh("دوست");
        }).OpenFootballStadium();
        game.StartFootballLevel(27);
        game.WaitForElement("pishnahad");
        game.PressButton("pishnahad/btn_decline");
        game.PressButton("panel_bishtarFekrKon/btn_decline");
        Assert.Equal((0, 0), (game.RunInWorld(static () => Hearts.Count), game.Storage.GetInt("numberEftekhar")));
        game.PressButton("btn_tekrar_marhale");
        Assert.Equal(0, game.Storage.GetInt("bakhtMarhaleii_profile"));
        game.PressButton("btn_use_ghalb_inbox");
        game.WaitForElement("place_1");
        Assert.Equal(1, game.Storage.GetInt("bakhtMarhaleii_profile"));
    }

    /// <summary>The next football level has two missions: one to win a gem, and one that can't be completed.</summary>
    private static MainScene.MainPage OpenStadiumWithGemMissionInNextLevel() => StadiumTestActions.CreateMainPageForStadium(static storage =>
    {
        storage.Set("football_akharinMarhale", 5);
        storage.Set("set_mamuriatHA", 6);
        storage.Set("minShekarAlmas_mamuriat", 1);
        storage.Set("gusheDarvaze2_mamuriat", 91); // nine goals in one corner, which is impossible
    }).OpenFootballStadium();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_gem_won_in_a_football_level_is_kept_when_the_time_runs_out(bool shouldContinue)
    {
        using var game = OpenStadiumWithGemMissionInNextLevel();
        game.Storage.Set("coinNumber", 1000);
        game.StartFootballLevel(6);
        game.PlayAutomatically("goal");
        // If the game is killed right after a save, a player who has lost the heart must already have the gem.
        HashSet<(int, int)> savedHeartsAndGems = [];
        game.Storage.BeforeSave += () => savedHeartsAndGems.Add((game.Storage.GetInt("heartPlayerMarhaleii"), game.Storage.GetInt("gemNumber")));
        game.WaitForElement("pishnahad");
        Assert.Equal((4, 1), Assert.Single(savedHeartsAndGems));
        if (!shouldContinue) return;
        game.PressButton("baziMikonam_nofree");
        game.PlayAutomatically("champion");
        game.WaitForElement("etmame_marhale");
        Assert.Equal(1, game.Storage.GetInt("gemNumber"));
    }

    [Theory]
    [InlineData(FootballCard.ShieldCardId)]
    [InlineData(FootballCard.FrozenKeeperCardId)]
    public void A_help_card_that_is_still_active_in_extra_time_is_not_offered_again(int cardId)
    {
        using var game = StadiumTestActions.CreateMainPageForStadium(storage =>
        {
            storage.Set("football_akharinMarhale", 9);
            storage.Set("coinNumber", 100);
            storage.Set($"football_option_{cardId}", 2);
        }).OpenFootballStadium();
        game.StartFootballLevel(10);
        Assert.True(game.World.RunUntil(() => game.IsVisible("txt_time") && game.GetLabelText("txt_time") == "2", 60));
        game.PressButton($"btn_option_{cardId}");
        game.WaitForElement("pishnahad");
        game.PressButton("baziMikonam_nofree");
        game.WaitForElement("place_1");
        Assert.False(game.IsVisible($"btn_option_{cardId}"));
    }

    [Fact]
    public void A_football_level_with_a_missing_star_can_be_replayed_with_the_same_missions()
    {
        using var game = OpenStadiumWithGemMissionInNextLevel();
        game.StartFootballLevel(6);
        game.WaitForElement("place_1");
        game.PressButton("btn_pause");
        Assert.True(game.IsVisible("pause_plane/missions/Panel_star3"));
        game.PressButton("cancel_pause_plane");
        var gemsBefore = game.RunInWorld(static () => Common.Wallet.Gems.Amount);
        Assert.Contains("gem", GetSpritesInGoal());
        game.PlayAutomatically("goal");
        Assert.True(game.World.RunUntil(() => game.GetLabelText("txt_star3") == "1/1", 5));
        Assert.DoesNotContain("gem", GetSpritesInGoal());
        game.PlayAutomatically("champion");
        game.WaitForElement("etmame_marhale");
        Assert.Equal((gemsBefore + 1, 2), (game.RunInWorld(static () => Common.Wallet.Gems.Amount), game.Storage.GetInt("football_stars_6")));
        // The second star is missing. The sound of the third star must still wait until that star appears.
        Assert.True(game.World.RunUntil(() => game.World.SoundPlayer.PlayingSources.Any(static source => source.Clip!.Name == "star_3"), 2));
        game.World.RunForSeconds(0.1f);
        Assert.NotEqual(0, game.RunInWorld(() => game.World.Scenes.FindObject("Panel_star3")!.Find("star_lit")!.Scale.X));

        game.PressButton("btn_setare_mande");
        game.WaitForElement("pishnahad");
        game.PressButton("pishnahad/btn_decline");
        game.PressButton("btn_tekrar_marhale");
        game.WaitForElement("place_1");
        game.PressButton("btn_pause");
        Assert.Equal("9 گل کنار پرچم بزن", game.GetLabelText("pause_plane/missions/Panel_star2/txt"));

        string[] GetSpritesInGoal() => game.RunInWorld(() =>
            game.World.Scenes.FindObject("defenders")!.Children.OfType<Image>().Select(static image => image.Sprite!.Name).ToArray());
    }

    [Theory]
    [InlineData(0, 0, 0, 0, "0٪", "0"), InlineData(9, 1, 10, 16, "90٪", "1٫6"), InlineData(2, 2, 4, 8, "50٪", "2")]
    public void Football_statistics_are_calculated_from_the_stored_wins_losses_goals_and_shots(
        int wonLevels, int lostLevels, int goals, int shots, string expectedWinPercentage, string expectedShotsPerGoal)
    {
        using var world = new World();
        using var _ = world.Enter();
        world.Storage.Set("football_akharinMarhale", wonLevels);
        world.Storage.Set("bakhtMarhaleii_profile", lostLevels);
        world.Storage.Set("tedadGoalZadeMarhaleii_profile", goals);
        world.Storage.Set("shootZadeMarhaleii_profile", shots);
        var statistics = FootballLevelProgress.Statistics.ToDictionary(static statistic => statistic.Title, static statistic => statistic.Value);
        Assert.Equal((expectedWinPercentage, expectedShotsPerGoal, $"{lostLevels}"),
            (statistics["درصد برد"], statistics["شوت برای هر گل"], statistics["باخت در مرحلهها"]));
    }

    [Fact]
    public void Only_one_free_football_chest_can_be_taken_and_a_reminder_follows_after_two_days()
    {
        using var game = StadiumTestActions.CreateMainPageForStadium().OpenFootballStadium();
        game.PressButton("btn_sandoogh");
        game.PressButton("btn_free_sandoogh");
        game.PressButton("btn_free_sandoogh");
        Assert.Equal(1, game.RunInWorld(static () => sandoogh.ChestSlots.Count(static slot => slot.Kind != null)));
        game.PressButton("btn_sandugh1");
        game.PressButton("btn_start_timer");
        game.PressButton("Panel_sandooghha/btn_close");
        game.PressButton("btn_main_page", 3);
        Assert.False(game.IsVisible("btn_online/badge"));
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(2));
        Assert.Equal("صندوق رایگان در دسترس است", game.RunInWorld(Reminders.TakeDueReminder)?.Message);
        game.World.RunForSeconds(0.1f);
        Assert.True(game.IsVisible("btn_online/badge"));
    }
}
