namespace Tarnvik.Football;

/// <summary>A card on offer beside the ball.</summary>
internal sealed class OptionButton : Button
{
    /// <param name="lent">It costs no card, and beats to be noticed.</param>
    public OptionButton(MatchOption option, float size, bool lent, Action use) : base($"btn_option_{option.Id}", "booster_button")
    {
        Size = (size, size * 1.03f);
        var title = Parts.Box(Skin.Tooltip, size * 1.12f, size * 0.32f)
            .With(Props.Line(option.Name, Props.Small with { Size = size * 0.165f }, size));
        var icon = option.Icon(size * 0.64f).FromTop(0, size * 0.48f);
        this.With(icon, title.FromTop(0, size * 1.1f));
        if (lent) Beat(icon);
        else Add(Props.Badge($"{Locker.options_value_masraf(option.Id)}").At(size * 0.86f, size * 0.14f));
        Click.Add(() =>
        {
            if (!lent) Locker.Add(option.Id, -1);
            Touchable = false;
            Click.Clear();
            use();
            if (option.Kind == OptionKind.Trick) Add(new send_option_defaii(endMotion: (240, 960)));
            else this.ScaleTo(0, 0.2f).With(Eases.InBack).Then(Destroy);
        });
    }

    private static void Beat(Image icon)
    {
        var pulse = icon.Add(new motion_zaraban_ui());
        pulse.Later(5, () => pulse.ejzeScale = false);
    }
}
