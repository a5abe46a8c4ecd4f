using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>
/// The products of the shop, arranged in rows. Used by the shop's tab on the main page, and by the shop window, which opens, for example, when the player
/// has too few coins.
/// </summary>
public sealed class ShopView : Element
{
    // The images of the product cards have a narrow transparent border, so the visible gaps are wider than this constant.
    private const float ShelfWidth = 688, Gap = 6;

    private static readonly TextStyle amountStyle = TextStyles.BodyText with { FontSize = 38 };

    /// <summary>The indexes of the products in each row of the shop. Within a row, they are placed from right to left.</summary>
    private static readonly int[][] productIndicesByRow = [[9], [6], [0, 1, 2], [3, 4, 5], [7], [8], [10], [11]];

    /// <summary>The number of steps in which the coin counter counts up after a purchase. Products with more coins use more steps.</summary>
    private static readonly int[] counterAnimationStepsByProduct = [65, 70, 105, 135, 155, 190];

    /// <summary>The sprite sheets to load before the shop opens, because the images of the products are large.</summary>
    public static readonly string[] RequiredSpriteSheets = [.. Products.All.Select(static product => product.SpriteName).Distinct(), "booster_extra_moves"];

    private readonly Func<FlyingCurrency> createFlyingCoin;
    private readonly BalanceLabelUpdater coinLabelUpdater;
    private readonly ScrollView scrollView;
    private readonly Element[] cards = new Element[Products.All.Length];
    private readonly tolid_delkhah_coin[][] flyingCoinEmitters = new tolid_delkhah_coin[Products.All.Length][];

