namespace Tarnvik.Football;

/// <summary>Shown when the player has no heart left for a football level. Once the player gets a heart, the level opens.</summary>
internal sealed class NoHeartsWindow : Dialog
{
    private NoHeartsWindow(StadiumScene stadium, Action rafe_Kambud) : base("kambubJoon", "قلبهایت تمام شد", 600)
    {
        var useInboxHeartButton = FootballUi.CreateWideButton(
            "btn_use_ghalb_inbox", Skin.BlueButton, $"قلب از نامهها ({ReceivedHeartSlots.FilledSlotCount})", ReceivedHeartSlots.use_ghalb_inbox);
        useInboxHeartButton.IsInteractable = ReceivedHeartSlots.FilledSlotCount > 0;
        var price = Prices.Current.Hearts;
        this.WithChildren(UiFactory.CreateIcon("heart_broken", 190).WithOffsetFromTopCentre(0, 210), CreateHeartCounter().WithOffsetFromTopCentre(0, 340),
            FootballUi.CreateTextLine("صبر کن، یا همهٔ قلبها را پر کن.", TextStyles.Heading, 560).WithOffsetFromTopCentre(0, 414),
            useInboxHeartButton.WithOffsetFromTopCentre(144, 506),
            FootballUi.CreatePriceButton("btn_fill", Skin.GreenButton, price, "coin", () => PurchaseWindow.TryBuy(stadium, price, Hearts.Fill))
                .WithOffsetFromTopCentre(-144, 506));
        AddCloseButton();
        Add(new FrameAction(() =>
        {
            // Start the level only after the shop is closed. Otherwise, the level's time would already be running while the player is still in the shop.
            if (IsInteractable && !stadium.IsShopOpen && Hearts.Count > 0) CreateCloseHandler(rafe_Kambud)();
        }));
    }

    /// <summary>Starts the level at once, or as soon as the player gets a heart. The heart is only lost if the level's time runs out.</summary>
    public static void StartLevelIfHeartAvailable(StadiumScene stadium, Action startLevel)
    {
        if (Hearts.Count > 0) startLevel();
        else stadium.Open(new NoHeartsWindow(stadium, startLevel));
    }

    public static BalanceCounter CreateHeartCounter() => new BalanceCounter("hearts", "heart_life").ShowHeartCount();
}
