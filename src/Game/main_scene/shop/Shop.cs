using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>The two frames of the shop: a tab of the main page, and a window wherever coins run out.</summary>
public sealed class Shop
{
    private readonly Lazy<ShopView> shelves;
    private readonly PageViews views;

    private Shop(Page page)
    {
        views = page.Views;
        Store = page.Add(new InAppQev(page.Server, () => page.Windows.OpenOnce(PurchaseFailed()))
        {
            IsShopPage = () => page.Views.Shown == MainTab.Shop,
        });
        shelves = new(() => new ShopView(Store, page.Counters.Coins, static () => new get_one_coin()) { Margin = new(0, 0, 0, 124) });
    }

    public InAppQev Store { get; }

    public static Shop AddTo(Page page)
    {
        var shop = new Shop(page);
        page.Views.Add(MainTab.Shop, () => new Element("Scrol_Shop")
        {
            Anchor = Anchor.Stretch,
            Children =
            [
                new Cover("shop_bg", Palette.Night.WithAlpha(0.6f)) { Components = [new Dusk()] }, shop.shelves.Value, Head(), shop_mgr.Build(),
            ],
        }, page.Hub.shop_Panel, needs: ShopView.Sheets);
        page.Windows.Add(new MenuReference { LiveShop = page.Windows.Hold(LifeShop.Build()), GemsShop = page.Windows.Hold(Window(page.Server, isOnPage: true)) });
        StoreTalk.AddTo(page, shop.Store);
        return shop;
    }

    /// <summary>Opens the tab's view and scrolls it to a product. The bar stays as it is.</summary>
    public void show_pack_inShop(int index)
    {
        views.Open(MainTab.Shop);
        Store.Run(ScrollWhenOpen(index));
    }

    /// <summary>The window, with a counter of its own. It is furnished when it first opens.</summary>
    /// <param name="isOnPage">It lies over the main page, whose shop it is.</param>
    public static Canvas Window(group_mgr server, bool isOnPage = false) => new("GemsShop", Layers.Windows, 5)
    {
        Active = false, Components = [new Furnishing(server, isOnPage)],
    };

    private IEnumerator ScrollWhenOpen(int index)
    {
        while (views.IsSwitching) yield return null;
        if (views.Shown == MainTab.Shop) shelves.Value.ShowProduct(index);
    }

    /// <summary>A purchase took nothing and gave nothing.</summary>
    private static Window PurchaseFailed() =>
        Panels.Tell("Panel_kharid_fail_msg", "خرید انجام نشد", "پولی کم نشده است. هر وقت خواستی دوباره امتحان کن.");

    /// <summary>The beam that the awning hangs from.</summary>
    private static Drawing Head()
    {
        const float Height = 84;
        var (beam, rim) = (Color.Hex("#5E1F7A"), Color.Hex("#FFCB3E"));
        return new Drawing("head", (painter, size) =>
        {
            painter.Rect(Parts.Across(size, 0, Height), beam);
            painter.Rect(Parts.Across(size, Height, Height + 5), rim);
        })
        { Anchor = Anchor.TopEdge, Size = (Element.Auto, Height), IsTarget = true };
    }

    private sealed class Furnishing(group_mgr server, bool isOnPage) : Component
    {
        private const float Fading = 0.16f;

        private Element? page;

        protected override void OnEnabled()
        {
            page ??= Furnish();
            page.Interactable = true;
            page.Alpha = 0;
            page.FadeTo(1, Fading);
        }

        private void Close()
        {
            page!.Interactable = false;
            page.FadeTo(0, Fading).Then(() => Object.Active = false);
        }

        private Element Furnish()
        {
            var dark = Color.Hex("#2A0F5E");
            var coins = CounterPill.OfCoins();
            coins.Icon.Tag = get_one_coin_morvCanvas.CoinTag;
            var failure = PurchaseFailed();
            failure.Active = false;
            var store = Object.Add(new InAppQev(server, () => failure.Active = true) { IsShopPage = () => isOnPage && Object.Active });
            var close = new Button("btn_exit_psnel_shop", Skin.Close)
            {
                Anchor = Anchor.TopLeft, Offset = (12, 6), Click = { Close },
            };
            var page = new Element("page")
            {
                Anchor = Anchor.Stretch, Back = close.Press,
                Children =
                [
                    new Cover("ground", dark), new Sides(), new Cover("shade", dark.WithAlpha(0.6f)),
                    new ShopView(store, coins.Balance!, static () => new get_one_coin_morvCanvas()), Head(),
                    new Element("counters") { Anchor = Anchor.Top, Size = (720, 84), Children = [coins, close] },
                ],
            };
            Object.Add(page);
            Object.Add(failure);
            return page;
        }
    }
}
