/*
 * Drives a whole main page in a simulated world and checks what the player would see. A test
 * usually builds a MainPage, seeds its store through prepare, presses controls or the back key,
 * lets a chosen amount of world time pass, and then compares visibility, texts and stored numbers.
 * The run times are part of the checks: several tests look in the middle of an animation or of a
 * wait, so a change in the game's timing can break them. A store that is made outside the page
 * outlives it, which lets a second page show what was kept.
 */
using Purses = Tarnvik.Common.Wallet;

namespace Tarnvik.Game.Tests.MainScene;

public class PageTests
{
    [Fact]
    public void Tabs_lead_through_the_page_and_the_back_key_home_and_out()
    {
        // The back key would first end the lesson of the start button.
        using var page = new MainPage(prepare: static store => store.Set("eventEg_arr.done", 1));
        var bar = page.FindComponent<press_mainPage_navarPaiin>();
        page.PressButton("tab_shop", 0.1f);
        page.PressButton("tab_options"); // the bar is still busy with the first: the later wins, and its tab is marked
        Assert.Equal((MainTab.Options, true, false, false),
            (bar.ChosenTab, page.IsVisible("Scrol_myOption_and_disOption"), page.IsVisible("Scrol_Shop"), page.IsVisible("main_form")));

        // From another tab the back key leads to the main tab; the exit panel must not come up
        // yet.
        GoBack(page);
        Assert.Equal((MainTab.Main, true, false), (bar.ChosenTab, page.IsVisible("main_form"), page.IsVisible("Scrol_myOption_and_disOption")));
        page.PressButton("tab_shop", 0.1f);
        GoBack(page); // before the shop has opened
        Assert.Equal((MainTab.Main, true), (bar.ChosenTab, page.IsVisible("main_form")));
        // On the main tab the back key opens the exit panel and closes it again by turns. The
        // third press is needed because btn_yes can only be used while the panel is open.
        GoBack(page);
        Assert.True(page.IsVisible("Panel_exit"));
        GoBack(page);
        Assert.False(page.IsVisible("Panel_exit"));
        GoBack(page);
        page.PressButton("btn_yes");
        Assert.True(page.World.Platform.WantsQuit);
        Assert.Empty(page.Errors);
    }

    /// <summary>
    /// Takes 1.5 seconds of world time in all (0.4 + 0.1 + 1), which counts toward whatever
    /// animation or queue is running in the test that calls it.
    /// </summary>
    private static void GoBack(MainPage page)
    {
        // What has just come up must be seen first.
        page.World.Run(0.4f);
        page.World.Input.PostKey("Escape", true);
        page.World.Run(0.1f);
        // The release matters: a key left down would not make a new press the next time.
        page.World.Input.PostKey("Escape", false);
        page.World.Run(1);
    }

    /// <summary>
    /// With the given progress, the control that is named moves the progress on by one when it is
    /// pressed without any lesson. The third row starts at 6 and ends at 7.
    /// </summary>
    [Theory]
    [InlineData(2, 1, "Panel_iconDailyReward_card")]
    [InlineData(4, 4, "btn_dastan")]
    [InlineData(6, 6, "btn_daily_challenge")]
    public void Who_finds_a_control_alone_needs_no_lesson_for_it(int won, int progress, string control)
    {
        using var page = new MainPage(prepare: store =>
        {
            store.Set("akharinMarhale", won);
            store.Set("eventEg_arr.done", progress);
        });
        // Pressing some other control first must leave the progress as it was, so that the later
        // step can only come from the control under test.
        page.PressButton("tab_main", 0.1f);
        Assert.Equal(progress, page.Store.Int("eventEg_arr.done"));
        page.PressButton(control, 0.1f);
        Assert.Equal(progress + 1, page.Store.Int("eventEg_arr.done"));
    }

