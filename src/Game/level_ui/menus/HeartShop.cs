/*
 * Builds the heart shop window and handles its purchases. Build creates the labels, the row of
 * hearts and the buttons, then hands the changing parts to LIFESAddCounter, which updates them and
 * closes the window. Both buy buttons go through BuyHearts with a price and an action that gives
 * the hearts. The inbox button follows the number of filled slots by itself.
 */
namespace Tarnvik.LevelUi;

/// <summary>Creates the window in which the player can wait for the next heart or refill all hearts for coins.</summary>
internal static class HeartShop
{
    public static Window Build()
    {
        var titleLabel = WindowParts.CreateRibbonLabel();
        var timeLabel = new Label("time", "", TextStyles.LargeAmount with { FontSize = 64 }) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 372) };
        var waitPanel = new Element("wait") { Anchor = Anchor.Stretch }.WithChildren(
            new Label("تا قلب بعدی", TextStyles.Heading) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 302) }, timeLabel);
        var heartRow = new Row("hearts") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 196), ChildSpacing = 6, IsRightToLeft = true };
        // One grey image for each possible heart. LIFESAddCounter colours them by index and casts
        // each child to Image, so the row must hold nothing but these images.
        for (var i = 0; i < Hearts.num_heart_total; i++) heartRow.Add(new Image($"heart_{i + 1}", "heart_life") { Size = (96, 96), IsGrey = true });

        var window = new Window("LiveShop", Skin.WindowPanel) { Active = false, Size = (WindowParts.DefaultWindowWidth, 560), Offset = (0, -20) };
        window.BackKeyAction = window.Close;
        var price = WindowParts.CreatePriceLabel();
        var fillButton = WindowParts.CreateBuyButton("btn_fill", "پر کن", static () => BuyHearts(Prices.Current.Hearts, Hearts.Fill), price);
        var inboxCountLabel = new Label("letters", "", TextStyles.CounterNumber);
        var inboxButton = new Button("btn_inbox", Skin.RoundBlueButton)
        {
            Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-96, 350), Size = (100, 104), OnClicked = { ReceivedHeartSlots.use_ghalb_inbox },
            Children =
            [
                new Image("icon", "mail") { Size = (72, 72), Offset = (0, -3) },
                new Image("badge", "badge_red") { Anchor = Anchor.TopRight, Offset = (10, -10), Size = (44, 48), Children = [inboxCountLabel] },
            ],
        };
        // Hearts from friends can arrive while the shop is open.
        inboxButton.Add(new ValueWatcher<int>(static () => ReceivedHeartSlots.FilledSlotCount, count =>
        {
            // With no filled slot, the button stays visible but can't be pressed.
            inboxButton.IsInteractable = count > 0;
            inboxCountLabel.Text = NumberAndTimeFormat.FormatThousands(count);
        }));
        window.WithChildren(
            WindowParts.CreateTitleRibbon(titleLabel),
            heartRow, waitPanel, inboxButton, fillButton,
            WindowParts.CreateCloseButton(window.Close));
        // A price of zero or less leaves the button out. The price is fixed here for both label
        // and purchase, whereas the refill button reads its price at each click.
        if (Prices.Current.EndlessHearts > 0) window.Add(CreateInfiniteHeartsButton(Prices.Current.EndlessHearts));
        window.Add(new LIFESAddCounter(titleLabel, waitPanel, timeLabel, heartRow, price));
        return window;
    }

    private static Button CreateInfiniteHeartsButton(int price) => new("btn_endless", Skin.RoundOrangeButton)
    {
        Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (96, 330), Size = (100, 104), HasCost = true,
        OnClicked = { () => BuyHearts(price, static () => Hearts.HeartInfinityTimer_instatiate(hours: 1)) },
        Children =
        [
            new Image("icon", "heart_infinite") { Size = (72, 72), Offset = (0, -3) },
            new Label("price", $"یک ساعت\n{price} سکه", TextStyles.CounterNumber) { Anchor = Anchor.Top, Offset = (0, 102) },
        ],
    };

    /// <summary>
    /// Doesn't close the window after a purchase; LIFESAddCounter does that once Hearts.Count is
    /// high enough.
    /// </summary>
    private static void BuyHearts(int price, Action giveHearts)
    {
        // Having exactly the price is enough: at a price of 100, 99 coins open the coin shop and
        // 100 go on to the purchase.
        if (Wallet.Coins.Amount < price)
        {
            GUIUtils.OpenCoinShop();
            return;
        }
        Audio.Play("cash");
        // The batch groups the spent coins and the new hearts into one save. Hearts are given only
        // if TrySpend succeeds.
        using (World.Current.Storage.BeginBatch())
        {
            if (Wallet.Coins.TrySpend(price)) giveHearts();
        }
    }
}
