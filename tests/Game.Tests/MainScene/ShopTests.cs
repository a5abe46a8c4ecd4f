/*
 * Covers the shop from the purchase request to the credited coins. Most tests use the game's own
 * trial store, where waited days are the currency, and move the clock to check that they can be
 * neither won nor lost by it. The others put in a fake store service to produce failures, retries,
 * repeated reports and crashes. The helpers at the end buy a product, answer its window, reopen
 * the page on another day and read the remaining wait.
 */
namespace Tarnvik.Game.Tests.MainScene;

public class ShopTests
{
    private const int PurchaseSucceededCode = 0;

    /// <summary>
    /// The order decides which character of the expected text belongs to which booster, and the
    /// names serve as storage keys. In "0110111" the zeros stand for ExtraMoves and ExplodeArea.
    /// </summary>
    private static readonly BoostType[] boosterTypes =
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
    public void Each_shop_product_gives_its_listed_items_after_the_purchase_is_confirmed(
        int productIndex, int expectedCoins, string expectedBoosterCounts, int expectedTickets)
    {
        using var page = new MainPage();
        // The dearest product costs 192 days, so after 200 days any row can be bought at once.
        page.World.Clock.ShiftWallClock(TimeSpan.FromDays(200));
        page.PressButton("tab_shop");
        BuyProduct(page, productIndex);
        page.World.RunFrame();
        // Opening the purchase window alone must not credit anything.
        Assert.Equal(150, page.Coins);
        page.PressButton("btn_yes", 0.1f);

        Assert.Equal(150 + expectedCoins, page.Coins);
        // The expected text has one character for each booster's count. Counts above nine are letters: A is 10.
        Assert.Equal(expectedBoosterCounts, string.Concat(boosterTypes.Select(kind => page.Storage.GetInt(kind.ToString()))
            .Select(static count => (char)(count < 10 ? '0' + count : 'A' + count - 10))));
        Assert.Equal((expectedTickets, 1), (page.Storage.GetInt("ticket_offline"), page.Storage.GetInt("kharid_chandom")));
        // The balance is already higher, but the counter waits for the flying coins and needs up
        // to 22 seconds to catch up.
        Assert.Equal("150", page.GetLabelText("coins/txt_value"));
        page.World.RunForSeconds(22);
        Assert.Equal((150 + expectedCoins).ToString("N0", System.Globalization.CultureInfo.InvariantCulture), page.GetLabelText("coins/txt_value"));
        // The shop has already shown the animation of the new coins, so the main page must not repeat this animation.
        Assert.Equal(0, page.Storage.GetInt("animateCoins"));
        Assert.Empty(page.LoggedErrors);
    }

    /// <summary>
    /// Ten tickets is the limit: with nine the offer is still shown, with ten it is gone.
    /// </summary>
    [Theory]
    [InlineData(9, true)]
    [InlineData(10, false)]
    public void The_shop_advertises_tickets_only_while_the_player_needs_more(int ownedTickets, bool areTicketsShown)
    {
        using var page = new MainPage(prepareStorage: storage =>
        {
            storage.Set("akharinMarhale", 13);
            storage.Set("ticket_offline", ownedTickets);
        });
        page.PressButton("tab_shop");
        Assert.Equal(areTicketsShown, page.IsVisible("tickets"));
    }

    [Fact]
    public void A_purchase_delays_the_next_one_and_a_declined_purchase_gives_nothing()
    {
        using var page = new MainPage();
        // A new player can afford product 0, which costs 6 days, but not product 1. Declining must
        // leave that credit intact, since the same product is bought two lines below.
        BuyAndPressWindowButton(page, 0, "Panel_trial_store", "btn_no", 150);
        BuyAndPressWindowButton(page, 1, "Panel_trial_later", "btn_ok", 150);
        BuyAndPressWindowButton(page, 0, "Panel_trial_store", "btn_yes", 450);
        // The credit is now used up, so the waits equal the full prices: 6 days for product 0 and
        // 160 for product 11.
        Assert.Equal(6, GetDaysUntilAvailable(page, 0));
        Assert.Equal(160, GetDaysUntilAvailable(page, 11));
        page.World.Clock.ShiftWallClock(TimeSpan.FromDays(159));
        Assert.Equal(1, GetDaysUntilAvailable(page, 11));
        // In this shop, players pay with days that they have waited. This purchase leaves 159 − 6 = 153 days. Product 11 costs 160, so the player must wait 7
        // more days.
        BuyAndPressWindowButton(page, 0, "Panel_trial_store", "btn_yes", 750);
        Assert.Equal(7, GetDaysUntilAvailable(page, 11));
    }

