/*
 * Composes the window of a special offer from a stage with pictures, a grid of content cards and
 * two price rows, and returns it unopened. Build reads everything from the SaleOffer except the
 * remaining time, which a watcher takes from the saleTimer and writes to a label. The same
 * callback greys the stage once the timer has stopped. Contents are identified by their index
 * throughout, so contentTypes, displayOrder and UnlimitedHeartsIndex must stay in step with the
 * offer's amounts.
 */
namespace Tarnvik.MainPage;

/// <summary>The window of an offer.</summary>
internal static class SaleView
{
    /// <summary>
    /// Shown instead of a time when the timer has stopped.
    /// </summary>
    private const string str_payan = "تمام شد";

    /// <summary>In the order of <see cref="SaleOffer.ContentAmounts"/>.</summary>
    private static readonly (string Name, string Picture, string Word)[] contentTypes =
    [
        ("txt_coin", "coin", "سکه"), ("txt_almas", "gem", "الماس"),
        ("txt_separSade", "sale_shield", "سپر"), ("txt_separ_ghodrati", "sale_shield_power", "سپر قدرتی"),
        ("txt_ghalb_infinity", "heart_infinite", "قلب بیپایان"), ("txt_ghoflGoaler", "sale_keeper_lock", "گلر یخی"),
    ];

    /// <summary>The one that is given for hours.</summary>
    private const int UnlimitedHeartsIndex = 4;

    /// <summary>The order in which they are read on the cards.</summary>
    private static readonly int[] displayOrder = [0, 1, 4, 2, 3, 5];

    public static Window Build(SaleOffer offer, saleTimer timer)
    {
        // Built before the window, because CreateTimeDisplay needs the same element later to grey
        // its pictures.
        var stage = CreateImageArea(offer);
        var window = new Window("Panel_offer_setServer", Skin.WindowPanel)
        {
            Size = (668, 1016), Offset = (0, 10),
            Children =
            [
                stage,
                Panels.Ribbon(offer.Title, width: 520, top: 22),
                new Image("field", Skin.InnerPanel.SpriteName)
                {
                    Anchor = Anchor.Top, Offset = (0, 498), Size = (592, 356),
                    Children = [new Grid("contents") { Columns = 3, Cell = (180, 162), Gap = 5, FromRight = true, Children = [.. Cards(offer)] }],
                },
                OldPrice(offer.PriceOriginal),
                NewPrice(offer.PriceOff),
            ],
        };
        // The time plate is centered at 444, close to the lower edge of the stage at 46 + 400 =
        // 446, so it overlaps the pictures. An offer without a limit has neither the plate nor the
        // watcher.
        if (offer.IsTimed) window.Add(CreateTimeDisplay(timer, stage));
        window.Add(MenuParts.CloseButton(window.Close));
        return window;
    }

    /// <summary>
    /// Each direct child must be an Image, because Show casts them all. Other elements can go
    /// inside one of the images, as the labels of the seal do.
    /// </summary>
    private static Element CreateImageArea(SaleOffer offer)
    {
        var stage = new Element("stage") { Anchor = Anchor.Top, Offset = (0, 46), Size = (592, 400) };
        // A null sprite means that there is no picture to show for the offer's name, so the stage
        // does without that layer.
        if (offer.BackgroundSprite is { } ground) stage.Add(new Image(offer.BackgroundName, ground) { Anchor = Anchor.Stretch });
        if (offer.ImageSprite is { } picture) stage.Add(new Image(offer.ImageName, picture) { Offset = (0, 4), Components = [new PulseAnimation()] });
        stage.Add(new Image("seal", "seal_red")
        {
            Offset = (236, -92), Size = (168, 168), Rotation = -12,
            Children =
            [
                new Label("txt_discountPercent", $"{offer.DiscountPercent}٪", TextStyles.PinkTitle) { Offset = (0, -16), Size = (110, 66), MinFontSize = 20 },
                new Label("تخفیف", TextStyles.Title with { Size = 24, Outline = 3, ShadowDistance = 0 }) { Offset = (0, 26) },
            ],
        });
        return stage;
    }

    /// <summary>What the offer has none of has no card.</summary>
    private static IEnumerable<Element> Cards(SaleOffer offer) =>
        displayOrder.Where(at => offer.ContentAmounts[at] > 0).Select(at => Card(at, offer.ContentAmounts[at]));

