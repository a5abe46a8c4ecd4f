namespace Tarnvik.MainPage;

/// <summary>Takes no money: it says so, asks, and hands over. One purchase a day, so that coins keep their worth.</summary>
public sealed class TrialStore : IStoreService
{
    private const int NotOwned = 8, UnknownProduct = 10;

    /// <summary>Under which the day of the last purchase is stored.</summary>
    private const string DayKey = "trial_store_day";

    public string Payload { private get; set; } = "";

    private static int Today => World.Current.Clock.LocalNow.DayOfYear;
    private static bool IsUsedUp => ShopSettings.Current.OnePurchaseADay && World.Current.Store.Int(DayKey) == Today;

    public void Initialise(Action<int, string> failed, Action succeeded) => succeeded();

    /// <summary>All that it sells is used up at once.</summary>
    public void CheckInventory(int product, Action<int, string> failed, Action<PurchaseRecord, int> succeeded) =>
        failed(NotOwned, "the player does not own it");

    public void Purchase(int product, Action<int, string> failed, Action<PurchaseRecord, int> succeeded)
    {
        if (Products.At(product) is not { } wanted)
        {
            failed(UnknownProduct, "there is no such product");
            return;
        }
        var canvas = new Canvas("TrialStore", Layers.Windows, 10);
        Window? window = null;
        canvas.Add(window = IsUsedUp ? TrialStoreWindow.Tomorrow(No) : TrialStoreWindow.Build(wanted, Yes, No));
        World.Current.Scenes.Add(canvas);

        void Close()
        {
            window?.Close();
            World.Current.Tweens.After(0.2f, canvas.Destroy, canvas).InRealTime();
        }

        void Yes()
        {
            Close();
            var token = Guid.NewGuid().ToString("N");
            using var _ = World.Current.Store.Batch();
            World.Current.Store.Set(DayKey, Today);
            succeeded(new PurchaseRecord(wanted.Id, token[..8], token), product);
        }

        void No()
        {
            Close();
            failed(IStoreService.Declined, "declined");
        }
    }
}

internal static class TrialStoreWindow
{
    private const string Title = "فروشگاه آزمایشی";

    public static Window Build(Product wanted, Action yes, Action no) => new("Panel_trial_store", Skin.Window)
    {
        Size = (MenuParts.Width, 560), Offset = (0, -20), Back = no,
        Children =
        [
            Panels.Plaque(Title, 470),
            new Image("field", Skin.Inner.Picture)
            {
                Anchor = Anchor.Top, Offset = (0, 92), Size = (592, 318),
                Children =
                [
                    new Image("picture", wanted.Picture) { Anchor = Anchor.Top, Offset = (0, 18), Size = (150, 150) },
                    new Label(ShopView.Titled(wanted), Type.Name) { Anchor = Anchor.Top, Offset = (0, 168), Size = (540, 44) },
                    new Label(Terms, Type.Second) { Anchor = Anchor.Top, Offset = (0, 214), Size = (520, 84), Wraps = true, SmallestSize = 22 },
                ],
            },
            new Row("answers")
            {
                Anchor = Anchor.Bottom, Offset = (0, -44), Gap = 20, FromRight = true,
                Children =
                [
                    new Button("btn_yes", Skin.Green, "میخواهم") { Size = (278, 84), TakesMoney = true, Click = { yes } },
                    new Button("btn_no", Skin.Grey, "نه") { Size = (278, 84), Click = { no } },
                ],
            },
        ],
    };

    /// <summary>Today's purchase has been made.</summary>
    public static Window Tomorrow(Action done) => Panels.Ask("Panel_trial_tomorrow", Title, "امروز هدیهات را گرفتی؛ فردا باز بیا",
        new Button("btn_ok", Skin.Green, "باشه") { Click = { done } });

    private static string Terms => ShopSettings.Current.OnePurchaseADay
        ? "اینجا پولی از تو گرفته نمیشود؛\nهر روز یکی از اینها هدیهٔ توست."
        : "اینجا پولی از تو گرفته نمیشود؛\nخرید فقط برای آزمایش است.";
}
