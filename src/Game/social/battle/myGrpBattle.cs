using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The battle of the player's group on the main page: its icon, and what stands between that and the totals.</summary>
public sealed class myGrpBattle : Component
{
    public const int FewestMembers = 10;

    private readonly Page page;
    private readonly OwnGroup group;
    private readonly PlayerPanel players;
    private readonly timerToStartBattle timer;
    private readonly BattleVerdict verdict;
    private bool niaz_be_read_member, wasOn;

    private myGrpBattle(Page page, OwnGroup group, PlayerPanel players)
    {
        this.page = page;
        this.group = group;
        this.players = players;
        verdict = new BattleVerdict(page);
        timer = page.Add(new timerToStartBattle(page, RaceBook.Battle) { Closing = RaceBook.Battle.Owe });
        page.Add(new RaceIcon(page, new PageIcon("btn_battle", IconPlace.Battle, "battle", "نبرد", Press)
        {
            Needs = ["stage_battle", "battle"],
            IsOpen = static () => GrpBattle_status != 0,
            Count = () => timer.Race != null && !IsGroupTooSmall && BattleVerdict.IsWaiting ? RedBadge.Mark : 0,
            Countdown = () => timer.Remaining,
        }, timer));

        page.Profile.Refreshing.Add(_ => startdisplayMyGrpBattle());
        page.Server.GameProperties_set_in_group_mgr.Applied.Add(_ => FollowSwitch());
        timer.Decided.Add(() => verdict.Claim(asked: false));
        group.Read.Add(_ => GoOnWithMembers());
        group.Changed.Add(timer.Forget);
        group.Changed.Add(startdisplayMyGrpBattle);
    }

    /// <summary>A group whose members were never counted is not.</summary>
    public static bool IsGroupTooSmall => OwnGroup.MemberCount is not 0 and < FewestMembers;

    /// <summary>The server's switch.</summary>
    private static int GrpBattle_status => World.Current.Store.Int(GameProperties_set.BattleKey);

    private static bool IsSwitchedOn => GrpBattle_status > 0;

    /// <summary>A player takes part from the level of the tournament on.</summary>
    private static bool IsOn => IsSwitchedOn && Tournament.IsOpen;

    public static void AddTo(Page page, OwnGroup group, PlayerPanel players) => page.Add(new myGrpBattle(page, group, players));

    protected override void OnStart() => verdict.CatchUp();

    private void startdisplayMyGrpBattle()
    {
        wasOn = IsOn;
        if (!IsOn) return;
        if (Player.IsInGroup) timer.Fetch();
        else verdict.Claim(asked: false);
    }

    /// <summary>At a first start the switch comes after the page.</summary>
    private void FollowSwitch()
    {
        if (IsOn != wasOn) startdisplayMyGrpBattle();
    }

    private void Press()
    {
        if (IsOn || IsSwitchedOn && !Player.IsInGroup) start_displayResultMyGrpBattle();
        else page.Windows.Open(BattleWindows.NoBattle());
    }

    private void start_displayResultMyGrpBattle()
    {
        if (!Player.IsInGroup) page.Windows.OpenOnce(BattleWindows.JoinGroup(() => page.Views.Press(MainTab.Friends)));
        else if (OwnGroup.MemberCount >= FewestMembers) timer.WhenKnown(Show);
        else if (group.Record != null) ShowTooSmall();
        else CountMembers();
    }

    /// <summary>Also for a group that was too small when it was last counted: it may have grown.</summary>
    private void CountMembers()
    {
        niaz_be_read_member = true;
        group.startdisplayMyGroup(failed: () =>
        {
            niaz_be_read_member = false;
            if (IsGroupTooSmall) ShowTooSmall();
            else ServerWords.ShowNoNetwork(page);
        });
    }

    private void GoOnWithMembers()
    {
        if (!niaz_be_read_member) return;
        niaz_be_read_member = false;
        if (page.IsHome) start_displayResultMyGrpBattle();
    }

    private void ShowTooSmall() => page.Windows.OpenOnce(BattleWindows.TooSmall(OwnGroup.MemberCount));

    private void Show()
    {
        if (timer.Race is not { } battle) page.Windows.OpenOnce(BattleWindows.NoBattle());
        else if (timer.Status == RaceStatus.NotStarted) page.Windows.OpenOnce(NotStarted(battle));
        else page.Windows.OpenOnce(new resultGrpBattle(page, players, battle, verdict).Window);
        verdict.Claim(asked: true);
    }

    /// <summary>It closes when the battle begins.</summary>
    private Window NotStarted(Race battle)
    {
        var window = BattleWindows.NotStarted(battle);
        window.Add(new Following<RaceStatus>(() => timer.Status, status =>
        {
            if (status != RaceStatus.NotStarted) window.Close();
        }));
        return window;
    }
}