    [Fact]
    public void A_page_that_is_out_of_date_is_built_anew_on_the_way_home_once_it_has_told_its_news()
    {
        using var page = new MainPage(prepare: static store => store.Set("eventEg_arr.done", 1));
        // Kept for the comparisons below, which tell a page built anew from the same page by
        // reference.
        var old = page.Page;
        page.PressButton("tab_shop");
        old.Navigation.niaz_be_reload = true;
        page.Do(() => old.Windows.Enqueue(static () => Panels.MessageWindow("news", "", "")));
        page.PressButton("tab_main", 2);
        // The window still waiting in the queue holds the rebuilding back: the same page is there
        // after coming home, and it shows the news.
        Assert.Equal((old, true), (page.Page, page.IsVisible("news")));
        GoBack(page);
        // The news is closed and nothing waits any more, so leaving and coming home once more does
        // replace the page.
        page.PressButton("tab_shop");
        page.PressButton("tab_main", 0.5f);
        Assert.Equal((false, true), (page.Page == old, page.IsVisible("main_form")));
        Assert.False(page.Hub.niaz_be_reload);
    }

    [Fact]
    public void A_pressed_tab_shrinks_and_stays_larger_than_the_others()
    {
        using var page = new MainPage();
        // The icons are looked up once, before the press, so the later checks follow the same two
        // objects through the change of tab.
        var icons = page.Do(() => new[] { "shop", "main" }.Select(tab => page.World.Scenes.Find($"tab_{tab}")!.Find("lifted/icon")!).ToArray());
        Assert.Equal((1, 1.07f), (icons[0].Scale.X, icons[1].Scale.X));
        // 0.15 seconds falls in the shrinking part of the animation, where the icon is smaller
        // than at rest. A second later it has settled at the larger size of a chosen tab, and the
        // main icon is back at 1.
        page.PressButton("tab_shop", 0.15f);
        Assert.InRange(icons[0].Scale.X, 0.75f, 0.8f);
        page.World.Run(1);
        Assert.InRange(icons[0].Scale.X, 1.07f, 1.12f);
        Assert.Equal(1, icons[1].Scale.X);
    }

    /// <summary>
    /// The last column is the name of the burst that is seen, or null if none appears. An amount
    /// without a burst, such as 101 coins, is still used up and still ends on the right counter.
    /// </summary>
    [Theory]
    [InlineData("animateCoins", 100, "animateCoin_3")]
    [InlineData("animateCoins", 20, "animateCoin_1")]
    [InlineData("animateCoins", 101, null)]
    [InlineData("animateGems", 7, "animateGem_3")]
    [InlineData("animateGems", 6, null)]
    [InlineData("animateHearts", 2, "animateHeart_1")]
    [InlineData("animateHearts", 6, null)]
    public void Rewards_of_elsewhere_are_shown_once_and_never_given_again(string key, int amount, string? burst)
    {
        var store = new Store();
        using (var page = new MainPage(store, prepare: _ => SetUpPlayer(store, key, amount)))
        {
            // The stored 500 already holds the reward, so the counter starts lower: with 100 coins
            // waiting it shows 400. Waiting gems or hearts leave the coin counter at 500.
            page.World.Run(0.5f);
            // What flies in is not counted before it has come.
            Assert.Equal(key == "animateCoins" ? $"{500 - amount}" : "500", page.TextOf("coins/txt_value"));
            // 1.3 seconds after the start a burst is in flight; it is found as an active object in
            // the scene, whatever its parent is.
            page.World.Run(0.8f);
            Assert.Equal(burst, page.Do(() => page.World.Scenes.AllComponents<Component>().Select(static one => one.Object)
                .OfType<CurrencyBurst>().FirstOrDefault(static one => one.ActiveInHierarchy))?.Name);
            page.World.Run(5);
            // The waiting amount is cleared and the balance has not grown: the animation only
            // shows coins that were credited before.
            Assert.Equal(("500", 0, 500), (page.TextOf("coins/txt_value"), store.Int(key), store.Int("coinNumber")));
            Assert.Empty(page.Errors);
        }
    }