    [Theory]
    [InlineData(300, 11, 160 + 6)] // The player buys something too early by setting the clock ahead, and must wait for those days afterwards.
    [InlineData(300, null, 6)]
    [InlineData(-300, null, 6)]
    [InlineData(30_000, 5, 192 + 6)] // the most expensive product
    public void A_wrong_device_clock_does_not_change_the_total_wait_for_the_next_purchase(int clockErrorDays, int? boughtProductIndex, int expectedWaitDays)
    {
        using var page = new MainPage();
        BuyAndPressWindowButton(page, 0, "Panel_trial_store", "btn_yes", 450);
        // The first purchase has used up the starting credit. The clock then jumps by the error,
        // and after an optional purchase it jumps back by the same number of days.
        ReopenPageAfterDays(page, clockErrorDays);
        if (boughtProductIndex is { } product) BuyAndPressWindowButton(page, product, "Panel_trial_store", "btn_yes", 450 + Products.All[product].Coins);
        ReopenPageAfterDays(page, -clockErrorDays);
        Assert.Equal(expectedWaitDays, GetDaysUntilAvailable(page, 0));
        // The computed wait must also be enough in practice: the store window opens again. It is
        // declined, so the coins stay the same.
        ReopenPageAfterDays(page, expectedWaitDays);
        BuyAndPressWindowButton(page, 0, "Panel_trial_store", "btn_no", page.Coins);
    }

    [Fact]
    public void Setting_the_clock_back_after_purchases_lengthens_the_wait_for_the_next_purchase()
    {
        using var page = new MainPage();
        // Each round waits 160 days and spends 160, so the starting credit of 6 days is untouched
        // and pays for product 0 afterwards.
        for (var i = 1; i <= 5; i++)
        {
            ReopenPageAfterDays(page, 160);
            BuyAndPressWindowButton(page, 11, "Panel_trial_store", "btn_yes", 150 + i * Products.All[11].Coins);
        }
        BuyAndPressWindowButton(page, 0, "Panel_trial_store", "btn_yes", page.Coins + 300);
        ReopenPageAfterDays(page, -1);
        // One day back is missing from the credit, so the wait is 6 + 1 = 7.
        Assert.Equal(7, GetDaysUntilAvailable(page, 0));
        // Together with the day before, the clock is now 800 days back, which gives a wait of 800
        // + 6.
        ReopenPageAfterDays(page, 1 - 5 * 160);
        Assert.Equal(5 * 160 + 6, GetDaysUntilAvailable(page, 0));
        ReopenPageAfterDays(page, 5 * 160 + 6);
        BuyAndPressWindowButton(page, 0, "Panel_trial_store", "btn_yes", page.Coins + 300);
    }

    /// <summary>
    /// In the first row 100 days have passed since the first day, and the 6 days spent are covered
    /// by the starting credit, so product 11 needs 160 − 100 = 60 more.
    /// </summary>
    [Theory]
    [InlineData(-100, -20, 60)]
    [InlineData(10, 170, 166)] // The last purchase was made while the clock was ahead.
    public void An_update_of_the_game_keeps_the_remaining_wait_for_the_next_purchase(int firstDayOffset, int lastSeenDayOffset, int expectedWaitDays)
    {
        using var page = new MainPage();
        page.RunInWorld(() =>
        {
            var today = DateOnly.FromDateTime(page.World.Clock.LocalTime).DayNumber;
            // Removes the current record so that the page finds only the three older keys and has
            // to convert them.
            page.Storage.DeleteKey("trial_store_book");
            foreach (var (key, value) in new[] { ("trial_store_from", today + firstDayOffset), ("trial_store_noted", today + lastSeenDayOffset),
                ("trial_store_spent", 6) })
            {
                page.Storage.Set(key, value);
            }
        });
        ReopenPageAfterDays(page, 0);
        Assert.Equal(expectedWaitDays, GetDaysUntilAvailable(page, 11));
        // The converted credit must go on growing with the days, so two days later the wait is two
        // days shorter.
        ReopenPageAfterDays(page, 2);
        Assert.Equal(expectedWaitDays - 2, GetDaysUntilAvailable(page, 11));
    }

