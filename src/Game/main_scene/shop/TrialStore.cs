/*
 * Sells products for days of waiting, whose balance TrialStoreBalance keeps. Purchase looks up the
 * product, shows a window on its own canvas and returns before the player has answered. The answer
 * arrives in Yes or No, which close the window and then call succeeded or failed. TrialStoreWindow
 * compares the price with the balance, and offers a button that buys only if there are enough
 * days.
 */
namespace Tarnvik.MainPage;

/// <summary>Takes no money: it says so, asks, and hands over. What it gives is earned by waiting, so that coins keep their worth.</summary>
public sealed class TrialStore : IStoreService
{
    private const int NotOwnedCode = 8, UnknownProductCode = 10;

    public string Payload { private get; set; } = "";

    public void Initialise(Action<int, string> failed, Action succeeded)
    {
        TrialStoreBalance.StartCounting();
        succeeded();
    }

    /// <summary>All that it sells is used up at once.</summary>
    public void CheckInventory(int product, Action<int, string> failed, Action<PurchaseRecord, int> succeeded) =>
        failed(NotOwnedCode, "the player does not own it");

    public void Purchase(int product, Action<int, string> failed, Action<PurchaseRecord, int> succeeded)
    {
        // At returns null for a negative index or one past the end. The caller then gets an error
        // code, and no window opens.
        if (Products.At(product) is not { } wanted)
        {
            failed(UnknownProductCode, "there is no such product");
            return;
        }
        var canvas = new Canvas("TrialStore", Layers.Windows, 10);
        // Yes and No use this variable through Close and are passed to Build before it has its
        // result, so the compiler requires a value beforehand.
        Window? window = null;
        canvas.Add(window = TrialStoreWindow.Build(wanted, Yes, No));
        World.Current.Scenes.Add(canvas);

        void Close()
        {
            window?.Close();
            // The canvas is destroyed 0.2 seconds after the window is told to close, not together
            // with it.
            World.Current.Tweens.CallAfter(0.2f, canvas.Destroy, canvas).InRealTime();
        }

        void Yes()
        {
            Close();
            var token = Guid.NewGuid().ToString("N");
            // The batch stays open until Yes returns, so both the spending of the days and the
            // call of succeeded happen inside it. The balance is not checked here: Yes relies on
            // the window to offer its button only if the days suffice.
            using var _ = World.Current.Store.Batch();
            TrialStoreBalance.SpendDays(TrialStoreBalance.PriceInDays(wanted));
            succeeded(new PurchaseRecord(wanted.Id, token[..8], token), product);
        }

        // Also runs for the back key, and for the only button of the window that tells the player
        // to wait, so these count as declined too.
        void No()
        {
            Close();
            failed(IStoreService.DeclinedCode, "declined");
        }
    }
}

internal static class TrialStoreWindow
{
    private const string Title = "فروشگاه آزمایشی", FreeNotice = "اینجا پولی از تو گرفته نمیشود؛\n";

    /// <summary>Offers the product, or says in how many days it comes.</summary>
    public static Window Build(Product wanted, Action yes, Action no)
    {
        // With a price of 6 days and a balance of 4, missing is 2, and the window only says how
        // long to wait. With a balance of 9, missing is -3, and the player can buy.
        var (price, missing) = (TrialStoreBalance.PriceInDays(wanted), TrialStoreBalance.PriceInDays(wanted) - TrialStoreBalance.AvailableDays);
        var terms = missing > 0 ? $"بهایش پول نیست، {price} روز صبر است.\n{missing} روز دیگر میتوانی آن را بگیری."
            : price > 0 ? $"{FreeNotice}بهایش {price} روز صبر است و {TrialStoreBalance.AvailableDays} روز ذخیره داری."
            : $"{FreeNotice}خرید فقط برای آزمایش است.";
        return new(missing > 0 ? "Panel_trial_later" : "Panel_trial_store", Skin.WindowPanel)
        {
            Size = (MenuParts.Width, 560), Offset = (0, -20), Back = no,
            Children =
            [
                Panels.Plaque(Title, 470),
                new Image("field", Skin.InnerPanel.SpriteName)
                {
                    Anchor = Anchor.Top, Offset = (0, 92), Size = (592, 318),
                    Children =
                    [
                        new Image("picture", wanted.SpriteName) { Anchor = Anchor.Top, Offset = (0, 18), Size = (150, 150) },
                        new Label(ShopView.TitleOf(wanted), TextStyles.Name) { Anchor = Anchor.Top, Offset = (0, 168), Size = (540, 44) },
                        new Label("terms", terms, TextStyles.Secondary) { Anchor = Anchor.Top, Offset = (0, 214), Size = (520, 84), Wraps = true, MinFontSize = 22 },
                    ],
                },
                new Row("answers")
                {
                    Anchor = Anchor.Bottom, Offset = (0, -44), Gap = 20, FromRight = true,
                    Children = missing > 0
                        ? [new Button("btn_ok", Skin.GreenButton, "باشه") { Size = (278, 84), Clicked = { no } }]
                        :
                        [
                            new Button("btn_yes", Skin.GreenButton, "میخواهم") { Size = (278, 84), TakesMoney = true, Clicked = { yes } },
                            new Button("btn_no", Skin.GreyButton, "نه") { Size = (278, 84), Clicked = { no } },
                        ],
                },
            ],
        };
    }
}
