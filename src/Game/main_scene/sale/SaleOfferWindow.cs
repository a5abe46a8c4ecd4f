/*
 * Turns a SaleOffer into a finished window, which the caller has to open. Build puts together the
 * image area, a grid with a card for each kind of content that the offer includes, and the two
 * prices. A timed offer also gets a time display, which follows the saleTimer while the window
 * exists and turns the image area grey when the timer stops. The tables of item types and display
 * order are linked to the offer's amounts only by index, so they have to be changed together.
 */
namespace Tarnvik.MainPage;

/// <summary>Builds the window that shows a special offer: an image, the contents, the old and new price, and the remaining time.</summary>
internal static class SaleOfferWindow
{
    /// <summary>
    /// Replaces the remaining time as soon as the timer is no longer running.
    /// </summary>
    private const string str_payan = "تمام شد";

    /// <summary>Everything that an offer can contain. The order must match <see cref="SaleOffer.ContentAmounts"/>.</summary>
    private static readonly (string Name, string SpriteName, string Text)[] offeredItemTypes =
    [
        ("txt_coin", "coin", "سکه"), ("txt_almas", "gem", "الماس"),
        ("txt_separSade", "sale_shield", "سپر"), ("txt_separ_ghodrati", "sale_shield_power", "سپر قدرتی"),
        ("txt_ghalb_infinity", "heart_infinite", "قلب بیپایان"), ("txt_ghoflGoaler", "sale_keeper_lock", "گلر یخی"),
    ];

    /// <summary>The index of the unlimited hearts in <see cref="offeredItemTypes"/>. Their amount is a duration in hours.</summary>
    private const int UnlimitedHeartsItemIndex = 4;

    /// <summary>The order in which the contents are shown, as indexes of <see cref="offeredItemTypes"/>.</summary>
    private static readonly int[] offeredItemDisplayOrder = [0, 1, 4, 2, 3, 5];

    /// <summary>
    /// The remaining time comes from the timer alone; the offer only decides, through IsTimed,
    /// whether it is displayed. The caller must therefore pass a timer that belongs to this offer.
    /// </summary>
    public static Window Build(SaleOffer offer, saleTimer timer)
    {
        // Kept in a variable because it is needed twice: as a child of the window, and by the time
        // display, which changes the colors of its images.
        var imageArea = CreateImageArea(offer);
        var window = new Window("Panel_offer_setServer", Skin.WindowPanel)
        {
            Size = (668, 1016), Offset = (0, 10),
            Children =
            [
                imageArea,
                WindowBuilder.CreateTitleRibbon(offer.Title, width: 520, top: 22),
                new Image("field", Skin.InnerPanel.SpriteName)
                {
                    Anchor = Anchor.Top, Offset = (0, 498), Size = (592, 356),
                    Children = [new Grid("contents")
                    {
                        // All six cards fit into the field of 592 by 356: three columns take 3 *
                        // 180 + 2 * 5 = 550, and two rows take 2 * 162 + 5 = 329.
                        ColumnCount = 3, CellSize = (180, 162), ChildSpacing = 5, IsRightToLeft = true, Children = [.. CreateOfferedItemCards(offer)]
                    }],
                },
                CreateOriginalPriceRow(offer.PriceOriginal),
                CreateDiscountedPriceSign(offer.PriceOff),
            ],
        };
        // Without a time limit there is no watcher either, so the images of such an offer keep
        // their colors.
        if (offer.IsTimed) window.Add(CreateTimeDisplay(timer, imageArea));
        window.Add(WindowParts.CreateCloseButton(window.Close));
        return window;
    }

    /// <summary>
    /// Creates the picture with the discount seal. Add only Image elements directly to this area,
    /// because the time display casts each of its children to Image.
    /// </summary>
    private static Element CreateImageArea(SaleOffer offer)
    {
        var imageArea = new Element("stage") { Anchor = Anchor.Top, Offset = (0, 46), Size = (592, 400) };
        // An unknown background or image name gives null. That layer is then left out, and the
        // rest of the window still appears.
        if (offer.BackgroundSpriteName is { } backgroundSpriteName)
            imageArea.Add(new Image(offer.BackgroundName, backgroundSpriteName) { Anchor = Anchor.Stretch });
        if (offer.ImageSpriteName is { } spriteName)
            imageArea.Add(new Image(offer.ImageName, spriteName) { Offset = (0, 4), Components = [new PulseAnimation()] });
        imageArea.Add(new Image("seal", "seal_red")
        {
            Offset = (236, -92), Size = (168, 168), Rotation = -12,
            Children =
            [
                new Label("txt_discountPercent", $"{offer.DiscountPercent}٪", TextStyles.TitleOnPink) { Offset = (0, -16), Size = (110, 66), MinFontSize = 20 },
                new Label("تخفیف", TextStyles.Title with { FontSize = 24, OutlineWidth = 3, ShadowDistance = 0 }) { Offset = (0, 26) },
            ],
        });
        return imageArea;
    }