    /// <summary>
    /// Sets a balance of 500 coins and an amount that waits to be shown. The amount is not added to
    /// the balance here, since the page takes waiting coins as part of it.
    /// </summary>
    private static void SetUpPlayer(Store store, string key, int amount)
    {
        store.Set("akharinMarhale", 5);
        store.Set("coinNumber", 500);
        store.Set(key, amount);
    }

    [Fact]
    public void What_waits_flies_in_when_the_options_give_the_counters_back()
    {
        using var page = new MainPage(prepare: static store => SetUpPlayer(store, "animateCoins", 100));
        page.PressButton("tab_options", 5);
        // While the options are open, five seconds pass without the waiting amount being touched.
        // It is used up only after the main tab is back.
        Assert.Equal(100, page.Store.Int("animateCoins"));
        page.PressButton("tab_main", 5);
        Assert.Equal(("500", 0), (page.TextOf("coins/txt_value"), page.Store.Int("animateCoins")));
    }

    /// <summary>
    /// With 850 waiting and a balance of 500 the difference would be −350; the counter must show 0
    /// instead.
    /// </summary>
    [Fact]
    public void Coins_that_were_spent_before_they_flew_in_never_take_the_counter_below_nothing()
    {
        using var page = new MainPage(prepare: static store => SetUpPlayer(store, "animateCoins", 850));
        page.World.Run(0.5f);
        Assert.Equal("0", page.TextOf("coins/txt_value"));
    }

    [Fact]
    public void The_count_of_waiting_hearts_is_that_of_the_slots_less_those_that_still_fly()
    {
        var store = new Store();
        using (var page = new MainPage(store, _ =>
        {
            SetUpPlayer(store, "animateHearts", 2);
            // Fills three slots, of which two hearts are also marked as waiting to fly in.
            for (var i = 0; i < 3; i++) HeartSlots.save_heart_in_myGame_sandoogh("friend");
        }))
        {
            page.World.Run(1.2f);
            // The two hearts are still on their way after 1.2 seconds, so the count is 3 − 2 = 1.
            Assert.Equal(1, page.Do(() => page.Page.Rewards.ShownInboxHearts));
        }
        // The first page has used up the waiting hearts, so a new page on the same store has
        // nothing to take off and shows all three at once.
        using var again = new MainPage(store);
        Assert.Equal((3, 3), (again.Do(() => again.Page.Rewards.ShownInboxHearts), store.Int("tedad_heart_in_inbox1")));
    }

    [Fact]
    public void Windows_that_nobody_asked_for_wait_for_the_stars_and_the_garden_and_come_one_at_a_time()
    {
        using var page = new MainPage(prepare: static store => store.Set("afzayesh_star_level_morv", 3));
        foreach (var name in (string[])["first", "second"]) page.Do(() => page.Page.Windows.Enqueue(() => Panels.MessageWindow(name, "", "")));
        (bool, bool) Shown() => (page.IsVisible("first"), page.IsVisible("second"));
        // The newly won stars keep the queue waiting here, and after them the shop tab does, for
        // as long as it is open.
        page.World.Run(3);
        Assert.Equal((false, false), Shown());
        page.PressButton("tab_shop", 5);
        Assert.Equal((false, false), Shown());
        page.PressButton("tab_main", 3);
        Assert.Equal((true, false), Shown());
        page.Do(page.Hub.Exit_panel);
        GoBack(page);
        // The back key takes only the exit panel away. The first window stays, and the second may
        // not come up while it is there.
        Assert.Equal((false, (true, false)), (page.IsVisible("Panel_exit"), Shown()));
        GoBack(page);
        // A closed window is removed from the scene, not just hidden, and only then does the next
        // one follow.
        Assert.Equal(((false, true), null), (Shown(), page.Do(() => page.World.Scenes.Find("first"))));
    }

