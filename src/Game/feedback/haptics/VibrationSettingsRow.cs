namespace Tarnvik.Feedback;

/// <summary>The row in the settings that turns the game controller's vibration on and off, with buttons for testing it.</summary>
internal sealed class VibrationSettingsRow : Image
{
    /// <summary>The vibrations that the player can test, from the least to the most important. More important ones have larger buttons.</summary>
    private static readonly string[] testVibrationNames = ["SoftTap", "Match", "Combo", "Fail", "BigWin"];

    public VibrationSettingsRow() : base("Vibration", Skin.Row.SpriteName)
    {
        Size = (AutoSize, 100);
        var panel = new HapticsSettingsUIMe
        {
            hapticsOnMe = CreateSwitchView("on", "toggle_on", "vibration_on"),
            hapticsOffMe = CreateSwitchView("off", "toggle_off", "vibration_off"),
            VibrationTestButtons = new Row(
                "tests")
            { Anchor = Anchor.Left, Offset = (146, -5), ChildSpacing = 4, Children = [.. testVibrationNames.Select(CreateTestButton)] },
        };
        Add(panel.hapticsOnMe);
        Add(panel.hapticsOffMe);
        Add(panel.VibrationTestButtons);
        Add(new Label("لرزش", TextStyles.ListRowTitle) { Anchor = Anchor.Right, Offset = (-112, -5) });
        Add(panel);
    }

    private HapticsSettingsUIMe VibrationSettings => Get<HapticsSettingsUIMe>()!;

    private void Toggle() => VibrationSettings.ToggleHapticsMe();

    private Button CreateTestButton(string vibrationName, int index) =>
        new(vibrationName, Skin.RoundOrangeButton)
        {
            Size = (24 + 4 * index, 25 + 4 * index), OnClicked = { () => VibrationSettings.Test_virationMe(vibrationName) }
        };

    /// <summary>Creates the switch and the icon for one state of the setting: on or off.</summary>
    private Element CreateSwitchView(string name, string switchSpriteName, string iconSpriteName) => new(name)
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            new Button("switch", switchSpriteName) { Anchor = Anchor.Left, Offset = (14, -4), OnClicked = { Toggle } },
            new Button("btn_vibration", Skin.RoundOrangeButton)
            {
                Anchor = Anchor.Right, Offset = (-16, -3), Size = (78, 81), OnClicked = { Toggle },
                Children = [new Image("icon", iconSpriteName) { Size = (52, 52), Offset = (0, -3) }],
            },
        ],
    };
}
