namespace Tarnvik.Server;

/// <summary>Sends the special offers of the shop. There is an offer on two of every three days, and it ends at midnight.</summary>
public sealed class SaleOfferService : LocalServerService
{
    private const int ProductNumberForNoOffer = -1, FirstPackProductNumber = 6;

    /// <summary>The shop shows these offers one after another, in this order.</summary>
    private static readonly (string Title, int Price, int DiscountedPrice, int[] ContentCounts, string BackgroundColor, string SpriteName)[] offers =
    [
        // ContentCounts: coins, gems, shields, strong shields, hours of unlimited hearts, and football cards that freeze the goalkeeper.
        ("بستهٔ آغاز", 29_900, 19_900, [250, 5, 1, 0, 1, 0], "yellow", "Img_mix_starter_1"),
        ("بستهٔ جذاب", 59_900, 35_900, [600, 10, 2, 1, 1, 0], "red", "Img_mix_jazab_2"),
        ("بستهٔ شیرین", 119_900, 59_900, [1200, 20, 3, 2, 2, 1], "yellow", "Img_mix_khafan_3"),
        ("بستهٔ پرزور", 249_900, 99_900, [2500, 40, 5, 3, 3, 2], "green", "Img_mix_zur_4"),
        ("بستهٔ قهرمان", 399_900, 199_900, [5000, 70, 8, 5, 6, 3], "red", "Img_mix_turnoment_5"),
        ("بستهٔ ترنویکی", 699_900, 279_900, [9000, 120, 12, 8, 12, 5], "green", "Img_mix_tarnviki_6"),
    ];

    public SaleOfferService(ServerState state) : base(state) =>
        AddRequestHandler(Endpoints.displayUserPackAndStatus, request => GetPlayer(request).IsStranger ? group_mgr.UserNotFoundResponse : FormatCurrentOffer());

    private string FormatCurrentOffer()
    {
        var day = Now / ServerState.SecondsPerDay;
        var offerIndex = (int)((day - day / 3) % offers.Length);
        var (title, price, discountedPrice, contentCounts, backgroundColor, spriteName) = offers[offerIndex];
        return FormatRecord(
        [
            day * ServerState.SecondsPerDay, (day + 1) * ServerState.SecondsPerDay, 24, 0, "", "",
            day % 3 == 2 ? ProductNumberForNoOffer : FirstPackProductNumber + offerIndex, $"Epack{offerIndex + 1}", title,
            price, discountedPrice, (int)Math.Round(100.0 * (price - discountedPrice) / price), .. contentCounts, $"gradian_{backgroundColor}_img", spriteName,
            1, Now,
        ]);
    }
}
