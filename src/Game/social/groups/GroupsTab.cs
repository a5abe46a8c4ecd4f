using Tarnvik.MainPage;
using Tarnvik.Net;
using Tab = Tarnvik.Common.TabbedField.Tab;

namespace Tarnvik.Social;

/// <summary>The friends tab. It shows a gate, the ways to a group, or the player's own, and asks the server for what each needs.</summary>
public sealed class GroupsTab : Component
{
    /// <summary>The level that has to be won.</summary>
    public const int OpensAt = 20;

    internal const string Title = "گروهها";

    private const float OwnRecordAfter = 4;

    private readonly Element Scrol_Group = new("Scrol_Group") { Anchor = Anchor.Stretch };
    private readonly ChatFeed feed = new();
    private readonly Page page;
    private readonly OwnGroup group;
    private readonly heartList hearts;
    private readonly GroupChat chat;
    private readonly ChatRows rows;
    private readonly PlayerPanel players;
    private readonly Action play;
    private readonly Func<string, Subject?> card;
    private readonly EntryRequests requests;
    private readonly GroupNews news;
    private readonly groupList directory;
    private readonly myGroup own;
    private (Face Face, string Group)? built;
    private Routine? listening;

    private GroupsTab(Page page, OwnGroup group, PlayerPanel players, Action play, Func<string, Subject?> card)
    {
        this.page = page;
        this.group = group;
        this.players = players;
        this.play = play;
        this.card = card;
        var cooldown = page.Add(new timer3 { total_Time = GroupSettings.Current.AskMinutes });
        hearts = page.Add(new heartList(page, group, feed, cooldown));
        chat = page.Add(new GroupChat(page.Server, group, feed, hearts));
        requests = new EntryRequests(page.Server, group);
        news = page.Add(new GroupNews(page.Windows));
        var membership = new Membership(page, group, chat, requests);
        directory = new groupList(page, membership, requests);
        var admin = new GroupAdmin(page, group, chat, feed, hearts);
        rows = new ChatRows(hearts, admin, players);
        own = new myGroup(page, group, membership, admin, players);
        players.Reported.Add(hide_msg_az_user_Reported);
    }

    private enum Face { Locked, Offline, Guest, Outside, Inside }

    private static Face Wanted =>
        Player.HighestLevel < OpensAt ? Face.Locked
        : !ServerAddress.Exists ? Face.Offline
        : GuestMark.Stands(GuestMark.UnknownByName) ? Face.Guest
        : Player.IsInGroup ? Face.Inside : Face.Outside;

    private bool IsShown => Scrol_Group.Canvas != null && Scrol_Group.ActiveInHierarchy;

    /// <param name="page">Its tab stands there.</param>
    /// <param name="group">The player's own.</param>
    /// <param name="players">Opens the profiles of others.</param>
    /// <param name="play">The way into the next level, for who can't come in yet.</param>
    /// <param name="card">How a card of the stadium looks in the group's news, by its name there.</param>
    public static void AddTo(Page page, OwnGroup group, PlayerPanel players, Action play, Func<string, Subject?> card)
    {
        var tab = page.Add(new GroupsTab(page, group, players, play, card));
        page.Views.Add(MainTab.Friends, tab.BuildView, tab.Press, count: () => tab.hearts.Badge);
    }

    /// <summary>After the chat, which has to forget the old group before the new one opens.</summary>
    protected override void OnCreated()
    {
        page.Server.Registered.Add(Reopen);
        group.Changed.Add(requests.Forget);
        group.Changed.Add(Reopen);
        group.Corrected.Add(TellOfChange);
        page.Server.GroupChanged.Add(TellOfChange);
        requests.Refused.Add(name => Tell("Panel_not_let_in", $"مدیر {GroupParts.Quoted(name)} درخواستت را قبول نکرد. گروه دیگری پیدا کن!"));
    }

    protected override void OnStart()
    {
        if (EntryRequests.Any) Later(OwnRecordAfter, requests.Look);
    }

