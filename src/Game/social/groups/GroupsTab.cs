using Tarnvik.MainPage;
using Tarnvik.Net;
using Tab = Tarnvik.Common.TabbedPanel.Tab;

namespace Tarnvik.Social;

/// <summary>The groups tab of the main page. It shows the player's own group with its chat, or groups that the player can join.</summary>
public sealed class GroupsTab : Component
{
    public const int UnlockLevel = 20;

    internal const string Title = "گروهها";

    private const float FetchPlayerRecordDelaySeconds = 4;

    private readonly Element Scrol_Group = new("Scrol_Group") { Anchor = Anchor.Stretch };
    private readonly ChatFeed chatFeed = new();
    private readonly MainPageContext page;
    private readonly OwnGroup group;
    private readonly heartList heartRequests;
    private readonly GroupChat chat;
    private readonly ChatRowFactory chatRowFactory;
    private readonly PlayerMenu playerMenu;
    private readonly Action playNextLevel;
    private readonly Func<string, AcquiredItem?> findStadiumCard;
    private readonly GroupEntryRequests groupEntryRequests;
    private readonly MembershipNotices membershipNotices;
    private readonly groupList directory;
    private readonly myGroup ownGroupView;
    private (GroupAccess Access, string Group)? displayedState;
    private Coroutine? serverPollCoroutine;

    private GroupsTab(MainPageContext page, OwnGroup group, PlayerMenu playerMenu, Action playNextLevel, Func<string, AcquiredItem?> findStadiumCard)
    {
        this.page = page;
        this.group = group;
        this.playerMenu = playerMenu;
        this.playNextLevel = playNextLevel;
        this.findStadiumCard = findStadiumCard;
        var cooldown = page.Add(new timer3 { total_Time = GroupSettings.Current.AskMinutes });
        heartRequests = page.Add(new heartList(page, group, chatFeed, cooldown));
        chat = page.Add(new GroupChat(page.Server, group, chatFeed, heartRequests));
        groupEntryRequests = new GroupEntryRequests(page.Server, group);
        membershipNotices = page.Add(new MembershipNotices(page.Windows));
        var membership = new GroupMembership(page, group, chat, groupEntryRequests);
        directory = new groupList(page, membership, groupEntryRequests);
        var admin = new GroupAdminActions(page, group, chat, chatFeed, heartRequests);
        chatRowFactory = new ChatRowFactory(heartRequests, admin, playerMenu);
        ownGroupView = new myGroup(page, group, membership, admin, playerMenu);
        playerMenu.PlayerReported.Add(hide_msg_az_user_Reported);
    }

    private enum GroupAccess { Locked, Offline, Guest, NoGroup, InGroup }

    private static GroupAccess CurrentGroupAccess =>
        Player.HighestLevel < UnlockLevel ? GroupAccess.Locked
        : !ServerAddress.HasServer ? GroupAccess.Offline
        : RegistrationFlags.IsFlagOn(RegistrationFlags.NeedsNameRegistrationKey) ? GroupAccess.Guest
        : Player.IsInGroup ? GroupAccess.InGroup : GroupAccess.NoGroup;

    private bool IsTabVisible => Scrol_Group.Canvas != null && Scrol_Group.IsActiveInHierarchy;

    /// <param name="playerMenu">Opens the profiles of other players.</param>
    /// <param name="playNextLevel">Opens the next level. Called by a button for players who can't use groups yet.</param>
    /// <param name="findStadiumCard">Finds the football card with the given name. Returns null if there is none.</param>
    public static void AddTo(MainPageContext page, OwnGroup group, PlayerMenu playerMenu, Action playNextLevel, Func<string, AcquiredItem?> findStadiumCard)
    {
        var tab = page.Add(new GroupsTab(page, group, playerMenu, playNextLevel, findStadiumCard));
        page.TabViews.Add(MainTab.Friends, tab.BuildView, tab.OpenTab, getBadgeCount: () => tab.heartRequests.BadgeCount);
    }

    protected override void OnCreated()
    {
        page.Server.PlayerRegistered.Add(RefreshView);
        group.Changed.Add(groupEntryRequests.ClearRequestsAfterGroupChange);
        // The chat has subscribed to this event earlier, so it clears the old group's messages before RefreshView updates the tab.
        group.Changed.Add(RefreshView);
        group.GroupChangedByServer.Add(ShowGroupChangeNotice);
        page.Server.GroupChangedByServer.Add(ShowGroupChangeNotice);
        groupEntryRequests.EntryRequestRefused.Add(
            name => ShowMembershipNotice("Panel_not_let_in", $"مدیر {GroupUi.QuoteGroupName(name)} درخواستت را قبول نکرد. گروه دیگری پیدا کن!"));
    }

    protected override void OnStart()
    {
        if (GroupEntryRequests.HasOpenRequests) CallAfter(FetchPlayerRecordDelaySeconds, groupEntryRequests.CheckAdminResponses);
    }