    /// <summary>
    /// The flag says whether the window can also be reached by an icon. After table and prize have
    /// come, battle is left to its icon, but notice has none and must still come.
    /// </summary>
    [Fact]
    public void After_two_windows_in_a_row_whatever_has_an_icon_waits_there()
    {
        using var page = new MainPage();
        foreach (var (name, hasIcon) in ((string, bool)[])[("table", true), ("prize", true), ("battle", true), ("notice", false)])
        {
            page.Do(() => page.Page.Windows.Enqueue(() => Panels.MessageWindow(name, "", ""), hasIcon));
        }
        var came = new List<string>();
        // There are as many rounds as windows, so battle would have had its turn. A window that
        // stayed open over two rounds would be listed twice and fail the comparison too.
        for (var i = 0; i < 4; i++)
        {
            page.World.Run(3);
            came.AddRange(((string[])["table", "prize", "battle", "notice"]).Where(page.IsVisible));
            GoBack(page);
        }
        Assert.Equal(["table", "prize", "notice"], came);
    }

    [Fact]
    public void A_gift_that_the_page_had_no_time_to_tell_is_told_by_the_next()
    {
        var store = new Store();
        using (var page = new MainPage(store, connect: static world => world.Store.Set("Lauched", 1)))
        {
            // The coins of the gift are on the balance from the start. Only the window that tells
            // of it is still to come, and the page is left before that happens.
            Assert.Equal((3150, false), (page.Coins, page.IsVisible("panel_daryafteHdie_update")));
            page.Do(page.Page.SceneLoader.LoadScene_game);
            page.World.Run(3);
            Assert.False(page.IsVisible("panel_daryafteHdie_update"));
            // The page comes back for just 0.2 seconds before it is disposed, too short for the
            // window, so the news must survive in the store.
            page.Do(page.FindComponent<Main_marhaleHA>().Reload_scene);
            page.World.Run(0.2f);
        }
        // The game was closed before that page could tell it, either.
        using var later = new MainPage(store);
        Assert.True(later.World.RunUntil(() => later.IsVisible("panel_daryafteHdie_update"), 5));
        later.PressButton("btn_ok", 3);
        // Telling the gift must not credit it again: the balance is the same as on the first page.
        Assert.Equal((3150, false), (later.Coins, later.IsVisible("panel_daryafteHdie_update")));
        // Once the window has been confirmed, a newly loaded page must keep quiet about the gift.
        later.Do(later.FindComponent<Main_marhaleHA>().Reload_scene);
        later.World.Run(5);
        Assert.False(later.IsVisible("panel_daryafteHdie_update"));
    }

    [Fact]
    public void A_server_that_is_away_is_told_of_once_after_the_stars_and_on_the_map_too()
    {
        using var page = new MainPage(prepare: static store => store.Set("afzayesh_star_level_morv", 3));
        // Two failures are reported at once, yet after the window is closed below no second one
        // may follow.
        for (var i = 0; i < 2; i++) page.Do(page.Page.Server.NetworkFailed.Raise);
        Assert.False(page.IsVisible("panel_check_net"));
        // The star animation goes first, so the window is given up to eight seconds to appear.
        Assert.True(page.World.RunUntil(() => page.IsVisible("panel_check_net"), 8));
        GoBack(page);
        Assert.False(page.IsVisible("panel_check_net"));

        // To try again is to begin again.
        page.Do(page.Page.Server.NetworkFailed.Raise);
        page.PressButton("btn_reload", 0.3f);
        Assert.Equal(("loading", 1), (page.World.Scenes.ActiveName, page.Store.Int("login_shode2")));
        Assert.True(page.World.RunUntil(() => page.IsVisible("main_form"), 5));

        page.Do(page.Page.SceneLoader.LoadScene_game);
        page.World.Run(2);
        // In this scene a failure is shown by LevelNotice instead of panel_check_net.
        page.Do(page.FindComponent<group_mgr>().NetworkFailed.Raise);
        Assert.True(page.IsVisible("LevelNotice"));
    }

