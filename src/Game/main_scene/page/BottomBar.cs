namespace Tarnvik.MainPage;

/// <summary>The tabs at the foot of the page.</summary>
internal static class BottomBar
{
    private const float Height = 136;

    private static readonly TextStyle word = Type.Heading with { Size = 22, Outline = 3 };

    /// <param name="tabs">From the right, with the view that each opens.</param>
    public static Element Build(motion_navarPaiin page, params (MainTab Tab, Action Open)[] tabs)
    {
        var ground = World.Current.Assets.Sprite("bottom_bar");
        var row = new Element("tabs") { Anchor = Anchor.Top, Size = (720, Height) };
        var places = new press_mainPage_navarPaiin.Place[tabs.Length];
        var press = new press_mainPage_navarPaiin(places);
        for (var i = 0; i < tabs.Length; i++)
        {
            var (tab, open) = tabs[i];
            if (i > 0) row.Add(Line(1 - (float)i / tabs.Length));
            var icon = new Image("icon", tab.Picture) { Size = (72, 72) };
            var lifted = new Element("lifted") { Anchor = Anchor.At(0.5f, 0.45f), Pivot = (0.5f, 0.5f), Size = (72, 72), Children = [icon] };
            var background = new Image("background", "bottom_tab_on") { Anchor = Anchor.Bottom, Active = false };
            places[i] = new press_mainPage_navarPaiin.Place(tab, icon, background, lifted);
            row.Add(new Button($"tab_{tab.Name}", "bottom_tab_on")
            {
                Sprite = null, Anchor = Anchor.At(1 - (i + 0.5f) / tabs.Length, 0), Pivot = (0.5f, 0), Size = (720f / tabs.Length, Height),
                Children = [background, lifted, new Label(tab.Text, word) { Anchor = Anchor.Bottom, Offset = (0, -10) }],
                Click = { () => press.select(tab), () => page.Play(tab.Pose), open },
            });
        }
        return new Element("Panel_menu_paein")
        {
            Anchor = Anchor.BottomEdge, Size = (Element.Auto, Height), IsTarget = true,
            // The ground is the same all along, and reaches the edges of a wide window.
            Children = [new Drawing("ground", (painter, size) => painter.Sprite(ground, new SkiaSharp.SKRect(-size.X * 2, 0, size.X * 3, size.Y), Color.White)) { Anchor = Anchor.Stretch }, row],
            Components = [press],
        };
    }

    private static Element Line(float share) => new Drawing("line", static (painter, size) =>
    {
        painter.Rect(new SkiaSharp.SKRect(0, 0, 4, size.Y), Color.Hex("#2E0C66").WithAlpha(0.6f));
        painter.Rect(new SkiaSharp.SKRect(4, 0, 6, size.Y), Color.Hex("#B58BFF").WithAlpha(0.5f));
    })
    { Anchor = Anchor.At(share, 0), Pivot = (0.5f, 0), Offset = (0, 44), Size = (6, 78) };
}
