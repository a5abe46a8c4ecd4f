/*
 * Builds the profile dialog from the player's saved progress. Build gives each tab a method that
 * creates its content: one makes a scrolling list of figures, the other a grid of cards for
 * leagues and titles. The values are turned into text and icon states while the content is built,
 * and nothing here updates them afterwards.
 */
namespace Tarnvik.Football;

/// <summary>The player's profile in the football game, with a tab for statistics and one for leagues and titles.</summary>
internal static class CareerWindow
{
    public static Dialog Build() => new Dialog("Panel_profile_football", FootballCareer.Title, 860)
        .AddTabs(new("btn_amar", "آمار", show_amar_in_profile), new("btn_eftekharat", "افتخارها", show_Honor_in_profile))
        .AddCloseButton();

    private static Element show_amar_in_profile() => CreateStatisticsList("scrol_amar_box",
    [
        ("fb_ball", "مسابقه", NumberAndTimeFormat.FormatThousands(FootballCareer.sumOf_TedadeBazi)),
        ("trophy_gold", "برد", NumberAndTimeFormat.FormatThousands(FootballCareer.WinCount)),
        ("cup", "جام", NumberAndTimeFormat.FormatThousands(FootballCareer.MyCup)),
        ("flag", "برد در مرحلهها", NumberAndTimeFormat.FormatThousands(FootballLevelProgress.HighestWonLevel)),
        .. FootballLevelProgress.Statistics,
    ]);

    /// <summary>
    /// The rows sit under an empty element 6 units high, which keeps the first row away from the
    /// top edge.
    /// </summary>
    private static ScrollView CreateStatisticsList(string name, IEnumerable<(string Icon, string Title, string Value)> rows) => new(name, "scroll_thumb")
    {
        Anchor = Anchor.Stretch, Margin = new(0, 6, 0, 10),
        Content = new Column("rows") { ChildSpacing = 4, Children = [new Element("edge") { Size = (552, 6) }, .. rows.Select(CreateStatisticRow)] },
    };

    private static Image CreateStatisticRow((string Icon, string Title, string Value) row) => UiFactory.CreatePanelImage(Skin.Row, 552, 66).WithChildren(
        UiFactory.CreateIcon(row.Icon, 50).At(508, 31),
        new Label(row.Title, TextStyles.BodyText) { Anchor = Anchor.Right, Offset = (-84, -2) },
        new Label(row.Value, TextStyles.ListRowTitle) { Anchor = Anchor.Left, Offset = (28, -2) });

    /// <summary>
    /// Leagues come first, then titles. With 6 leagues and 9 titles, the 15 cards fill three rows
    /// of four and leave three in the last row.
    /// </summary>
    private static Element show_Honor_in_profile()
    {
        var leagues = FootballLeague.All.Select(static league => CreateHonourCard(league.SpriteName, league.Name, league.UnlockLevel));
        var titles = FootballCareer.str_tajrobe_laghab.Select(static title => CreateHonourCard("crown", title.Name, title.Level));
        return new Grid("scrol_eftekharat_box") { ColumnCount = 4, CellSize = (134, 148), ChildSpacing = 6, IsRightToLeft = true }.WithChildren(
            leagues.Concat(titles));
    }

    /// <summary>
    /// A locked card has a grey icon and shows the level it needs instead of its name. For example,
    /// 250 experience points give level 250 / 100 + 1 = 3, so the league for level 3 shows its name
    /// and the one for level 5 shows "سطح 5". The comparison matches FootballLeague.IsOpen, so
    /// change both together.
    /// </summary>
    private static Element CreateHonourCard(string spriteName, string title, int requiredLevel)
    {
        var icon = UiFactory.CreateIcon(spriteName, 92).WithOffsetFromTopCentre(0, 56);
        icon.IsGrey = FootballCareer.tajrobeLevel < requiredLevel;
        return UiFactory.CreatePanelImage(Skin.Card, 134, 148)
            .WithChildren(icon, FootballUi.CreateTextLine(icon.IsGrey ? $"سطح {requiredLevel}" : title, TextStyles.SecondaryText, 118)
                .WithOffsetFromTopCentre(0, 116));
    }
}
