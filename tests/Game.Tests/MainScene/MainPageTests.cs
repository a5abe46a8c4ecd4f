/*
 * Tests the main page as a whole: its tabs and back key, rewards that fly to their counters, the
 * queue of automatic windows, network errors, icons and the coin counter. A test usually prepares
 * the storage, opens a MainPage, presses buttons and runs the world for a set time before it looks
 * at the page. Many of these times are chosen to fall in the middle of an animation, so changed
 * durations in the game can break a test without a change in behaviour. StoreRewardToAnimate and
 * PressBackKey do the steps that many tests have in common.
 */
using Purses = Tarnvik.Common.Wallet;

namespace Tarnvik.Game.Tests.MainScene;

public class MainPageTests
{
    [Fact]
    public void Tabs_switch_the_view_and_the_back_key_returns_to_the_main_tab_and_then_exits()
    {
        // Mark the first lesson as done, so that it doesn't open. An open lesson would react to the back key, which this test presses further below.
        using var page = new MainPage(prepareStorage: static storage => storage.Set("eventEg_arr.done", 1));
        var bar = page.FindComponent<press_mainPage_navarPaiin>();
        // After 0.1 seconds the shop's animation is still running, which is what makes the next
        // press overlap it.
        page.PressButton("tab_shop", 0.1f);
        page.PressButton("tab_options"); // This tab is pressed while the first press is still being animated. The last pressed tab counts.
        Assert.Equal((MainTab.Settings, true, false, false),
            (bar.ChosenTab, page.IsVisible("Scrol_myOption_and_disOption"), page.IsVisible("Scrol_Shop"), page.IsVisible("main_form")));

        PressBackKey(page);
        Assert.Equal((MainTab.Home, true, false), (bar.ChosenTab, page.IsVisible("main_form"), page.IsVisible("Scrol_myOption_and_disOption")));
        page.PressButton("tab_shop", 0.1f);
        PressBackKey(page); // The shop hasn't opened yet.
        Assert.Equal((MainTab.Home, true), (bar.ChosenTab, page.IsVisible("main_form")));
        // On the main tab the back key opens the exit question, and a second press closes it
        // again. It must be opened once more before the player can answer yes.
        PressBackKey(page);
        Assert.True(page.IsVisible("Panel_exit"));
        PressBackKey(page);
        Assert.False(page.IsVisible("Panel_exit"));
        PressBackKey(page);
        page.PressButton("btn_yes");
        Assert.True(page.World.Platform.IsQuitRequested);
        Assert.Empty(page.LoggedErrors);
    }

    [Theory]
    [InlineData(9)]
    [InlineData(1)]
    public void Music_that_was_silenced_with_its_slider_is_audible_but_not_loud_when_it_is_switched_on_again(int tenthsBefore)
    {
        using var page = new MainPage();
        page.PressButton("tab_options");
        var slider = page.RunInWorld(() => page.World.Scenes.GetAllObjects().OfType<Slider>().First(static slider => slider.Parent!.Name == "Music"));
        // The slider moves down in steps of a tenth, like a finger that drags it. From 9 or from
        // 1, the last audible value is 0.1 in both cases, so restoring that value would miss the
        // expected range around 0.3.
        for (var tenths = tenthsBefore; tenths >= 0; tenths--) page.RunInWorld(() => slider.Value = tenths / 10f);
        page.PressButton("btn_Music");
        Assert.InRange(slider.Value, 0.25f, 0.35f);
    }

    private static void PressBackKey(MainPage page)
    {
        // The game ignores the Escape key for a moment after a window has opened.
        page.World.RunForSeconds(0.4f);
        // The key is held for 0.1 seconds, and a second afterwards lets windows close and the next
        // one open. A call takes 1.5 seconds of game time in total, which tests that measure time
        // have to include.
        page.World.Input.PostKey("Escape", true);
        page.World.RunForSeconds(0.1f);
        page.World.Input.PostKey("Escape", false);
        page.World.RunForSeconds(1);
    }

