namespace Tarnvik.MainPage;

/// <summary>What features have in the options. It is built when those are first opened.</summary>
public sealed class OptionRows
{
    private readonly List<Func<Element>> switches = [], buttons = [];

    internal IEnumerable<Element> Switches => switches.Select(static build => build());
    internal IEnumerable<Element> Buttons => buttons.Select(static build => build());

    /// <summary>A row below that of the vibrations, and of its size.</summary>
    public void AddSwitch(Func<Element> row) => switches.Add(row);

    /// <summary>Buttons stand two in a line, below the player's name.</summary>
    public void AddButton(string name, Look look, string icon, string text, Action click) => buttons.Add(() =>
    {
        var button = new Button(name, look, text)
        {
            Click = { click },
            Children = [new Image("icon", icon) { Anchor = Anchor.Right, Offset = (-18, -4), Size = (48, 48), KeepAspect = true }],
        };
        button.Label.Offset = (-24, -5);
        button.Label.Size = (196, 50);
        button.Label.SmallestSize = 20;
        return button;
    });
}
