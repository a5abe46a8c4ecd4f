namespace Tarnvik.Football;

/// <summary>No heart is left for a level. As soon as one comes, by itself, from the inbox or for coins, the level goes on.</summary>
internal sealed class NoHeartsWindow : Dialog
{
    private NoHeartsWindow(StadiumScene stadium, Action rafe_Kambud) : base("kambubJoon", "قلبهایت تمام شد", 600)
    {
        var inbox = FootballUi.WideButton("btn_use_ghalb_inbox", Skin.BlueButton, $"قلب از نامهها ({HeartSlots.FilledCount})", HeartSlots.use_ghalb_inbox);
        inbox.Interactable = HeartSlots.FilledCount > 0;
        var price = Prices.Current.Hearts;
        this.With(UiParts.Icon("heart_broken", 190).FromTop(0, 210), HeartCounter().FromTop(0, 340),
            FootballUi.TextLine("صبر کن، یا همهٔ قلبها را پر کن.", TextStyles.Heading, 560).FromTop(0, 414), inbox.FromTop(144, 506),
            FootballUi.PriceButton("btn_fill", Skin.GreenButton, price, "coin", () => PurchaseWindow.TryPay(stadium, price, Hearts.Fill)).FromTop(-144, 506));
        WithCloseButton();
        Add(new EachFrame(() =>
        {
            // A level that began behind the shop would lose its time there.
            if (Interactable && !stadium.IsShopOpen && Hearts.Count > 0) CloseThen(rafe_Kambud)();
        }));
    }

    /// <summary>Goes on at once when there is a heart, and spends none.</summary>
    public static void RunIfHasHeart(StadiumScene stadium, Action goOn)
    {
        if (Hearts.Count > 0) goOn();
        else stadium.Open(new NoHeartsWindow(stadium, goOn));
    }

    public static CounterPill HeartCounter() => new CounterPill("hearts", "heart_life").BindHearts();
}
