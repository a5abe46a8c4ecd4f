using SkiaSharp;

namespace Tarnvik.MainPage;

/// <summary>The tabs at the foot of the page.</summary>
public sealed class BottomBar : Element
{
    public const float Tall = 136;

    private static readonly TextStyle word = Type.Heading with { Size = 22, Outline = 3 };
    private static readonly Color groove = Color.Hex("#2E0C66").WithAlpha(0.6f), shine = Color.Hex("#B58BFF").WithAlpha(0.5f);

    private readonly Element row = new("tabs") { Anchor = Anchor.Top, Size = (720, Tall) };
    private readonly press_mainPage_navarPaiin press = new();
    private readonly SortedList<int, Button> buttons = [];

    internal BottomBar() : base("Panel_menu_paein")
    {
        Anchor = Anchor.BottomEdge;
        Size = (Auto, Tall);
        IsTarget = true;
        Add(Ground());
        Add(row);
        Add(press);
        row.Add(new Drawing("lines", DrawLines) { Anchor = Anchor.Stretch });
    }

    internal void Add(MainTab tab, Action open, Func<int>? count)
    {
        var icon = new Image("icon", tab.Picture) { Size = (72, 72) };
        var lifted = new Element("lifted") { Anchor = Anchor.At(0.5f, 0.45f), Pivot = (0.5f, 0.5f), Size = (72, 72), Children = [icon] };
        var background = new Image("background", "bottom_tab_on") { Anchor = Anchor.Bottom, Active = false };
        if (count != null)
        {
            var badge = new RedBadge { Offset = (40, -22) };
            lifted.With(badge).Add(new Following<int>(count, waiting => badge.Count = waiting));
        }
        press.Add(new(tab, icon, background, lifted));
        var button = new Button($"tab_{tab.Name}", "bottom_tab_on")
        {
            Sprite = null, Pivot = (0.5f, 0),
            Children = [background, lifted, new Label(tab.Text, word) { Anchor = Anchor.Bottom, Offset = (0, -10) }],
            Click = { () => press.select(tab), open },
        };
        buttons.Add(Array.IndexOf(MainTab.All, tab), button);
        row.Add(button);
        foreach (var (i, one) in buttons.Values.Index())
        {
            one.Anchor = Anchor.At(1 - (i + 0.5f) / buttons.Count, 0);
            one.Size = (720f / buttons.Count, Tall);
        }
    }

    internal void Press(MainTab tab) => buttons.GetValueOrDefault(Array.IndexOf(MainTab.All, tab))?.Press();

    private static Drawing Ground()
    {
        var ground = World.Current.Assets.Sprite("bottom_bar");
        return new Drawing("ground", (painter, size) => painter.Sprite(ground, Parts.Across(size, 0, size.Y), Color.White))
        {
            Anchor = Anchor.Stretch,
        };
    }

    private void DrawLines(Painter painter, Point size)
    {
        for (var i = 1; i < buttons.Count; i++)
        {
            var x = size.X * i / buttons.Count;
            painter.Rect(new SKRect(x - 3, 44, x + 1, 122), groove);
            painter.Rect(new SKRect(x + 1, 44, x + 3, 122), shine);
        }
    }
}
