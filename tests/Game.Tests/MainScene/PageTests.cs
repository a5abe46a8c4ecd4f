using Purses = Tarnvik.Common.Wallet;

namespace Tarnvik.Game.Tests.MainScene;

public class PageTests
{
    [Fact]
    public void Tabs_lead_through_the_page_and_the_back_key_home_and_out()
    {
        using var page = new MainPage();
        var bar = page.One<press_mainPage_navarPaiin>();
        page.Press("tab_shop", 0.1f);
        page.Press("tab_options", 0.25f); // the bar is still busy with the first, the later view wins
        Assert.True(page.Shows("Scrol_Shop"));
        page.World.Run(1);
        Assert.Equal((MainTab.Shop, true, false, false), (bar.Chosen, page.Shows("Scrol_myOption_and_disOption"), page.Shows("Scrol_Shop"), page.Shows("main_form")));

        Back(page);
        Assert.Equal((MainTab.Main, true, false), (bar.Chosen, page.Shows("main_form"), page.Shows("Scrol_myOption_and_disOption")));
        Back(page);
        Assert.True(page.Shows("Panel_exit"));
        Back(page);
        Assert.False(page.Shows("Panel_exit"));
        Back(page);
        page.Press("btn_yes");
        Assert.True(page.World.Platform.WantsQuit);
        Assert.Empty(page.Errors);
    }

    private static void Back(MainPage page)
    {
        page.World.Input.PostKey("Escape", true);
        page.World.Run(0.1f);
        page.World.Input.PostKey("Escape", false);
        page.World.Run(1);
    }

    [Fact]
    public void A_pressed_tab_shrinks_and_stays_larger_than_the_others()
    {
        using var page = new MainPage();
        var icons = page.Do(() => new[] { "shop", "main" }.Select(tab => page.World.Scenes.Find($"tab_{tab}")!.Find("lifted/icon")!).ToArray());
        Assert.Equal((1, 1.07f), (icons[0].Scale.X, icons[1].Scale.X));
        page.Press("tab_shop", 0.15f);
        Assert.InRange(icons[0].Scale.X, 0.75f, 0.8f);
        page.World.Run(1);
        Assert.InRange(icons[0].Scale.X, 1.07f, 1.12f);
        Assert.Equal(1, icons[1].Scale.X);
    }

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
        using (var page = new MainPage(store, prepare: _ => Prepare(store, key, amount)))
        {
            page.World.Run(0.5f);
            // What flies in is not counted before it has come.
            Assert.Equal(key == "animateCoins" ? $"{500 - amount}" : "500", page.Text("coins/txt_value"));
            page.World.Run(0.8f);
            Assert.Equal(burst, page.Do(() => page.World.Scenes.All<Component>().Select(static one => one.Object).OfType<CurrencyBurst>().FirstOrDefault(static one => one.ActiveInHierarchy))?.Name);
            page.World.Run(5);
            Assert.Equal(("500", 0, 500), (page.Text("coins/txt_value"), store.Int(key), store.Int("coinNumber")));
            Assert.Equal(key == "animateHearts" && amount < 6 ? amount : 0, store.Int("tedad_heart_in_inbox1"));
            Assert.Empty(page.Errors);
        }
    }

    private static void Prepare(Store store, string key, int amount)
    {
        store.Set("akharinMarhale", 5);
        store.Set("coinNumber", 500);
        store.Set(key, amount);
    }

    [Fact]
    public void Two_counts_at_once_end_on_the_balance()
    {
        using var page = new MainPage();
        var number = page.Do(() => page.Hub.optionGen_in_btnHandler.txt_coin!);
        foreach (var amount in (int[])[850, 300])
        {
            page.Do(() => Purses.Coins.Add(amount));
            page.Do(() => number.CountUp(amount, 1, 105, 0.1f));
            page.World.Run(2);
        }
        page.Do(() => Purses.Coins.TrySpend(100));
        page.World.Run(13);
        Assert.Equal("1,200", number.Label.Text);
    }

    [Fact]
    public void Hearts_leave_the_inbox_from_the_first_and_only_when_one_is_missing()
    {
        using var page = new MainPage(prepare: static store =>
        {
            store.Set("heart_id3", "3");
            store.Set("heart_id7", "7");
            store.Set("tedad_heart_in_inbox1", 2);
            store.Set("heartPlayerMarhaleii", 4);
            store.Set("Lifes", 4);
        });
        page.Do(page.Hub.use_ghalb_inbox);
        Assert.Equal((5, "---", "7", 1), (page.Do(() => Hearts.Count), page.Store.Text("heart_id3"), page.Store.Text("heart_id7"), page.Store.Int("tedad_heart_in_inbox1")));
        page.Do(page.Hub.use_ghalb_inbox);
        Assert.Equal((5, "7"), (page.Do(() => Hearts.Count), page.Store.Text("heart_id7")));
    }

    [Fact]
    public void Ten_hearts_wait_at_most()
    {
        using var world = new World();
        using var _ = world.Enter();
        var put = Enumerable.Range(0, 12).Count(static _ => HeartSlots.TryPut("friend"));
        Assert.Equal((10, 10, true, 9), (put, HeartSlots.Full, HeartSlots.TryTake(), HeartSlots.Full));
    }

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
        Assert.Equal((40, 0), (page.Store.Int("coinNumber"), page.Store.Int("Gems")));
        page.Store.Set("ghoflKarbar", 1);
        page.Store.Set("Gems", 70);
        Assert.False(page.Do(() => page.Hub.optionGen_in_btnHandler.Read_Option()));
        Assert.Equal((40, true), (page.Store.Int("coinNumber"), page.Shows("panel_qev")));
    }
}
