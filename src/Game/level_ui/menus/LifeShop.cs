using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>No heart left: one comes back by itself, all of them for coins. Either way the level that was wanted begins.</summary>
internal static class LifeShop
{
    public static Window Build()
    {
        var title = MenuParts.RibbonTitle();
        var time = new Label("time", "", Type.Amount with { Size = 64 }) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 372) };
        var row = new Row("hearts") { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 196), Gap = 6, FromRight = true };
        for (var i = 0; i < Hearts.Cap; i++) row.Add(new Image($"heart_{i + 1}", "heart_life") { Size = (96, 96), Grey = true });

        var window = new Window("LiveShop", Skin.Window) { Active = false, Size = (MenuParts.Width, 560), Offset = (0, -20) };
        void Close() => window.Close();
        window.Back = Close;
        var price = new Label("price", "", Type.Main with { Size = 46, Color = Color.Hex("#FFF3A0") }) { Offset = (-128, -6) };
        var fill = MenuParts.MainButton("btn_fill", "پر کن", Fill, new Image("coin", "coin") { Offset = (-50, -6), Size = (62, 62) }, price);
        fill.Label.Offset = (90, -6);
        var letters = new Label("letters", "", Type.Counter);
        var inbox = new Button("btn_inbox", Skin.RoundBlue)
        {
            Anchor = Anchor.TopRight, Pivot = (0.5f, 0.5f), Offset = (-96, 350), Size = (100, 104), Click = { HeartSlots.use_ghalb_inbox },
            Children =
            [
                new Image("icon", "mail") { Size = (72, 72), Offset = (0, -3) },
                new Image("badge", "badge_red") { Anchor = Anchor.TopRight, Offset = (10, -10), Size = (44, 48), Children = [letters] },
            ],
        };
        foreach (var part in (Element[])
        [
            MenuParts.Ribbon(title),
            row, inbox,
            new Label("تا قلب بعدی", Type.Heading) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 302) },
            time, fill,
            MenuParts.CloseButton(Close),
        ]) window.Add(part);
        window.Add(new LIFESAddCounter(title, time, row, price, inbox, letters));
        return window;
    }

    private static void Fill()
    {
        var price = Prices.Current.Hearts;
        if (Wallet.Coins.Amount < price)
        {
            GUIUtils.BuyCoins();
            return;
        }
        SoundBase.Instance.PlayOneShot(SoundBase.Instance.cash);
        using (World.Current.Store.Batch())
        {
            if (Wallet.Coins.TrySpend(price)) Hearts.Fill();
        }
    }
}

/// <summary>Shows when the next heart comes. Who had none goes on to the level as soon as one is there.</summary>
public sealed class LIFESAddCounter(Label title, Label time, Row hearts, Label price, Button inbox, Label letters) : Component, IUpdate
{
    private long shown;
    private bool hadNone;

    protected override void OnEnabled()
    {
        shown = -1;
        hadNone = Hearts.Count == 0;
        title.Text = hadNone ? "قلبت تمام شد" : "قلبها";
        price.Text = Figures.Grouped(Prices.Current.Hearts);
        Hearts.Changed.Add(Look);
        Look();
    }

    protected override void OnDisabled() => Hearts.Changed.Remove(Look);

    public void Update()
    {
        LeadOn();
        var left = Hearts.SecondsToNext;
        if (left == shown) return;
        shown = left;
        time.Text = Figures.Time(left);
    }

    private void Look()
    {
        var count = Hearts.Count;
        for (var i = 0; i < hearts.Children.Count; i++) ((Image)hearts.Children[i]).Grey = i >= count;
        // Hearts that wait in the inbox cost nothing.
        inbox.Active = HeartSlots.Full > 0;
        letters.Text = Figures.Grouped(HeartSlots.Full);
        LeadOn();
    }

    /// <summary>Not from behind the coin shop: a purchase may be under way there.</summary>
    private void LeadOn()
    {
        if (MenuReference.THIS?.GemsShop is { Active: true } || Hearts.Count < (hadNone ? 1 : Hearts.Cap) || !Object.Active) return;
        Object.Active = false;
        if (hadNone) GUIUtils.StartGame();
    }
}
