namespace Tarnvik.Football;

/// <summary>The buttons for the three help cards in football levels. If the player doesn't own an unlocked card, its button offers the card for sale.</summary>
internal sealed class HelpCardButtons(StadiumScene stadium, ShootoutScreen shootout, int level)
{
    private const float ButtonSize = 104;

    /// <summary>
    /// The plus sign on a card's buy button pulses from time to time. If RoundsPerPlusSignPulse is 4, the plus sign pulses in about one of four rounds.
    /// </summary>
    private static readonly Dictionary<int, (int UnlockLevel, int RoundsPerPlusSignPulse)> buttonSettingsByCardId = new()
    {
        [FootballCard.ShieldCardId] = (2, 4),
        [FootballCard.StrongShieldCardId] = (4, 2),
        [FootballCard.FrozenKeeperCardId] = (6, 2),
    };

    private bool zaraban;

    /// <param name="isFirstRound">True in the first round of a level. If the level unlocks a card, the player can't use any other card in this round.</param>
    public void instanstiate_panel_hamlei_marhaleii(bool isFirstRound)
    {
        zaraban = false;
        var hasNew = isFirstRound && buttonSettingsByCardId.Values.Any(candidate => candidate.UnlockLevel == level);
        foreach (var (index, cardId) in FootballCardSelector.PowerUpCardIds.Index())
        {
            // In extra time, a card that was played before the time ran out is still active.
            if (shootout.ActiveCardEffects.IsHelpCardActive(FootballCard.GetById(cardId))) continue;
            var button = Build(FootballCard.GetById(cardId), 652 - 122 * index);
            button.IsInteractable &= !hasNew || buttonSettingsByCardId[cardId].UnlockLevel == level || !CardCollection.OwnsCard(cardId);
        }
    }

    private Button Build(FootballCard card, float x)
    {
        var button = level < buttonSettingsByCardId[card.Id].UnlockLevel ? CreateLockedButton(card)
            : CardCollection.OwnsCard(card.Id) ? new PlayCardButton(card, ButtonSize, isFree: false, () => shootout.ActiveCardEffects.active_option(card.Id))
            : CreateBuyButton(card, x);
        shootout.CardButtonLayer.Add(button.At(x, 1084));
        return button;
    }

    private static Button CreateLockedButton(FootballCard card) =>
        new Button($"lock_option_{card.Id}", "booster_button") { Size = (ButtonSize, ButtonSize), IsInteractable = false }
            .WithChildren(UiFactory.CreateIcon("lock", 56));

    private Button CreateBuyButton(FootballCard card, float x)
    {
        var plus = UiFactory.CreatePanelImage(Skin.GreenBadge, 44, 46, "plus").WithChildren(UiFactory.CreateIcon("plus", 30)).At(90, 14);
        if (!zaraban && (zaraban = World.Current.EffectsRandom.NextInRange(0, buttonSettingsByCardId[card.Id].RoundsPerPlusSignPulse) == 0))
            plus.Add(new motion_zaraban_ui());
        var button = new Button($"btn_plus_{card.Id}", "booster_button") { Size = (ButtonSize, ButtonSize) }.WithChildren(card.CreateIcon(66), plus);
        button.OnClicked.Add(() => onClick_plus_in_panel_hamlei_marhaleii(card, button, x));
        return button;
    }

    private void onClick_plus_in_panel_hamlei_marhaleii(FootballCard card, Button button, float x)
    {
        shootout.stop_timeMarhale = true;
        stadium.Open(PurchaseWindow.CreateForCard(stadium, card, onClosed: () =>
        {
            shootout.stop_timeMarhale = false;
            if (!button.Exists() || !CardCollection.OwnsCard(card.Id)) return;
            button.Destroy();
            Build(card, x);
        }));
    }
}
