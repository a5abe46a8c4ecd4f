using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>The two frames of the shop: a tab of the main page, and a window wherever coins run out.</summary>
public sealed class Shop
{
    private readonly Lazy<ShopView> shopView;
    private readonly PageViews views;

    private Shop(Page page)
    {
        views = page.Views;
        Purchasing = page.Add(new InAppQev(page.Server, () => page.Windows.OpenOnce(CreatePurchaseFailedWindow()))
        {
            IsShopPage = () => page.Views.ShownTab == MainTab.Shop,
        });
        shopView = new(() => new ShopView(Purchasing, page.CurrencyBar.Coins, static () => new get_one_coin()) { Margin = new(0, 0, 0, 124) });
    }

    public InAppQev Purchasing { get; }

    public static Shop AddTo(Page page)
    {
        var shop = new Shop(page);
        page.Views.Add(MainTab.Shop, () => new Element("Scrol_Shop")
        {
            Anchor = Anchor.Stretch,
            Children =
            [
                new Cover("shop_bg", Palette.Night.WithAlpha(0.6f)) { Components = [new BackdropFade()] }, shop.shopView.Value, CreateHeader(), shop_mgr.Build(),
            ],
        }, page.Navigation.shop_Panel, needs: ShopView.RequiredSheets);
        page.Windows.Add(new MenuReference { LiveShop = page.Windows.AddReusable(LifeShop.Build()), GemsShop = page.Windows.AddReusable(Window(page.Server, isOnPage: true)) });
        StoreTestWindow.AddTo(page, shop.Purchasing);
        return shop;
    }

    /// <summary>Opens the tab's view and scrolls it to a product. The bar stays as it is.</summary>
    public void show_pack_inShop(int index)
    {
        views.Open(MainTab.Shop);
        Purchasing.RunCoroutine(ScrollToProductWhenOpen(index));
    }

    /// <summary>The window, with a counter of its own. It is furnished when it first opens.</summary>
    /// <param name="isOnPage">It lies over the main page, whose shop it is.</param>
    public static Canvas Window(group_mgr server, bool isOnPage = false) => new("GemsShop", Layers.Windows, 5)
    {
        Active = false, Components = [new LazyContent(server, isOnPage)],
    };

    private IEnumerator ScrollToProductWhenOpen(int index)
    {
        while (views.IsSwitching) yield return null;
        if (views.ShownTab == MainTab.Shop) shopView.Value.ShowProduct(index);
    }

    /// <summary>A purchase took nothing and gave nothing.</summary>
    private static Window CreatePurchaseFailedWindow() =>
        Panels.MessageWindow("Panel_kharid_fail_msg", "خرید انجام نشد", "پولی کم نشده است. هر وقت خواستی دوباره امتحان کن.");

    /// <summary>The beam that the awning hangs from.</summary>
    private static CustomDrawing CreateHeader()
    {
        const float Height = 84;
        var (beam, rim) = (Color.Hex("#5E1F7A"), Color.Hex("#FFCB3E"));
        return new CustomDrawing("head", (painter, size) =>
        {
            painter.Rect(UiParts.FullWidthArea(size, 0, Height), beam);
            painter.Rect(UiParts.FullWidthArea(size, Height, Height + 5), rim);
        })
        { Anchor = Anchor.TopEdge, Size = (Element.Auto, Height), BlocksTouches = true };
    }

    private sealed class LazyContent(group_mgr server, bool isOnPage) : Component
    {
        private const float FadeSeconds = 0.16f;

        private Element? content;

        protected override void OnEnabled()
        {
            content ??= BuildContent();
            content.Interactable = true;
            content.Alpha = 0;
            content.FadeTo(1, FadeSeconds);
        }

        private void Close()
        {
            content!.Interactable = false;
            content.FadeTo(0, FadeSeconds).Then(() => Object.Active = false);
        }

        private Element BuildContent()
        {
            var dark = Color.Hex("#2A0F5E");
            var coins = CounterPill.OfCoins();
            coins.Icon.Tag = get_one_coin_morvCanvas.CoinTag;
            var failure = CreatePurchaseFailedWindow();
            failure.Active = false;
            var store = Object.Add(new InAppQev(server, () => failure.Active = true) { IsShopPage = () => isOnPage && Object.Active });
            var close = new Button("btn_exit_psnel_shop", Skin.CloseButton)
            {
                Anchor = Anchor.TopLeft, Offset = (12, 6), Clicked = { Close },
            };
            var page = new Element("page")
            {
                Anchor = Anchor.Stretch, Back = close.Press,
                Children =
                [
                    new Cover("ground", dark), new SideBorders(), new Cover("shade", dark.WithAlpha(0.6f)),
                    new ShopView(store, coins.Balance!, static () => new get_one_coin_morvCanvas()), CreateHeader(),
                    new Element("counters") { Anchor = Anchor.Top, Size = (720, 84), Children = [coins, close] },
                ],
            };
            Object.Add(page);
            Object.Add(failure);
            return page;
        }
    }
}