    [Fact]
    public void A_column_keeps_its_order_and_closes_up_over_what_is_not_open()
    {
        using var page = new MainPage();
        var opened = false;
        // The lower icon is added first on purpose: the order in the column must come from the
        // slot, not from the order of adding.
        var (lower, upper) = page.Do(() => (
            page.Page.Add(new PageIcon("lower", IconSlot.SocialPage, "gift", "", static () => { })),
            page.Page.Add(new PageIcon("upper", IconSlot.WinChest, "gift", "", static () => { }) { IsAvailable = () => opened })));
        page.World.Step();
        // While the upper icon is not available, the lower one takes its place at the top of the
        // column. When both are there, the upper one gets exactly this place and the lower one
        // moves by 124.
        var place = lower.Offset;
        opened = true;
        page.World.Step();
        Assert.Equal((place.Y, place.Y + 124), (upper.Offset.Y, lower.Offset.Y));
    }

    [Fact]
    public void Two_counts_at_once_end_on_the_balance()
    {
        using var page = new MainPage();
        var number = page.Do(() => page.Page.CurrencyBar.Coins);
        // The purse is credited first and the counter is told separately. Two seconds are too few
        // for the first count to end, so the second starts while it runs.
        foreach (var amount in (int[])[850, 300])
        {
            page.Do(() => Purses.Coins.Add(amount));
            page.Do(() => number.CountUp(amount, 1, 105, 0.1f));
            page.World.Run(2);
        }
        // Spent while the counts may still run. The counter has to end on the balance, 150 + 850 +
        // 300 − 100 = 1,200, and not on the sum of the counts, which would be 1,300.
        page.Do(() => Purses.Coins.TrySpend(100));
        page.World.Run(13);
        Assert.Equal("1,200", number.Label.Text);
    }

    [Fact]
    public void What_is_spent_runs_out_of_its_counter()
    {
        using var page = new MainPage(prepare: static store => store.Set("coinNumber", 500));
        page.Do(() => Purses.Coins.TrySpend(100));
        // The counter does not jump to 400 at once; half a second after the purchase it still
        // shows the old number.
        page.World.Run(0.5f);
        Assert.Equal("500", page.TextOf("coins/txt_value"));
        // Bought while the first still runs out.
        page.Do(() => Purses.Coins.TrySpend(300));
        page.World.Run(0.7f);
        Assert.True(page.IsVisible("motion_harkat_coin_kahesh"));
        // The second purchase does not make the counter jump either: it is still between 400 and
        // 500, on the way of the first.
        Assert.InRange(int.Parse(page.TextOf("coins/txt_value"), System.Globalization.CultureInfo.InvariantCulture), 401, 499);
        // Both purchases have run out by now: 500 − 100 − 300 = 100.
        page.World.Run(2);
        Assert.Equal(("100", false), (page.TextOf("coins/txt_value"), page.IsVisible("motion_harkat_coin_kahesh")));
    }

    /// <summary>
    /// There are two separate reasons to ask. A least version of 1536 is enough at level 0, while
    /// 1535 is not. Otherwise the level must be 759 and the number of levels above 760; one less of
    /// either and nothing is asked.
    /// </summary>
    [Theory]
    [InlineData(0, 1535, 600, false)]
    [InlineData(0, 1536, 600, true)]
    [InlineData(759, 1000, 761, true)]
    [InlineData(759, 1000, 760, false)]
    [InlineData(758, 1000, 761, false)]
    public void An_old_game_asks_for_a_newer_one(int level, int leastVersion, int levels, bool asks) =>
        Assert.Equal(asks, OptionGen.IsTooOld(level, leastVersion, levels));

    [Fact]
    public void The_coins_of_early_players_come_along_and_a_locked_player_stops_there()
    {
        using var page = new MainPage(prepare: static store => store.Set("Gems", 40));
        // Coins under the old key are moved, not copied: the balance becomes 40 and the old key is
        // emptied, so a later start cannot add them again.
        Assert.Equal((40, 0), (page.Coins, page.Store.Int("Gems")));
        page.Store.Set("ghoflKarbar", 1);
        page.Store.Set("Gems", 70);
        // For a locked player the reading stops and returns false before the 70 are taken over.
        // The balance stays at 40 and panel_qev comes up.
        Assert.False(page.Do(() => page.Page.Profile.Read_Option()));
        Assert.Equal((40, true), (page.Coins, page.IsVisible("panel_qev")));
    }
}