    /// <summary>
    /// Each case stops just before the lesson for its button: with 4 lessons done, pressing
    /// btn_dastan must make it 5.
    /// </summary>
    [Theory]
    [InlineData(2, 1, "Panel_iconDailyReward_card")]
    [InlineData(4, 4, "btn_dastan")]
    [InlineData(6, 6, "btn_daily_challenge")]
    public void Pressing_a_button_before_its_lesson_marks_the_lesson_as_done(int highestWonLevel, int completedLessons, string buttonName)
    {
        using var page = new MainPage(prepareStorage: storage =>
        {
            storage.Set("akharinMarhale", highestWonLevel);
            storage.Set("eventEg_arr.done", completedLessons);
        });
        // A tab that doesn't belong to the lesson must leave the progress alone; otherwise any
        // press would use up a lesson.
        page.PressButton("tab_main", 0.1f);
        Assert.Equal(completedLessons, page.Storage.GetInt("eventEg_arr.done"));
        page.PressButton(buttonName, 0.1f);
        Assert.Equal(completedLessons + 1, page.Storage.GetInt("eventEg_arr.done"));
    }

    [Fact]
    public void Returning_to_an_outdated_main_page_shows_its_queued_windows_and_then_rebuilds_it()
    {
        using var page = new MainPage(prepareStorage: static storage => storage.Set("eventEg_arr.done", 1));
        // The controller is kept so that the test can tell a rebuilt page from the same page shown
        // again.
        var oldPage = page.Page;
        page.PressButton("tab_shop");
        oldPage.Navigation.niaz_be_reload = true;
        page.RunInWorld(() => oldPage.Windows.EnqueueWindow(static () => WindowBuilder.CreateMessageWindow("news", "", "")));
        // The first return keeps the old controller, because a reload now would lose the window
        // that is waiting in its queue.
        page.PressButton("tab_main", 2);
        Assert.Equal((oldPage, true), (page.Page, page.IsVisible("news")));
        PressBackKey(page);
        // The queue is empty now, so the second return may replace the page. Navigation then
        // belongs to the new controller, whose flag must be clear, or the page would be rebuilt on
        // each return.
        page.PressButton("tab_shop");
        page.PressButton("tab_main", 0.5f);
        Assert.Equal((false, true), (page.Page == oldPage, page.IsVisible("main_form")));
        Assert.False(page.Navigation.niaz_be_reload);
    }

    [Fact]
    public void Reloading_an_outdated_main_page_does_not_close_the_free_reward_that_the_player_has_just_opened()
    {
        using var page = new MainPage(prepareStorage: static storage => storage.Set("akharinMarhale", 5));
        page.PressButton("tab_options");
        // The flag is set while another tab is open, so a reload is due when the free reward leads
        // back to the main page.
        page.Navigation.niaz_be_reload = true;
        page.PressButton("btn_free_rewards");
        // The two seconds give a reload time to happen. The reward window must still be open after
        // them.
        page.PressButton("free_daily/btn_go", 2);
        Assert.True(page.IsVisible("Panel_daily_Reward"));
    }

    [Fact]
    public void The_icon_of_a_pressed_tab_shrinks_briefly_and_then_stays_enlarged()
    {
        using var page = new MainPage();
        var icons = page.RunInWorld(() => new[] { "shop", "main" }.Select(tab => page.World.Scenes.FindObject($"tab_{tab}")!.Find("lifted/icon")!).ToArray());
        // The unchosen shop icon has its normal size, and the chosen main icon is enlarged to
        // 1.07.
        Assert.Equal((1, 1.07f), (icons[0].Scale.X, icons[1].Scale.X));
        page.PressButton("tab_shop", 0.15f);
        // Shortly after the press the icon is at its smallest, below 0.8. A second later it has
        // grown past its normal size, and the main icon has gone back to 1.
        Assert.InRange(icons[0].Scale.X, 0.75f, 0.8f);
        page.World.RunForSeconds(1);
        Assert.InRange(icons[0].Scale.X, 1.07f, 1.12f);
        Assert.Equal(1, icons[1].Scale.X);
    }

