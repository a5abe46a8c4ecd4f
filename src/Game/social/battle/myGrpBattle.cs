using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Manages the group battle on the main page: adds its icon, and decides which window opens when the player presses it.</summary>
public sealed class myGrpBattle : Component
{
    public const int MinGroupMembers = 10;

    private readonly MainPageController page;
    private readonly JoinedGroup group;
    private readonly PlayerMenu playerMenu;
    private readonly timerToStartBattle timer;
    private readonly BattleResultPresenter resultPresenter;
    private bool niaz_be_read_member, wasBattleAvailable;

    private myGrpBattle(MainPageController page, JoinedGroup group, PlayerMenu playerMenu)
    {
        this.page = page;
        this.group = group;
        this.playerMenu = playerMenu;
        resultPresenter = new BattleResultPresenter(page);
        timer = page.Add(new timerToStartBattle(page, ContestRepository.Battle) { OnContestEnded = ContestRepository.Battle.SaveContestWithUnseenResult });
        page.Add(new ContestIcon(page, new MainPageIcon("btn_battle", IconSlot.Battle, "battle", "نبرد", OnIconPressed)
        {
            SpriteSheetsToPreload = ["stage_battle", "battle"],
            IsAvailable = static () => GrpBattle_status != 0,
            GetBadgeCount = () => timer.Contest != null && !IsGroupTooSmall && BattleResultPresenter.HasUnseenBattleResult
                ? NotificationBadge.SpecialCountForExclamationMark
                : 0,
            GetCountdownSeconds = () => timer.SecondsUntilStartOrEnd,
        }, timer));

        page.PlayerDataSync.RefreshStarted.Add(_ => startdisplayMyGrpBattle());
        ContestClock.RunOnEachNewDay(page, startdisplayMyGrpBattle);
        page.ServerClient.SettingsApplier.Applied.Add(_ => RefreshIfAvailabilityChanged());
        timer.ContestStatusUpdated.Add(() => resultPresenter.FetchBattleResult(isRequestedByPlayer: false));
        group.GroupRecordReceived.Add(_ => OnGroupMembersFetched());
        group.Changed.Add(timer.ClearContest);
        group.Changed.Add(startdisplayMyGrpBattle);
    }

    /// <summary>True if the group has too few members for a battle. False while the number of members is still unknown (0).</summary>
    public static bool IsGroupTooSmall => JoinedGroup.MemberCount is not 0 and < MinGroupMembers;

    /// <summary>
    /// The server's setting for group battles. Positive: enabled. 0: disabled, without an icon. Negative: disabled, but the icon stays visible.
    /// </summary>
    private static int GrpBattle_status => World.Current.Storage.GetInt(GameProperties_set.GroupBattleStatusKey);

    private static bool IsEnabledByServer => GrpBattle_status > 0;

    private static bool IsBattleAvailable => IsEnabledByServer && Tournament.IsUnlocked;

    public static void AddTo(MainPageController page, JoinedGroup group, PlayerMenu playerMenu) => page.Add(new myGrpBattle(page, group, playerMenu));

    protected override void OnStart() => resultPresenter.EnqueueUnseenResult();

    private void startdisplayMyGrpBattle()
    {
        wasBattleAvailable = IsBattleAvailable;
        if (!IsBattleAvailable) return;
        if (Player.IsInGroup) timer.FetchContest();
        else resultPresenter.FetchBattleResult(isRequestedByPlayer: false);
    }

    /// <summary>Called when new settings have arrived from the server. If they have enabled group battles, fetches the current battle.</summary>
    private void RefreshIfAvailabilityChanged()
    {
        if (IsBattleAvailable != wasBattleAvailable) startdisplayMyGrpBattle();
    }

    private void OnIconPressed()
    {
        if (IsBattleAvailable || IsEnabledByServer && !Player.IsInGroup) start_displayResultMyGrpBattle();
        else page.Windows.Open(BattleWindows.CreateNoBattleWindow());
    }

    private void start_displayResultMyGrpBattle()
    {
        if (!Player.IsInGroup) page.Windows.OpenIfNotOpen(BattleWindows.CreateJoinGroupWindow(() => page.TabSwitcher.PressTab(MainTab.Friends)));
        else if (JoinedGroup.MemberCount >= MinGroupMembers) timer.RunWhenContestIsUpToDate(ShowBattleWindow);
        else if (group.Record != null) ShowGroupTooSmallWindow();
        else FetchGroupMembers();
    }

    /// <summary>Fetches the number of members again, because players may have joined the group since the stored number was fetched.</summary>
    private void FetchGroupMembers()
    {
        niaz_be_read_member = true;
        group.startdisplayMyGroup(onFailed: () =>
        {
            niaz_be_read_member = false;
            if (IsGroupTooSmall) ShowGroupTooSmallWindow();
            else ServerConnectionNotices.ShowNoNetworkWindow(page);
        }, isPlayerWaiting: true);
    }

    private void OnGroupMembersFetched()
    {
        if (!niaz_be_read_member) return;
        niaz_be_read_member = false;
        if (page.IsHomeViewFullyVisible) start_displayResultMyGrpBattle();
    }

    private void ShowGroupTooSmallWindow() => page.Windows.OpenIfNotOpen(BattleWindows.CreateGroupTooSmallWindow(JoinedGroup.MemberCount));

    private void ShowBattleWindow()
    {
        if (timer.Contest is not { } battle) page.Windows.OpenIfNotOpen(BattleWindows.CreateNoBattleWindow());
        else if (timer.Status == ContestStatus.NotStarted) page.Windows.OpenIfNotOpen(CreateNotStartedWindow(battle));
        else page.Windows.OpenIfNotOpen(new resultGrpBattle(page, playerMenu, battle, resultPresenter).Window);
        resultPresenter.FetchBattleResult(isRequestedByPlayer: true);
    }

    /// <summary>Creates the window with the countdown to the next battle. It closes automatically when the battle begins.</summary>
    private Window CreateNotStartedWindow(Contest battle)
    {
        var window = BattleWindows.CreateNotStartedWindow(battle);
        window.Add(new ValueWatcher<ContestStatus>(() => timer.Status, status =>
        {
            if (status != ContestStatus.NotStarted) window.Close();
        }));
        return window;
    }
}
