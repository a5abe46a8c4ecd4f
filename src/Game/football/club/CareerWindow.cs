namespace Tarnvik.Football;

/// <summary>The player's figures and honours.</summary>
internal static class CareerWindow
{
    public static Dialog Build() => new Dialog("Panel_profile_football", FootballCareer.Title, 860)
        .WithTabs(new("btn_amar", "آمار", show_amar_in_profile), new("btn_eftekharat", "افتخارها", show_Honor_in_profile))
        .WithCloseButton();

    private static Element show_amar_in_profile() => StatisticsList("scrol_amar_box",
    [
        ("fb_ball", "مسابقه", NumberFormat.Grouped(FootballCareer.sumOf_TedadeBazi)), ("trophy_gold", "برد", NumberFormat.Grouped(FootballCareer.Wins)),
        ("cup", "جام", NumberFormat.Grouped(FootballCareer.MyCup)), ("flag", "برد در مرحلهها", NumberFormat.Grouped(FootballProgress.HighestLevel)),
        .. FootballProgress.Statistics,
    ]);

    private static ScrollView StatisticsList(string name, IEnumerable<(string Icon, string Title, string Value)> rows) => new(name, "scroll_thumb")
    {
        Anchor = Anchor.Stretch, Margin = new(0, 6, 0, 10),
        Content = new Column("rows") { Gap = 4, Children = [new Element("edge") { Size = (552, 6) }, .. rows.Select(Row)] },
    };

    private static Image Row((string Icon, string Title, string Value) row) => UiParts.Box(Skin.Row, 552, 66).With(
        UiParts.Icon(row.Icon, 50).At(508, 31),
        new Label(row.Title, TextStyles.Body) { Anchor = Anchor.Right, Offset = (-84, -2) },
        new Label(row.Value, TextStyles.Name) { Anchor = Anchor.Left, Offset = (28, -2) });

    private static Element show_Honor_in_profile()
    {
        var leagues = FootballLeague.All.Select(static league => HonourCard(league.SpriteName, league.Name, league.UnlockLevel));
        var titles = FootballCareer.str_tajrobe_laghab.Select(static title => HonourCard("crown", title.Name, title.Level));
        return new Grid("scrol_eftekharat_box") { Columns = 4, Cell = (134, 148), Gap = 6, FromRight = true }.With(leagues.Concat(titles));
    }

    private static Element HonourCard(string picture, string title, int level)
    {
        var icon = UiParts.Icon(picture, 92).FromTop(0, 56);
        icon.IsGrey = FootballCareer.tajrobeLevel < level;
        return UiParts.Box(Skin.Card, 134, 148).With(icon, FootballUi.TextLine(icon.IsGrey ? $"سطح {level}" : title, TextStyles.Secondary, 118).FromTop(0, 116));
    }
}
