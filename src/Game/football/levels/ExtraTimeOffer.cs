namespace Tarnvik.Football;

/// <summary>The time of a level has run out: that costs a heart, unless twenty seconds more are taken.</summary>
internal sealed class ExtraTimeOffer(StadiumScene stadium, LevelTally tally, Action goOn, Action lost)
{
    /// <summary>Who has won fewer levels gets the seconds for nothing.</summary>
    private const int FreeBelowLevel = 4;

    private const string ContinueText = "با 20 ثانیهٔ دیگر ادامه بده";

    private int Number_pishnahadDadeSHode;

    private int Price => FootballProgress.HighestLevel < FreeBelowLevel ? 0 : 100 * Math.Min(Number_pishnahadDadeSHode + 1, 3);

    public void vaght_tamamShod()
    {
        Audio.Play("whistle");
        HonourStreak.HasLostLevel = true;
        Player.HasUnsentChanges = true;
        Hearts.Spend();
        FootballProgress.PayCollectedGems(tally);
        World.Current.Store.TrySave();
        var words = ContinueText + (Hearts.IsInfinite ? "." : " و قلبت را پس بگیر.");
        ShowOffer("pishnahad", "وقت تمام شد!", "booster_extra_time", words, bishtarFekrKon);
    }

    /// <summary>Who has a streak to lose is asked once more.</summary>
    private void bishtarFekrKon()
    {
        var streak = HonourStreak.numberEftekhar;
        if (streak == 0) cancel_pishnahad();
        else ShowOffer("panel_bishtarFekrKon", "کفش افتخارت میرود!", HonourStreak.ShoeSprite(streak), ContinueText + " و کفش افتخارت را نگه دار.", cancel_pishnahad);
    }

    private void ShowOffer(string name, string title, string picture, string words, Action decline)
    {
        var dialog = new Dialog(name, title, 660) { IsOffer = true }.WithCloseButton(decline);
        var accept = Price == 0
            ? FootballUi.WideButton("baziMikonam_free", Skin.GreenButton, "رایگان", dialog.CloseThen(raand_alan_free))
            : FootballUi.PriceButton("baziMikonam_nofree", Skin.GreenButton, Price, "coin", () => PurchaseWindow.TryPay(stadium, Price, dialog.CloseThen(raand_alan)));
        stadium.Open(dialog.With(
            UiParts.Rays(400).FromTop(0, 250), UiParts.Icon(picture, 210).FromTop(0, 250),
            UiParts.WrappedLabel(words, TextStyles.Heading, 560, 110).FromTop(0, 450),
            accept.FromTop(144, 566), FootballUi.WideButton("btn_decline", Skin.GreyButton, "نه", dialog.Dismiss).FromTop(-144, 566),
            new CounterPill("coins", "coin").Bind(Wallet.Coins).FromTop(120, -70), NoHeartsWindow.HeartCounter().FromTop(-120, -70)));
    }

    private void raand_alan()
    {
        Number_pishnahadDadeSHode++;
        raand_alan_free();
    }

    private void raand_alan_free()
    {
        HonourStreak.HasLostLevel = false;
        Hearts.Add();
        goOn();
    }

    /// <summary>The level is lost for good.</summary>
    private void cancel_pishnahad()
    {
        HonourStreak.EndStreak();
        World.Current.Store.TrySave();
        Audio.Play("Lose");
        lost();
    }
}
