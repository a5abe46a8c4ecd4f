using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>The shelves of the shop with all products. It stands on the main page, and in a window wherever coins run out.</summary>
public sealed class ShopView : Element
{
    // The pictures of the cards have a rim of 4 that nobody sees.
    private const float ShelfWidth = 688, Gap = 6;

    private static readonly TextStyle amountStyle = TextStyles.Body with { Size = 38 };

    /// <summary>As they stand on the shelves; neighbours in one line come from the right.</summary>
    private static readonly int[][] shelfLayout = [[9], [6], [0, 1, 2], [3, 4, 5], [7], [8], [10], [11]];

    /// <summary>How many steps the counter takes to the new balance, by the size of the product.</summary>
    private static readonly int[] countUpSteps = [65, 70, 105, 135, 155, 190];

    /// <summary>The pictures of the goods are large.</summary>
    public static readonly string[] RequiredSheets = [.. Products.All.Select(static one => one.SpriteName).Distinct(), "booster_extra_moves"];

    private readonly Func<FlyingCurrency> createFlyingCoin;
    private readonly BalanceDisplay balance;
    private readonly ScrollView scrollView;
    private readonly Element[] cards = new Element[Products.All.Length];
    private readonly tolid_delkhah_coin[][] coinEmitters = new tolid_delkhah_coin[Products.All.Length][];

