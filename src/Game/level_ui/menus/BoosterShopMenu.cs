using Tarnvik.Net;

namespace Tarnvik.LevelUi;

/// <summary>Sells a pack of the booster that the player has just missed.</summary>
internal sealed class BoosterShopMenu(Label title, Image picture, Label use, Label count, Label price) : Component
{
    private BoostType boosterType = BoostType.Bomb;
    private Action? onBought;

    public static Window Build()
    {
        var title = MenuParts.RibbonTitle();
        var picture = new Image("picture", "booster_bomb") { Size = (150, 150) };
        var use = new Label("use", "", TextStyles.Heading with { Size = 29 })
        {
            Anchor = Anchor.Top, Offset = (0, 342), Size = (560, 90), Wraps = true, MinFontSize = 20,
        };
        var count = new Label("count", "", TextStyles.Number with { Size = 46 }) { Anchor = Anchor.BottomRight, Offset = (8, 6) };
        var price = MenuParts.Price();
        var shop = new BoosterShopMenu(title, picture, use, count, price);

        var buy = MenuParts.BuyButton("btn_buy", "بخر", shop.BuyBooster, price);
        return new Window("BoostShop", Skin.WindowPanel)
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
        this.boosterType = kind;
        onBought = bought;
        var booster = Boosters.Of(kind);
        title.Text = booster.Name;
        use.Text = booster.Description;
        picture.Sprite = World.Current.Assets.Sprite(booster.Picture);
        count.Text = $"×{Prices.Current.BoosterPack}";
        price.Text = NumberFormat.Grouped(Prices.Current.Of(kind));
        Object.Active = true;
    }

    private void BuyBooster()
    {
        if (!Boosters.TryBuy(boosterType))
        {
            GUIUtils.OpenCoinShop();
            return;
        }
        group_mgr.AddUnreportedPurchase("Option", boosterType.ToString());
        Audio.Play("cash");
        Close();
        onBought?.Invoke();
    }

    private void Close() => ((Window)Object).Close();
}
