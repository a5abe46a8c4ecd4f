namespace Tarnvik.Football;

/// <summary>No heart is left for a level. As soon as one comes, by itself, from the inbox or for coins, the level goes on.</summary>
internal sealed class NoHeartsWindow : Dialog
{
    private NoHeartsWindow(StadiumScene stadium, Action rafe_Kambud) : base("kambubJoon", "قلبهایت تمام شد", 600)
    {
        var useInboxHeartButton = FootballUi.CreateWideButton("btn_use_ghalb_inbox", Skin.BlueButton, $"قلب از نامهها ({HeartInboxSlots.FilledSlotCount})", HeartInboxSlots.use_ghalb_inbox);
        useInboxHeartButton.IsInteractable = HeartInboxSlots.FilledSlotCount > 0;
        var price = Prices.Current.Hearts;
        this.WithChildren(UiParts.CreateIcon("heart_broken", 190).WithCentreFromTop(0, 210), CreateHeartCounter().WithCentreFromTop(0, 340),
            FootballUi.CreateTextLine("صبر کن، یا همهٔ قلبها را پر کن.", TextStyles.Heading, 560).WithCentreFromTop(0, 414), useInboxHeartButton.WithCentreFromTop(144, 506),
            FootballUi.CreatePriceButton("btn_fill", Skin.GreenButton, price, "coin", () => PurchaseWindow.TryBuy(stadium, price, Hearts.Fill)).WithCentreFromTop(-144, 506));
        AddCloseButton();
        Add(new FrameAction(() =>
        {
            // A level that began behind the shop would lose its time there.
            if (IsInteractable && !stadium.IsShopOpen && Hearts.Count > 0) CreateCloseHandler(rafe_Kambud)();
        }));
    }

    /// <summary>Goes on at once when there is a heart, and spends none.</summary>
    public static void StartIfHeartAvailable(StadiumScene stadium, Action startLevel)
    {
        if (Hearts.Count > 0) startLevel();
        else stadium.Open(new NoHeartsWindow(stadium, startLevel));
    }

    public static BalanceCounter CreateHeartCounter() => new BalanceCounter("hearts", "heart_life").ShowHeartCount();
}
