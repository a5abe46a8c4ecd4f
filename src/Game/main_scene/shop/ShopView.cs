using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>The shelves of the shop with all products. It stands on the main page, and in a window wherever coins run out.</summary>
public sealed class ShopView : Element
{
    // The pictures of the cards have a rim of 4 that nobody sees.
    private const float Wide = 688, Gap = 6;

    private static readonly TextStyle amount = Type.Body with { Size = 38 };

    /// <summary>As they stand on the shelves; neighbours in one line come from the right.</summary>
    private static readonly int[][] shelves = [[9], [6], [0, 1, 2], [3, 4, 5], [7], [8], [10], [11]];

    /// <summary>How many steps the counter takes to the new balance, by the size of the product.</summary>
    private static readonly int[] steps = [65, 70, 105, 135, 155, 190];

    /// <summary>The pictures of the goods are large.</summary>
    public static readonly string[] Sheets = [.. Products.All.Select(static one => one.Picture).Distinct(), "booster_extra_moves"];

    private readonly Func<CurrencyFlyer> flyer;
    private readonly ShownBalance balance;
    private readonly ScrollView list;
    private readonly Element[] cards = new Element[Products.All.Length];
    private readonly tolid_delkhah_coin[][] sources = new tolid_delkhah_coin[Products.All.Length][];

