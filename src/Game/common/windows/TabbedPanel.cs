namespace Tarnvik.Common;

/// <summary>A light panel with tabs along its upper edge. A tab's content is built when the tab is first selected, and then cached.</summary>
public sealed class TabbedPanel : Element
{
    public const float TabHeight = 64;

    private static readonly TextStyle selectedTabTextStyle = TextStyles.BodyText with { FontSize = 28 },
        otherTabTextStyle = TextStyles.Heading with { FontSize = 26, OutlineWidth = 3 };

    /// <param name="Build">Creates the tab's content. Called only when the tab is selected for the first time.</param>
    public sealed record Tab(string Name, string Text, Func<Element> Build);

    private readonly Image field = new("field", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Stretch, Margin = new(0, TabHeight, 0, 0) };
    private readonly Dictionary<Tab, Element> contentByTab = [];
    private readonly Dictionary<Tab, Button> buttonByTab = [];

    /// <param name="tabs">The tabs, from right to left. The first one is selected.</param>
    public TabbedPanel(string name, params Tab[] tabs) : base(name)
    {
        Add(field);
        SetTabs(tabs);
    }

    public Tab? SelectedTab { get; private set; }

    /// <summary>Replaces the tabs. An old tab that is also in the new list keeps its content.</summary>
    public void SetTabs(params Tab[] tabs)
    {
        foreach (var button in buttonByTab.Values) button.Destroy();
        buttonByTab.Clear();
        foreach (var (i, tab) in tabs.Index())
        {
            var (from, to) = (0.96f - 0.92f * (i + 1) / tabs.Length, 0.96f - 0.92f * i / tabs.Length);
            Add(buttonByTab[tab] = new Button(tab.Name, Skin.UnselectedTab, tab.Text)
            {
                Anchor = new Anchor((from, 0), (to, 0)), Size = (AutoSize, TabHeight + 10), OnClicked = { () => SelectTab(tab) },
            });
        }
        if (tabs.Length > 0) SelectTab(SelectedTab != null && tabs.Contains(SelectedTab) ? SelectedTab : tabs[0]);
    }

    public void SelectTab(Tab tab)
    {
        SelectedTab = tab;
        foreach (var (otherTab, button) in buttonByTab)
        {
            button.ShowSprite((otherTab == tab ? Skin.SelectedTab : Skin.UnselectedTab).SpriteName);
            button.Label.Style = otherTab == tab ? selectedTabTextStyle : otherTabTextStyle;
            // The selected tab is drawn in front of the panel's border, the others behind it.
            button.SiblingIndex = otherTab == tab ? int.MaxValue : 0;
        }
        foreach (var (otherTab, content) in contentByTab) content.Active = otherTab == tab;
        if (!contentByTab.ContainsKey(tab)) field.Add(contentByTab[tab] = tab.Build());
    }
}