    /// <summary>
    /// An amount without an animation of its own, such as 101 coins or 6 gems, has null here. Its
    /// entry must still be cleared and the counter must still reach 500, or the coins would seem to
    /// be missing.
    /// </summary>
    [Theory]
    [InlineData("animateCoins", 100, "animateCoin_3")]
    [InlineData("animateCoins", 20, "animateCoin_1")]
    [InlineData("animateCoins", 101, null)]
    [InlineData("animateGems", 7, "animateGem_3")]
    [InlineData("animateGems", 6, null)]
    [InlineData("animateHearts", 2, "animateHeart_1")]
    [InlineData("animateHearts", 6, null)]
    public void Rewards_earned_outside_the_main_page_are_animated_once_and_not_paid_again(string rewardKey, int amount, string? expectedAnimation)
    {
        var storage = new KeyValueStorage();
        using (var page = new MainPage(storage, prepareStorage: _ => StoreRewardToAnimate(storage, rewardKey, amount)))
        {
            // The animation hasn't begun yet. With 100 waiting coins the counter shows 400,
            // although 500 are stored.
            page.World.RunForSeconds(0.5f);
            // The counter includes the reward only after the reward's animation has reached the counter.
            Assert.Equal(rewardKey == "animateCoins" ? $"{500 - amount}" : "500", page.GetLabelText("coins/txt_value"));
            page.World.RunForSeconds(0.8f);
            Assert.Equal(expectedAnimation, page.RunInWorld(() => page.World.Scenes.GetAllComponents<Component>().Select(static component => component.Object)
                .OfType<CurrencyBurst>().FirstOrDefault(static burst => burst.IsActiveInHierarchy))?.Name);
            page.World.RunForSeconds(5);
            // The stored 500 already include the reward. A balance above that would mean that the
            // animation had paid it a second time.
            Assert.Equal(("500", 0, 500), (page.GetLabelText("coins/txt_value"), storage.GetInt(rewardKey), storage.GetInt("coinNumber")));
            Assert.Empty(page.LoggedErrors);
        }
    }

    [Fact]
    public void The_number_of_flying_coins_has_a_thousands_separator_like_the_coin_counter()
    {
        using var page = new MainPage(prepareStorage: static storage =>
        {
            StoreRewardToAnimate(storage, "animateCoins", 1000);
            // This must come after StoreRewardToAnimate, which stores 500 coins itself.
            storage.Set("coinNumber", 2500);
        });
        page.World.RunForSeconds(1.3f);
        Assert.Equal("+1,000", page.GetLabelText("animateCoin_6/txt_amount"));
        page.World.RunForSeconds(5);
        Assert.Equal("2,500", page.GetLabelText("coins/txt_value"));
    }

    /// <summary>
    /// The 500 coins stand for the balance after the reward was paid; the amount under rewardKey is
    /// just what still has to be shown.
    /// </summary>
    private static void StoreRewardToAnimate(KeyValueStorage storage, string rewardKey, int amount)
    {
        storage.Set("akharinMarhale", 5);
        storage.Set("coinNumber", 500);
        storage.Set(rewardKey, amount);
    }

    [Fact]
    public void Waiting_rewards_fly_to_their_counters_after_the_options_tab_is_closed()
    {
        using var page = new MainPage(prepareStorage: static storage => StoreRewardToAnimate(storage, "animateCoins", 100));
        page.PressButton("tab_options", 5);
        // Five seconds are enough for the animation on the main tab. The entry must still be
        // there, because the player couldn't have seen it from the options tab.
        Assert.Equal(100, page.Storage.GetInt("animateCoins"));
        page.PressButton("tab_main", 5);
        Assert.Equal(("500", 0), (page.GetLabelText("coins/txt_value"), page.Storage.GetInt("animateCoins")));
    }

    [Fact]
    public void The_coin_counter_never_shows_less_than_zero_while_a_reward_is_waiting()
    {
        // More is waiting than the player owns, as after a purchase: 500 - 850 would be -350, and
        // the counter must show 0 instead.
        using var page = new MainPage(prepareStorage: static storage => StoreRewardToAnimate(storage, "animateCoins", 850));
        page.World.RunForSeconds(0.5f);
        Assert.Equal("0", page.GetLabelText("coins/txt_value"));
    }

