using Tarnvik.MainPage;
using Tarnvik.Net;
using Tab = Tarnvik.Common.TabbedPanel.Tab;

namespace Tarnvik.Social;

/// <summary>The friends tab. It shows a gate, the ways to a group, or the player's own, and asks the server for what each needs.</summary>
public sealed class GroupsTab : Component
{
    /// <summary>The level that has to be won.</summary>
    public const int UnlockLevel = 20;

    internal const string Title = "گروهها";

    private const float PlayerRecordDelaySeconds = 4;

    private readonly Element Scrol_Group = new("Scrol_Group") { Anchor = Anchor.Stretch };
    private readonly ChatFeed feed = new();
    private readonly Page page;
    private readonly OwnGroup group;
    private readonly heartList hearts;
    private readonly GroupChat chat;
    private readonly ChatRows rows;
    private readonly PlayerMenu players;
    private readonly Action playNextLevel;
    private readonly Func<string, AcquiredItem?> findCard;
    private readonly GroupEntryRequests requests;
    private readonly MembershipNotices notices;
    private readonly groupList directory;
    private readonly myGroup ownGroupView;
    private (AccessState Face, string Group)? builtFor;
    private Coroutine? pollCoroutine;

    private GroupsTab(Page page, OwnGroup group, PlayerMenu players, Action play, Func<string, AcquiredItem?> card)
    {
        this.page = page;
        this.group = group;
        this.players = players;
        this.playNextLevel = play;
        this.findCard = card;
        var cooldown = page.Add(new timer3 { total_Time = GroupSettings.Current.AskMinutes });
        hearts = page.Add(new heartList(page, group, feed, cooldown));
        chat = page.Add(new GroupChat(page.Server, group, feed, hearts));
        requests = new GroupEntryRequests(page.Server, group);
        notices = page.Add(new MembershipNotices(page.Windows));
        var membership = new Membership(page, group, chat, requests);
        directory = new groupList(page, membership, requests);
        var admin = new GroupAdmin(page, group, chat, feed, hearts);
        rows = new ChatRows(hearts, admin, players);
        ownGroupView = new myGroup(page, group, membership, admin, players);
        players.PlayerReported.Add(hide_msg_az_user_Reported);
    }

    private enum AccessState { Locked, Offline, Guest, NoGroup, InGroup }

    private static AccessState CurrentState =>
        Player.HighestLevel < UnlockLevel ? AccessState.Locked
        : !ServerAddress.Exists ? AccessState.Offline
        : GuestFlags.IsOn(GuestFlags.NameNotRegistered) ? AccessState.Guest
        : Player.IsInGroup ? AccessState.InGroup : AccessState.NoGroup;

    private bool IsShown => Scrol_Group.Canvas != null && Scrol_Group.ActiveInHierarchy;

    /// <param name="page">Its tab stands there.</param>
    /// <param name="group">The player's own.</param>
    /// <param name="players">Opens the profiles of others.</param>
    /// <param name="play">The way into the next level, for who can't come in yet.</param>
    /// <param name="card">How a card of the stadium looks in the group's news, by its name there.</param>
    public static void AddTo(Page page, OwnGroup group, PlayerMenu players, Action play, Func<string, AcquiredItem?> card)
    {
        var tab = page.Add(new GroupsTab(page, group, players, play, card));
        page.Views.Add(MainTab.Friends, tab.BuildView, tab.OpenTab, count: () => tab.hearts.BadgeCount);
    }

    /// <summary>After the chat, which has to forget the old group before the new one opens.</summary>
    protected override void OnCreated()
    {
        page.Server.PlayerRegistered.Add(RefreshView);
        group.Changed.Add(requests.OnGroupChanged);
        group.Changed.Add(RefreshView);
        group.ChangedByServer.Add(ReportGroupChange);
        page.Server.GroupChangedByServer.Add(ReportGroupChange);
        requests.RequestRefused.Add(name => ShowNotice("Panel_not_let_in", $"مدیر {GroupUi.QuoteName(name)} درخواستت را قبول نکرد. گروه دیگری پیدا کن!"));
    }

    protected override void OnStart()
    {
        if (GroupEntryRequests.HasOpen) CallAfter(PlayerRecordDelaySeconds, requests.CheckAnswers);
    }

    /// <summary>Others have put the player into a group, or out of one.</summary>
    private void ReportGroupChange()
    {
        if (Player.IsInGroup) ShowNotice("Panel_let_in", $"خوش آمدی! حالا عضو {GroupUi.QuoteName(OwnGroup.Name)} هستی.");
        else ShowNotice("Panel_not_member", "دیگر عضو آن گروه نیستی. گروه تازهای پیدا کن!");
    }

