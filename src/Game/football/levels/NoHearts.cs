namespace Tarnvik.Football;

/// <summary>No heart is left for a level. As soon as one comes, by itself, from the inbox or for coins, the level goes on.</summary>
internal sealed class NoHearts : Dialog
{
    private NoHearts(Stadium stadium, Action rafe_Kambud) : base("kambubJoon", "قلبهایت تمام شد", 600)
    {
        var inbox = Props.Wide("btn_use_ghalb_inbox", Skin.Blue, $"قلب از نامهها ({HeartSlots.Full})", HeartSlots.use_ghalb_inbox);
        inbox.Interactable = HeartSlots.Full > 0;
        var price = Prices.Current.Hearts;
        this.With(Parts.Icon("heart_broken", 190).FromTop(0, 210), Counter().FromTop(0, 340),
            Props.Line("صبر کن، یا همهٔ قلبها را پر کن.", Type.Heading, 560).FromTop(0, 414), inbox.FromTop(144, 506),
            Props.Priced("btn_fill", Skin.Green, price, "coin", () => Purchase.TryPay(stadium, price, Hearts.Fill)).FromTop(-144, 506));
        Closable();
        Add(new EachFrame(() =>
        {
            // A level that began behind the shop would lose its time there.
            if (Interactable && !stadium.IsShopping && Hearts.Count > 0) Then(rafe_Kambud)();
        }));
    }

    /// <summary>Goes on at once when there is a heart, and spends none.</summary>
    public static void Check(Stadium stadium, Action goOn)
    {
        if (Hearts.Count > 0) goOn();
        else stadium.Open(new NoHearts(stadium, goOn));
    }

    public static CounterPill Counter() => new CounterPill("hearts", "heart_life").BindHearts();
}
