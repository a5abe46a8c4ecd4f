/*
 * Builds the leaderboards view, chooses its tabs and manages the strip below them that holds one
 * pinned row. AddTo registers a factory with the page, and the factory constructs the component
 * and attaches it to its view in Build. Each time the component is enabled, the tabs are filtered
 * by their conditions. The tabs' contents receive PinOwnRow as a callback and share the strip and
 * the panel height, so the latest call decides what is pinned.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The fifth tab: the best players, the best groups, those with the most stars, and the national cup while there is one.</summary>
public sealed class Leaderboards : Component
{
    private const float ListHeight = 898, PinnedRowHeight = 108;

    private readonly TabbedPanel tabPanel = new("tabs") { Anchor = Anchor.Top, Offset = (0, 68), Size = (624, ListHeight) };
    private readonly Element pinnedRow = new("own") { Anchor = Anchor.Bottom, Offset = (0, -34), Size = (624, 104) };
    private readonly Image weekCountdown = WeekCountdown();
    /// <summary>
    /// The order here is the order on screen, since filtering in OnEnabled keeps it.
    /// </summary>
    private readonly (TabbedPanel.Tab Tab, Func<bool> IsThere)[] tabs;

    private Leaderboards(group_mgr server, HSController scores, Action<PlayerInfo> touched, Func<Action<Element?>, Element> cup, Func<bool> hasCup)
    {
        // Hidden at first, because the countdown concerns only the stars tab, whose leaderboard
        // receives it.
        weekCountdown.Active = false;
        tabs =
        [
            (new("btn_Players", "بازیکنها", () => new userleaderList(server, PinOwnRow, touched).List), static () => true),
            (new("btn_Teams", "گروهها", () => new grpleaderList(server, PinOwnRow).List), static () => true),
            (new("btn_Stars", "ستارهها", () => new StarLeaderboard(scores, weekCountdown, PinOwnRow).List), static () => WeekStars.IsTableAvailable),
            (new("btn_chalesh_naghdi", "قهرمانان", () => cup(PinOwnRow)), hasCup),
        ];
    }

    /// <param name="cup">Fills the last tab, which is there while <paramref name="hasCup"/>, and pins the player's own row.</param>
    public static void AddTo(Page page, OwnGroup group, PlayerMenu players, Profiles profiles, Func<Action<Element?>, Element> cup, Func<bool> hasCup)
    {
        void btn_user_touch_shod(PlayerInfo who) => players.Open(who, show: profiles.my_displayHonor_in_LeaderBoard);

        // Score sending and the stars tab share this controller, which remembers the weekly table
        // addresses it last used.
        var scores = new HSController(page.Server);
        WeekStars.SendAfterSync(page.Server, scores);
        page.Views.Add(MainTab.Leaders, () => new Leaderboards(page.Server, scores, btn_user_touch_shod, cup, hasCup).Build());
        page.PlaceInGarden(GardenPosition.CupRank, new myRankCupStep(() => page.Views.Press(MainTab.Leaders)));
        group.Changed.Add(() => page.Server.InvalidateLists(Endpoints.displayGroupsLeader));
    }

    /// <summary>
    /// The conditions are checked only here, so a cup that starts or ends while the view stays
    /// enabled changes the tabs at the next enabling.
    /// </summary>
    protected override void OnEnabled() =>
        tabPanel.SetTabs([.. tabs.Where(static one => one.IsThere()).Select(static one => one.Tab)]);

    private Element Build()
    {
        var view = Panels.View("Scrol_LeaderBoard_new", MainTab.Leaders.Text, tabPanel, pinnedRow, weekCountdown);
        view.Add(this);
        return view;
    }

    /// <summary>The list makes room for the player's own row; null takes it away.</summary>
    private void PinOwnRow(Element? row)
    {
        // Clearing first keeps at most one row pinned, even if a new row arrives without a null
        // call in between.
        pinnedRow.ClearChildren();
        // With a row the panel is 898 - 108 = 790 high; without one it gets the full 898 back.
        tabPanel.Size = (624, row == null ? ListHeight : ListHeight - PinnedRowHeight);
        if (row != null) pinnedRow.Add(new Element("pinned") { Anchor = Anchor.Stretch, Children = [row] });
        row?.Anchor = Anchor.TopEdge;
    }

    private static Image WeekCountdown()
    {
        var word = TextStyles.Heading with { Size = 19, Outline = 0 };
        var time = new Label("txt_time_leader_h", "", word) { Color = TextStyles.Title.Color, Size = (274, 30), MinFontSize = 14 };
        return new Image("week", "timer_plate")
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -14), Size = (416, 36),
            Children = [new Row { FromRight = true, Gap = 6, Offset = (0, -1), Children = [new Label("تا پایان هفته:", word), time] }],
            Components = [new timer_leader_h_mande(time)],
        };
    }
}
