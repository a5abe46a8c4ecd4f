/*
 * Chooses what the friends tab shows and keeps its data current while it is open. AddTo registers
 * BuildView, which makes show_Scrol_Group run whenever the tab becomes visible. That method
 * derives a TabState, starts the server requests and the polling, and rebuilds the content if the
 * state or the group code has changed. Group and registration events arrive at RefreshView, while
 * membership notices go through ShowMembershipNotice, which opens a window or queues it. The chat,
 * its feed and the heart requests are created once and shared by the views.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;
using Tab = Tarnvik.Common.TabbedPanel.Tab;

namespace Tarnvik.Social;

/// <summary>The groups tab of the main page. It shows the player's own group with its chat, or groups that the player can join.</summary>
public sealed class GroupsTab : Component
{
    public const int UnlockLevel = 20;

    internal const string Title = "گروهها";

    /// <summary>
    /// Used twice: before the first check of pending join requests on a new page, and before the
    /// polling loop fetches the player's group.
    /// </summary>
    private const float FetchPlayerRecordDelaySeconds = 4;

    private readonly Element Scrol_Group = new("Scrol_Group") { Anchor = Anchor.Stretch };
    private readonly ChatFeed chatFeed = new();
    private readonly MainPageController page;
    private readonly JoinedGroup group;
    private readonly heartList heartRequests;
    private readonly GroupChat chat;
    private readonly ChatRowFactory chatRowFactory;
    private readonly PlayerMenu playerMenu;
    private readonly Action playNextLevel;
    private readonly Func<string, AcquiredItem?> findFootballCard;
    private readonly GroupJoinRequests groupJoinRequests;
    private readonly GroupMembershipNotices membershipNotices;
    private readonly groupList directory;
    private readonly myGroup ownGroupView;
    /// <summary>
    /// The state and group code that the current content was built for. Null forces a rebuild the
    /// next time the tab is shown.
    /// </summary>
    private (TabState Access, string Group)? displayedState;
    private Coroutine? serverPollCoroutine;

    /// <summary>
    /// The order matters, because later objects take earlier ones: the heart requests need the
    /// cooldown, the chat needs the heart requests, and the membership and admin actions need the
    /// chat.
    /// </summary>
    private GroupsTab(MainPageController page, JoinedGroup group, PlayerMenu playerMenu, Action playNextLevel, Func<string, AcquiredItem?> findFootballCard)
    {
        this.page = page;
        this.group = group;
        this.playerMenu = playerMenu;
        this.playNextLevel = playNextLevel;
        this.findFootballCard = findFootballCard;
        var cooldown = page.Add(new timer3 { total_Time = GroupSettings.Current.AskMinutes });
        heartRequests = page.Add(new heartList(page, group, chatFeed, cooldown));
        chat = page.Add(new GroupChat(page.ServerClient, group, chatFeed, heartRequests));
        groupJoinRequests = new GroupJoinRequests(page.ServerClient, group);
        membershipNotices = page.Add(new GroupMembershipNotices(page.Windows));
        var membership = new GroupMembership(page, group, chat, groupJoinRequests);
        directory = new groupList(page, membership, groupJoinRequests);
        var admin = new GroupAdminActions(page, group, chat, chatFeed, heartRequests);
        chatRowFactory = new ChatRowFactory(heartRequests, admin, playerMenu);
        ownGroupView = new myGroup(page, group, membership, admin, playerMenu);
        playerMenu.PlayerReported.Add(hide_msg_az_user_Reported);
    }

    /// <summary>
    /// The order is significant: FetchGroupData runs for NoGroup and the values after it, so a
    /// state that must not contact the server belongs before NoGroup.
    /// </summary>
    private enum TabState { Locked, Offline, Guest, NoGroup, InGroup }

    /// <summary>
    /// The first condition that applies wins. A player at level 12 without a server sees the locked
    /// view, not the offline one, and an unregistered player is a guest even if a group is stored.
    /// </summary>
    private static TabState CurrentState =>
        Player.HighestLevel < UnlockLevel ? TabState.Locked
        : !ServerAddress.HasServer ? TabState.Offline
        : PlayerRegistrationFlags.IsFlagOn(PlayerRegistrationFlags.NeedsNameRegistrationKey) ? TabState.Guest
        : Player.IsInGroup ? TabState.InGroup : TabState.NoGroup;

    private bool IsTabVisible => Scrol_Group.Canvas != null && Scrol_Group.IsActiveInHierarchy;

    /// <param name="playerMenu">Opens the profiles of other players.</param>
    /// <param name="playNextLevel">Opens the next level. Called by a button for players who can't use groups yet.</param>
    /// <param name="findFootballCard">Finds the football card with the given name. Returns null if there is none.</param>
    public static void AddTo(
        MainPageController page, JoinedGroup group, PlayerMenu playerMenu, Action playNextLevel, Func<string, AcquiredItem?> findFootballCard)
    {
        var tab = page.Add(new GroupsTab(page, group, playerMenu, playNextLevel, findFootballCard));
        page.TabSwitcher.Add(MainTab.Friends, tab.BuildView, tab.OpenTab, getBadgeCount: () => tab.heartRequests.BadgeCount);
    }

    /// <summary>
    /// Both the group and the server client can report a change made by somebody else, so the same
    /// notice handler listens to both.
    /// </summary>
    protected override void OnCreated()
    {
        page.ServerClient.PlayerRegistered.Add(RefreshView);
        group.Changed.Add(groupJoinRequests.ClearRequestsAfterGroupChange);
        // The chat has subscribed to this event earlier, so it clears the old group's messages before RefreshView updates the tab.
        group.Changed.Add(RefreshView);
        group.GroupChangedByServer.Add(ShowGroupChangeNotice);
        page.ServerClient.GroupChangedByServer.Add(ShowGroupChangeNotice);
        groupJoinRequests.JoinRequestRefused.Add(
            name => ShowMembershipNotice("Panel_not_let_in", $"مدیر {GroupWindowHelpers.QuoteGroupName(name)} درخواستت را قبول نکرد. گروه دیگری پیدا کن!"));
    }

    /// <summary>
    /// Runs whether or not the tab is ever opened, so an answer to an earlier join request can
    /// still reach the player.
    /// </summary>
    protected override void OnStart()
    {
        if (GroupJoinRequests.HasPendingRequests) CallAfter(FetchPlayerRecordDelaySeconds, groupJoinRequests.CheckAdminResponses);
    }

    /// <summary>Tells the player that somebody else has added them to a group or removed them from one.</summary>
    private void ShowGroupChangeNotice()
    {
        // The membership is read when the event arrives, so it must already be updated by then for
        // the right message and group name to be chosen.
        if (Player.IsInGroup) ShowMembershipNotice("Panel_let_in", $"خوش آمدی! حالا عضو {GroupWindowHelpers.QuoteGroupName(JoinedGroup.Name)} هستی.");
        else ShowMembershipNotice("Panel_not_member", "دیگر عضو آن گروه نیستی. گروه تازهای پیدا کن!");
    }

    /// <summary>
    /// Opens the window at once if the tab is visible and no window of that name is open. Otherwise
    /// the notice is stored with the current group code, and is dropped later if that code has
    /// changed.
    /// </summary>
    private void ShowMembershipNotice(string name, string text)
    {
        if (IsTabVisible && !page.Windows.IsOpen(name)) page.Windows.Open(GroupMembershipNotices.CreateNoticeWindow(name, text));
        else membershipNotices.EnqueueNotice(name, text);
    }

    /// <summary>Loads the tab's images before opening the tab, so that the tab's first frame isn't delayed.</summary>
    private void OpenTab()
    {
        World.Current.Assets.PreloadSpriteSheets("social");
        page.TabSwitcher.Open(MainTab.Friends);
    }

    /// <summary>
    /// Closing the tab stops the polling, and opening it starts a new round through
    /// show_Scrol_Group.
    /// </summary>
    private Element BuildView()
    {
        Scrol_Group.Add(new VisibilityEvents { Opened = show_Scrol_Group, Closed = () => StopCoroutine(serverPollCoroutine) });
        return Scrol_Group;
    }

    /// <summary>Updates the chat after the player has reported somebody, so that this person's messages disappear.</summary>
    private void hide_msg_az_user_Reported() => chatFeed.MarkChanged();

    /// <summary>
    /// A hidden tab is only marked as outdated, which delays both the rebuild and the server
    /// requests until the player opens it.
    /// </summary>
    private void RefreshView()
    {
        if (IsTabVisible) show_Scrol_Group();
        else displayedState = null;
    }

    private void show_Scrol_Group()
    {
        var state = CurrentState;
        // Fetching comes before the comparison below, so reopening an unchanged tab still updates
        // its data while the built views are kept.
        if (state >= TabState.NoGroup) FetchGroupData(state);
        // The code is compared too, because a move from one group to another leaves the state at
        // InGroup but needs new content.
        if (displayedState == (state, JoinedGroup.Code)) return;
        displayedState = (state, JoinedGroup.Code);
        Scrol_Group.ClearChildren();
        Scrol_Group.Add(state switch
        {
            TabState.Locked => GroupsUnavailableViews.CreateLockedView(playNextLevel),
            TabState.Offline => GroupsUnavailableViews.CreateOfflineView(playNextLevel),
            TabState.Guest => GroupsUnavailableViews.CreateGuestView(page),
            TabState.NoGroup => show_ListOfgroups(),
            _ => show_chat(),
        });
    }

    private void FetchGroupData(TabState state)
    {
        // Without a stored group code the user is created on the server first. Unsent changes are
        // sent only when that code exists.
        if (!World.Current.Storage.HasKey(Player.GroupCodeKey)) page.ServerClient.startCreateNewUser();
        else if (Player.HasUnsentChanges) page.ServerClient.startupdateUser();
        if (state == TabState.InGroup)
        {
            chat.start_chatOfGroup();
            group.startdisplayMyGroup();
        }
        // The old loop is stopped first, as RefreshView can get here while the tab is still open
        // and two loops would double the requests.
        StopCoroutine(serverPollCoroutine);
        serverPollCoroutine = RunCoroutine(PollServerForGroupChanges());
    }

    /// <summary>Fetches the player's group once. Then regularly fetches new chat messages, and the answers to requests to join groups.</summary>
    private IEnumerator PollServerForGroupChanges()
    {
        // If the chat was closed for a while, fetch the new messages at once. Otherwise, they could appear below a message that the player writes now.
        if (chat.IsLoaded && GroupSettings.Current.RefreshSeconds > 0) chat.Refresh();
        yield return Wait.Seconds(FetchPlayerRecordDelaySeconds);
        if (!page.ServerClient.displayMyUser_done) page.ServerClient.FetchPlayerGroup();
        // With the default of 8 seconds, the loop starts about 4 seconds after opening and first
        // checks join requests at about 12, plus the time of the chat refresh. A setting of 0
        // turns regular polling off.
        while (GroupSettings.Current.RefreshSeconds > 0)
        {
            if (Player.IsInGroup) yield return chat.Refresh();
            yield return Wait.Seconds(GroupSettings.Current.RefreshSeconds);
            if (GroupJoinRequests.HasPendingRequests) groupJoinRequests.CheckAdminResponses();
        }
    }

    private Tab GroupSearchTab => new("btn_searchGroup", "جستوجو", directory.show_searchGroup);

    private Element show_ListOfgroups() => WindowBuilder.CreateTabView("groups", Title,
        new TabbedPanel("tabs",
            new("btn_ListOfgroups", "پیشنهادی", directory.CreateSuggestedGroupsList),
            GroupSearchTab,
            new("btn_CreateGroup", "ساخت گروه", show_CreateGroup))
        {
            Anchor = Anchor.Stretch, Margin = new(32, 70, 32, 36),
        });

    private groupCreate show_CreateGroup() => new(page, group);

    private Element show_chat()
    {
        var tabs = new TabbedPanel("tabs") { Anchor = Anchor.Stretch };
        // Lets the chat list claim space under the tabs: a height of 100 raises the last margin
        // value from 36 to 136.
        void ReserveBottomSpace(float height) => tabs.Margin = new(32, 134, 32, 36 + height);
        var chatView = new chatList(chat, chatFeed, heartRequests, chatRowFactory, ReserveBottomSpace);
        tabs.Add(new ValueWatcher<bool>(static () => JoinedGroup.IsPlayerAdmin, CreateAdminChangeHandler(JoinedGroup.IsPlayerAdmin)));
        // The chat view is created once above and returned by the lambda, so switching tabs keeps
        // the same instance, which holds the ReserveBottomSpace callback.
        tabs.SetTabs(new("btn_chat", "گفتوگو", () => chatView), new("btn_myTeam", "گروه من", ownGroupView.show_myTeam), GroupSearchTab);
        return WindowBuilder.CreateTallTabView(
            "group", ownGroupView.CreateGroupHeader(tvGroup_mgr.CreateNewsButton(page, findFootballCard, player => playerMenu.Open(player))), tabs);
    }

    /// <summary>
    /// The returned handler keeps wasAdmin between calls. Starting from the current status, false
    /// to true shows the toast, while true to true and true to false don't.
    /// </summary>
    private static Action<bool> CreateAdminChangeHandler(bool wasAdmin) => isAdmin =>
    {
        if (isAdmin && !wasAdmin) Toast.ShowShort("anim_text_new_admin", "حالا تو مدیر این گروهی!");
        wasAdmin = isAdmin;
    };
}
