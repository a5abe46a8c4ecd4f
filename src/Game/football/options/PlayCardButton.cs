namespace Tarnvik.Football;

/// <summary>A button that plays a football card. It can be pressed only once and then disappears.</summary>
internal sealed class PlayCardButton : Button
{
    /// <param name="isFree">If true, the card isn't used up, and its icon pulses for a few seconds.</param>
    public PlayCardButton(FootballCard card, float size, bool isFree, Action onUsed) : base($"btn_option_{card.Id}", "booster_button")
    {
        Size = (size, size * 1.03f);
        var title = UiFactory.CreatePanelImage(Skin.Tooltip, size * 1.12f, size * 0.32f)
            .WithChildren(FootballUi.CreateTextLine(card.Name, FootballUi.SmallTextStyle with { FontSize = size * 0.165f }, size));
        var icon = card.CreateIcon(size * 0.64f).WithOffsetFromTopCentre(0, size * 0.48f);
        this.WithChildren(icon, title.WithOffsetFromTopCentre(0, size * 1.1f));
        if (isFree) PulseIconBriefly(icon);
        else Add(FootballUi.CreateBadge($"{CardCollection.options_value_masraf(card.Id)}").At(size * 0.86f, size * 0.14f));
        OnClicked.Add(() =>
        {
            if (!isFree) CardCollection.Add(card.Id, -1);
            IsTouchable = false;
            OnClicked.Clear();
            onUsed();
            if (card.Kind == FootballCardKind.Trick) Add(new send_option_defaii(endMotion: (240, 960)));
            else this.ScaleTo(0, 0.2f).WithEase(Easings.InBack).OnCompleted(Destroy);
        });
    }

    private static void PulseIconBriefly(Image icon)
    {
        var pulse = icon.Add(new motion_zaraban_ui());
        pulse.CallAfter(5, () => pulse.ejzeScale = false);
    }
}
