namespace Tarnvik.MainPage;

/// <summary>The switches and buttons that features add to the settings window. They are created when the window is first opened.</summary>
public sealed class SettingsWindowControls
{
    private readonly List<Func<Element>> switchFactories = [], buttonFactories = [];

    internal IEnumerable<Element> CreatedSwitches => switchFactories.Select(static build => build());
    internal IEnumerable<Element> CreatedButtons => buttonFactories.Select(static build => build());

    /// <summary>Adds a switch to the settings window, below the vibration switch.</summary>
    public void AddSwitch(Func<Element> createRow) => switchFactories.Add(createRow);

    /// <summary>Adds a button below the player's name and invite code. The buttons are arranged in two columns.</summary>
    public void AddButton(string name, PanelStyle style, string iconSpriteName, string text, Action onClicked) => buttonFactories.Add(() =>
    {
        var button = new Button(name, style, text)
        {
            OnClicked = { onClicked },
            Children = [new Image("icon", iconSpriteName) { Anchor = Anchor.Right, Offset = (-18, -4), Size = (48, 48), KeepsAspectRatio = true }],
        };
        button.Label.Offset = (-24, -5);
        button.Label.Size = (196, 50);
        button.Label.MinFontSize = 20;
        return button;
    });
}
