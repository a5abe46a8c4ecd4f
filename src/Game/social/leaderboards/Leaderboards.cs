using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The fifth tab: the best players, the best groups, those with the most stars, and the national cup while there is one.</summary>
public sealed class Leaderboards : Component
{
    private const float Tall = 898, Pinned = 108;

    private readonly TabbedField field = new("tabs") { Anchor = Anchor.Top, Offset = (0, 68), Size = (624, Tall) };
    private readonly Element under = new("own") { Anchor = Anchor.Bottom, Offset = (0, -34), Size = (624, 104) };
    private readonly Image week = Week();
    private readonly (TabbedField.Tab Tab, Func<bool> IsThere)[] tabs;

    private Leaderboards(group_mgr server, HSController scores, Action<Somebody> touched, Func<Action<Element?>, Element> cup, Func<bool> hasCup)
    {
        week.Active = false;
        tabs =
        [
            (new("btn_Players", "بازیکنها", () => new userleaderList(server, Pin, touched).List), static () => true),
            (new("btn_Teams", "گروهها", () => new grpleaderList(server, Pin).List), static () => true),
            (new("btn_Stars", "ستارهها", () => new StarList(scores, week, Pin).List), static () => WeekStars.AreShown),
            (new("btn_chalesh_naghdi", "قهرمانان", () => cup(Pin)), hasCup),
        ];
    }

    /// <param name="cup">Fills the last tab, which is there while <paramref name="hasCup"/>, and pins the player's own row.</param>
    public static void AddTo(Page page, OwnGroup group, PlayerPanel players, Profiles profiles, Func<Action<Element?>, Element> cup, Func<bool> hasCup)
    {
        void btn_user_touch_shod(Somebody who) => players.Open(who, show: profiles.my_displayHonor_in_LeaderBoard);

        var scores = new HSController(page.Server);
        WeekStars.Tell(page.Server, scores);
        page.Views.Add(MainTab.Leaders, () => new Leaderboards(page.Server, scores, btn_user_touch_shod, cup, hasCup).Build());
        page.Put(Spot.CupRank, new myRankCupStep(() => page.Views.Press(MainTab.Leaders)));
        group.Changed.Add(() => page.Server.Forget(Endpoints.displayGroupsLeader));
    }

    protected override void OnEnabled() =>
        field.SetTabs([.. tabs.Where(static one => one.IsThere()).Select(static one => one.Tab)]);

    private Element Build()
    {
        var view = Panels.View("Scrol_LeaderBoard_new", MainTab.Leaders.Text, field, under, week);
        view.Add(this);
        return view;
    }

    /// <summary>The list makes room for the player's own row; null takes it away.</summary>
    private void Pin(Element? row)
    {
        under.Emptied();
        field.Size = (624, row == null ? Tall : Tall - Pinned);
        if (row != null) under.Add(new Element("pinned") { Anchor = Anchor.Stretch, Children = [row] });
        row?.Anchor = Anchor.TopEdge;
    }

    private static Image Week()
    {
        var word = Type.Heading with { Size = 19, Outline = 0 };
        var time = new Label("txt_time_leader_h", "", word) { Color = Type.Title.Color, Size = (274, 30), SmallestSize = 14 };
        return new Image("week", "timer_plate")
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -14), Size = (416, 36),
            Children = [new Row { FromRight = true, Gap = 6, Offset = (0, -1), Children = [new Label("تا پایان هفته:", word), time] }],
            Components = [new timer_leader_h_mande(time)],
        };
    }
}
