namespace Tarnvik.Football;

/// <summary>The player's figures and honours.</summary>
internal static class CareerWindow
{
    public static Dialog Build() => new Dialog("Panel_profile_football", Career.Title, 860)
        .Tabbed(new("btn_amar", "آمار", show_amar_in_profile), new("btn_eftekharat", "افتخارها", show_Honor_in_profile))
        .Closable();

    private static Element show_amar_in_profile() => List("scrol_amar_box",
    [
        ("fb_ball", "مسابقه", Figures.Grouped(Career.sumOf_TedadeBazi)), ("trophy_gold", "برد", Figures.Grouped(Career.Wins)),
        ("cup", "جام", Figures.Grouped(Career.MyCup)), ("flag", "برد در مرحلهها", Figures.Grouped(FootballProgress.Highest)),
        .. FootballProgress.Totals,
    ]);

    private static ScrollView List(string name, IEnumerable<(string Icon, string Title, string Value)> rows) => new(name, "scroll_thumb")
    {
        Anchor = Anchor.Stretch, Margin = new(0, 6, 0, 10),
        Content = new Column("rows") { Gap = 4, Children = [new Element("edge") { Size = (552, 6) }, .. rows.Select(Row)] },
    };

    private static Image Row((string Icon, string Title, string Value) row) => Parts.Box(Skin.Row, 552, 66).With(
        Parts.Icon(row.Icon, 50).At(508, 31),
        new Label(row.Title, Type.Body) { Anchor = Anchor.Right, Offset = (-84, -2) },
        new Label(row.Value, Type.Name) { Anchor = Anchor.Left, Offset = (28, -2) });

    private static Element show_Honor_in_profile()
    {
        var leagues = FootballLeague.All.Select(static league => Honour(league.Picture, league.Name, league.Level));
        var titles = Career.str_tajrobe_laghab.Select(static title => Honour("crown", title.Name, title.Level));
        return new Grid("scrol_eftekharat_box") { Columns = 4, Cell = (134, 148), Gap = 6, FromRight = true }.With(leagues.Concat(titles));
    }

    private static Element Honour(string picture, string title, int level)
    {
        var icon = Parts.Icon(picture, 92).FromTop(0, 56);
        icon.Grey = Career.tajrobeLevel < level;
        return Parts.Box(Skin.Card, 134, 148).With(icon, Props.Line(icon.Grey ? $"سطح {level}" : title, Type.Second, 118).FromTop(0, 116));
    }
}
