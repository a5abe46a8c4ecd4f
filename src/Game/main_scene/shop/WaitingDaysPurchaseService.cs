/*
 * Sells products for waiting days by asking the player in a window and reporting the answer
 * through callbacks. Initialise must run first, because it stores the day from which the balance
 * grows. Purchase then shows a window on a canvas of its own, and the window's buttons lead back
 * to Yes or No. The window reads the same balance that Yes later reduces, and it connects Yes to a
 * button only if no days are missing.
 */
namespace Tarnvik.MainPage;

/// <summary>A store that takes no real money. The player's balance grows by one each day, and products are paid from this balance.</summary>
public sealed class WaitingDaysPurchaseService : IPurchaseService
{
    private const int ProductNotOwnedErrorCode = 8, UnknownProductErrorCode = 10;

    public string PlayerId { private get; set; } = "";

    public void Initialise(Action<int, string> onFailed, Action onSucceeded)
    {
        // Without a stored start day, the balance would stay at the price of the cheapest product
        // instead of growing.
        WaitingDaysBalance.InitializeBalance();
        onSucceeded();
    }

    /// <summary>Always fails, because each product is used up as soon as the player has bought it.</summary>
    public void CheckInventory(int productIndex, Action<int, string> onFailed, Action<PurchaseRecord, int> onSucceeded) =>
        onFailed(ProductNotOwnedErrorCode, "the player does not own it");

    /// <summary>
    /// Returns before the player has answered, so the result comes later from Yes or No. An unknown
    /// index fails at once, without a window.
    /// </summary>
    public void Purchase(int productIndex, Action<int, string> onFailed, Action<PurchaseRecord, int> onSucceeded)
    {
        if (Products.At(productIndex) is not { } chosenProduct)
        {
            onFailed(UnknownProductErrorCode, "there is no such product");
            return;
        }
        var canvas = new Canvas("TrialStore", Layers.Windows, 10);
        // Assigned before Build runs, because Yes and No use this variable through Close, and C#
        // requires a value when they are passed as delegates.
        Window? window = null;
        canvas.Add(window = WaitingDaysPurchaseWindow.Build(chosenProduct, Yes, No));
        World.Current.Scenes.Add(canvas);

        void Close()
        {
            window?.Close();
            World.Current.Tweens.CallAfter(0.2f, canvas.Destroy, canvas).UseRealTime();
        }

        void Yes()
        {
            Close();
            // The format "N" gives 32 hexadecimal digits without hyphens, so taking the first
            // eight below can't go out of range.
            var token = Guid.NewGuid().ToString("N");
            // The batch lasts until Yes returns, so it covers both the payment and whatever
            // onSucceeded stores.
            using var _ = World.Current.Storage.BeginBatch();
            // Subtract the price from the player's balance, which grows by one each day. If products were free, players could get unlimited coins.
            WaitingDaysBalance.SpendDays(WaitingDaysBalance.CalculatePriceInDays(chosenProduct));
            onSucceeded(new PurchaseRecord(chosenProduct.Id, token[..8], token), productIndex);
        }

        // Also runs for the back key, and for the only button of the window that says how long to
        // wait. A player with too few days is therefore reported as having declined.
        void No()
        {
            Close();
            onFailed(IPurchaseService.PurchaseDeclinedErrorCode, "declined");
        }
    }
}

internal static class WaitingDaysPurchaseWindow
{
    private const string Title = "فروشگاه آزمایشی", FreeNotice = "اینجا پولی از تو گرفته نمیشود؛\n";

    /// <summary>Creates the window that offers a product, or says how many more days the player must wait for it.</summary>
    public static Window Build(Product product, Action onAccepted, Action onDeclined)
    {
        // With a price of 7 days and a balance of 3, 4 days are missing. A balance of -2 makes it
        // 9. Zero or less means that the player can pay now.
        var (priceDays, missingDays) = (WaitingDaysBalance.CalculatePriceInDays(product),
            WaitingDaysBalance.CalculatePriceInDays(product) - WaitingDaysBalance.AvailableDays);
        // Missing days are checked first, so the other two texts appear only if the player can
        // buy. The last one is for a price of 0 days, which results when RialsADay isn't positive.
        var termsText = missingDays > 0 ? $"بهایش پول نیست، {priceDays} روز صبر است.\n{missingDays} روز دیگر میتوانی آن را بگیری."
            : priceDays > 0 ? $"{FreeNotice}بهایش {priceDays} روز صبر است و {WaitingDaysBalance.AvailableDays} روز ذخیره داری."
            : $"{FreeNotice}خرید فقط برای آزمایش است.";
        return new(missingDays > 0 ? "Panel_trial_later" : "Panel_trial_store", Skin.WindowPanel)
        {
            Size = (WindowParts.DefaultWindowWidth, 560), Offset = (0, -20), BackKeyAction = onDeclined,
            Children =
            [
                WindowBuilder.CreateTitlePlaque(Title, 470),
                new Image("field", Skin.InnerPanel.SpriteName)
                {
                    Anchor = Anchor.Top, Offset = (0, 92), Size = (592, 318),
                    Children =
                    [
                        new Image("picture", product.SpriteName) { Anchor = Anchor.Top, Offset = (0, 18), Size = (150, 150) },
                        new Label(ShopView.CreateProductTitle(product), TextStyles.ListRowTitle) { Anchor = Anchor.Top, Offset = (0, 168), Size = (540, 44) },
                        new Label("terms", termsText, TextStyles.SecondaryText)
                        {
                            Anchor = Anchor.Top, Offset = (0, 214), Size = (520, 84), WrapsLines = true, MinFontSize = 22
                        },
                    ],
                },
                new Row("answers")
                {
                    Anchor = Anchor.Bottom, Offset = (0, -44), ChildSpacing = 20, IsRightToLeft = true,
                    Children = missingDays > 0
                        ? [new Button("btn_ok", Skin.GreenButton, "باشه") { Size = (278, 84), OnClicked = { onDeclined } }]
                        :
                        [
                            new Button("btn_yes", Skin.GreenButton, "میخواهم") { Size = (278, 84), HasCost = true, OnClicked = { onAccepted } },
                            new Button("btn_no", Skin.GreyButton, "نه") { Size = (278, 84), OnClicked = { onDeclined } },
                        ],
                },
            ],
        };
    }
}