    [Fact]
    public void Setting_the_device_date_back_before_a_purchase_does_not_shorten_the_wait_for_the_next_one()
    {
        using var page = new MainPage();
        ReopenPageAfterDays(page, -300);
        BuyAndPressWindowButton(page, 0, "Panel_trial_store", "btn_yes", 450);
        Assert.Equal(6, GetDaysUntilAvailable(page, 0));
        // Returning to the right date adds 300 days on the clock, but nobody has waited them, so
        // the wait stays at 6.
        ReopenPageAfterDays(page, 300);
        Assert.Equal(6, GetDaysUntilAvailable(page, 0));
        // Opening the main page once with the clock set back must not change the waiting time either.
        ReopenPageAfterDays(page, -100);
        ReopenPageAfterDays(page, 100);
        Assert.Equal(6, GetDaysUntilAvailable(page, 0));
    }

    [Fact]
    public void A_purchase_interrupted_by_a_crash_and_reported_twice_is_credited_once()
    {
        // Each pass breaks off at another save of the purchase. The same store service serves both
        // pages, as the store itself does not crash with the game.
        foreach (var crash in SimulatedCrash.CreateCrashForEachSave(maxSaves: 2))
        {
            var storeService = new FakeStoreService(PurchaseSucceededCode);
            using (var page = new MainPage(crash.StorageBeforeCrash, storeService: storeService))
            {
                // Counting starts after the page is open, so that only the saves of the purchase
                // are points of a crash.
                crash.StartCountingSaves();
                BuyProduct(page, 9);
            }
            using var restartedPage = new MainPage(crash.ReopenStorageAfterCrash(), storeService: storeService);
            restartedPage.RunInWorld(() => restartedPage.FindComponent<InAppQev>().OnPurchasedSuccessfully(FakeStoreService.Receipt, 9));
            // The first value is equal on both sides by design: it only puts the number of the
            // save into the failure message. Product 9 gives 150 + 2700 coins and 6 of the
            // booster.
            Assert.Equal((crash.SavesBeforeCrash, 2850, 6), (crash.SavesBeforeCrash, restartedPage.Coins, restartedPage.Storage.GetInt("Bomb")));
        }
    }

    [Fact]
    public void A_purchase_that_the_store_reports_repeatedly_is_credited_once()
    {
        using var page = new MainPage();
        foreach (var token in (string[])["a", "b", "a", "b"])
        {
            // Only the token differs between the reports, so it decides whether a purchase is new.
            // Two tokens give two credits of 300.
            page.RunInWorld(() => page.FindComponent<InAppQev>().OnPurchasedSuccessfully(FakeStoreService.Receipt with { purchaseToken = token }, 0));
        }
        Assert.Equal(150 + 2 * 300, page.Coins);
    }

    [Fact]
    public void A_purchase_completed_in_another_scene_is_credited_and_reported_to_the_server()
    {
        using var game = new TestGameWithLocalServer();
        var storeService = new DelayedStoreService();
        game.RunInWorld(() => PurchaseService.Current = storeService);
        BuyProduct(game, 0);
        // Leaves the scene while the purchase is still open; the callback held by the service must
        // work without the shop.
        game.RunInWorld(() => game.World.Scenes.LoadScene(SceneIndex.Level));
        game.World.RunForSeconds(1);
        // Read after the change of scene, so the difference below comes from the purchase alone.
        var coins = game.Coins;
        game.RunInWorld(() => storeService.CompletePurchase!(FakeStoreService.Receipt, 0));
        game.World.RunForSeconds(1);
        Assert.Equal((coins + 300, 1), (game.Coins, game.GetReceivedRequests(Endpoints.addKharid_row).Length));
        Assert.Empty(game.LoggedErrors);
    }

    /// <summary>
    /// The single code is repeated by the fake service for every attempt, so code 12 keeps failing
    /// until the game gives up and shows the message.
    /// </summary>
    [Theory]
    [InlineData(5, 1)]
    [InlineData(11, 1)]
    [InlineData(12, 3)] // 12 means that the game should try again. It stops after three attempts.
    public void A_failed_purchase_shows_a_message_and_gives_no_coins(int errorCode, int expectedAttempts)
    {
        var storeService = new FakeStoreService(errorCode);
        using var page = new MainPage(storeService: storeService);
        BuyProduct(page, 3);
        page.World.RunForSeconds(0.5f);
        Assert.Equal((expectedAttempts, 150, true), (storeService.PurchaseCount, page.Coins, page.IsVisible("Panel_kharid_fail_msg")));
    }

