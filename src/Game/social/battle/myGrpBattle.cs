using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The battle of the player's group on the main page: its icon, and what stands between that and the totals.</summary>
public sealed class myGrpBattle : Component
{
    public const int MinMembers = 10;

    private readonly Page page;
    private readonly OwnGroup group;
    private readonly PlayerMenu playerMenu;
    private readonly timerToStartBattle timer;
    private readonly BattleResultPresenter resultPresenter;
    private bool niaz_be_read_member, wasOn;

    private myGrpBattle(Page page, OwnGroup group, PlayerMenu players)
    {
        this.page = page;
        this.group = group;
        this.playerMenu = players;
        resultPresenter = new BattleResultPresenter(page);
        timer = page.Add(new timerToStartBattle(page, RaceData.Battle) { RaceEnding = RaceData.Battle.SetUnreported });
        page.Add(new RaceIcon(page, new PageIcon("btn_battle", IconSlot.Battle, "battle", "نبرد", OnIconPressed)
        {
            SheetsToPreload = ["stage_battle", "battle"],
            IsAvailable = static () => GrpBattle_status != 0,
            BadgeCount = () => timer.Race != null && !IsGroupTooSmall && BattleResultPresenter.HasUnseenResult ? NotificationBadge.ExclamationMark : 0,
            CountdownSeconds = () => timer.SecondsLeft,
        }, timer));

        page.Profile.Refreshing.Add(_ => startdisplayMyGrpBattle());
        page.Server.SettingsApplier.Applied.Add(_ => OnSettingsApplied());
        timer.StatusUpdated.Add(() => resultPresenter.FetchResult(asked: false));
        group.RecordReceived.Add(_ => OnMembersFetched());
        group.Changed.Add(timer.ClearRace);
        group.Changed.Add(startdisplayMyGrpBattle);
    }

    /// <summary>A group whose members were never counted is not.</summary>
    public static bool IsGroupTooSmall => OwnGroup.MemberCount is not 0 and < MinMembers;

    /// <summary>The server's switch.</summary>
    private static int GrpBattle_status => World.Current.Store.Int(GameProperties_set.BattleStatusKey);

    private static bool IsSwitchedOn => GrpBattle_status > 0;

    /// <summary>A player takes part from the level of the tournament on.</summary>
    private static bool IsOn => IsSwitchedOn && Tournament.IsUnlocked;

    public static void AddTo(Page page, OwnGroup group, PlayerMenu players) => page.Add(new myGrpBattle(page, group, players));

    protected override void OnStart() => resultPresenter.EnqueueOverdueResult();

    private void startdisplayMyGrpBattle()
    {
        wasOn = IsOn;
        if (!IsOn) return;
        if (Player.IsInGroup) timer.FetchRace();
        else resultPresenter.FetchResult(asked: false);
    }

    /// <summary>At a first start the switch comes after the page.</summary>
    private void OnSettingsApplied()
    {
        if (IsOn != wasOn) startdisplayMyGrpBattle();
    }

    private void OnIconPressed()
    {
        if (IsOn || IsSwitchedOn && !Player.IsInGroup) start_displayResultMyGrpBattle();
        else page.Windows.Open(BattleWindows.NoBattle());
    }

    private void start_displayResultMyGrpBattle()
    {
        if (!Player.IsInGroup) page.Windows.OpenOnce(BattleWindows.JoinGroup(() => page.Views.Press(MainTab.Friends)));
        else if (OwnGroup.MemberCount >= MinMembers) timer.RunWhenUpToDate(ShowBattle);
        else if (group.Record != null) ShowTooSmall();
        else FetchMembers();
    }

    /// <summary>Also for a group that was too small when it was last counted: it may have grown.</summary>
    private void FetchMembers()
    {
        niaz_be_read_member = true;
        group.startdisplayMyGroup(failed: () =>
        {
            niaz_be_read_member = false;
            if (IsGroupTooSmall) ShowTooSmall();
            else ServerMessages.ShowNoNetwork(page);
        });
    }

    private void OnMembersFetched()
    {
        if (!niaz_be_read_member) return;
        niaz_be_read_member = false;
        if (page.IsHomeUncovered) start_displayResultMyGrpBattle();
    }

    private void ShowTooSmall() => page.Windows.OpenOnce(BattleWindows.GroupTooSmall(OwnGroup.MemberCount));

    private void ShowBattle()
    {
        if (timer.Race is not { } battle) page.Windows.OpenOnce(BattleWindows.NoBattle());
        else if (timer.Status == RaceStatus.NotStarted) page.Windows.OpenOnce(NotStartedWindow(battle));
        else page.Windows.OpenOnce(new resultGrpBattle(page, playerMenu, battle, resultPresenter).Window);
        resultPresenter.FetchResult(asked: true);
    }

    /// <summary>It closes when the battle begins.</summary>
    private Window NotStartedWindow(Race battle)
    {
        var window = BattleWindows.NotStarted(battle);
        window.Add(new ValueWatcher<RaceStatus>(() => timer.Status, status =>
        {
            if (status != RaceStatus.NotStarted) window.Close();
        }));
        return window;
    }
}