    /// <summary>Others have put the player into a group, or out of one.</summary>
    private void TellOfChange()
    {
        if (Player.IsInGroup) Tell("Panel_let_in", $"خوش آمدی! حالا عضو {GroupParts.Quoted(OwnGroup.Name)} هستی.");
        else Tell("Panel_not_member", "دیگر عضو آن گروه نیستی. گروه تازهای پیدا کن!");
    }

    private void Tell(string name, string text)
    {
        if (IsShown) page.Windows.OpenOnce(GroupNews.Word(name, text));
        else news.Tell(name, text);
    }

    /// <summary>The pictures are read while the tab gives way, and not in the frame that first shows them.</summary>
    private void Press()
    {
        World.Current.Assets.ReadAhead("social");
        page.Views.Open(MainTab.Friends);
    }

    private Element BuildView()
    {
        Scrol_Group.Add(new Watch { Opened = show_Scrol_Group, Closed = () => Stop(listening) });
        return Scrol_Group;
    }

    /// <summary>The rows know who was reported.</summary>
    private void hide_msg_az_user_Reported() => feed.Touch();

    private void Reopen()
    {
        if (IsShown) show_Scrol_Group();
        else built = null;
    }

    private void show_Scrol_Group()
    {
        var face = Wanted;
        if (face >= Face.Outside) Ask(face);
        if (built == (face, OwnGroup.Code)) return;
        built = (face, OwnGroup.Code);
        Scrol_Group.Emptied();
        Scrol_Group.Add(face switch
        {
            Face.Locked => GroupGate.Locked(play),
            Face.Offline => GroupGate.Offline(play),
            Face.Guest => GroupGate.Guest(page),
            Face.Outside => show_ListOfgroups(),
            _ => show_chat(),
        });
    }

    private void Ask(Face face)
    {
        if (!World.Current.Store.Has(Player.GroupKey)) page.Server.startCreateNewUser();
        else if (Player.HasNews) page.Server.startupdateUser();
        if (face == Face.Inside)
        {
            chat.start_chatOfGroup();
            group.startdisplayMyGroup();
        }
        Stop(listening);
        listening = Run(Listen());
    }

    /// <summary>The player's own record tells of being let in, removed, or made admin.</summary>
    private IEnumerator Listen()
    {
        yield return Wait.Seconds(OwnRecordAfter);
        if (!page.Server.displayMyUser_done) page.Server.AskOwnRecord();
        while (GroupSettings.Current.RefreshSeconds > 0)
        {
            if (Player.IsInGroup) yield return chat.Refresh();
            yield return Wait.Seconds(GroupSettings.Current.RefreshSeconds);
            if (EntryRequests.Any) requests.Look();
        }
    }

    private Tab SearchTab => new("btn_searchGroup", "جستوجو", directory.show_searchGroup);

    private Element show_ListOfgroups() => Panels.View("groups", Title,
        new TabbedField("tabs",
            new("btn_ListOfgroups", "پیشنهادی", directory.Suggested),
            SearchTab,
            new("btn_CreateGroup", "ساخت گروه", show_CreateGroup))
        {
            Anchor = Anchor.Stretch, Margin = new(32, 70, 32, 36),
        });

    private groupCreate show_CreateGroup() => new(page, group);

    private Element show_chat()
    {
        var tabs = new TabbedField("tabs") { Anchor = Anchor.Stretch };
        void LeaveRoom(float foot) => tabs.Margin = new(32, 134, 32, 36 + foot);
        var talk = new chatList(chat, feed, hearts, rows);
        talk.Add(new Watch { Opened = () => LeaveRoom(chatList.Foot), Closed = () => LeaveRoom(0) });
        tabs.Add(new Following<bool>(static () => OwnGroup.IsAdmin, TellOfOffice(OwnGroup.IsAdmin)));
        tabs.SetTabs(new("btn_chat", "گفتوگو", () => talk), new("btn_myTeam", "گروه من", own.show_myTeam), SearchTab);
        return Panels.TallView("group", own.Head(tvGroup_mgr.Button(page, card, who => players.Open(who))), tabs);
    }

    private static Action<bool> TellOfOffice(bool led) => leads =>
    {
        if (leads && !led) Toast.Remark("anim_text_new_admin", "حالا تو مدیر این گروهی!");
        led = leads;
    };
}
