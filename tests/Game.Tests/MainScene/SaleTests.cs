namespace Tarnvik.Game.Tests.MainScene;

public class SaleTests
{
    private const string SaleIcon = "Panel_icon_takhfif", SalePanel = "Panel_offer_setServer";
    private const string SaleRecord = "0;4725;3;7;;;8;Epack3;بسته;29900;25050;16;850;0;1;1;0;1;gradian_red_img;Img_mix_zur_4;1;1000";

    private static void ApplySale(MainPage page, string record)
    {
        page.Do(() => page.FindComponent<sale_mgr>().insatiate_Panel_offer(new(record, 0)));
        page.World.Run(1.5f);
    }

    [Theory]
    [InlineData("", "", true, true, 7)]
    [InlineData("4725;3", ";0", true, false, 7)] // without a time
    [InlineData(";1;1000", ";0;1000", false, false, 7)] // not to be shown
    [InlineData(";1000", ";4725", false, false, 7)] // over
    [InlineData(";8;Epack3", ";-1;", false, false, 7)] // none
    [InlineData("red_img;Img_mix_zur_4", "blue;nothing", true, true, 7)]
    [InlineData(";1000", "", false, false, 0)]
    [InlineData("850", "many", false, false, 0)]
    [InlineData(";1000", ";soon", false, false, 0)]
    public void A_record_is_taken_whole_or_not_at_all(string part, string instead, bool icon, bool window, int stored)
    {
        using var page = new MainPage();
        ApplySale(page, part.Length == 0 ? SaleRecord : SaleRecord.Replace(part, instead, StringComparison.Ordinal));
        Assert.Equal((icon, window, stored), (page.IsVisible(SaleIcon), page.IsVisible(SalePanel), page.Store.Int("sakhtiSetServerDaste")));
        Assert.Empty(page.Errors);
    }

    [Fact]
    public void An_offer_counts_down_by_the_time_of_the_server_and_ends_before_the_players_eyes()
    {
        using var page = new MainPage();
        ApplySale(page, SaleRecord.Replace("4725", "1065", StringComparison.Ordinal));
        page.World.Clock.ShiftWallClock(TimeSpan.FromDays(1));
        Assert.Equal(("29", "900"), (page.TextOf("Text_bigNumber_priceOrginal"), page.TextOf("Text_000_priceOrginal")));
        Assert.Equal(("25", "050"), (page.TextOf("Text_bigNumber_priceOff"), page.TextOf("Text_000_priceOff")));
        Assert.Equal("01:04", page.TextOf("Img_time1/txt_Time_remaining"));
        page.World.Run(66);
        Assert.Equal(("تمام شد", false), (page.TextOf("Img_time1/txt_Time_remaining"), page.IsVisible(SaleIcon)));
    }

    [Fact]
    public void An_offer_that_is_not_to_be_shown_leaves_the_one_before_alone()
    {
        using var page = new MainPage();
        ApplySale(page, SaleRecord);
        ApplySale(page, SaleRecord.Replace(";1;1000", ";0;1000", StringComparison.Ordinal).Replace("29900", "77700", StringComparison.Ordinal));
        Assert.Equal((true, "29"), (page.IsVisible(SaleIcon), page.TextOf("Text_bigNumber_priceOrginal")));
    }

    [Fact]
    public void After_the_clock_was_put_back_a_sale_of_this_device_lasts_its_hours_and_not_weeks()
    {
        var store = new Store();
        using (var page = new MainPage(store))
        {
            page.World.Clock.ShiftWallClock(TimeSpan.FromDays(14));
            page.Do(page.FindComponent<saleTimer_offline>().onClick_saleTimer_Start);
        }
        using var next = new MainPage(store);
        Assert.InRange(next.FindComponent<saleTimer_offline>().SecondsLeft, 4 * 3600 - 5, 4 * 3600);
    }

    [Fact]
    public void As_shipped_the_server_is_not_asked()
    {
        using var game = new TestGameWithTown();
        Assert.Empty(game.RequestsTo(Endpoints.displayUserPackAndStatus));
    }

    [Fact]
    public void The_offered_product_that_arrives_flies_from_the_offer_to_the_counter()
    {
        using var page = new MainPage();
        ApplySale(page, SaleRecord);
        var before = page.Coins;
        page.Do(() => page.FindComponent<InAppQev>().OnPurchasedSuccessfully_qev(8));
        page.World.Run(0.5f);
        Assert.Equal((2, $"{before}"), (page.Do(() => page.World.Scenes.AllComponents<get_one_coin>().Count), page.TextOf("coins/txt_value")));
        page.World.Run(25);
        Assert.Equal($"{before + 850}", page.TextOf("coins/txt_value").Replace(",", "", StringComparison.Ordinal));
    }
}