    /// <param name="balance">The counter that shows how many coins the player has. Bought coins fly to this counter.</param>
    /// <param name="createFlyingCoin">Creates a coin that flies to this counter.</param>
    public ShopView(InAppQev purchaseHandler, BalanceLabelUpdater balance, Func<FlyingCurrency> createFlyingCoin) : base("shop")
    {
        this.coinLabelUpdater = balance;
        this.createFlyingCoin = createFlyingCoin;
        Anchor = Anchor.Stretch;
        var shelf = new Column("shelves") { Anchor = Anchor.StretchAlongTop, ChildSpacing = Gap, Padding = new(0, 94, 0, 26) };
        foreach (var productIndices in productIndicesByRow)
        {
            var row = new Row { ChildSpacing = Gap, IsRightToLeft = true };
            foreach (var index in productIndices) row.Add(cards[index] = CreateProductCard(index, () => purchaseHandler.BuyProduct(index)));
            shelf.Add(row);
        }
        scrollView = new ScrollView("list", "scroll_thumb")
        {
            Anchor = Anchor.Stretch, Margin = new(0, 142, 0, 0), Content = shelf, Components = [new SlideInAnimation()],
        };
        Add(scrollView);
        purchaseHandler.ProductGranted.Add(ShowPurchasedProduct);
        purchaseHandler.IsShopVisible = () => IsActiveInHierarchy;
        Add(CreateAwning());
        Add(new Image("plaque", Skin.TitlePlaque.SpriteName)
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 192), Size = (280, 70),
            Children = [new Label("فروشگاه", Skin.TitlePlaque.TextStyle with { FontSize = 35 }) { Offset = (0, -3) }],
        });
    }

    public static string CreateProductTitle(Product product) => product.IsPack ? product.Name : $"{NumberAndTimeFormat.FormatThousands(product.Coins)} سکه";

    public void ScrollToProduct(int index)
    {
        var from = scrollView.ScrollOffset;
        scrollView.ScrollToElement(cards[index]);
        var to = scrollView.ScrollOffset;
        var lastOffset = scrollView.ScrollOffset = from;
        Tween? animation = null;
        animation = scrollView.Animate(1, progress =>
        {
            // If the offset has changed since the last frame, the player is scrolling.
            if (scrollView.ScrollOffset != lastOffset) animation!.Cancel();
            else scrollView.ScrollOffset = lastOffset = float.Lerp(from, to, progress);
        }).WithEase(Easings.OutQuad);
    }

    /// <summary>Animates a purchase: coins fly from the product to the counter, which then counts up to the new number.</summary>
    private void ShowPurchasedProduct(int index)
    {
        if (!IsActiveInHierarchy) return;
        var product = Products.All[index];
        coinLabelUpdater.CountUp(
            product.Coins, delaySeconds: 1, counterAnimationStepsByProduct[index % counterAnimationStepsByProduct.Length], stepSeconds: 0.1f);
        foreach (var coinEmitter in flyingCoinEmitters[index]) coinEmitter.tolidCoin();
        if (product.IsPack) Add(CreateBoosterBanner(product));
    }

    /// <summary>Creates a banner with the boosters that the player has just bought. Nothing else in the shop shows that the player has received them.</summary>
    private static Image CreateBoosterBanner(Product product)
    {
        var row = new Row("boosters") { Offset = (0, 24), ChildSpacing = 4, IsRightToLeft = true };
        foreach (var (i, boosterType) in product.Boosters.Index())
        {
            var count = new Label($"\u200e+{product.AmountPerBooster}", TextStyles.CounterNumber) { Anchor = Anchor.Bottom, Offset = (0, 18) };
            var boosterImage = row.Add(new Image(boosterType.ToString(), Boosters.GetBooster(boosterType).SpriteName)
            {
                Size = (84, 84), Scale = new Vector2(0.01f), Children = [count],
            });
            boosterImage.ScaleTo(1, 0.35f).WithEase(Easings.OutBack).WithDelay(0.2f + 0.12f * i).UseRealTime();
        }
        var banner = new Image("boosters_arrived", Skin.WindowPanel.SpriteName)
        {
            Size = (ShelfWidth, 250), IsTouchable = false,
            Children = [new Label("اینها هم مال تو شد!", TextStyles.Title with { FontSize = 36 }) { Anchor = Anchor.Top, Offset = (0, 34) }, row],
        };
        banner.PopIn();
        banner.Animate(0.3f, progress => banner.Alpha = 1 - progress).WithDelay(2.8f).UseRealTime().OnCompleted(banner.Destroy);
        return banner;
    }

    private Element CreateProductCard(int index, Action onBuy)
    {
        var product = Products.All[index];
        var card = product.IsPack ? CreatePackCard(index, product, onBuy) : CreateCoinCard(index, product, onBuy);
        if (Chalesh_Ticket.CreateTicketBadge(product.Id) is { } tickets) card.Add(tickets.WithAnchor(Anchor.TopLeft, product.IsPack ? (22, 62) : (4, 4)));
        return card;
    }

    private Image CreateCoinCard(int index, Product product, Action onBuy) => new($"product_{index}", Skin.Card.SpriteName)
    {
        Size = ((ShelfWidth - 2 * Gap) / 3, 246),
        Children =
        [
            CreateProductImage(index, product, (0, 10), 112),
            new Label("txt_coins", NumberAndTimeFormat.FormatThousands(product.Coins), amountStyle)
            {
                Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 146)
            },
            CreateBuyButton(product, onBuy, (204, 64)).WithAnchor(Anchor.Bottom, (0, -9)),
        ],
    };

    private Image CreatePackCard(int index, Product product, Action onBuy)
    {
        var isPopular = product.Id == "Epack4";
        var card = new Image($"product_{index}", isPopular ? Skin.HighlightedRow.SpriteName : Skin.Row.SpriteName) { Size = (ShelfWidth, 206) };
        var textColor = isPopular ? Color.FromHex("#7A3A08") : TextStyles.SecondaryText.Color;
        card.WithChildren(
            CreateProductImage(index, product, (0, 6), 130).WithAnchor(Anchor.TopRight, (-44, 10)),
            new Label("txt_coins", NumberAndTimeFormat.FormatThousands(product.Coins),
                amountStyle with { FontSize = 40, Color = isPopular ? textColor : amountStyle.Color })
            {
                Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-109, 164),
            },
            new Label(product.Name, TextStyles.ListRowTitle with { FontSize = 33 }) { Anchor = Anchor.TopRight, Offset = (-208, 10) },
            new Row("boosters")
            {
                Anchor = Anchor.TopRight, Offset = (-204, 62), IsRightToLeft = true,
                Children = [.. product.Boosters.Select(
                    static boosterType => new Image(boosterType.ToString(), Boosters.GetBooster(boosterType).SpriteName) { Size = (56, 56) })],
            },
            new Label(product.AmountPerBooster == 1
                ? "از هر کدام یکی"
                : $"از هر کدام {product.AmountPerBooster} تا", TextStyles.SecondaryText with { Color = textColor, FontSize = 26 })
            {
                Anchor = Anchor.BottomRight, Offset = (-208, -22),
            },
            CreateBuyButton(product, onBuy, (244, 68)).WithAnchor(Anchor.BottomLeft, (18, -9)));
        if (isPopular)
        {
            card.Add(new Image("seal", "seal_red")
            {
                Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (46, 18), Size = (96, 96), Rotation = 12,
                Children = [new Label("محبوب", TextStyles.Heading with { FontSize = 25, OutlineColor = Palette.OutlineOnRed })],
            });
        }
        return card;
    }

    private Element CreateProductImage(int index, Product product, Point position, float size)
    {
        var productImage = new Image("goods", product.SpriteName) { Size = (size, size) };
        flyingCoinEmitters[index] = new tolid_delkhah_coin[index % counterAnimationStepsByProduct.Length + 1];
        for (var i = 0; i < flyingCoinEmitters[index].Length; i++)
        {
            // Spread the starting points over the product's image, so that the coins fly side by side.
            flyingCoinEmitters[index][i] = new tolid_delkhah_coin(createFlyingCoin);
            productImage.Add(new Element($"loc{i + 1}")
            {
                Size = (0, 0), Offset = ((i % 3 - 1) * size * 0.25f, (i / 3 - 0.5f) * size * 0.3f), Components = [flyingCoinEmitters[index][i]],
            });
        }
        return new Element("picture")
        {
            Anchor = Anchor.Top, Offset = position, Size = (size, size),
            Children = [new Image("rays", "shine_rays") { Size = (size * 1.5f, size * 1.3f), Color = Color.FromHex("#FFE08A").WithAlpha(0.85f) }, productImage],
        };
    }

    private static Button CreateBuyButton(Product product, Action onBuy, Point size)
    {
        var button = new Button("btn_buy", Skin.GreenButton, $"{NumberAndTimeFormat.FormatThousands(product.PriceRials / 10)} تومان")
        {
            Size = size, HasCost = true, OnClicked = { onBuy },
        };
        button.Label.Style = button.Label.Style with { FontSize = 24, OutlineWidth = 3 };
        return button;
    }

    /// <summary>Creates the striped awning above the products. Its image is repeated on both sides to fill a wide app window.</summary>
    private static CustomDrawing CreateAwning()
    {
        const float Length = 720, Height = 120;
        var stripes = World.Current.Assets.GetSprite("awning");
        return new CustomDrawing("awning", (painter, size) =>
        {
            for (var x = -5 * Length; x <= 5 * Length; x += Length)
            {
                painter.DrawSprite(stripes, new SkiaSharp.SKRect(x, 0, x + Length, Height), Color.White);
            }
        })
        { Anchor = Anchor.Top, Offset = (0, 82), Size = (Length, Height) };
    }
}