    /// <summary>
    /// Skips contents with an amount of 0 and sorts the rest for display. For example, the amounts
    /// [500, 0, 2, 0, 3, 0] give the indexes 0, 4, 2: 500 coins, 3 hours of unlimited hearts, 2
    /// shields. ContentAmounts needs six entries, or the lookup throws.
    /// </summary>
    private static IEnumerable<Element> CreateOfferedItemCards(SaleOffer offer) =>
        offeredItemDisplayOrder.Where(itemIndex => offer.ContentAmounts[itemIndex] > 0)
            .Select(itemIndex => CreateOfferedItemCard(itemIndex, offer.ContentAmounts[itemIndex]));

    private static Image CreateOfferedItemCard(int itemIndex, int amount)
    {
        var (name, spriteName, contentName) = offeredItemTypes[itemIndex];
        var amountText = NumberAndTimeFormat.FormatThousands(amount) + (itemIndex == UnlimitedHeartsItemIndex ? " ساعت" : "");
        // The icon for coins depends on the amount, for example coins_pile_2 for 500 to 999 coins.
        // The sprite in the table is used for the other types only.
        var icon = new Image("icon", itemIndex == 0 ? OfferCoinPile.FindPileSpriteName(amount) : spriteName)
        {
            Offset = (0, -36), Size = (76, 76), KeepsAspectRatio = true
        };
        // Adds the points from which coins can fly to the counter, so only the coin card needs it.
        if (itemIndex == 0) icon.Add(new OfferCoinPile());
        return new Image("card", Skin.Card.SpriteName)
        {
            Children =
            [
                icon,
                new Label(name, amountText, TextStyles.ListRowTitle) { Offset = (0, 20), Size = (160, 44), MinFontSize = 18 },
                new Label(contentName, TextStyles.SecondaryText with { FontSize = 22 }) { Offset = (0, 50) },
            ],
        };
    }

    private static Row CreateOriginalPriceRow(int price)
    {
        // CreatePriceDigits splits the price at the thousands: 125000 becomes a large 125 and a
        // small 000, and 1050 becomes 1 and 050, with the zero kept. A price below 1000 is a
        // single large label. The name passed here ends up in the labels' names, which keeps them
        // distinct from those of the new price.
        var figures = CreatePriceDigits("priceOrginal", price, TextStyles.TextOnViolet with { FontSize = 46 }, TextStyles.TextOnViolet with { FontSize = 30 });
        // Has to ignore the row's layout, or it would be lined up after the digits instead of
        // lying across them.
        figures.Add(new CustomDrawing("stroke", Strike) { Anchor = Anchor.Stretch, IgnoresParentLayout = true });
        return new Row("price_old")
        {
            Anchor = Anchor.Top, Offset = (0, 852), ChildSpacing = 10, ChildAlignment = (0.5f, 0.6f),
            Children = [new Label("تومان", TextStyles.TextOnViolet), figures],
        };

        static void Strike(Painter painter, Point size) =>
            painter.DrawRect(SkiaSharp.SKRect.Create(-4, size.Y / 2 - 1, size.X + 8, 3), Color.FromHex("#FF3B5C"));
    }

    /// <summary>Creates a sign with the new price. It isn't a button, because offers can't be bought in this window.</summary>
    private static Image CreateDiscountedPriceSign(int price)
    {
        var small = TextStyles.Title with { FontSize = 42 };
        var figures = CreatePriceDigits("priceOff", price, TextStyles.LargeAmount with { FontSize = 72 }, small);
        return new Image("price", Skin.TitlePlaque.SpriteName)
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -22), Size = (480, 124), ScalesBordersWithHeight = true,
            Children = [new Row("price")
            {
                Offset = (0, -2), ChildSpacing = 12, ChildAlignment = (0.5f, 0.6f), Children = [new Label("تومان", small), figures]
            }],
        };
    }

    /// <summary>Shows a price with large digits for the thousands and small digits for the rest.</summary>
    private static Row CreatePriceDigits(string name, int price, TextStyle large, TextStyle small) => new("figures")
    {
        ChildAlignment = (0.5f, 0.65f),
        Children = price < 1000
            ? [new Label("Text_000_" + name, $"{price}", large)]
            :
            [
                new Label("Text_bigNumber_" + name, NumberAndTimeFormat.FormatThousands(price / 1000), large),
                new Label(",", small),
                new Label("Text_000_" + name, $"{price % 1000:000}", small),
            ],
    };

    /// <summary>
    /// The label starts empty and gets its text from Show, which the watcher calls with the timer's
    /// seconds.
    /// </summary>
    private static Image CreateTimeDisplay(saleTimer timer, Element imageArea)
    {
        var text = new Label("txt_Time_remaining", "", TextStyles.Title with { FontSize = 38 }) { Offset = (-32, -1) };
        return new Image("Img_time1", "sale_time_window")
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (12, 444), Children = [text],
            Components = [new ValueWatcher<long>(() => timer.SecondsLeft, Show)],
        };

        // Sets the grey state in both directions, so the images regain their colors if Show is
        // called while the timer is running again.
        void Show(long secondsLeft)
        {
            // The timer's state decides, not the number of seconds, so the closing text never
            // depends on secondsLeft being exactly 0.
            if (timer.IsRunning) text.ShowTime(secondsLeft);
            else text.Text = str_payan;
            foreach (var image in imageArea.Children) ((Image)image).IsGrey = !timer.IsRunning;
        }
    }
}
