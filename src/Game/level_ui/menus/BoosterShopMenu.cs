using Tarnvik.Net;

namespace Tarnvik.LevelUi;

/// <summary>Sells a pack of the booster that the player has just missed.</summary>
internal sealed class BoosterShopMenu(Label title, Image picture, Label use, Label count, Label price) : Component
{
    private BoostType kind = BoostType.Bomb;
    private Action? whenBought;

    public static Window Build()
    {
        var title = MenuParts.RibbonTitle();
        var picture = new Image("picture", "booster_bomb") { Size = (150, 150) };
        var use = new Label("use", "", Type.Heading with { Size = 29 })
        {
            Anchor = Anchor.Top, Offset = (0, 342), Size = (560, 90), Wraps = true, SmallestSize = 20,
        };
        var count = new Label("count", "", Type.Number with { Size = 46 }) { Anchor = Anchor.BottomRight, Offset = (8, 6) };
        var price = MenuParts.Price();
        var shop = new BoosterShopMenu(title, picture, use, count, price);

        var buy = MenuParts.BuyButton("btn_buy", "بخر", shop.Buy, price);
        return new Window("BoostShop", Skin.Window)
        {
            Active = false, Size = (MenuParts.Width, 540), Offset = (0, -20), Back = shop.Close,
            Children =
            [
                MenuParts.Rays((0, 218), 420, Color.Hex("#FFB0D0").WithAlpha(0.3f)),
                MenuParts.Ribbon(title),
                new Image("ring", "booster_button")
                {
                    Anchor = Anchor.Top,
                    Pivot = (0.5f, 0.5f),
                    Offset = (0, 218),
                    Size = (226, 232),
                    Children = [picture, count],
                },
                use, buy,
                MenuParts.CloseButton(shop.Close),
            ],
            Components = [shop],
        };
    }

    /// <param name="bought">Called when the missing booster is there.</param>
    public void SetBoost(BoostType kind, Action bought)
    {
        this.kind = kind;
        whenBought = bought;
        var booster = Boosters.Of(kind);
        title.Text = booster.Name;
        use.Text = booster.Use;
        picture.Sprite = World.Current.Assets.Sprite(booster.Picture);
        count.Text = $"×{Prices.Current.BoosterPack}";
        price.Text = Figures.Grouped(Prices.Current.Of(kind));
        Object.Active = true;
    }

    private void Buy()
    {
        if (!Boosters.TryBuy(kind))
        {
            GUIUtils.BuyCoins();
            return;
        }
        group_mgr.NotePurchase("Option", kind.ToString());
        Audio.Play("cash");
        Close();
        whenBought?.Invoke();
    }

    private void Close() => ((Window)Object).Close();
}
