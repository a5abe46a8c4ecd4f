namespace Tarnvik.Common;

/// <summary>A light field with tabs on its upper edge. What a tab shows is built when it is first chosen, and then kept.</summary>
public sealed class TabbedPanel : Element
{
    /// <summary>The height of the tabs above the field.</summary>
    public const float TabHeight = 64;

    private static readonly TextStyle selectedTabText = TextStyles.Body with { Size = 28 }, otherTabText = TextStyles.Heading with { Size = 26, Outline = 3 };

    /// <param name="Build">Fills the field. It learns of each opening by being switched on.</param>
    public sealed record Tab(string Name, string Text, Func<Element> Build);

    private readonly Image field = new("field", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Stretch, Margin = new(0, TabHeight, 0, 0) };
    private readonly Dictionary<Tab, Element> built = [];
    private readonly Dictionary<Tab, Button> buttons = [];

    /// <param name="tabs">From the right. The first is chosen.</param>
    public TabbedPanel(string name, params Tab[] tabs) : base(name)
    {
        Add(field);
        SetTabs(tabs);
    }

    public Tab? SelectedTab { get; private set; }

    /// <summary>Other tabs take the place of these. What a tab that stays has built is kept.</summary>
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
            // The chosen tab covers the rim of the field; the others stand behind it.
            button.SiblingIndex = one == tab ? int.MaxValue : 0;
        }
        foreach (var (one, content) in built) content.Active = one == tab;
        if (!built.ContainsKey(tab)) field.Add(built[tab] = tab.Build());
    }
}
