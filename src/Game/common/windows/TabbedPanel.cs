namespace Tarnvik.Common;

/// <summary>A light panel with tabs along its upper edge. A tab's content is built when the tab is first selected, and then cached.</summary>
public sealed class TabbedPanel : Element
{
    public const float TabHeight = 64;

    private static readonly TextStyle selectedTabText = TextStyles.Body with { Size = 28 }, otherTabText = TextStyles.Heading with { Size = 26, Outline = 3 };

    /// <param name="Build">Creates the tab's content. Called once; after that, selecting the tab only activates the content.</param>
    public sealed record Tab(string Name, string Text, Func<Element> Build);

    private readonly Image field = new("field", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Stretch, Margin = new(0, TabHeight, 0, 0) };
    private readonly Dictionary<Tab, Element> built = [];
    private readonly Dictionary<Tab, Button> buttons = [];

    /// <param name="tabs">From right to left. The first one is selected.</param>
    public TabbedPanel(string name, params Tab[] tabs) : base(name)
    {
        Add(field);
        SetTabs(tabs);
    }

    public Tab? SelectedTab { get; private set; }

    /// <summary>Replaces the tabs. A tab that is also in the new list keeps its content.</summary>
    public void SetTabs(params Tab[] tabs)
    {
        foreach (var button in buttons.Values) button.Destroy();
        buttons.Clear();
        foreach (var (i, tab) in tabs.Index())
        {
            var (from, to) = (0.96f - 0.92f * (i + 1) / tabs.Length, 0.96f - 0.92f * i / tabs.Length);
            Add(buttons[tab] = new Button(tab.Name, Skin.TabOff, tab.Text)
            {
                Anchor = new Anchor((from, 0), (to, 0)), Size = (Auto, TabHeight + 10), Clicked = { () => SelectTab(tab) },
            });
        }
        if (tabs.Length > 0) SelectTab(SelectedTab != null && tabs.Contains(SelectedTab) ? SelectedTab : tabs[0]);
    }

    public void SelectTab(Tab tab)
    {
        SelectedTab = tab;
        foreach (var (one, button) in buttons)
        {
            button.Show((one == tab ? Skin.TabOn : Skin.TabOff).SpriteName);
            button.Label.Style = one == tab ? selectedTabText : otherTabText;
            // The selected tab is drawn in front of the panel's border, the others behind it.
            button.SiblingIndex = one == tab ? int.MaxValue : 0;
        }
        foreach (var (one, content) in built) content.Active = one == tab;
        if (!built.ContainsKey(tab)) field.Add(built[tab] = tab.Build());
    }
}
