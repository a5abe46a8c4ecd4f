namespace Tarnvik.Feedback;

/// <summary>A line of the settings: whether the controller trembles, and a few tremblings to try.</summary>
internal sealed class VibrationRow : Image
{
    /// <summary>From soft to strong; the buttons grow with them.</summary>
    private static readonly string[] tests = ["SoftTap", "Match", "Combo", "Fail", "BigWin"];

    public VibrationRow() : base("Vibration", Skin.Row.Picture)
    {
        Size = (Auto, 100);
        var panel = new HapticsSettingsUIMe
        {
            hapticsOnMe = Look("on", "toggle_on", "vibration_on"),
            hapticsOffMe = Look("off", "toggle_off", "vibration_off"),
            Tests = new Row("tests") { Anchor = Anchor.Left, Offset = (146, -5), Gap = 4, Children = [.. tests.Select(TestButton)] },
        };
        Add(panel.hapticsOnMe);
        Add(panel.hapticsOffMe);
        Add(panel.Tests);
        Add(new Label("لرزش", Type.Name) { Anchor = Anchor.Right, Offset = (-112, -5) });
        Add(panel);
    }

    private HapticsSettingsUIMe Switches => Get<HapticsSettingsUIMe>()!;

    private void Toggle() => Switches.ToggleHapticsMe();

    private Button TestButton(string name, int at) =>
        new(name, Skin.RoundOrange) { Size = (24 + 4 * at, 25 + 4 * at), Click = { () => Switches.Test_virationMe(name) } };

    /// <summary>The switch and the picture beside the name, as they are in one state.</summary>
    private Element Look(string name, string power, string picture) => new(name)
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            new Button("switch", power) { Anchor = Anchor.Left, Offset = (14, -4), Click = { Toggle } },
            new Button("btn_vibration", Skin.RoundOrange)
            {
                Anchor = Anchor.Right, Offset = (-16, -3), Size = (78, 81), Click = { Toggle },
                Children = [new Image("icon", picture) { Size = (52, 52), Offset = (0, -3) }],
            },
        ],
    };
}
