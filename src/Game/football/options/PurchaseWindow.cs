/*
 * Offers one item for coins, where CreateForCard fills the window for a football card and TryBuy
 * does the payment for the button or for other callers.
 */
using Tarnvik.Net;

namespace Tarnvik.Football;

internal sealed class PurchaseWindow : Dialog
{
    public PurchaseWindow(StadiumScene stadium, string name, string title, Element image, string text, int price, Action giveItem, Action? onClosed = null)
        : base(name, title, 660)
    {
        var buyButton = FootballUi.CreatePriceButton("btn_kharid", Skin.GreenButton, price, "coin", () =>
        {
            // After a failed payment the window stays open, so the player can try again.
            if (TryBuy(stadium, price, giveItem)) CloseIfInteractable();
        });
        this.WithChildren(UiFactory.CreateLightRays(400).WithOffsetFromTopCentre(0, 250), image.WithOffsetFromTopCentre(0, 250),
            UiFactory.CreateWrappedLabel(text, TextStyles.Heading, 560, 110).WithOffsetFromTopCentre(0, 450),
            buyButton.WithOffsetFromTopCentre(0, 566), new BalanceCounter("coins", "coin").ShowBalance(Wallet.Coins).WithOffsetFromTopCentre(196, 122));
        AddCloseButton(onClosed);
    }

    public static PurchaseWindow CreateForCard(StadiumScene stadium, FootballCard card, Action onClosed) => new(
        stadium, "Panel_kharid_option_in_gamePlay_off", card.Name, card.CreateIcon(200), card.Description, card.Price,
        giveItem: () =>
        {
            // Runs from TryBuy after the coins are spent, so a refused payment neither adds the
            // card nor records a purchase for the group.
            CardCollection.Add(card.Id, 1);
            group_mgr.AddUnreportedPurchase("Option", card.ItemCode);
        }, onClosed);

    public static bool TryBuy(StadiumScene stadium, int price, Action giveItem)
    {
        // Disposed when the method returns, so the batch spans both the payment and giveItem.
        using var _ = World.Current.Storage.BeginBatch();
        if (!Wallet.Coins.TrySpend(price))
        {
            stadium.OpenCoinShop();
            return false;
        }
        Audio.Play("purchase");
        giveItem();
        return true;
    }
}
