/*
 * Builds a card button that can be played once: a press takes a card from the collection unless it
 * is lent, runs the caller's action, and then starts the closing motion that fits the kind.
 */
namespace Tarnvik.Football;

/// <summary>A card on offer beside the ball.</summary>
internal sealed class OptionButton : Button
{
    /// <param name="lent">It costs no card, and beats to be noticed.</param>
    public OptionButton(OptionCard option, float size, bool lent, Action use) : base($"btn_option_{option.Id}", "booster_button")
    {
        Size = (size, size * 1.03f);
        var title = UiParts.Box(Skin.Tooltip, size * 1.12f, size * 0.32f)
            .With(FootballUi.TextLine(option.Name, FootballUi.Small with { Size = size * 0.165f }, size));
        var icon = option.Icon(size * 0.64f).FromTop(0, size * 0.48f);
        this.With(icon, title.FromTop(0, size * 1.1f));
        if (lent) PulseBriefly(icon);
        else Add(FootballUi.Badge($"{CardCollection.options_value_masraf(option.Id)}").At(size * 0.86f, size * 0.14f));
        Clicked.Add(() =>
        {
            if (!lent) CardCollection.Add(option.Id, -1);
            // Both steps come before use, because the button stays on screen during its closing
            // motion and a second press must not play the card again.
            Touchable = false;
            Clicked.Clear();
            use();
            // A trick gets a motion of its own, and the other kinds shrink for 0.2 seconds before
            // the button is destroyed.
            if (option.Kind == OptionKind.Trick) Add(new send_option_defaii(endMotion: (240, 960)));
            else this.ScaleTo(0, 0.2f).WithEase(Eases.InBack).Then(Destroy);
        });
    }

    private static void PulseBriefly(Image icon)
    {
        var pulse = icon.Add(new motion_zaraban_ui());
        pulse.CallAfter(5, () => pulse.ejzeScale = false);
    }
}