    /// <param name="balance">The counter that bought coins fly to, by such a flyer.</param>
    public ShopView(InAppQev store, ShownBalance balance, Func<CurrencyFlyer> flyer) : base("shop")
    {
        this.balance = balance;
        this.flyer = flyer;
        Anchor = Anchor.Stretch;
        var shelf = new Column("shelves") { Anchor = Anchor.TopEdge, Gap = Gap, Padding = new(0, 94, 0, 26) };
        foreach (var line in shelves)
        {
            var row = new Row { Gap = Gap, FromRight = true };
            foreach (var index in line) row.Add(cards[index] = Card(index, () => store.BuyProduct(index)));
            shelf.Add(row);
        }
        list = new ScrollView("list", "scroll_thumb")
        {
            Anchor = Anchor.Stretch, Margin = new(0, 142, 0, 0), Content = shelf, Components = [new Arriving()],
        };
        Add(list);
        store.Granted.Add(CountUp);
        store.AreShelvesOpen = () => ActiveInHierarchy;
        Add(Awning());
        Add(new Image("plaque", Skin.Plaque.Picture)
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 192), Size = (280, 70),
            Children = [new Label("فروشگاه", Skin.Plaque.Text with { Size = 35 }) { Offset = (0, -3) }],
        });
    }

    public static string Titled(Product product) => product.IsPack ? product.Name : $"{Figures.Grouped(product.Coins)} سکه";

    /// <summary>Glides to a product.</summary>
    public void ShowProduct(int index)
    {
        var from = list.Moved;
        list.Show(cards[index]);
        var to = list.Moved;
        list.Moved = from;
        list.Animate(1, share => list.Moved = float.Lerp(from, to, share)).With(Eases.OutQuad);
    }

    /// <summary>Coins fly from a bought product to the counter, which then counts up to the new balance.</summary>
    private void CountUp(int index)
    {
        if (!ActiveInHierarchy) return;
        var product = Products.All[index];
        balance.CountUp(product.Coins, delay: 1, steps[index % steps.Length], stepSeconds: 0.1f);
        foreach (var source in sources[index]) source.tolidCoin();
        if (product.IsPack) Add(Arrived(product));
    }

    /// <summary>Boosters have no counter to fly to: they hop up one by one on a band that says they have come.</summary>
    private static Image Arrived(Product product)
    {
        var row = new Row("boosters") { Offset = (0, 24), Gap = 4, FromRight = true };
        foreach (var (i, kind) in product.Boosters.Index())
        {
            var count = new Label($"\u200e+{product.Each}", Type.Counter) { Anchor = Anchor.Bottom, Offset = (0, 18) };
            var picture = row.Add(new Image(kind.ToString(), Boosters.Of(kind).Picture)
            {
                Size = (84, 84), Scale = new Vector2(0.01f), Children = [count],
            });
            picture.ScaleTo(1, 0.35f).With(Eases.OutBack).After(0.2f + 0.12f * i).InRealTime();
        }
        var band = new Image("boosters_arrived", Skin.Window.Picture)
        {
            Size = (Wide, 250), Touchable = false,
            Children = [new Label("اینها هم مال تو شد!", Type.Title with { Size = 36 }) { Anchor = Anchor.Top, Offset = (0, 34) }, row],
        };
        band.Popping();
        band.Animate(0.3f, share => band.Alpha = 1 - share).After(2.8f).InRealTime().Then(band.Destroy);
        return band;
    }

    // ---- cards

    private Element Card(int index, Action buy)
    {
        var product = Products.All[index];
        var card = product.IsPack ? Pack(index, product, buy) : Coins(index, product, buy);
        if (Chalesh_Ticket.Sign(product.Id) is { } tickets) card.Add(tickets.Anchored(Anchor.TopLeft, product.IsPack ? (22, 62) : (4, 4)));
        return card;
    }

    private Image Coins(int index, Product product, Action buy) => new($"product_{index}", Skin.Card.Picture)
    {
        Size = ((Wide - 2 * Gap) / 3, 246),
        Children =
        [
            Goods(index, product, (0, 10), 112),
            new Label("txt_coins", Figures.Grouped(product.Coins), amount) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 146) },
            Price(product, buy, (204, 64)).Anchored(Anchor.Bottom, (0, -9)),
        ],
    };

    private Image Pack(int index, Product product, Action buy)
    {
        var popular = product.Id == "Epack4";
        var card = new Image($"product_{index}", popular ? Skin.MyRow.Picture : Skin.Row.Picture) { Size = (Wide, 206) };
        var words = popular ? Color.Hex("#7A3A08") : Type.Second.Color;
        card.With(
            Goods(index, product, (0, 6), 130).Anchored(Anchor.TopRight, (-44, 10)),
            new Label("txt_coins", Figures.Grouped(product.Coins), amount with { Size = 40, Color = popular ? words : amount.Color })
            {
                Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-109, 164),
            },
            new Label(product.Name, Type.Name with { Size = 33 }) { Anchor = Anchor.TopRight, Offset = (-208, 10) },
            new Row("boosters")
            {
                Anchor = Anchor.TopRight, Offset = (-204, 62), FromRight = true,
                Children = [.. product.Boosters.Select(static kind => new Image(kind.ToString(), Boosters.Of(kind).Picture) { Size = (56, 56) })],
            },
            new Label(product.Each == 1 ? "از هر کدام یکی" : $"از هر کدام {product.Each} تا", Type.Second with { Color = words, Size = 26 })
            {
                Anchor = Anchor.BottomRight, Offset = (-208, -22),
            },
            Price(product, buy, (244, 68)).Anchored(Anchor.BottomLeft, (18, -9)));
        if (popular)
        {
            card.Add(new Image("seal", "seal_red")
            {
                Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (46, 18), Size = (96, 96), Rotation = 12,
                Children = [new Label("محبوب", Type.Heading with { Size = 25, OutlineColor = Palette.OnRed })],
            });
        }
        return card;
    }

    private Element Goods(int index, Product product, Point place, float size)
    {
        var goods = new Image("goods", product.Picture) { Size = (size, size) };
        sources[index] = new tolid_delkhah_coin[index % steps.Length + 1];
        for (var i = 0; i < sources[index].Length; i++)
        {
            // Spread over the picture, so that the coins leave it one beside the other.
            sources[index][i] = new tolid_delkhah_coin(flyer);
            goods.Add(new Element($"loc{i + 1}")
            {
                Size = (0, 0), Offset = ((i % 3 - 1) * size * 0.25f, (i / 3 - 0.5f) * size * 0.3f), Components = [sources[index][i]],
            });
        }
        return new Element("picture")
        {
            Anchor = Anchor.Top, Offset = place, Size = (size, size),
            Children = [new Image("rays", "shine_rays") { Size = (size * 1.5f, size * 1.3f), Color = Color.Hex("#FFE08A").WithAlpha(0.85f) }, goods],
        };
    }

    private static Button Price(Product product, Action buy, Point size)
    {
        var button = new Button("btn_buy", Skin.Green, $"{Figures.Grouped(product.Price / 10)} تومان")
        {
            Size = size, TakesMoney = true, Click = { buy },
        };
        button.Label.Style = button.Label.Style with { Size = 24, Outline = 3 };
        return button;
    }

    /// <summary>The stripes go on over a wide window.</summary>
    private static Drawing Awning()
    {
        const float Length = 720, Height = 120;
        var stripes = World.Current.Assets.Sprite("awning");
        return new Drawing("awning", (painter, size) =>
        {
            for (var x = -5 * Length; x <= 5 * Length; x += Length)
            {
                painter.Sprite(stripes, new SkiaSharp.SKRect(x, 0, x + Length, Height), Color.White);
            }
        })
        { Anchor = Anchor.Top, Offset = (0, 82), Size = (Length, Height) };
    }
}
