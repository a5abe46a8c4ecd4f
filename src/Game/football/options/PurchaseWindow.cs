using Tarnvik.Net;

namespace Tarnvik.Football;

/// <summary>
/// Shows something with its price, takes the coins and hands it over. Who has too few is led to the shop and comes back here.
/// </summary>
internal sealed class PurchaseWindow : Dialog
{
    public PurchaseWindow(StadiumScene stadium, string name, string title, Element picture, string text, int price, Action give, Action? closed = null)
        : base(name, title, 660)
    {
        var buy = FootballUi.PriceButton("btn_kharid", Skin.GreenButton, price, "coin", () =>
        {
            if (TryPay(stadium, price, give)) Dismiss();
        });
        this.With(UiParts.Rays(400).FromTop(0, 250), picture.FromTop(0, 250), UiParts.WrappedLabel(text, TextStyles.Heading, 560, 110).FromTop(0, 450),
            buy.FromTop(0, 566), new CounterPill("coins", "coin").Bind(Wallet.Coins).FromTop(196, 122));
        WithCloseButton(closed);
    }

    public static PurchaseWindow Of(StadiumScene stadium, OptionCard option, Action closed) => new(
        stadium, "Panel_kharid_option_in_gamePlay_off", option.Name, option.Icon(200), option.Description, option.Price,
        give: () =>
        {
            CardCollection.Add(option.Id, 1);
            group_mgr.AddUnreportedPurchase("Option", option.NewsName);
        }, closed);

    /// <summary>The coins and what they buy reach the disk together.</summary>
    public static bool TryPay(StadiumScene stadium, int price, Action give)
    {
        using var _ = World.Current.Store.Batch();
        if (!Wallet.Coins.TrySpend(price))
        {
            stadium.OpenCoinShop();
            return false;
        }
        Audio.Play("purchase");
        give();
        return true;
    }
}
