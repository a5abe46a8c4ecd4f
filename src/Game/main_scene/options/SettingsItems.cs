namespace Tarnvik.MainPage;

/// <summary>What features have in the options. It is built when those are first opened.</summary>
public sealed class SettingsItems
{
    private readonly List<Func<Element>> switchFactories = [], buttonFactories = [];

    internal IEnumerable<Element> CreatedSwitches => switchFactories.Select(static build => build());
    internal IEnumerable<Element> CreatedButtons => buttonFactories.Select(static build => build());

    /// <summary>A row below that of the vibrations, and of its size.</summary>
    public void AddSwitch(Func<Element> createRow) => switchFactories.Add(createRow);

    /// <summary>Buttons stand two in a line, below the player's name.</summary>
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