    [Fact]
    public void A_purchase_is_retried_if_the_store_service_was_not_ready()
    {
        var storeService = new FakeStoreService(12, PurchaseSucceededCode);
        // The first attempt gets 12 and the second succeeds, so the coins arrive once and no
        // failure window appears.
        using var page = new MainPage(storeService: storeService);
        BuyProduct(page, 0);
        page.World.RunForSeconds(0.5f);
        Assert.Equal((450, false), (page.Coins, page.IsVisible("Panel_kharid_fail_msg")));
    }

    [Fact]
    public void Checking_for_an_already_owned_product_is_retried_and_gives_no_coins()
    {
        var storeService = new FakeStoreService(12, PurchaseSucceededCode);
        using var page = new MainPage(storeService: storeService);
        page.RunInWorld(() => page.FindComponent<InAppQev>().CheckInventory(3));
        page.World.RunForSeconds(0.5f);
        // The fake service counts inventory checks as purchases, so 2 means one failed check and
        // one repeated check.
        Assert.Equal((2, 150), (storeService.PurchaseCount, page.Coins));
        // The newest line comes first: the successful check stands above the earlier error.
        Assert.StartsWith("You had Epack4 in your inventory.\nErrorCode: 12, no\n", page.FindComponent<InAppQev>().txtResult, StringComparison.Ordinal);
    }

    [Fact]
    public void A_purchase_without_a_store_service_shows_the_failure_window()
    {
        using var page = new MainPage();
        page.RunInWorld(() => PurchaseService.Current = null);
        BuyProduct(page, 0);
        page.World.RunForSeconds(0.5f);
        Assert.Equal((150, true), (page.Coins, page.IsVisible("Panel_kharid_fail_msg")));
    }

    [Fact]
    public void Buying_hearts_without_enough_coins_opens_the_coin_shop_first()
    {
        using var page = new TestGameWithLocalServer(prepareStorage: storage =>
        {
            storage.Set("coinNumber", 5);
            storage.Set("heartPlayerMarhaleii", 1);
        });
        page.RunInWorld(page.Navigation.inc_heart);
        // Five coins are too few, so the button opens the coin shop and leaves the hearts as they
        // are.
        page.PressButton("btn_fill");
        Assert.True(page.IsVisible("GemsShop"));
        // Uses the purchase component of the opened coin shop itself, not just any that the page
        // would find.
        page.RunInWorld(() => page.World.Scenes.FindObject("GemsShop")!.Get<InAppQev>()!.OnPurchasedSuccessfully_qev(0));
        page.World.RunForSeconds(0.2f);
        Assert.Equal("Ecoin1_shop", Assert.Single(page.GetReceivedRequests(Endpoints.addKharid_row))["product_id"]);
        page.PressButton("btn_exit_psnel_shop");
        // The heart window is still there under the shop, and the same button now works: 5 + 300
        // coins less the price of the hearts.
        page.PressButton("btn_fill");
        Assert.Equal((305 - new Prices().Hearts, 5, false), (page.Coins, page.RunInWorld(() => Hearts.Count), page.IsVisible("LiveShop")));
        Assert.Empty(page.LoggedErrors);
    }

    [Fact]
    public void The_player_can_scroll_the_shop_while_it_scrolls_to_a_product()
    {
        using var page = new MainPage(prepareStorage: static storage => storage.Set("akharinMarhale", 10));
        page.PressButton("btn_ten_steps");
        page.PressButton("btn_show_shop", 0.8f);
        var list = page.RunInWorld(() => (ScrollView)page.World.Scenes.FindObject("Scrol_Shop")!.Find("shop/list")!);
        // Turns the wheel while the shop may still be moving to the product. The player's input
        // has to win, so the automatic scroll must not pull the list on afterwards.
        page.RunInWorld(() => ((IMouseWheelHandler)list).HandleMouseWheel(-1));
        page.World.RunForSeconds(0.5f);
        Assert.Equal(90, list.ScrollOffset);
    }

