namespace Tarnvik.LevelUi;

/// <summary>A row in the settings with an icon, a name and a switch. Clicking the icon also toggles the switch.</summary>
internal class SettingsSwitchRow : Image
{
    public SettingsSwitchRow(string name, string text, PanelStyle buttonStyle, string onSpriteName, string offSpriteName) : base(name, Skin.Row.SpriteName)
    {
        Size = (AutoSize, 100);
        var icon = new Image("icon", offSpriteName) { Size = (52, 52), Offset = (0, -3) };
        ToggleSwitch.OnChanged.Add(isOn => icon.ShowSprite(isOn ? onSpriteName : offSpriteName));
        this.WithChildren(
            new Button($"btn_{name}", buttonStyle)
            {
                Anchor = Anchor.Right, Offset = (-16, -3), Size = (78, 81), IsToggleButton = true, OnClicked = { ToggleSwitch.SwitchIfUsable },
                Children = [icon],
            },
            new Label(text, TextStyles.ListRowTitle) { Anchor = Anchor.Right, Offset = (-112, -5) },
            ToggleSwitch);
    }

    public Toggle ToggleSwitch { get; } = Skin.CreateToggle("switch").WithAnchor(Anchor.Left, (14, -4));
}
