/*
 * Handles the end of the time in a level. vaght_tamamShod takes the heart and marks the streak as
 * lost before it opens the offer, and accepting gives both back and calls goOn. Declining leads
 * through bishtarFekrKon, which asks again if there is a streak, to cancel_pishnahad, which calls
 * lost.
 */
namespace Tarnvik.Football;

/// <summary>The time of a level has run out: that costs a heart, unless twenty seconds more are taken.</summary>
internal sealed class TimeOffers(Stadium stadium, LevelTally tally, Action goOn, Action lost)
{
    /// <summary>Who has won fewer levels gets the seconds for nothing.</summary>
    private const int FreeBelow = 4;

    /// <summary>
    /// The number in this text is not computed. Change it together with ExtraSeconds in LevelRun.
    /// </summary>
    private const string GoOn = "با 20 ثانیهٔ دیگر ادامه بده";

    /// <summary>
    /// Counts the paid continuations in this try, not the offers shown. Free ones leave it
    /// unchanged.
    /// </summary>
    private int Number_pishnahadDadeSHode;

    /// <summary>
    /// From four won levels on, the price goes 100, 200, 300 and then stays at 300.
    /// </summary>
    private int Price => FootballProgress.Highest < FreeBelow ? 0 : 100 * Math.Min(Number_pishnahadDadeSHode + 1, 3);

    public void vaght_tamamShod()
    {
        Audio.Play("whistle");
        Honour.loseEftekhar = true;
        Player.HasNews = true;
        Hearts.Spend();
        FootballProgress.KeepGems(tally);
        World.Current.Store.TrySave();
        var words = GoOn + (Hearts.IsInfinite ? "." : " و قلبت را پس بگیر.");
        Offer("pishnahad", "وقت تمام شد!", "booster_extra_time", words, bishtarFekrKon);
    }

    /// <summary>Who has a streak to lose is asked once more.</summary>
    private void bishtarFekrKon()
    {
        var streak = Honour.numberEftekhar;
        if (streak == 0) cancel_pishnahad();
        else Offer("panel_bishtarFekrKon", "کفش افتخارت میرود!", Honour.Shoe(streak), GoOn + " و کفش افتخارت را نگه دار.", cancel_pishnahad);
    }

    private void Offer(string name, string title, string picture, string words, Action decline)
    {
        var dialog = new Dialog(name, title, 660) { IsOffer = true }.Closable(decline);
        // Both buttons end in raand_alan_free. The paid one gets there through raand_alan, which
        // raises the next price, and only as the follow-up of the purchase.
        var accept = Price == 0
            ? Props.Wide("baziMikonam_free", Skin.Green, "رایگان", dialog.Then(raand_alan_free))
            : Props.Priced("baziMikonam_nofree", Skin.Green, Price, "coin", () => Purchase.TryPay(stadium, Price, dialog.Then(raand_alan)));
        stadium.Open(dialog.With(
            Parts.Rays(400).FromTop(0, 250), Parts.Icon(picture, 210).FromTop(0, 250),
            Parts.Lines(words, Type.Heading, 560, 110).FromTop(0, 450),
            accept.FromTop(144, 566), Props.Wide("btn_decline", Skin.Grey, "نه", dialog.Dismiss).FromTop(-144, 566),
            new CounterPill("coins", "coin").Bind(Wallet.Coins).FromTop(120, -70), NoHearts.Counter().FromTop(-120, -70)));
    }

    private void raand_alan()
    {
        Number_pishnahadDadeSHode++;
        raand_alan_free();
    }

    /// <summary>
    /// Takes back the heart and the streak mark from vaght_tamamShod, then lets the level run on.
    /// </summary>
    private void raand_alan_free()
    {
        Honour.loseEftekhar = false;
        Hearts.Add();
        goOn();
    }

    /// <summary>The level is lost for good.</summary>
    private void cancel_pishnahad()
    {
        Honour.GiveUp();
        World.Current.Store.TrySave();
        Audio.Play("Lose");
        lost();
    }
}
