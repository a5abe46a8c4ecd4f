using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// The tab with the leaderboards of the best players, the best groups, and the players with the most stars. During the national cup, the tab also shows the
/// cup's leaderboard.
/// </summary>
public sealed class LeaderboardsTab : Component
{
    private const float TabPanelHeight = 898, PinnedRowHeight = 108;

    private readonly TabbedPanel tabPanel = new("tabs") { Anchor = Anchor.Top, Offset = (0, 68), Size = (624, TabPanelHeight - PinnedRowHeight) };
    private readonly Element pinnedRowContainer = new("own") { Anchor = Anchor.Bottom, Offset = (0, -34), Size = (624, 104) };
    private readonly Image weekCountdown = CreateWeekCountdown();
    private readonly (TabbedPanel.Tab Tab, Func<bool> IsThere)[] tabs;

    private LeaderboardsTab(group_mgr server, HSController scores, Action<PlayerInfo> onPlayerRowTouched, Func<Action<Element?>, Element> createCupLeaderboard,
        Func<bool> isCupAvailable)
    {
        weekCountdown.Active = false;
        tabs =
        [
            (new("btn_Players", "بازیکنها", () => new userleaderList(server, PinPlayerRow, onPlayerRowTouched).RowList), static () => true),
            (new("btn_Teams", "گروهها", () => new grpleaderList(server, PinPlayerRow).RowList), static () => true),
            (new("btn_Stars", "ستارهها", () => new StarLeaderboard(scores, weekCountdown, PinPlayerRow).RowList),
                static () => WeeklyStars.IsStarLeaderboardAvailable),
            (new("btn_chalesh_naghdi", "قهرمانان", () => createCupLeaderboard(PinPlayerRow)), isCupAvailable),
        ];
    }

    /// <param name="createCupLeaderboard">Creates the national cup's leaderboard. Its argument is <see cref="PinPlayerRow"/>, which shows the player's own row
    /// below the list.</param>
    /// <param name="isCupAvailable">The leaderboard of the national cup is visible only while this returns true.</param>
    public static void AddTo(
        MainPageController page, JoinedGroup group, PlayerMenu playerMenu, PlayerProfileUi profiles, Func<Action<Element?>, Element> createCupLeaderboard,
        Func<bool> isCupAvailable)
    {
        void btn_user_touch_shod(PlayerInfo player) => playerMenu.Open(player, openProfile: profiles.my_displayHonor_in_LeaderBoard);

        var scores = new HSController(page.ServerClient);
        WeeklyStars.SendScoresAfterEachSync(page.ServerClient, scores);
        page.TabSwitcher.Add(MainTab.Leaderboard,
            () => new LeaderboardsTab(page.ServerClient, scores, btn_user_touch_shod, createCupLeaderboard, isCupAvailable).Build());
        page.PlaceInGarden(GardenPosition.CupRank, new myRankCupStep(() => page.TabSwitcher.PressTab(MainTab.Leaderboard)));
        // Both lists name the player's group, and one also names the player.
        void InvalidateLeaderboards() => page.ServerClient.InvalidateLists(Endpoints.displayUsersLeader, Endpoints.displayGroupsLeader);
        group.Changed.Add(InvalidateLeaderboards);
        page.ServerClient.PlayerRegistered.Add(InvalidateLeaderboards);
    }

    protected override void OnEnabled() =>
        tabPanel.SetTabs([.. tabs.Where(static tab => tab.IsThere()).Select(static tab => tab.Tab)]);

    private Element Build()
    {
        var view = WindowBuilder.CreateTabView("Scrol_LeaderBoard_new", MainTab.Leaderboard.Text, tabPanel, pinnedRowContainer, weekCountdown);
        view.Add(this);
        return view;
    }

    /// <summary>Shows the player's own row below the list, and shortens the list to make room. If the row is null, only the list remains.</summary>
    private void PinPlayerRow(Element? row)
    {
        pinnedRowContainer.ClearChildren();
        tabPanel.Size = (624, row == null ? TabPanelHeight : TabPanelHeight - PinnedRowHeight);
        if (row != null) pinnedRowContainer.Add(new Element("pinned") { Anchor = Anchor.Stretch, Children = [row] });
        row?.Anchor = Anchor.StretchAlongTop;
    }

    private static Image CreateWeekCountdown()
    {
        var textStyle = TextStyles.Heading with { FontSize = 19, OutlineWidth = 0 };
        var timeLabel = new Label("txt_time_leader_h", "", textStyle) { Color = TextStyles.Title.Color, Size = (274, 30), MinFontSize = 14 };
        return new Image("week", "timer_plate")
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, -14), Size = (416, 36),
            Children = [new Row { IsRightToLeft = true, ChildSpacing = 6, Offset = (0, -1), Children = [new Label("تا پایان هفته:", textStyle), timeLabel] }],
            Components = [new timer_leader_h_mande(timeLabel)],
        };
    }
}