    /// <summary>Tells the player that somebody else has added them to a group or removed them from one.</summary>
    private void ShowGroupChangeNotice()
    {
        if (Player.IsInGroup) ShowMembershipNotice("Panel_let_in", $"خوش آمدی! حالا عضو {GroupUi.QuoteGroupName(OwnGroup.Name)} هستی.");
        else ShowMembershipNotice("Panel_not_member", "دیگر عضو آن گروه نیستی. گروه تازهای پیدا کن!");
    }

    private void ShowMembershipNotice(string name, string text)
    {
        if (IsTabVisible) page.Windows.OpenIfNotOpen(MembershipNotices.CreateNoticeWindow(name, text));
        else membershipNotices.EnqueueNotice(name, text);
    }

    /// <summary>Loads the tab's images before opening the tab, so that the tab's first frame isn't delayed.</summary>
    private void OpenTab()
    {
        World.Current.Assets.PreloadSpriteSheets("social");
        page.TabViews.Open(MainTab.Friends);
    }

    private Element BuildView()
    {
        Scrol_Group.Add(new VisibilityEvents { Opened = show_Scrol_Group, Closed = () => StopCoroutine(serverPollCoroutine) });
        return Scrol_Group;
    }

    /// <summary>Updates the chat after the player has reported somebody, so that this person's messages disappear.</summary>
    private void hide_msg_az_user_Reported() => chatFeed.MarkChanged();

    private void RefreshView()
    {
        if (IsTabVisible) show_Scrol_Group();
        else displayedState = null;
    }

    private void show_Scrol_Group()
    {
        var state = CurrentGroupAccess;
        if (state >= GroupAccess.NoGroup) FetchGroupData(state);
        if (displayedState == (state, OwnGroup.Code)) return;
        displayedState = (state, OwnGroup.Code);
        Scrol_Group.ClearChildren();
        Scrol_Group.Add(state switch
        {
            GroupAccess.Locked => GroupsUnavailableViews.CreateLockedView(playNextLevel),
            GroupAccess.Offline => GroupsUnavailableViews.CreateOfflineView(playNextLevel),
            GroupAccess.Guest => GroupsUnavailableViews.CreateGuestView(page),
            GroupAccess.NoGroup => show_ListOfgroups(),
            _ => show_chat(),
        });
    }

    private void FetchGroupData(GroupAccess state)
    {
        if (!World.Current.Store.HasKey(Player.GroupCodeKey)) page.Server.startCreateNewUser();
        else if (Player.HasUnsentChanges) page.Server.startupdateUser();
        if (state == GroupAccess.InGroup)
        {
            chat.start_chatOfGroup();
            group.startdisplayMyGroup();
        }
        StopCoroutine(serverPollCoroutine);
        serverPollCoroutine = RunCoroutine(PollServerForGroupChanges());
    }

    /// <summary>Fetches the player's group once. Then regularly fetches new chat messages, and the answers to requests to join groups.</summary>
    private IEnumerator PollServerForGroupChanges()
    {
        yield return Wait.Seconds(FetchPlayerRecordDelaySeconds);
        if (!page.Server.displayMyUser_done) page.Server.FetchPlayerGroup();
        while (GroupSettings.Current.RefreshSeconds > 0)
        {
            if (Player.IsInGroup) yield return chat.Refresh();
            yield return Wait.Seconds(GroupSettings.Current.RefreshSeconds);
            if (GroupEntryRequests.HasOpenRequests) groupEntryRequests.CheckAdminResponses();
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
        void ReserveBottomSpace(float height) => tabs.Margin = new(32, 134, 32, 36 + height);
        var chatView = new chatList(chat, chatFeed, heartRequests, chatRowFactory);
        chatView.Add(new VisibilityEvents { Opened = () => ReserveBottomSpace(chatList.InputRowHeight), Closed = () => ReserveBottomSpace(0) });
        tabs.Add(new ValueWatcher<bool>(static () => OwnGroup.IsPlayerAdmin, CreateAdminChangeHandler(OwnGroup.IsPlayerAdmin)));
        tabs.SetTabs(new("btn_chat", "گفتوگو", () => chatView), new("btn_myTeam", "گروه من", ownGroupView.show_myTeam), GroupSearchTab);
        return WindowBuilder.CreateTallTabView(
            "group", ownGroupView.CreateGroupHeader(tvGroup_mgr.CreateNewsButton(page, findStadiumCard, player => playerMenu.Open(player))), tabs);
    }

    private static Action<bool> CreateAdminChangeHandler(bool wasAdmin) => isAdmin =>
    {
        if (isAdmin && !wasAdmin) Toast.ShowShort("anim_text_new_admin", "حالا تو مدیر این گروهی!");
        wasAdmin = isAdmin;
    };
}