    /// <summary>
    /// The parameter at is an index of contentTypes and equally of the offer's amounts. It singles
    /// out two cases: coins, whose picture depends on the amount, and unlimited hearts, whose
    /// amount gets the word for hours.
    /// </summary>
    private static Image Card(int at, int amount)
    {
        var (name, picture, word) = contentTypes[at];
        var figure = NumberFormat.Grouped(amount) + (at == UnlimitedHeartsIndex ? " ساعت" : "");
        var icon = new Image("icon", at == 0 ? OfferCoinPile.PileSprite(amount) : picture) { Offset = (0, -36), Size = (76, 76), KeepAspect = true };
        // Only the card for coins carries this component, which provides the places where flying
        // coins start.
        if (at == 0) icon.Add(new OfferCoinPile());
        return new Image("card", Skin.Card.SpriteName)
        {
            Children =
            [
                icon,
                new Label(name, figure, TextStyles.Name) { Offset = (0, 20), Size = (160, 44), MinFontSize = 18 },
                new Label(word, TextStyles.Secondary with { Size = 22 }) { Offset = (0, 50) },
            ],
        };
    }

    private static Row OldPrice(int price)
    {
        // Prices from 1000 upwards are split into two sizes: 49500 gives a large 49, a comma and a
        // small 500, while 2005 gives 2 and 005, because the rest is padded to three digits. A
        // price such as 900 stays whole and large.
        var figures = CreatePriceFigures("priceOrginal", price, TextStyles.Pale with { Size = 46 }, TextStyles.Pale with { Size = 30 });
        // Stretched over the figures and exempt from their layout, so that it crosses them out
        // instead of taking a place in the row.
        figures.Add(new CustomDrawing("stroke", Strike) { Anchor = Anchor.Stretch, IgnoresLayout = true });
        return new Row("price_old")
        {
            Anchor = Anchor.Top, Offset = (0, 852), Gap = 10, Align = (0.5f, 0.6f), Children = [new Label("تومان", TextStyles.Pale), figures],
        };

        // The line starts 4 before the figures and is 8 wider than they are, so it extends past
        // both ends equally.
        static void Strike(Painter painter, Point size) =>
            painter.Rect(SkiaSharp.SKRect.Create(-4, size.Y / 2 - 1, size.X + 8, 3), Color.Hex("#FF3B5C"));
    }

    /// <summary>A plate, and no button.</summary>
    private static Image NewPrice(int price)
    {
        // Shared by the currency word and the digits after the thousands, so that only the
        // thousands stand out.
        var small = TextStyles.Title with { Size = 42 };
        var figures = CreatePriceFigures("priceOff", price, TextStyles.Amount with { Size = 72 }, small);
        return new Image("price", Skin.Plaque.SpriteName)
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -22), Size = (480, 124), ScalesWithHeight = true,
            Children = [new Row("price") { Offset = (0, -2), Gap = 12, Align = (0.5f, 0.6f), Children = [new Label("تومان", small), figures] }],
        };
    }

    /// <summary>The thousands large, and the rest small.</summary>
    private static Row CreatePriceFigures(string name, int price, TextStyle large, TextStyle small) => new("figures")
    {
        Align = (0.5f, 0.65f),
        Children = price < 1000
            ? [new Label("Text_000_" + name, $"{price}", large)]
            :
            [
                new Label("Text_bigNumber_" + name, NumberFormat.Grouped(price / 1000), large),
                new Label(",", small),
                new Label("Text_000_" + name, $"{price % 1000:000}", small),
            ],
    };

    /// <summary>
    /// The plate needs no updates from outside: its watcher reads the timer and passes the seconds
    /// to Show, which fills the label that is empty at first.
    /// </summary>
    private static Image CreateTimeDisplay(saleTimer timer, Element stage)
    {
        var text = new Label("txt_Time_remaining", "", TextStyles.Title with { Size = 38 }) { Offset = (-32, -1) };
        return new Image("Img_time1", "sale_time_window")
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (12, 444), Children = [text],
            Components = [new ValueWatcher<long>(() => timer.SecondsLeft, Show)],
        };

        // An offer that ends before the player's eyes loses its colours.
        void Show(long left)
        {
            // Tests IsRunning and not the seconds, so that the text and the grey pictures below
            // always change together.
            if (timer.IsRunning) text.WriteTime(left);
            else text.Text = str_payan;
            // Assigned on each call and not only at the end, so a timer that runs again brings the
            // colors back.
            foreach (var part in stage.Children) ((Image)part).IsGrey = !timer.IsRunning;
        }
    }
}
