/*
 * Fills two lists with groups from the server, turning each record into a row through
 * set_radifha_GRP. Touching a row or its button doesn't join yet: both open the group's window,
 * whose own button calls GroupMembership. The wasSearched flag travels along this path, because
 * only groups that were searched for are checked against the player's level.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Creates the lists in which players look for a group to join: one with the server's suggestions, and one with the results of a search by name.
/// </summary>
public sealed class groupList(MainPageController page, GroupMembership membership, GroupJoinRequests requests)
{
    private const string JoinButtonText = "عضویت", WaitingForApprovalText = "منتظر تایید";
    private const int MinSearchLength = 3, MaxSearchLength = 30;

    public Element CreateSuggestedGroupsList()
    {
        var list = new LoadableListView("Scrol_ListOfgroups", "هنوز گروهی نیست. اولین گروه را تو بساز!", "group");
        // The request starts when the list opens, not when it is built, so it carries the player's
        // highest level at that moment.
        list.Add(new VisibilityEvents { Opened = () => startSearchGroup_pishnahadi(list) });
        return list;
    }

    public Element show_searchGroup()
    {
        var list = new LoadableListView("found", "نام گروه را بنویس تا پیدایش کنیم.") { Margin = new(14, 116, 14, 6) };
        // An empty result makes the list show its hint to write a name before the first search.
        list.Show([]);
        var input = new TextField("name_GRP_Input_search", Skin.Field, "نام گروه") { Size = (494, 72), MaxLength = MaxSearchLength };
        input.OnSubmitted.Add(_ => startSearchGroup(input, list));
        var button = UiFactory.CreateIconButton("btn_search", Skin.RoundBlueButton, "search", 80, () => startSearchGroup(input, list), iconSize: 50);
        return new Element("Scrol_searchGroup") { Anchor = Anchor.Stretch, Children = [list, input.WithTopRightAt(20, 30), button.WithTopLeftAt(20, 26)] };
    }

    private void startSearchGroup_pishnahadi(LoadableListView list) => list.LoadRows(page.ServerClient,
        new(Endpoints.searchGroup_pishnahadiURL, ("level_need", Player.HighestLevel)) { IsSentOncePerScene = true },
        record => set_radifha_GRP(GroupRecord.Parse(record), wasSearched: false));

    private void startSearchGroup(TextField input, LoadableListView list)
    {
        var text = input.Text;
        // Two letters are refused and three pass. The placeholder for having no group is refused
        // with the same toast, since it isn't a group's name. The upper limit is kept by the text
        // field.
        if (text.Length < MinSearchLength || text == Player.NoGroupPlaceholder)
        {
            Toast.ShowShort("anim_text_error_msg_in_searchGRP", "دستکم سه حرف از نام گروه را بنویس.");
            input.Focus();
            return;
        }
        // Replaces the hint from show_searchGroup, which would be misleading after a search
        // without results.
        list.EmptyListText = "گروهی با این نام پیدا نشد.";
        list.ShowLoading();
        list.LoadRows(page.ServerClient, new(Endpoints.searchGroupURL, ("name_GRP", text)),
            record => set_radifha_GRP(GroupRecord.Parse(record), wasSearched: true));
    }

    private ListRow set_radifha_GRP(GroupRecord group, bool wasSearched)
    {
        void Open() => btn_ozvit_click(group, wasSearched);
        // The button is created inside a function, so each time the row is built it gets a new
        // button with its own watcher.
        return new groupClass(group, Open,
            () => DisableWhileRequestIsPending(RowElementFactory.CreateLeftAlignedButton("btn_ozvit", JoinButtonText, Open), group))
            .ToListRow();
    }

    private void btn_ozvit_click(GroupRecord group, bool wasSearched)
    {
        var groupWindow = new userList_in_GRPList("panel_info_GRP_and_member", group);
        // The window's Close is passed as the completion callback. It runs once the player is in
        // or the request has been sent; if the join is turned down with a toast, the window stays
        // open.
        var joinButton = WindowBuilder.CreateMainButton(
            "btn_join", JoinButtonText, () => membership.startUserJoinGroup_new(group, wasSearched, groupWindow.Window.Close));
        groupWindow.Window.Add(DisableWhileRequestIsPending(joinButton, group));
        page.Windows.Open(groupWindow.Window);
        groupWindow.startSearchUsersOfGroup(page.ServerClient);
    }

    /// <summary>
    /// HasRequestFor covers requests being sent as well as stored ones, so the button locks as soon
    /// as a private request begins. It unlocks, with its first text, if sending fails or the admin
    /// refuses.
    /// </summary>
    private Button DisableWhileRequestIsPending(Button button, GroupRecord group)
    {
        button.Add(new ValueWatcher<bool>(() => requests.HasRequestFor(group.Code), isRequested =>
        {
            button.IsInteractable = !isRequested;
            button.Text = isRequested ? WaitingForApprovalText : JoinButtonText;
        }));
        return button;
    }
}