    [Fact]
    public void The_number_of_hearts_in_the_inbox_excludes_those_still_being_animated()
    {
        var storage = new KeyValueStorage();
        using (var page = new MainPage(storage, _ =>
        {
            // Two of the three hearts in the inbox are still flying, so the inbox shows 3 - 2 = 1.
            StoreRewardToAnimate(storage, "animateHearts", 2);
            for (var i = 0; i < 3; i++) ReceivedHeartSlots.save_heart_in_myGame_sandoogh("friend");
        }))
        {
            page.World.RunForSeconds(1.2f);
            Assert.Equal(1, page.RunInWorld(() => page.Page.Rewards.ShownInboxHeartCount));
        }
        using var restartedPage = new MainPage(storage);
        // After the restart nothing is left to subtract, so the shown number and the stored number
        // agree.
        Assert.Equal((3, 3), (restartedPage.RunInWorld(() => restartedPage.Page.Rewards.ShownInboxHeartCount), storage.GetInt("tedad_heart_in_inbox1")));
    }

    [Fact]
    public void Automatic_windows_open_one_at_a_time_after_the_star_and_garden_animations()
    {
        // The three new stars start the animation that the queued windows have to wait for.
        using var page = new MainPage(prepareStorage: static storage => storage.Set("afzayesh_star_level_morv", 3));
        foreach (var name in (string[])["first", "second"])
            page.RunInWorld(() => page.Page.Windows.EnqueueWindow(() => WindowBuilder.CreateMessageWindow(name, "", "")));
        (bool, bool) GetVisibleWindows() => (page.IsVisible("first"), page.IsVisible("second"));
        page.World.RunForSeconds(3);
        Assert.Equal((false, false), GetVisibleWindows());
        // Time spent on another tab must not count: the windows stay closed there, although five
        // seconds pass.
        page.PressButton("tab_shop", 5);
        Assert.Equal((false, false), GetVisibleWindows());
        page.PressButton("tab_main", 3);
        Assert.Equal((true, false), GetVisibleWindows());
        // The exit question lies on top of the first window. The back key must close just the top
        // one and leave the queue where it is.
        page.RunInWorld(page.Navigation.Exit_panel);
        PressBackKey(page);
        Assert.Equal((false, (true, false)), (page.IsVisible("Panel_exit"), GetVisibleWindows()));
        PressBackKey(page);
        // The first window must be gone from the scene and not just hidden, and only then may the
        // second one open.
        Assert.Equal(((false, true), null), (GetVisibleWindows(), page.RunInWorld(() => page.World.Scenes.FindObject("first"))));
    }

    [Fact]
    public void After_two_windows_open_automatically_others_stay_closed_if_an_icon_can_open_them()
    {
        using var page = new MainPage();
        // The flag says whether the player can also open the window with an icon. After two
        // automatic windows, "battle" stays closed for that reason, but "notice" has no icon and
        // would otherwise be lost.
        foreach (var (name, hasIcon) in ((string, bool)[])[("table", true), ("prize", true), ("battle", true), ("notice", false)])
        {
            page.RunInWorld(() => page.Page.Windows.EnqueueWindow(() => WindowBuilder.CreateMessageWindow(name, "", ""), hasIcon));
        }
        var openedWindows = new List<string>();
        // Each round records what is open and then closes it. A window that stayed open or came
        // back would be in the list twice.
        for (var i = 0; i < 4; i++)
        {
            page.World.RunForSeconds(3);
            openedWindows.AddRange(((string[])["table", "prize", "battle", "notice"]).Where(page.IsVisible));
            PressBackKey(page);
        }
        Assert.Equal(["table", "prize", "notice"], openedWindows);
    }

