namespace Tarnvik.Game.Tests.MainScene;

public class ShopTests
{
    private const int PaidResult = 0;

    private static readonly BoostType[] boosters =
    [
        BoostType.ExtraMoves, BoostType.Stripes, BoostType.Bomb, BoostType.ExplodeArea, BoostType.FreeMove,
        BoostType.MulticolorCandy, BoostType.Marmalade,
    ];

    [Theory]
    [InlineData(0, 300, "0000000", 0)]
    [InlineData(1, 600, "0000000", 0)]
    [InlineData(2, 1200, "0000000", 0)]
    [InlineData(3, 2400, "0000000", 0)]
    [InlineData(4, 4800, "0000000", 0)]
    [InlineData(5, 9600, "0000000", 10)]
    [InlineData(6, 250, "0110111", 2)]
    [InlineData(7, 500, "1110011", 2)]
    [InlineData(8, 850, "1111111", 4)]
    [InlineData(9, 2700, "6666666", 10)]
    [InlineData(10, 5500, "IIIIIII", 10)]
    [InlineData(11, 9600, "PPPPPPP", 10)]
    public void The_trial_store_asks_and_each_product_brings_what_it_says(int index, int coins, string counts, int tickets)
    {
        using var page = new MainPage();
        page.World.Clock.ShiftWallClock(TimeSpan.FromDays(200));
        page.PressButton("tab_shop");
        BuyProduct(page, index);
        page.World.Step();
        Assert.Equal(150, page.Coins);
        page.PressButton("btn_yes", 0.1f);

        Assert.Equal(150 + coins, page.Coins);
        // Numbers above nine stand as letters.
        Assert.Equal(counts, string.Concat(boosters.Select(kind => page.Store.Int(kind.ToString()))
            .Select(static count => (char)(count < 10 ? '0' + count : 'A' + count - 10))));
        Assert.Equal((tickets, 1), (page.Store.Int("ticket_offline"), page.Store.Int("kharid_chandom")));
        Assert.Equal("150", page.TextOf("coins/txt_value"));
        page.World.Run(22);
        Assert.Equal((150 + coins).ToString("N0", System.Globalization.CultureInfo.InvariantCulture), page.TextOf("coins/txt_value"));
        // The shelves have shown them: the page must not do so again.
        Assert.Equal(0, page.Store.Int("animateCoins"));
        Assert.Empty(page.Errors);
    }

    [Fact]
    public void The_trial_store_takes_days_of_waiting_and_no_is_no()
    {
        using var page = new MainPage();
        BuyAndAnswer(page, 0, "Panel_trial_store", "btn_no", 150);
        BuyAndAnswer(page, 1, "Panel_trial_later", "btn_ok", 150);
        BuyAndAnswer(page, 0, "Panel_trial_store", "btn_yes", 450);
        Assert.Equal(6, DaysUntilAvailable(page, 0));
        Assert.Equal(160, DaysUntilAvailable(page, 11));
        page.World.Clock.ShiftWallClock(TimeSpan.FromDays(159));
        Assert.Equal(1, DaysUntilAvailable(page, 11));
        // What is left of the days after a small purchase still counts for the next.
        BuyAndAnswer(page, 0, "Panel_trial_store", "btn_yes", 750);
        Assert.Equal(7, DaysUntilAvailable(page, 11));
    }

    [Theory]
    [InlineData(300, 11, 160 + 6)] // what was taken ahead of time is waited for
    [InlineData(300, null, 6)]
    [InlineData(-300, null, 6)]
    [InlineData(30_000, 5, 192 + 6)] // also the dearest
    public void A_clock_that_was_wrong_neither_gives_nor_robs(int wrongBy, int? taken, int missing)
    {
        using var page = new MainPage();
        BuyAndAnswer(page, 0, "Panel_trial_store", "btn_yes", 450);
        ReopenAfterDays(page, wrongBy);
        if (taken is { } product) BuyAndAnswer(page, product, "Panel_trial_store", "btn_yes", 450 + Products.All[product].Coins);
        ReopenAfterDays(page, -wrongBy);
        Assert.Equal(missing, DaysUntilAvailable(page, 0));
        ReopenAfterDays(page, missing);
        BuyAndAnswer(page, 0, "Panel_trial_store", "btn_no", page.Coins);
    }

    [Fact]
    public void All_that_was_taken_ahead_of_time_is_waited_for_and_a_flight_west_costs_a_day()
    {
        using var page = new MainPage();
        for (var i = 1; i <= 5; i++)
        {
            ReopenAfterDays(page, 160);
            BuyAndAnswer(page, 11, "Panel_trial_store", "btn_yes", 150 + i * Products.All[11].Coins);
        }
        BuyAndAnswer(page, 0, "Panel_trial_store", "btn_yes", page.Coins + 300);
        ReopenAfterDays(page, -1);
        Assert.Equal(7, DaysUntilAvailable(page, 0));
        ReopenAfterDays(page, 1 - 5 * 160);
        Assert.Equal(5 * 160 + 6, DaysUntilAvailable(page, 0));
        ReopenAfterDays(page, 5 * 160 + 6);
        BuyAndAnswer(page, 0, "Panel_trial_store", "btn_yes", page.Coins + 300);
    }

