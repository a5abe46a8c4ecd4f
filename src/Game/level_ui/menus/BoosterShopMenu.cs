/*
 * Sells a pack of one booster type in a reusable window. Build creates the window inactive, with
 * this component holding the labels and image that change. SetBoost must be called for each
 * opening: it stores the booster type and callback, fills in the texts and then shows the window.
 * The buy button runs BuyBooster, which either completes the purchase, closes the window and
 * invokes the callback, or opens the coin shop.
 */
using Tarnvik.Net;

namespace Tarnvik.LevelUi;

/// <summary>The window that sells boosters in packs. It opens when the player wants to use a booster but has none left.</summary>
internal sealed class BoosterShopMenu(Label titleLabel, Image boosterImage, Label descriptionLabel, Label packSizeLabel, Label priceLabel) : Component
{
    private BoostType boosterType = BoostType.Bomb;
    private Action? onBought;

    public static Window Build()
    {
        var titleLabel = WindowParts.CreateRibbonLabel();
        var boosterImage = new Image("picture", "booster_bomb") { Size = (150, 150) };
        var descriptionLabel = new Label("use", "", TextStyles.Heading with { FontSize = 29 })
        {
            Anchor = Anchor.Top, Offset = (0, 342), Size = (560, 90), WrapsLines = true, MinFontSize = 20,
        };
        var packSizeLabel = new Label("count", "", TextStyles.Number with { FontSize = 46 }) { Anchor = Anchor.BottomRight, Offset = (8, 6) };
        var priceLabel = WindowParts.CreatePriceLabel();
        // Created before the button and the window, because their actions are bound to this
        // instance.
        var shop = new BoosterShopMenu(titleLabel, boosterImage, descriptionLabel, packSizeLabel, priceLabel);

        var buy = WindowParts.CreateBuyButton("btn_buy", "بخر", shop.BuyBooster, priceLabel);
        return new Window("BoostShop", Skin.WindowPanel)
        {
            Active = false, Size = (WindowParts.DefaultWindowWidth, 540), Offset = (0, -20), BackKeyAction = shop.Close,
            Children =
            [
                WindowParts.CreateLightRays((0, 218), 420, Color.FromHex("#FFB0D0").WithAlpha(0.3f)),
                WindowParts.CreateTitleRibbon(titleLabel),
                new Image("ring", "booster_button")
                {
                    Anchor = Anchor.Top,
                    Pivot = (0.5f, 0.5f),
                    Offset = (0, 218),
                    Size = (226, 232),
                    Children = [boosterImage, packSizeLabel],
                },
                descriptionLabel, buy,
                WindowParts.CreateCloseButton(shop.Close),
            ],
            Components = [shop],
        };
    }

    /// <summary>
    /// Replaces the type and callback of the previous opening. The window is activated last, so it
    /// appears with its contents already filled in.
    /// </summary>
    public void SetBoost(BoostType boosterType, Action purchaseCallback)
    {
        this.boosterType = boosterType;
        onBought = purchaseCallback;
        var booster = Boosters.GetBooster(boosterType);
        titleLabel.Text = booster.Name;
        descriptionLabel.Text = booster.Description;
        boosterImage.Sprite = World.Current.Assets.GetSprite(booster.SpriteName);
        packSizeLabel.Text = $"×{Prices.Current.BoosterPack}";
        priceLabel.Text = NumberAndTimeFormat.FormatThousands(Prices.Current.GetBoosterPackPrice(boosterType));
        Object.Active = true;
    }

    private void BuyBooster()
    {
        // When the purchase fails, this window stays open with its booster and callback kept, so
        // the player can press the button again after getting coins.
        if (!Boosters.TryBuyPack(boosterType))
        {
            GUIUtils.OpenCoinShop();
            return;
        }
        group_mgr.AddUnreportedPurchase("Option", boosterType.ToString());
        Audio.Play("cash");
        Close();
        // Runs after Close, so the callback starts with this window already closing.
        onBought?.Invoke();
    }

    /// <summary>
    /// The cast requires this component to sit directly on the Window, as Build arranges.
    /// </summary>
    private void Close() => ((Window)Object).Close();
}