    /// <param name="balance">The counter that bought coins fly to, by such a flyer.</param>
    public ShopView(InAppQev store, BalanceDisplay balance, Func<FlyingCurrency> flyer) : base("shop")
    {
        this.balance = balance;
        this.createFlyingCoin = flyer;
        Anchor = Anchor.Stretch;
        var shelf = new Column("shelves") { Anchor = Anchor.TopEdge, Gap = Gap, Padding = new(0, 94, 0, 26) };
        foreach (var line in shelfLayout)
        {
            var row = new Row { Gap = Gap, FromRight = true };
            foreach (var index in line) row.Add(cards[index] = Card(index, () => store.BuyProduct(index)));
            shelf.Add(row);
        }
        scrollView = new ScrollView("list", "scroll_thumb")
        {
            Anchor = Anchor.Stretch, Margin = new(0, 142, 0, 0), Content = shelf, Components = [new SlideInAnimation()],
        };
        Add(scrollView);
        store.ProductGranted.Add(ShowPurchase);
        store.IsShopOpen = () => ActiveInHierarchy;
        Add(Awning());
        Add(new Image("plaque", Skin.Plaque.SpriteName)
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 192), Size = (280, 70),
            Children = [new Label("فروشگاه", Skin.Plaque.TextStyle with { Size = 35 }) { Offset = (0, -3) }],
        });
    }

    public static string TitleOf(Product product) => product.IsPack ? product.Name : $"{NumberFormat.Grouped(product.Coins)} سکه";

    /// <summary>Glides to a product.</summary>
    public void ShowProduct(int index)
    {
        var from = scrollView.ScrollOffset;
        scrollView.ScrollTo(cards[index]);
        var to = scrollView.ScrollOffset;
        scrollView.ScrollOffset = from;
        scrollView.Animate(1, share => scrollView.ScrollOffset = float.Lerp(from, to, share)).WithEase(Eases.OutQuad);
    }

    /// <summary>Coins fly from a bought product to the counter, which then counts up to the new balance.</summary>
    private void ShowPurchase(int index)
    {
        if (!ActiveInHierarchy) return;
        var product = Products.All[index];
        balance.CountUp(product.Coins, delay: 1, countUpSteps[index % countUpSteps.Length], stepSeconds: 0.1f);
        foreach (var source in coinEmitters[index]) source.tolidCoin();
        if (product.IsPack) Add(CreateBoosterBanner(product));
    }

    /// <summary>Boosters have no counter to fly to: they hop up one by one on a band that says they have come.</summary>
    private static Image CreateBoosterBanner(Product product)
    {
        var row = new Row("boosters") { Offset = (0, 24), Gap = 4, FromRight = true };
        foreach (var (i, kind) in product.Boosters.Index())
        {
            var count = new Label($"\u200e+{product.AmountPerBooster}", TextStyles.Counter) { Anchor = Anchor.Bottom, Offset = (0, 18) };
            var picture = row.Add(new Image(kind.ToString(), Boosters.Of(kind).Picture)
            {
                Size = (84, 84), Scale = new Vector2(0.01f), Children = [count],
            });
            picture.ScaleTo(1, 0.35f).WithEase(Eases.OutBack).WithDelay(0.2f + 0.12f * i).InRealTime();
        }
        var band = new Image("boosters_arrived", Skin.WindowPanel.SpriteName)
        {
            Size = (ShelfWidth, 250), Touchable = false,
            Children = [new Label("اینها هم مال تو شد!", TextStyles.Title with { Size = 36 }) { Anchor = Anchor.Top, Offset = (0, 34) }, row],
        };
        band.PopIn();
        band.Animate(0.3f, share => band.Alpha = 1 - share).WithDelay(2.8f).InRealTime().Then(band.Destroy);
        return band;
    }

    // ---- cards

    private Element Card(int index, Action buy)
    {
        var product = Products.All[index];
        var card = product.IsPack ? CreatePackCard(index, product, buy) : CreateCoinCard(index, product, buy);
        if (Chalesh_Ticket.CreateBadge(product.Id) is { } tickets) card.Add(tickets.Anchored(Anchor.TopLeft, product.IsPack ? (22, 62) : (4, 4)));
        return card;
    }

    private Image CreateCoinCard(int index, Product product, Action buy) => new($"product_{index}", Skin.Card.SpriteName)
    {
        Size = ((ShelfWidth - 2 * Gap) / 3, 246),
        Children =
        [
            CreateProductImage(index, product, (0, 10), 112),
            new Label("txt_coins", NumberFormat.Grouped(product.Coins), amountStyle) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 146) },
            CreateBuyButton(product, buy, (204, 64)).Anchored(Anchor.Bottom, (0, -9)),
        ],
    };

    private Image CreatePackCard(int index, Product product, Action buy)
    {
        var popular = product.Id == "Epack4";
        var card = new Image($"product_{index}", popular ? Skin.MyRow.SpriteName : Skin.Row.SpriteName) { Size = (ShelfWidth, 206) };
        var words = popular ? Color.Hex("#7A3A08") : TextStyles.Secondary.Color;
        card.With(
            CreateProductImage(index, product, (0, 6), 130).Anchored(Anchor.TopRight, (-44, 10)),
            new Label("txt_coins", NumberFormat.Grouped(product.Coins), amountStyle with { Size = 40, Color = popular ? words : amountStyle.Color })
            {
                Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-109, 164),
            },
            new Label(product.Name, TextStyles.Name with { Size = 33 }) { Anchor = Anchor.TopRight, Offset = (-208, 10) },
            new Row("boosters")
            {
                Anchor = Anchor.TopRight, Offset = (-204, 62), FromRight = true,
                Children = [.. product.Boosters.Select(static kind => new Image(kind.ToString(), Boosters.Of(kind).Picture) { Size = (56, 56) })],
            },
            new Label(product.AmountPerBooster == 1 ? "از هر کدام یکی" : $"از هر کدام {product.AmountPerBooster} تا", TextStyles.Secondary with { Color = words, Size = 26 })
            {
                Anchor = Anchor.BottomRight, Offset = (-208, -22),
            },
            CreateBuyButton(product, buy, (244, 68)).Anchored(Anchor.BottomLeft, (18, -9)));
        if (popular)
        {
            card.Add(new Image("seal", "seal_red")
            {
                Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (46, 18), Size = (96, 96), Rotation = 12,
                Children = [new Label("محبوب", TextStyles.Heading with { Size = 25, OutlineColor = Palette.OnRed })],
            });
        }
        return card;
    }

    private Element CreateProductImage(int index, Product product, Point place, float size)
    {
        var goods = new Image("goods", product.SpriteName) { Size = (size, size) };
        coinEmitters[index] = new tolid_delkhah_coin[index % countUpSteps.Length + 1];
        for (var i = 0; i < coinEmitters[index].Length; i++)
        {
            // Spread over the picture, so that the coins leave it one beside the other.
            coinEmitters[index][i] = new tolid_delkhah_coin(createFlyingCoin);
            goods.Add(new Element($"loc{i + 1}")
            {
                Size = (0, 0), Offset = ((i % 3 - 1) * size * 0.25f, (i / 3 - 0.5f) * size * 0.3f), Components = [coinEmitters[index][i]],
            });
        }
        return new Element("picture")
        {
            Anchor = Anchor.Top, Offset = place, Size = (size, size),
            Children = [new Image("rays", "shine_rays") { Size = (size * 1.5f, size * 1.3f), Color = Color.Hex("#FFE08A").WithAlpha(0.85f) }, goods],
        };
    }

    private static Button CreateBuyButton(Product product, Action buy, Point size)
    {
        var button = new Button("btn_buy", Skin.GreenButton, $"{NumberFormat.Grouped(product.PriceRials / 10)} تومان")
        {
            Size = size, TakesMoney = true, Clicked = { buy },
        };
        button.Label.Style = button.Label.Style with { Size = 24, Outline = 3 };
        return button;
    }

    /// <summary>The stripes go on over a wide window.</summary>
    private static CustomDrawing Awning()
    {
        const float Length = 720, Height = 120;
        var stripes = World.Current.Assets.Sprite("awning");
        return new CustomDrawing("awning", (painter, size) =>
        {
            for (var x = -5 * Length; x <= 5 * Length; x += Length)
            {
                painter.Sprite(stripes, new SkiaSharp.SKRect(x, 0, x + Length, Height), Color.White);
            }
        })
        { Anchor = Anchor.Top, Offset = (0, 82), Size = (Length, Height) };
    }
}