    /// <summary>
    /// The expected coins are the whole balance after the button, not the difference. Checking that
    /// the window has closed keeps one purchase from disturbing the next.
    /// </summary>
    private static void BuyAndPressWindowButton(MainPage page, int productIndex, string expectedWindow, string buttonName, int expectedCoins)
    {
        BuyProduct(page, productIndex);
        page.World.RunForSeconds(0.5f);
        Assert.True(page.IsVisible(expectedWindow), $"missing window: {expectedWindow}");
        page.PressButton(buttonName, 0.5f);
        Assert.Equal((expectedCoins, false, false), (page.Coins, page.IsVisible(expectedWindow), page.IsVisible("Panel_kharid_fail_msg")));
    }

    /// <summary>
    /// Shifts the clock first and then loads the active scene again, so the new page starts on the
    /// other day with the same world and storage. Days may be negative, or 0 for a plain reload.
    /// </summary>
    private static void ReopenPageAfterDays(MainPage page, int days)
    {
        page.World.Clock.ShiftWallClock(TimeSpan.FromDays(days));
        page.RunInWorld(() => page.World.Scenes.LoadScene(page.World.Scenes.ActiveSceneIndex));
        page.World.RunForSeconds(1);
    }

    /// <summary>Tries to buy a product too early. Returns the number of days left to wait, as shown by the game.</summary>
    private static int GetDaysUntilAvailable(MainPage page, int productIndex)
    {
        // Works only while the product is too early; for one that can be bought, another window
        // opens and the label is not there.
        BuyProduct(page, productIndex);
        page.World.RunForSeconds(0.5f);
        var text = page.GetLabelText("Panel_trial_later/field/terms");
        page.PressButton("btn_ok", 0.5f);
        // Takes the first word of the last line, so a last line beginning with "7 " gives 7. A
        // change in the wording of the window can break this.
        return int.Parse(text.Split('\n')[^1].Split(' ')[0], System.Globalization.CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Only starts the purchase. Callers have to let the world run before they look for a window.
    /// </summary>
    private static void BuyProduct(MainPage page, int productIndex) => page.RunInWorld(() => page.FindComponent<InAppQev>().BuyProduct(productIndex));

    /// <summary>A store service that completes a purchase only when the test calls <see cref="CompletePurchase"/>.</summary>
    private sealed class DelayedStoreService : IPurchaseService
    {
        /// <summary>
        /// Null until a purchase has been requested; a further request replaces the callback.
        /// </summary>
        public Action<PurchaseRecord, int>? CompletePurchase { get; private set; }
        public string PlayerId { private get; set; } = "";

        public void Initialise(Action<int, string> onFailed, Action onSucceeded) => onSucceeded();
        /// <summary>
        /// Reports no owned product, so a purchase can only be completed through the stored
        /// callback.
        /// </summary>
        public void CheckInventory(int productIndex, Action<int, string> onFailed, Action<PurchaseRecord, int> onSucceeded) => onFailed(8, "no");
        public void Purchase(int productIndex, Action<int, string> onFailed, Action<PurchaseRecord, int> onSucceeded) => CompletePurchase = onSucceeded;
    }

    /// <summary>A store service that responds immediately. Each purchase gets the next result code, and the last code is repeated.</summary>
    private sealed class FakeStoreService(params int[] resultCodes) : IPurchaseService
    {
        /// <summary>
        /// Shared by all purchases of this service, so a repeated report looks like the same
        /// purchase unless a test changes the token.
        /// </summary>
        public static readonly PurchaseRecord Receipt = new("Epack4", "order", "token");

        public int PurchaseCount { get; private set; }
        public string PlayerId { private get; set; } = "";

        public void Initialise(Action<int, string> onFailed, Action onSucceeded) => onSucceeded();

        public void CheckInventory(int productIndex, Action<int, string> onFailed, Action<PurchaseRecord, int> onSucceeded) =>
            Purchase(productIndex, onFailed, onSucceeded);

        public void Purchase(int productIndex, Action<int, string> onFailed, Action<PurchaseRecord, int> onSucceeded)
        {
            // With the codes 12 and 0 the calls get 12, 0, 0 and so on. At least one code is
            // needed, or the index would be −1. The count goes up before the callback runs, so a
            // retry from inside it already gets the next code.
            var resultCode = resultCodes[Math.Min(PurchaseCount++, resultCodes.Length - 1)];
            if (resultCode == PurchaseSucceededCode) onSucceeded(Receipt, productIndex);
            else onFailed(resultCode, "no");
        }
    }
}