    [Fact]
    public void A_gift_window_that_could_not_be_shown_appears_on_the_next_visit()
    {
        var storage = new KeyValueStorage();
        // configureWorld runs before the launch, so the game finds "Lauched" when it decides about
        // the gift. prepareStorage would be too late.
        using (var page = new MainPage(storage, configureWorld: static world => world.Storage.Set("Lauched", 1)))
        {
            // The coins are paid at launch, 150 + 3000, while the window that announces them is
            // still waiting.
            Assert.Equal((3150, false), (page.Coins, page.IsVisible("panel_daryafteHdie_update")));
            page.RunInWorld(page.Page.SceneLoader.LoadScene_game);
            page.World.RunForSeconds(3);
            Assert.False(page.IsVisible("panel_daryafteHdie_update"));
            page.RunInWorld(page.FindComponent<Main_marhaleHA>().Reload_scene);
            // The time is too short for the window to open, so this visit must not count as having
            // shown it.
            page.World.RunForSeconds(0.2f);
        }
        // The first game was closed before its main page could show the gift, so the gift must appear after the restart.
        using var restartedPage = new MainPage(storage);
        Assert.True(restartedPage.World.RunUntil(() => restartedPage.IsVisible("panel_daryafteHdie_update"), 5));
        restartedPage.PressButton("btn_ok", 3);
        Assert.Equal((3150, false), (restartedPage.Coins, restartedPage.IsVisible("panel_daryafteHdie_update")));
        // Once the player has closed the window, another visit must not bring it back or add the
        // coins again.
        restartedPage.RunInWorld(restartedPage.FindComponent<Main_marhaleHA>().Reload_scene);
        restartedPage.World.RunForSeconds(5);
        Assert.False(restartedPage.IsVisible("panel_daryafteHdie_update"));
    }

    [Fact]
    public void Network_errors_are_shown_on_the_map_and_after_the_star_animation_on_the_main_page()
    {
        using var page = new MainPage(prepareStorage: static storage => storage.Set("afzayesh_star_level_morv", 3));
        // Two errors in a row must lead to one window, which a single back key closes below.
        for (var i = 0; i < 2; i++) page.RunInWorld(page.Page.ServerClient.ConnectionFailed.Raise);
        Assert.False(page.IsVisible("panel_check_net"));
        Assert.True(page.World.RunUntil(() => page.IsVisible("panel_check_net"), 8));
        PressBackKey(page);
        Assert.False(page.IsVisible("panel_check_net"));

        // The window also waits until a lesson is closed.
        Assert.True(page.World.RunUntil(() => page.IsVisible("Panel_Amoozesh_btn_marhalei"), 5));
        page.RunInWorld(page.Page.ServerClient.ConnectionFailed.Raise);
        Assert.False(page.IsVisible("panel_check_net"));
        PressBackKey(page);
        Assert.True(page.World.RunUntil(() => page.IsVisible("panel_check_net"), 5));

        // The retry button loads the whole game again.
        page.PressButton("btn_reload", 0.3f);
        Assert.Equal(("loading", 1), (page.World.Scenes.ActiveSceneName, page.Storage.GetInt("login_shode2")));
        Assert.True(page.World.RunUntil(() => page.IsVisible("main_form"), 5));

        page.RunInWorld(page.Page.SceneLoader.LoadScene_game);
        page.World.RunForSeconds(2);
        // On the map, the error appears at once as a notice and doesn't wait for an animation.
        page.RunInWorld(page.FindComponent<group_mgr>().ConnectionFailed.Raise);
        Assert.True(page.IsVisible("LevelNotice"));
    }

    [Fact]
    public void A_network_error_that_the_player_has_seen_in_another_tab_is_not_shown_again()
    {
        using var page = new MainPage(prepareStorage: static storage => storage.Set("afzayesh_star_level_morv", 3));
        // The first error is held back by the star animation. The second one is shown in the shop
        // and closed there, which must settle the first one too.
        page.RunInWorld(page.Page.ServerClient.ConnectionFailed.Raise);
        page.PressButton("tab_shop");
        page.RunInWorld(page.Page.ServerClient.ConnectionFailed.Raise);
        page.PressButton("btn_ok");
        page.PressButton("tab_main", 8);
        // The results must no longer be pending; otherwise the missing window could just mean that
        // it was still waiting for the star animation.
        Assert.Equal((false, false), (page.Page.LevelResultPresenter.AreResultsPending, page.IsVisible("panel_check_net")));
    }

    [Fact]
    public void Main_page_icons_keep_their_order_and_leave_no_gap_for_unavailable_ones()
    {
        using var page = new MainPage();
        var isUpperAvailable = false;
        // The lower icon is added first, so the places must follow from the slots and not from the
        // order of adding. The availability is a function over a local variable, which lets the
        // test switch it between two frames.
        var (lower, upper) = page.RunInWorld(() => (
            page.Page.Add(new MainPageIcon("lower", IconSlot.SocialPage, "gift", "", static () => { })),
            page.Page.Add(new MainPageIcon("upper", IconSlot.WinChest, "gift", "", static () => { }) { IsAvailable = () => isUpperAvailable })));
        page.World.RunFrame();
        var firstOffset = lower.Offset;
        isUpperAvailable = true;
        page.World.RunFrame();
        // The upper icon takes the place that the lower one had while it was alone, and the lower
        // one moves on by 124.
        Assert.Equal((firstOffset.Y, firstOffset.Y + 124), (upper.Offset.Y, lower.Offset.Y));
    }

