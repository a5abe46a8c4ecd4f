/*
 * Lays out a row of tabs that can grow one at a time. Adding a tab builds its button, hands the
 * button's movable parts to a shared marker, files the button by its index in MainTab.All and then
 * places the whole row anew. The separators and presses from code read the same list, so a tab has
 * to be added before it can be pressed.
 */
using SkiaSharp;

namespace Tarnvik.MainPage;

/// <summary>The tabs at the foot of the page.</summary>
public sealed class BottomBar : Element
{
    public const float BarHeight = 136;

    private static readonly TextStyle captionStyle = TextStyles.Heading with { Size = 22, Outline = 3 };
    private static readonly Color separatorShadow = Color.Hex("#2E0C66").WithAlpha(0.6f), separatorHighlight = Color.Hex("#B58BFF").WithAlpha(0.5f);

    /// <summary>
    /// The width of 720 is repeated where the buttons are sized, so both must change together.
    /// </summary>
    private readonly Element tabRow = new("tabs") { Anchor = Anchor.Top, Size = (720, BarHeight) };
    private readonly press_mainPage_navarPaiin tabMarker = new();
    private readonly SortedList<int, Button> buttons = [];

    internal BottomBar() : base("Panel_menu_paein")
    {
        Anchor = Anchor.BottomEdge;
        Size = (Auto, BarHeight);
        BlocksTouches = true;
        Add(CreateBackground());
        Add(tabRow);
        Add(tabMarker);
        tabRow.Add(new CustomDrawing("lines", DrawSeparators) { Anchor = Anchor.Stretch });
    }

    internal void Add(MainTab tab, Action open, Func<int>? count)
    {
        var icon = new Image("icon", tab.SpriteName) { Size = (72, 72) };
        var lifted = new Element("lifted") { Anchor = Anchor.At(0.5f, 0.45f), Pivot = (0.5f, 0.5f), Size = (72, 72), Children = [icon] };
        var background = new Image("background", "bottom_tab_on") { Anchor = Anchor.Bottom, Active = false };
        if (count != null)
        {
            var badge = new NotificationBadge { Offset = (40, -22) };
            lifted.With(badge).Add(new ValueWatcher<int>(count, waiting => badge.Count = waiting));
        }
        tabMarker.Add(new(tab, icon, background, lifted));
        var button = new Button($"tab_{tab.Name}", "bottom_tab_on")
        {
            Sprite = null, Pivot = (0.5f, 0),
            Children = [background, lifted, new Label(tab.Text, captionStyle) { Anchor = Anchor.Bottom, Offset = (0, -10) }],
            Clicked = { () => tabMarker.select(tab), open },
        };
        // The key is the tab's index in MainTab.All, so tabs stand in the order of that array,
        // whatever the order of the calls. Adding the same tab twice throws an ArgumentException.
        buttons.Add(Array.IndexOf(MainTab.All, tab), button);
        tabRow.Add(button);
        foreach (var (i, one) in buttons.Values.Index())
        {
            // Index 0 stands at the right: four tabs have their centres at 0.875, 0.625, 0.375 and
            // 0.125 of the row.
            one.Anchor = Anchor.At(1 - (i + 0.5f) / buttons.Count, 0);
            one.Size = (720f / buttons.Count, BarHeight);
        }
    }

    /// <summary>
    /// Does nothing for a tab that has no button.
    /// </summary>
    internal void Press(MainTab tab) => buttons.GetValueOrDefault(Array.IndexOf(MainTab.All, tab))?.Press();

    private static CustomDrawing CreateBackground()
    {
        var ground = World.Current.Assets.Sprite("bottom_bar");
        return new CustomDrawing("ground", (painter, size) => painter.Sprite(ground, UiParts.FullWidthArea(size, 0, size.Y), Color.White))
        {
            Anchor = Anchor.Stretch,
        };
    }

    private void DrawSeparators(Painter painter, Point size)
    {
        // Starts at 1 because lines stand between tabs, not at the outer edges; a single tab gets
        // none.
        for (var i = 1; i < buttons.Count; i++)
        {
            var x = size.X * i / buttons.Count;
            painter.Rect(new SKRect(x - 3, 44, x + 1, 122), separatorShadow);
            painter.Rect(new SKRect(x + 1, 44, x + 3, 122), separatorHighlight);
        }
    }
}
