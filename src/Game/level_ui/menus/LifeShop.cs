/*
 * Builds a window, hidden at first, that offers more hearts: a refill for coins, an hour of
 * endless hearts if that has a price, and a button to an inbox. Build lays out the elements and
 * passes several of them to a LIFESAddCounter component. Both purchases end in BuyHearts, which
 * takes a price and the action that hands over the goods, so the coin check and the payment exist
 * once.
 */
namespace Tarnvik.LevelUi;

/// <summary>No heart left: one comes back by itself, all of them for coins. Either way the level that was wanted begins.</summary>
internal static class LifeShop
{
    public static Window Build()
    {
        var title = MenuParts.RibbonTitle();
        var time = new Label("time", "", TextStyles.Amount with { Size = 64 }) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 372) };
        var wait = new Element("wait") { Anchor = Anchor.Stretch }.With(
            new Label("تا قلب بعدی", TextStyles.Heading) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 302) }, time);
        var row = new Row("hearts") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 196), Gap = 6, FromRight = true };
        // Names run from heart_1 up to the total, and each heart begins grey.
        for (var i = 0; i < Hearts.num_heart_total; i++) row.Add(new Image($"heart_{i + 1}", "heart_life") { Size = (96, 96), IsGrey = true });

        var window = new Window("LiveShop", Skin.WindowPanel) { Active = false, Size = (MenuParts.Width, 560), Offset = (0, -20) };
        window.Back = window.Close;
        var price = MenuParts.Price();
        // The refill price is read again at each click, so a change of Prices.Current after the
        // window was built still counts.
        var fill = MenuParts.BuyButton("btn_fill", "پر کن", static () => BuyHearts(Prices.Current.Hearts, Hearts.Fill), price);
        var letters = new Label("letters", "", TextStyles.Counter);
        var inbox = new Button("btn_inbox", Skin.RoundBlueButton)
        {
            Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-96, 350), Size = (100, 104), Clicked = { HeartSlots.use_ghalb_inbox },
            Children =
            [
                new Image("icon", "mail") { Size = (72, 72), Offset = (0, -3) },
                new Image("badge", "badge_red") { Anchor = Anchor.TopRight, Offset = (10, -10), Size = (44, 48), Children = [letters] },
            ],
        };
        window.With(
            MenuParts.Ribbon(title),
            row, wait, inbox, fill,
            MenuParts.CloseButton(window.Close));
        // A price of zero or less leaves this button out. The value is read once here, so its
        // label and its charge agree.
        if (Prices.Current.EndlessHearts > 0) window.Add(InfiniteHeartsButton(Prices.Current.EndlessHearts));
        window.Add(new LIFESAddCounter(title, wait, time, row, price, inbox, letters));
        return window;
    }

    private static Button InfiniteHeartsButton(int price) => new("btn_endless", Skin.RoundOrangeButton)
    {
        Anchor = Anchor.TopLeft, Pivot = (0.5f, 0.5f), Offset = (96, 330), Size = (100, 104), TakesMoney = true,
        Clicked = { () => BuyHearts(price, static () => Hearts.HeartInfinityTimer_instatiate(hours: 1)) },
        Children =
        [
            new Image("icon", "heart_infinite") { Size = (72, 72), Offset = (0, -3) },
            new Label("price", $"یک ساعت\n{price} سکه", TextStyles.Counter) { Anchor = Anchor.Top, Offset = (0, 102) },
        ],
    };

    private static void BuyHearts(int price, Action give)
    {
        // Exactly enough coins pass: at a price of 100, 100 coins buy, while 99 open the coin shop
        // and give nothing.
        if (Wallet.Coins.Amount < price)
        {
            GUIUtils.OpenCoinShop();
            return;
        }
        Audio.Play("cash");
        using (World.Current.Store.Batch())
        {
            // The goods are handed over only if the coins were spent; a failed TrySpend gives
            // nothing.
            if (Wallet.Coins.TrySpend(price)) give();
        }
    }
}