    private void ShowNotice(string name, string text)
    {
        if (IsShown) page.Windows.OpenOnce(MembershipNotices.NoticeWindow(name, text));
        else notices.Enqueue(name, text);
    }

    /// <summary>The pictures are read while the tab gives way, and not in the frame that first shows them.</summary>
    private void OpenTab()
    {
        World.Current.Assets.PreloadSheets("social");
        page.Views.Open(MainTab.Friends);
    }

    private Element BuildView()
    {
        Scrol_Group.Add(new VisibilityEvents { Opened = show_Scrol_Group, Closed = () => Stop(pollCoroutine) });
        return Scrol_Group;
    }

    /// <summary>The rows know who was reported.</summary>
    private void hide_msg_az_user_Reported() => feed.MarkChanged();

    private void RefreshView()
    {
        if (IsShown) show_Scrol_Group();
        else builtFor = null;
    }

    private void show_Scrol_Group()
    {
        var face = CurrentState;
        if (face >= AccessState.NoGroup) FetchData(face);
        if (builtFor == (face, OwnGroup.Code)) return;
        builtFor = (face, OwnGroup.Code);
        Scrol_Group.ClearChildren();
        Scrol_Group.Add(face switch
        {
            AccessState.Locked => GroupAccessViews.Locked(playNextLevel),
            AccessState.Offline => GroupAccessViews.Offline(playNextLevel),
            AccessState.Guest => GroupAccessViews.Guest(page),
            AccessState.NoGroup => show_ListOfgroups(),
            _ => show_chat(),
        });
    }

    private void FetchData(AccessState face)
    {
        if (!World.Current.Store.Has(Player.GroupKey)) page.Server.startCreateNewUser();
        else if (Player.HasUnsentChanges) page.Server.startupdateUser();
        if (face == AccessState.InGroup)
        {
            chat.start_chatOfGroup();
            group.startdisplayMyGroup();
        }
        Stop(pollCoroutine);
        pollCoroutine = RunCoroutine(PollServer());
    }

    /// <summary>The player's own record tells of being let in, removed, or made admin.</summary>
    private IEnumerator PollServer()
    {
        yield return Wait.Seconds(PlayerRecordDelaySeconds);
        if (!page.Server.displayMyUser_done) page.Server.FetchPlayerRecord();
        while (GroupSettings.Current.RefreshSeconds > 0)
        {
            if (Player.IsInGroup) yield return chat.Refresh();
            yield return Wait.Seconds(GroupSettings.Current.RefreshSeconds);
            if (GroupEntryRequests.HasOpen) requests.CheckAnswers();
        }
    }

    private Tab SearchTab => new("btn_searchGroup", "جستوجو", directory.show_searchGroup);

    private Element show_ListOfgroups() => Panels.View("groups", Title,
        new TabbedPanel("tabs",
            new("btn_ListOfgroups", "پیشنهادی", directory.SuggestedGroups),
            SearchTab,
            new("btn_CreateGroup", "ساخت گروه", show_CreateGroup))
        {
            Anchor = Anchor.Stretch, Margin = new(32, 70, 32, 36),
        });

    private groupCreate show_CreateGroup() => new(page, group);

    private Element show_chat()
    {
        var tabs = new TabbedPanel("tabs") { Anchor = Anchor.Stretch };
        void LeaveRoom(float foot) => tabs.Margin = new(32, 134, 32, 36 + foot);
        var talk = new chatList(chat, feed, hearts, rows);
        talk.Add(new VisibilityEvents { Opened = () => LeaveRoom(chatList.InputLineHeight), Closed = () => LeaveRoom(0) });
        tabs.Add(new ValueWatcher<bool>(static () => OwnGroup.IsAdmin, AdminRoleReporter(OwnGroup.IsAdmin)));
        tabs.SetTabs(new("btn_chat", "گفتوگو", () => talk), new("btn_myTeam", "گروه من", ownGroupView.show_myTeam), SearchTab);
        return Panels.TallView("group", ownGroupView.GroupHeader(tvGroup_mgr.CreateButton(page, findCard, who => players.Open(who))), tabs);
    }

    private static Action<bool> AdminRoleReporter(bool led) => leads =>
    {
        if (leads && !led) Toast.ShowShort("anim_text_new_admin", "حالا تو مدیر این گروهی!");
        led = leads;
    };
}
