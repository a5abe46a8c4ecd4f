namespace Tarnvik.LevelUi;

/// <summary>A line of the settings: a name, and a switch that the picture beside the name presses, too.</summary>
internal class SwitchRow : Image
{
    public SwitchRow(string name, string text, PanelStyle look, string on, string off) : base(name, Skin.Row.SpriteName)
    {
        Size = (Auto, 100);
        var icon = new Image("icon", off) { Size = (52, 52), Offset = (0, -3) };
        Switch.Changed.Add(isOn => icon.Show(isOn ? on : off));
        this.With(
            new Button($"btn_{name}", look)
            {
                Anchor = Anchor.Right, Offset = (-16, -3), Size = (78, 81), IsSwitch = true, Clicked = { Switch.Press }, Children = [icon],
            },
            new Label(text, TextStyles.Name) { Anchor = Anchor.Right, Offset = (-112, -5) },
            Switch);
    }

    public Toggle Switch { get; } = Skin.Switch("switch").Anchored(Anchor.Left, (14, -4));
}
