using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>The two frames of the shop: a page of the main scene, and a window wherever coins run out.</summary>
public static class Shop
{
    private static readonly Color ground = Color.Hex("#1E0A4A").WithAlpha(0.6f);

    /// <summary>The page; the counters of the main scene lie over it.</summary>
    public static (Element Page, InAppQev Store) Page(group_mgr server, ShownBalance balance)
    {
        var page = new Element("Scrol_Shop") { Anchor = Anchor.Stretch, Active = false };
        var store = new InAppQev { group_mgr_in_InAppStore = server, IsShopPage = () => page.ActiveInHierarchy };
        var shelves = new ShopView(store, balance, static () => new get_one_coin()) { Margin = new(0, 0, 0, 124) };
        page.Add(new Cover("shop_bg", ground));
        page.Add(shelves);
        page.Add(Head());
        store.Granted = shelves.CountUp;
        return (page, store);
    }

    /// <summary>The window, with a counter of its own.</summary>
    public static Canvas Window(group_mgr server)
    {
        var shop = new Canvas("GemsShop", Layers.Windows, 5) { Active = false };
        var coins = new CounterPill("coins", "coin") { Anchor = Anchor.TopRight, Offset = (-16, 14) }.Bind(Wallet.Coins);
        coins.Icon.Tag = "iconSekkeShop_BigCanvas";
        var store = new InAppQev { group_mgr_in_InAppStore = server };
        var shelves = new ShopView(store, coins.Balance!, static () => new get_one_coin_morvCanvas());
        store.Granted = shelves.CountUp;
        store.Panel_kharid_fail_msg = Panels.PurchaseFailed();
        void Close() => shop.Active = false;
        shop.Add(new Cover("ground", Color.Hex("#2A0F5E")));
        shop.Add(new Element("page") { Anchor = Anchor.Stretch, Back = Close, Children = [shelves, Head(), coins, new Button("btn_exit_psnel_shop", Skin.Close) { Anchor = Anchor.TopLeft, Offset = (12, 6), Click = { Close } }] });
        shop.Add(store.Panel_kharid_fail_msg);
        shop.Add(store);
        return shop;
    }

    /// <summary>The beam that the awning hangs from.</summary>
    private static Drawing Head()
    {
        const float Height = 84;
        return new Drawing("head", static (painter, size) =>
        {
            painter.Rect(new SkiaSharp.SKRect(-size.X * 2, 0, size.X * 3, Height), Color.Hex("#5E1F7A"));
            painter.Rect(new SkiaSharp.SKRect(-size.X * 2, Height, size.X * 3, Height + 5), Color.Hex("#FFCB3E"));
        })
        { Anchor = Anchor.TopEdge, Size = (Element.Auto, Height), IsTarget = true };
    }
}
