/*
 * Offers the shop in two places on the main page: as a tab, and as a reusable window. AddTo
 * creates the Shop, registers the tab's content, the windows and the test button, and returns the
 * Shop for later calls such as show_pack_inShop. The tab and the window each have their own
 * InAppQev and ShopView, because a ShopView sets its handler's IsShopVisible and listens to its
 * ProductGranted. Both views are built late: the tab's on the first use of shopView, the window's
 * when ShopWindowContent is first enabled.
 */
using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>The shop. It is a tab of the main page, and also a window that opens, for example, when the player has too few coins.</summary>
public sealed class Shop
{
    /// <summary>
    /// Built on the first read of Value, by the tab's content or by ScrollToProductWhenOpen, and
    /// then shared by both, so that scrolling acts on the same view that the tab shows.
    /// </summary>
    private readonly Lazy<ShopView> shopView;
    private readonly TabSwitcher views;

    private Shop(MainPageController page)
    {
        views = page.TabSwitcher;
        // Created at once, unlike the view, so that the handler exists before the shop is first
        // opened. The message window is built anew at each failed purchase.
        PurchaseHandler = page.Add(new InAppQev(page.ServerClient, () => page.Windows.OpenIfNotOpen(CreatePurchaseFailedWindow()))
        {
            IsInMainPageShop = () => page.TabSwitcher.ShownTab == MainTab.Shop,
        });
        shopView = new(() => new ShopView(PurchaseHandler, page.CurrencyBar.Coins, static () => new get_one_coin()) { Margin = new(0, 0, 0, 124) });
    }

    public InAppQev PurchaseHandler { get; }

    public static Shop AddTo(MainPageController page)
    {
        var shop = new Shop(page);
        page.TabSwitcher.Add(MainTab.Shop, () => new Element("Scrol_Shop")
        {
            Anchor = Anchor.Stretch,
            Children =
            [
                new FullScreenCover("shop_bg", Palette.DarkBackdrop.WithAlpha(0.6f)) { Components = [new BackdropFadeIn()] }, shop.shopView.Value,
                CreateHeader(),
                shop_mgr.Build(),
            ],
        }, page.Navigation.shop_Panel, spriteSheetNames: ShopView.RequiredSpriteSheets);
        page.Windows.Add(new MenuReference
        {
            LiveShop = page.Windows.AddReusableWindow(HeartShop.Build()),
            GemsShop = page.Windows.AddReusableWindow(CreateWindow(page.ServerClient, isOnMainPage: true))
        });
        PurchaseTestWindow.AddButtonToSettings(page, shop.PurchaseHandler);
        return shop;
    }

    /// <summary>Opens the shop and scrolls to a product. The bar at the bottom keeps highlighting the same tab as before.</summary>
    public void show_pack_inShop(int index)
    {
        views.Open(MainTab.Shop);
        // Shop is a plain class and not a component, so the coroutine runs on the purchase
        // handler, which was added to the page.
        PurchaseHandler.RunCoroutine(ScrollToProductWhenOpen(index));
    }

    /// <summary>Creates the shop window, which has its own coin counter. Its content is created when the window is first opened.</summary>
    /// <param name="isOnMainPage">If true, purchases in this window are reported to the server as purchases in the main page's shop.</param>
    public static Canvas CreateWindow(group_mgr server, bool isOnMainPage = false) => new("GemsShop", Layers.Windows, 5)
    {
        Active = false, Components = [new ShopWindowContent(server, isOnMainPage)],
    };

    private IEnumerator ScrollToProductWhenOpen(int index)
    {
        while (views.IsSwitchingView) yield return null;
        // The switch can end on a different tab than the shop. In that case the request to scroll
        // is dropped.
        if (views.ShownTab == MainTab.Shop) shopView.Value.ScrollToProduct(index);
    }

    private static Window CreatePurchaseFailedWindow() =>
        WindowBuilder.CreateMessageWindow("Panel_kharid_fail_msg", "خرید انجام نشد", "پولی کم نشده است. هر وقت خواستی دوباره امتحان کن.");

    /// <summary>Creates the beam at the top of the shop, from which the striped awning hangs.</summary>
    private static CustomDrawing CreateHeader()
    {
        const float Height = 84;
        var (beam, rim) = (Color.FromHex("#5E1F7A"), Color.FromHex("#FFCB3E"));
        return new CustomDrawing("head", (painter, size) =>
        {
            painter.DrawRect(UiFactory.CreateFullWidthArea(size, 0, Height), beam);
            // The rim is drawn from 84 to 89, just below the element's own height, so the layout
            // still counts the header as 84 high.
            painter.DrawRect(UiFactory.CreateFullWidthArea(size, Height, Height + 5), rim);
        })
        { Anchor = Anchor.StretchAlongTop, Size = (Element.AutoSize, Height), BlocksTouches = true };
    }

    private sealed class ShopWindowContent(group_mgr server, bool isOnMainPage) : Component
    {
        private const float FadeSeconds = 0.16f;

        private Element? content;

        protected override void OnEnabled()
        {
            // Only the first opening builds the content. Later openings reuse it, so
            // IsInteractable, which Close sets to false, must be set again, or the reopened shop
            // would not react to the player.
            content ??= BuildContent();
            content.IsInteractable = true;
            content.Alpha = 0;
            content.FadeTo(1, FadeSeconds);
        }

        private void Close()
        {
            // Input is blocked at once, but the canvas stays active until the fade has ended,
            // because deactivating it earlier would cut the fade off. The content can't be null
            // here, since Close is called only by a button inside it.
            content!.IsInteractable = false;
            content.FadeTo(0, FadeSeconds).OnCompleted(() => Object.Active = false);
        }

        private Element BuildContent()
        {
            var backgroundColor = Color.FromHex("#2A0F5E");
            var coins = BalanceCounter.CreateCoinCounter();
            coins.Icon.Tag = get_one_coin_morvCanvas.ShopCoinIconTag;
            var failureWindow = CreatePurchaseFailedWindow();
            failureWindow.Active = false;
            // The condition is evaluated when the handler asks, not now. It is true only for the
            // main page's window while its canvas is active, and false for a window created with
            // the default isOnMainPage.
            var purchaseHandler = Object.Add(
                new InAppQev(server, () => failureWindow.Active = true) { IsInMainPageShop = () => isOnMainPage && Object.Active });
            var closeButton = new Button("btn_exit_psnel_shop", Skin.CloseButton)
            {
                Anchor = Anchor.TopLeft, Offset = (12, 6), OnClicked = { Close },
            };
            var page = new Element("page")
            {
                Anchor = Anchor.Stretch, BackKeyAction = closeButton.ClickIfUsable,
                Children =
                [
                    new FullScreenCover("ground", backgroundColor), new SideDecorations(), new FullScreenCover("shade", backgroundColor.WithAlpha(0.6f)),
                    new ShopView(purchaseHandler, coins.BalanceLabelUpdater!, static () => new get_one_coin_morvCanvas()), CreateHeader(),
                    new Element("counters") { Anchor = Anchor.Top, Size = (720, 84), Children = [coins, closeButton] },
                ],
            };
            Object.Add(page);
            Object.Add(failureWindow);
            return page;
        }
    }
}
