namespace Tarnvik.Football;

/// <summary>The two shields and the frozen keeper, which are always at hand in a level: to be used, or bought on the spot.</summary>
internal sealed class LevelAidButtons(StadiumScene stadium, ArenaScreen arena, int level)
{
    private const float ButtonSize = 104;

    /// <summary>The level that opens each, and one in how many rounds its plus beats.</summary>
    private static readonly Dictionary<int, (int Level, int Beats)> unlockRules = new()
    {
        [OptionCard.PlainShieldId] = (2, 4),
        [OptionCard.StrongShieldId] = (4, 2),
        [OptionCard.FrozenKeeperId] = (6, 2),
    };

    private bool zaraban;

    /// <param name="isFirstRound">In the first round of the level that opens one, that one stands alone.</param>
    public void instanstiate_panel_hamlei_marhaleii(bool isFirstRound)
    {
        zaraban = false;
        var hasNew = isFirstRound && unlockRules.Values.Any(one => one.Level == level);
        foreach (var (index, id) in OptionOffers.AidIds.Index())
        {
            var button = Build(OptionCard.Of(id), 652 - 122 * index);
            button.Interactable &= !hasNew || unlockRules[id].Level == level || !CardCollection.Owns(id);
        }
    }

    private Button Build(OptionCard option, float x)
    {
        var button = level < unlockRules[option.Id].Level ? LockedButton(option)
            : CardCollection.Owns(option.Id) ? new OptionButton(option, ButtonSize, lent: false, () => arena.ActiveOptions.active_option(option.Id))
            : BuyButton(option, x);
        arena.OptionButtons.Add(button.At(x, 1084));
        return button;
    }

    private static Button LockedButton(OptionCard option) =>
        new Button($"lock_option_{option.Id}", "booster_button") { Size = (ButtonSize, ButtonSize), Interactable = false }
            .With(UiParts.Icon("lock", 56));

    private Button BuyButton(OptionCard option, float x)
    {
        var plus = UiParts.Box(Skin.GreenBadge, 44, 46, "plus").With(UiParts.Icon("plus", 30)).At(90, 14);
        if (!zaraban && (zaraban = World.Current.CosmeticRandom.Range(0, unlockRules[option.Id].Beats) == 0)) plus.Add(new motion_zaraban_ui());
        var button = new Button($"btn_plus_{option.Id}", "booster_button") { Size = (ButtonSize, ButtonSize) }.With(option.Icon(66), plus);
        button.Clicked.Add(() => onClick_plus_in_panel_hamlei_marhaleii(option, button, x));
        return button;
    }

    private void onClick_plus_in_panel_hamlei_marhaleii(OptionCard option, Button button, float x)
    {
        arena.stop_timeMarhale = true;
        stadium.Open(PurchaseWindow.Of(stadium, option, closed: () =>
        {
            arena.stop_timeMarhale = false;
            if (!button.Exists() || !CardCollection.Owns(option.Id)) return;
            button.Destroy();
            Build(option, x);
        }));
    }
}
