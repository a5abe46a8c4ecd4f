/*
 * Feeds sale records, as the server would send them, to the sale component and checks the icon,
 * the window, the prices and the countdown. Variants are made by replacing pieces of one valid
 * record, so the tests depend on its exact text. The remaining tests cover a sale started on the
 * device, the requests sent by default, and the coins of a bought offer.
 */
namespace Tarnvik.Game.Tests.MainScene;

public class SaleTests
{
    private const string SaleIconName = "Panel_icon_takhfif", SaleWindowName = "Panel_offer_setServer";
    /// <summary>
    /// A piece to be replaced must occur exactly once here. If an edit removes it, the replacement
    /// silently does nothing and the test runs with the valid record.
    /// </summary>
    private const string SaleRecordFromServer = "0;4725;3;7;;;8;Epack3;بسته;29900;25050;16;850;0;1;1;0;1;gradian_red_img;Img_mix_zur_4;1;1000";

    /// <summary>
    /// Waits long enough for the window to open, which also takes 1.5 seconds off the countdown.
    /// </summary>
    private static void ApplySale(MainPage page, string saleRecord)
    {
        page.RunInWorld(() => page.FindComponent<sale_mgr>().insatiate_Panel_offer(new(saleRecord, 0)));
        page.World.RunForSeconds(1.5f);
    }

    /// <summary>
    /// The last column tells two cases apart. A readable record stores its 7 even if the offer is
    /// hidden, over or without a product; a record with a missing or non-numeric field stores
    /// nothing, so 0 is read. Unknown picture names do no harm.
    /// </summary>
    [Theory]
    [InlineData("", "", true, true, 7)]
    [InlineData("4725;3", ";0", true, false, 7)] // an offer without a time limit
    [InlineData(";1;1000", ";0;1000", false, false, 7)] // an offer that is hidden
    [InlineData(";1000", ";4725", false, false, 7)] // an offer whose time is over
    [InlineData(";8;Epack3", ";-1;", false, false, 7)] // no product on offer
    [InlineData("red_img;Img_mix_zur_4", "blue;nothing", true, true, 7)]
    [InlineData(";1000", "", false, false, 0)]
    [InlineData("850", "many", false, false, 0)]
    [InlineData(";1000", ";soon", false, false, 0)]
    public void An_invalid_sale_record_from_the_server_is_ignored_completely(
        string replacedText, string replacement, bool isIconExpected, bool isWindowExpected, int expectedDifficultySet)
    {
        using var page = new MainPage();
        // Replace throws on an empty search text, so the first row uses the record unchanged.
        ApplySale(page, replacedText.Length == 0 ? SaleRecordFromServer : SaleRecordFromServer.Replace(replacedText, replacement, StringComparison.Ordinal));
        Assert.Equal((isIconExpected, isWindowExpected, expectedDifficultySet),
            (page.IsVisible(SaleIconName), page.IsVisible(SaleWindowName), page.Storage.GetInt("sakhtiSetServerDaste")));
        Assert.Empty(page.LoggedErrors);
    }

    [Fact]
    public void A_sale_counts_down_by_server_time_and_its_icon_disappears_at_the_end()
    {
        using var page = new MainPage();
        ApplySale(page, SaleRecordFromServer.Replace("4725", "1065", StringComparison.Ordinal));
        // The countdown must not follow the device clock: with a day added, the offer is still
        // running below.
        page.World.Clock.ShiftWallClock(TimeSpan.FromDays(1));
        // The price is split at the thousands: 29900 gives 29 and 900, and 25050 gives 25 and 050,
        // where the leading zero must be kept.
        Assert.Equal(("29", "900"), (page.GetLabelText("Text_bigNumber_priceOrginal"), page.GetLabelText("Text_000_priceOrginal")));
        Assert.Equal(("25", "050"), (page.GetLabelText("Text_bigNumber_priceOff"), page.GetLabelText("Text_000_priceOff")));
        // The end at 1065 less the record's last number, 1000, leaves 65 seconds. ApplySale has
        // used 1.5, and the remaining 63.5 are rounded up to 64.
        Assert.Equal("01:04", page.GetLabelText("Img_time1/txt_Time_remaining"));
        page.World.RunForSeconds(66);
        Assert.Equal(("تمام شد", false), (page.GetLabelText("Img_time1/txt_Time_remaining"), page.IsVisible(SaleIconName)));
    }

    [Fact]
    public void A_hidden_sale_from_the_server_does_not_replace_the_current_one()
    {
        using var page = new MainPage();
        ApplySale(page, SaleRecordFromServer);
        // The changed price makes the two records distinguishable: 77 on the label would mean that
        // the hidden one had taken over.
        ApplySale(page, SaleRecordFromServer.Replace(";1;1000", ";0;1000", StringComparison.Ordinal).Replace("29900", "77700", StringComparison.Ordinal));
        Assert.Equal((true, "29"), (page.IsVisible(SaleIconName), page.GetLabelText("Text_bigNumber_priceOrginal")));
    }

    [Fact]
    public void Setting_the_clock_back_does_not_extend_a_sale_that_this_device_started()
    {
        var storage = new KeyValueStorage();
        using (var page = new MainPage(storage))
        {
            // The sale starts while the clock is 14 days ahead. The next page has a clock without
            // that shift, and only the storage is carried over.
            page.World.Clock.ShiftWallClock(TimeSpan.FromDays(14));
            page.RunInWorld(page.FindComponent<saleTimer_offline>().onClick_saleTimer_Start);
        }
        using var restartedPage = new MainPage(storage);
        // Counted to an end date, the sale would last 14 days longer. It must have its full four
        // hours, less a few seconds for the start.
        Assert.InRange(restartedPage.FindComponent<saleTimer_offline>().SecondsLeft, 4 * 3600 - 5, 4 * 3600);
    }

    [Fact]
    public void By_default_the_game_does_not_ask_the_server_for_sales()
    {
        using var game = new TestGameWithLocalServer();
        Assert.Empty(game.GetReceivedRequests(Endpoints.displayUserPackAndStatus));
    }

    [Fact]
    public void Coins_of_a_bought_sale_offer_fly_from_the_offer_to_the_coin_counter()
    {
        using var page = new MainPage();
        ApplySale(page, SaleRecordFromServer);
        var coinsBefore = page.Coins;
        page.RunInWorld(() => page.FindComponent<InAppQev>().OnPurchasedSuccessfully_qev(8));
        page.World.RunForSeconds(0.5f);
        // Half a second after the purchase two coins are in flight and the counter still shows the
        // old balance.
        Assert.Equal((2, $"{coinsBefore}"),
            (page.RunInWorld(() => page.World.Scenes.GetAllComponents<get_one_coin>().Count), page.GetLabelText("coins/txt_value")));
        page.World.RunForSeconds(25);
        // The label has a thousands separator from 1,000 on, which is removed for the comparison.
        Assert.Equal($"{coinsBefore + 850}", page.GetLabelText("coins/txt_value").Replace(",", "", StringComparison.Ordinal));
    }
}
