/*
 * Keeps a right-to-left row of tab buttons evenly spaced while tabs are added to it. Each new tab
 * registers its icon, background and lifted part with one shared marker, and its button goes into
 * a list sorted by position in MainTab.AllTabs. Layout, separators and PressTab all work from that
 * list, and a click first selects the tab in the marker and then opens it.
 */
using SkiaSharp;

namespace Tarnvik.MainPage;

/// <summary>The bar at the bottom of the main page, where the player switches between tabs such as the shop and the settings.</summary>
public sealed class BottomTabBar : Element
{
    public const float BarHeight = 136;

    private static readonly TextStyle captionStyle = TextStyles.Heading with { FontSize = 22, OutlineWidth = 3 };
    private static readonly Color separatorShadowColor = Color.FromHex("#2E0C66").WithAlpha(0.6f),
        separatorHighlightColor = Color.FromHex("#B58BFF").WithAlpha(0.5f);

    private readonly Element tabRow = new("tabs") { Anchor = Anchor.Top, Size = (720, BarHeight) };
    private readonly press_mainPage_navarPaiin selectedTabMarker = new();
    private readonly SortedList<int, Button> tabButtons = [];

    internal BottomTabBar() : base("Panel_menu_paein")
    {
        Anchor = Anchor.StretchAlongBottom;
        Size = (AutoSize, BarHeight);
        BlocksTouches = true;
        Add(CreateBackground());
        Add(tabRow);
        Add(selectedTabMarker);
        tabRow.Add(new CustomDrawing("lines", DrawSeparators) { Anchor = Anchor.Stretch });
    }

    internal void Add(MainTab tab, Action openTab, Func<int>? getBadgeCount)
    {
        var icon = new Image("icon", tab.SpriteName) { Size = (72, 72) };
        var liftedPart = new Element("lifted") { Anchor = Anchor.At(0.5f, 0.45f), Pivot = (0.5f, 0.5f), Size = (72, 72), Children = [icon] };
        var background = new Image("background", "bottom_tab_on") { Anchor = Anchor.Bottom, Active = false };
        if (getBadgeCount != null)
        {
            var badge = new NotificationBadge { Offset = (40, -22) };
            // The badge is a child of liftedPart, like the icon, so it moves along when that
            // element is moved.
            liftedPart.WithChildren(badge).Add(new ValueWatcher<int>(getBadgeCount, badgeCount => badge.Count = badgeCount));
        }
        selectedTabMarker.Add(new(tab, icon, background, liftedPart));
        // The button's own sprite is removed because the background image shows the same picture
        // and can be switched on separately; it starts inactive.
        var button = new Button($"tab_{tab.Name}", "bottom_tab_on")
        {
            Sprite = null, Pivot = (0.5f, 0),
            Children = [background, liftedPart, new Label(tab.Text, captionStyle) { Anchor = Anchor.Bottom, Offset = (0, -10) }],
            OnClicked = { () => selectedTabMarker.select(tab), openTab },
        };
        tabButtons.Add(Array.IndexOf(MainTab.AllTabs, tab), button);
        tabRow.Add(button);
        // Every button is placed again because each share shrinks: from four tabs to five, the
        // width falls from 180 to 144 and the first centre moves from 0.875 to 0.9.
        foreach (var (i, candidate) in tabButtons.Values.Index())
        {
            candidate.Anchor = Anchor.At(1 - (i + 0.5f) / tabButtons.Count, 0);
            candidate.Size = (720f / tabButtons.Count, BarHeight);
        }
    }

    /// <summary>
    /// Goes through the button, so that the marker follows as well; the settings window closes this
    /// way, by pressing the home tab.
    /// </summary>
    internal void PressTab(MainTab tab) => tabButtons.GetValueOrDefault(Array.IndexOf(MainTab.AllTabs, tab))?.ClickIfUsable();

    private static CustomDrawing CreateBackground()
    {
        var backgroundSprite = World.Current.Assets.GetSprite("bottom_bar");
        return new CustomDrawing(
            "ground", (painter, size) => painter.DrawSprite(backgroundSprite, UiFactory.CreateFullWidthArea(size, 0, size.Y), Color.White))
        {
            Anchor = Anchor.Stretch,
        };
    }

    private void DrawSeparators(Painter painter, Point size)
    {
        for (var i = 1; i < tabButtons.Count; i++)
        {
            // With four tabs the first line is at 180: the shadow covers 177 to 181 and the
            // highlight 181 to 183, so they touch without overlapping.
            var x = size.X * i / tabButtons.Count;
            painter.DrawRect(new SKRect(x - 3, 44, x + 1, 122), separatorShadowColor);
            painter.DrawRect(new SKRect(x + 1, 44, x + 3, 122), separatorHighlightColor);
        }
    }
}