    [Fact]
    public void Two_counter_animations_at_the_same_time_end_on_the_correct_balance()
    {
        using var page = new MainPage();
        var coinCounter = page.RunInWorld(() => page.Page.CurrencyBar.Coins);
        foreach (var amount in (int[])[850, 300])
        {
            page.RunInWorld(() => Purses.Coins.Add(amount));
            page.RunInWorld(() => coinCounter.CountUp(amount, 1, 105, 0.1f));
            // Two seconds are less than the first animation needs, so the second one starts while
            // the first is still counting.
            page.World.RunForSeconds(2);
        }
        page.RunInWorld(() => Purses.Coins.TrySpend(100));
        page.World.RunForSeconds(13);
        // The first 150 coins plus 850 and 300, minus the 100 spent during the animations, make
        // 1200. Each animation must add its share without overwriting the other's.
        Assert.Equal("1,200", coinCounter.Label.Text);
    }

    [Fact]
    public void Spending_coins_counts_the_coin_counter_down_with_an_animation()
    {
        using var page = new MainPage(prepareStorage: static storage => storage.Set("coinNumber", 500));
        page.RunInWorld(() => Purses.Coins.TrySpend(100));
        // The counter waits a moment before it counts down, so it still shows the old balance
        // here.
        page.World.RunForSeconds(0.5f);
        Assert.Equal("500", page.GetLabelText("coins/txt_value"));
        // The player buys something else before the counter begins to count down for the first purchase.
        page.RunInWorld(() => Purses.Coins.TrySpend(300));
        page.World.RunForSeconds(0.7f);
        Assert.True(page.IsVisible("motion_harkat_coin_kahesh"));
        // The counter is on its way from 500 to 400 for the first purchase and must not have
        // jumped towards 100 because of the second one. Both purchases are included two seconds
        // later.
        Assert.InRange(int.Parse(page.GetLabelText("coins/txt_value"), System.Globalization.CultureInfo.InvariantCulture), 401, 499);
        page.World.RunForSeconds(2);
        Assert.Equal(("100", false), (page.GetLabelText("coins/txt_value"), page.IsVisible("motion_harkat_coin_kahesh")));
    }

    /// <summary>
    /// There are two reasons to ask: the required version is 1536 or more, or the player has won
    /// level 759 and the server has more than 760 levels. Having won 758 is not enough, even if the
    /// server has 761.
    /// </summary>
    [Theory]
    [InlineData(0, 1535, 600, false)]
    [InlineData(0, 1536, 600, true)]
    [InlineData(759, 1000, 761, true)]
    [InlineData(759, 1000, 760, false)]
    [InlineData(758, 1000, 761, false)]
    public void An_outdated_version_of_the_game_asks_the_player_to_update(int highestWonLevel, int minVersion, int levelsOnServer, bool shouldAsk) =>
        Assert.Equal(shouldAsk, OptionGen.IsGameTooOld(highestWonLevel, minVersion, levelsOnServer));

    [Fact]
    public void Coins_saved_by_old_versions_are_kept_and_a_locked_player_sees_the_lock_window()
    {
        using var page = new MainPage(prepareStorage: static storage => storage.Set("Gems", 40));
        // The old balance replaces the first 150 coins instead of being added to them, and its
        // entry is set to 0 so that it can't be taken over twice.
        Assert.Equal((40, 0), (page.Coins, page.Storage.GetInt("Gems")));
        page.Storage.Set("ghoflKarbar", 1);
        page.Storage.Set("Gems", 70);
        // For a locked player, reading stops with false before the 70 in the old entry are taken
        // over, so the balance stays at 40.
        Assert.False(page.RunInWorld(() => page.Page.PlayerDataSync.Read_Option()));
        Assert.Equal((40, true), (page.Coins, page.IsVisible("panel_qev")));
    }
}
