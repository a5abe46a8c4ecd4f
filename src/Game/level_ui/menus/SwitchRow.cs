namespace Tarnvik.LevelUi;

/// <summary>A line of the settings: a name, and a switch that the picture beside the name presses, too.</summary>
internal class SwitchRow : Image
{
    public SwitchRow(string name, string text, Look look, string on, string off) : base(name, Skin.Row.Picture)
    {
        Size = (Auto, 100);
        var icon = new Image("icon", off) { Size = (52, 52), Offset = (0, -3) };
        Power.Changed.Add(isOn => icon.Show(isOn ? on : off));
        this.With(
            new Button($"btn_{name}", look)
            {
                Anchor = Anchor.Right, Offset = (-16, -3), Size = (78, 81), IsSwitch = true, Click = { Power.Press }, Children = [icon],
            },
            new Label(text, Type.Name) { Anchor = Anchor.Right, Offset = (-112, -5) },
            Power);
    }

    public Toggle Power { get; } = Skin.Switch("switch").Anchored(Anchor.Left, (14, -4));
}
