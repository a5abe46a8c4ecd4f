namespace Tarnvik.Feedback;

/// <summary>A line of the settings: whether the controller trembles, and a few tremblings to try.</summary>
internal sealed class VibrationRow : Image
{
    /// <summary>From soft to strong; the buttons grow with them.</summary>
    private static readonly string[] testNames = ["SoftTap", "Match", "Combo", "Fail", "BigWin"];

    public VibrationRow() : base("Vibration", Skin.Row.SpriteName)
    {
        Size = (Auto, 100);
        var panel = new HapticsSettingsUIMe
        {
            hapticsOnMe = CreateStateView("on", "toggle_on", "vibration_on"),
            hapticsOffMe = CreateStateView("off", "toggle_off", "vibration_off"),
            TestButtons = new Row("tests") { Anchor = Anchor.Left, Offset = (146, -5), Gap = 4, Children = [.. testNames.Select(CreateTestButton)] },
        };
        Add(panel.hapticsOnMe);
        Add(panel.hapticsOffMe);
        Add(panel.TestButtons);
        Add(new Label("لرزش", TextStyles.Name) { Anchor = Anchor.Right, Offset = (-112, -5) });
        Add(panel);
    }

    private HapticsSettingsUIMe SettingsPanel => Get<HapticsSettingsUIMe>()!;

    private void Toggle() => SettingsPanel.ToggleHapticsMe();

    private Button CreateTestButton(string name, int at) =>
        new(name, Skin.RoundOrangeButton) { Size = (24 + 4 * at, 25 + 4 * at), Clicked = { () => SettingsPanel.Test_virationMe(name) } };

    /// <summary>The switch and the picture beside the name, as they are in one state.</summary>
    private Element CreateStateView(string name, string power, string picture) => new(name)
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            new Button("switch", power) { Anchor = Anchor.Left, Offset = (14, -4), Clicked = { Toggle } },
            new Button("btn_vibration", Skin.RoundOrangeButton)
            {
                Anchor = Anchor.Right, Offset = (-16, -3), Size = (78, 81), Clicked = { Toggle },
                Children = [new Image("icon", picture) { Size = (52, 52), Offset = (0, -3) }],
            },
        ],
    };
}