    [Theory]
    [InlineData(-100, -20, 60)]
    [InlineData(10, 170, 166)] // the clock was ahead then
    public void Days_that_an_earlier_version_has_counted_still_count(int from, int noted, int missing)
    {
        using var page = new MainPage();
        page.Do(() =>
        {
            var today = DateOnly.FromDateTime(page.World.Clock.LocalNow).DayNumber;
            page.Store.Delete("trial_store_book");
            foreach (var (key, value) in new[] { ("trial_store_from", today + from), ("trial_store_noted", today + noted), ("trial_store_spent", 6) })
            {
                page.Store.Set(key, value);
            }
        });
        ReopenAfterDays(page, 0);
        Assert.Equal(missing, DaysUntilAvailable(page, 11));
        ReopenAfterDays(page, 2);
        Assert.Equal(missing - 2, DaysUntilAvailable(page, 11));
    }

    [Fact]
    public void What_is_taken_while_the_clock_is_behind_leaves_no_days_over()
    {
        using var page = new MainPage();
        ReopenAfterDays(page, -300);
        BuyAndAnswer(page, 0, "Panel_trial_store", "btn_yes", 450);
        Assert.Equal(6, DaysUntilAvailable(page, 0));
        ReopenAfterDays(page, 300);
        Assert.Equal(6, DaysUntilAvailable(page, 0));
        // Nor does a start on an earlier day.
        ReopenAfterDays(page, -100);
        ReopenAfterDays(page, 100);
        Assert.Equal(6, DaysUntilAvailable(page, 0));
    }

    [Fact]
    public void Killed_at_any_save_a_purchase_told_twice_is_credited_once()
    {
        foreach (var kill in SimulatedCrash.AtEachSave(upTo: 2))
        {
            var sells = new FakeStoreService(PaidResult);
            using (var page = new MainPage(kill.Store, sells: sells))
            {
                kill.StartCounting();
                BuyProduct(page, 9);
            }
            using var next = new MainPage(kill.ReopenStore(), sells: sells);
            next.Do(() => next.FindComponent<InAppQev>().OnPurchasedSuccessfully(FakeStoreService.Receipt, 9));
            Assert.Equal((kill.SavesBeforeCrash, 2850, 6), (kill.SavesBeforeCrash, next.Coins, next.Store.Int("Bomb")));
        }
    }

    [Fact]
    public void A_purchase_that_the_store_tells_again_after_another_is_credited_once()
    {
        using var page = new MainPage();
        foreach (var token in (string[])["a", "b", "a", "b"])
        {
            page.Do(() => page.FindComponent<InAppQev>().OnPurchasedSuccessfully(FakeStoreService.Receipt with { purchaseToken = token }, 0));
        }
        Assert.Equal(150 + 2 * 300, page.Coins);
    }

    [Fact]
    public void A_purchase_that_is_answered_in_another_scene_is_credited_and_reported()
    {
        using var game = new TestGameWithTown();
        var seller = new DelayedStoreService();
        game.Do(() => StoreService.Current = seller);
        BuyProduct(game, 0);
        game.Do(() => game.World.Scenes.Load(SceneIndex.Level));
        game.World.Run(1);
        var coins = game.Coins;
        game.Do(() => seller.CompletePurchase!(FakeStoreService.Receipt, 0));
        game.World.Run(1);
        Assert.Equal((coins + 300, 1), (game.Coins, game.RequestsTo(Endpoints.addKharid_row).Length));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(5, 1)]
    [InlineData(11, 1)]
    [InlineData(12, 3)] // "ask again", for ever
    public void A_purchase_that_fails_says_so_and_changes_nothing(int reason, int asked)
    {
        var sells = new FakeStoreService(reason);
        using var page = new MainPage(sells: sells);
        BuyProduct(page, 3);
        page.World.Run(0.5f);
        Assert.Equal((asked, 150, true), (sells.PurchaseCount, page.Coins, page.IsVisible("Panel_kharid_fail_msg")));
    }

    [Fact]
    public void A_service_that_has_just_become_ready_is_asked_again()
    {
        var sells = new FakeStoreService(12, PaidResult);
        using var page = new MainPage(sells: sells);
        BuyProduct(page, 0);
        page.World.Run(0.5f);
        Assert.Equal((450, false), (page.Coins, page.IsVisible("Panel_kharid_fail_msg")));
    }

