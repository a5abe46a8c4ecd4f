namespace Tarnvik.Football;

/// <summary>Offers 20 more seconds when the time of a football level has run out. Accepting also returns the lost heart.</summary>
internal sealed class ExtraTimeOffer(StadiumScene stadium, FootballLevelAttempt attempt, Action continueLevel, Action onLevelLost)
{
    /// <summary>Extra time is free until the player has won the level with this number. After that, it costs coins.</summary>
    private const int LastLevelWithFreeExtraTime = 4;

    private const string ContinueOfferText = "با 20 ثانیهٔ دیگر ادامه بده";

    private int Number_pishnahadDadeSHode;

    private int ExtraTimePrice => FootballLevelProgress.HighestWonLevel < LastLevelWithFreeExtraTime ? 0 : 100 * Math.Min(Number_pishnahadDadeSHode + 1, 3);

    public void vaght_tamamShod()
    {
        Audio.Play("whistle");
        using (World.Current.Storage.BeginBatch())
        {
            FootballWinStreak.IsStreakBroken = true;
            Player.HasUnsentChanges = true;
            Hearts.SpendHearts();
            FootballLevelProgress.GiveCollectedGems(attempt);
            World.Current.Storage.TrySave();
        }
        var text = ContinueOfferText + (Hearts.AreHeartsInfinite ? "." : " و قلبت را پس بگیر.");
        ShowOffer("pishnahad", "وقت تمام شد!", "booster_extra_time", text, bishtarFekrKon);
    }

    /// <summary>Offers extra time once more if the player would lose a win streak. Otherwise, ends the level as lost.</summary>
    private void bishtarFekrKon()
    {
        var streak = FootballWinStreak.numberEftekhar;
        if (streak == 0) cancel_pishnahad();
        else ShowOffer("panel_bishtarFekrKon", "کفش افتخارت میرود!", FootballWinStreak.GetIconSpriteName(streak),
            ContinueOfferText + " و کفش افتخارت را نگه دار.", cancel_pishnahad);
    }

    private void ShowOffer(string name, string title, string spriteName, string text, Action onDeclined)
    {
        var dialog = new Dialog(name, title, 660) { IsUnrequestedOffer = true }.AddCloseButton(onDeclined);
        var acceptButton = ExtraTimePrice == 0
            ? FootballUi.CreateWideButton("baziMikonam_free", Skin.GreenButton, "رایگان", dialog.CreateCloseHandler(raand_alan_free))
            : FootballUi.CreatePriceButton(
                "baziMikonam_nofree", Skin.GreenButton, ExtraTimePrice, "coin",
                () => PurchaseWindow.TryBuy(stadium, ExtraTimePrice, dialog.CreateCloseHandler(raand_alan)));
        stadium.Open(dialog.WithChildren(
            UiFactory.CreateLightRays(400).WithOffsetFromTopCentre(0, 250), UiFactory.CreateIcon(spriteName, 210).WithOffsetFromTopCentre(0, 250),
            UiFactory.CreateWrappedLabel(text, TextStyles.Heading, 560, 110).WithOffsetFromTopCentre(0, 450),
            acceptButton.WithOffsetFromTopCentre(144, 566),
            FootballUi.CreateWideButton("btn_decline", Skin.GreyButton, "نه", dialog.CloseIfInteractable).WithOffsetFromTopCentre(-144, 566),
            new BalanceCounter("coins", "coin").ShowBalance(Wallet.Coins).WithOffsetFromTopCentre(120, -70),
            NoHeartsWindow.CreateHeartCounter().WithOffsetFromTopCentre(-120, -70)));
    }

    private void raand_alan()
    {
        Number_pishnahadDadeSHode++;
        raand_alan_free();
    }

    private void raand_alan_free()
    {
        FootballWinStreak.IsStreakBroken = false;
        Hearts.Add();
        continueLevel();
    }

    /// <summary>Ends the level as lost, after the player has declined the last offer of extra time.</summary>
    private void cancel_pishnahad()
    {
        FootballWinStreak.EndStreak();
        World.Current.Storage.TrySave();
        Audio.Play("Lose");
        onLevelLost();
    }
}