    [Fact]
    public void A_look_into_the_inventory_is_repeated_too_and_grants_nothing()
    {
        var sells = new FakeStoreService(12, PaidResult);
        using var page = new MainPage(sells: sells);
        page.Do(() => page.FindComponent<InAppQev>().CheckInventory(3));
        page.World.Run(0.5f);
        Assert.Equal((2, 150), (sells.PurchaseCount, page.Coins));
        Assert.StartsWith("You had Epack4 in your inventory.\nErrorCode: 12, no\n", page.FindComponent<InAppQev>().txtResult, StringComparison.Ordinal);
    }

    [Fact]
    public void Without_a_store_the_purchase_fails_with_its_panel()
    {
        using var page = new MainPage();
        page.Do(() => StoreService.Current = null);
        BuyProduct(page, 0);
        page.World.Run(0.5f);
        Assert.Equal((150, true), (page.Coins, page.IsVisible("Panel_kharid_fail_msg")));
    }

    [Fact]
    public void Where_coins_run_out_the_shop_opens_and_gives_way_again()
    {
        using var page = new TestGameWithTown(prepare: store =>
        {
            store.Set("coinNumber", 5);
            store.Set("heartPlayerMarhaleii", 1);
        });
        page.Do(page.Hub.inc_heart);
        page.PressButton("btn_fill");
        Assert.True(page.IsVisible("GemsShop"));
        page.Do(() => page.World.Scenes.Find("GemsShop")!.Get<InAppQev>()!.OnPurchasedSuccessfully_qev(0));
        page.World.Run(0.2f);
        Assert.Equal("Ecoin1_shop", Assert.Single(page.RequestsTo(Endpoints.addKharid_row))["product_id"]);
        page.PressButton("btn_exit_psnel_shop");
        page.PressButton("btn_fill");
        Assert.Equal((305 - new Prices().Hearts, 5, false), (page.Coins, page.Do(() => Hearts.Count), page.IsVisible("LiveShop")));
        Assert.Empty(page.Errors);
    }

    private static void BuyAndAnswer(MainPage page, int index, string window, string button, int coins)
    {
        BuyProduct(page, index);
        page.World.Run(0.5f);
        Assert.True(page.IsVisible(window), $"no {window}");
        page.PressButton(button, 0.5f);
        Assert.Equal((coins, false, false), (page.Coins, page.IsVisible(window), page.IsVisible("Panel_kharid_fail_msg")));
    }

    /// <summary>The next visit, with another date.</summary>
    private static void ReopenAfterDays(MainPage page, int days)
    {
        page.World.Clock.ShiftWallClock(TimeSpan.FromDays(days));
        page.Do(() => page.World.Scenes.Load(page.World.Scenes.ActiveIndex));
        page.World.Run(1);
    }

    /// <summary>In how many days it comes, as its window says.</summary>
    private static int DaysUntilAvailable(MainPage page, int index)
    {
        BuyProduct(page, index);
        page.World.Run(0.5f);
        var text = page.TextOf("Panel_trial_later/field/terms");
        page.PressButton("btn_ok", 0.5f);
        return int.Parse(text.Split('\n')[^1].Split(' ')[0], System.Globalization.CultureInfo.InvariantCulture);
    }

    private static void BuyProduct(MainPage page, int index) => page.Do(() => page.FindComponent<InAppQev>().BuyProduct(index));

    /// <summary>Answers when it is told to.</summary>
    private sealed class DelayedStoreService : IStoreService
    {
        public Action<PurchaseRecord, int>? CompletePurchase { get; private set; }
        public string Payload { private get; set; } = "";

        public void Initialise(Action<int, string> failed, Action succeeded) => succeeded();
        public void CheckInventory(int product, Action<int, string> failed, Action<PurchaseRecord, int> succeeded) => failed(8, "no");
        public void Purchase(int product, Action<int, string> failed, Action<PurchaseRecord, int> succeeded) => CompletePurchase = succeeded;
    }

    /// <summary>Answers in the given order, at once; the last answer stays.</summary>
    private sealed class FakeStoreService(params int[] answers) : IStoreService
    {
        public static readonly PurchaseRecord Receipt = new("Epack4", "order", "token");

        public int PurchaseCount { get; private set; }
        public string Payload { private get; set; } = "";

        public void Initialise(Action<int, string> failed, Action succeeded) => succeeded();

        public void CheckInventory(int product, Action<int, string> failed, Action<PurchaseRecord, int> succeeded) =>
            Purchase(product, failed, succeeded);

        public void Purchase(int product, Action<int, string> failed, Action<PurchaseRecord, int> succeeded)
        {
            var reason = answers[Math.Min(PurchaseCount++, answers.Length - 1)];
            if (reason == PaidResult) succeeded(Receipt, product);
            else failed(reason, "no");
        }
    }
}
