/*
 * Builds two views of groups: one that asks the server for suggestions when it opens, and one that
 * searches by a typed name. Both turn the server's records into rows through set_radifha_GRP. A
 * touch on a row or on its button opens the group's window, and the join request starts only from
 * there. The requests object is shared by rows and window, so their join buttons show the same
 * waiting state.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Where a group is found: those that the server suggests, and those with a name that the player looks for.</summary>
public sealed class groupList(Page page, Membership membership, GroupEntryRequests requests)
{
    private const string JoinText = "عضویت", WaitingText = "منتظر تایید";
    private const int MinSearchLength = 3, MaxSearchLength = 30;

    public Element SuggestedGroups()
    {
        var list = new ServerList("Scrol_ListOfgroups", "هنوز گروهی نیست. اولین گروه را تو بساز!", "group");
        // Loading hangs on the Opened event, so building this element sends no request by itself.
        list.Add(new VisibilityEvents { Opened = () => startSearchGroup_pishnahadi(list) });
        return list;
    }

    public Element show_searchGroup()
    {
        var list = new ServerList("found", "نام گروه را بنویس تا پیدایش کنیم.") { Margin = new(14, 116, 14, 6) };
        list.Show([]);
        var input = new TextField("name_GRP_Input_search", Skin.Field, "نام گروه") { Size = (494, 72), MaxLength = MaxSearchLength };
        input.Submitted.Add(_ => startSearchGroup(input, list));
        var button = UiParts.IconButton("btn_search", Skin.RoundBlueButton, "search", 80, () => startSearchGroup(input, list), sign: 50);
        return new Element("Scrol_searchGroup") { Anchor = Anchor.Stretch, Children = [list, input.TopRight(20, 30), button.TopLeft(20, 26)] };
    }

    private void startSearchGroup_pishnahadi(ServerList list) => list.LoadRows(page.Server,
        new(Endpoints.searchGroup_pishnahadiURL, ("level_need", Player.HighestLevel)) { IsOncePerScene = true },
        record => set_radifha_GRP(GroupRecord.Of(record), searched: false));

    private void startSearchGroup(TextField input, ServerList list)
    {
        var text = input.Text;
        // Two characters are turned away and three pass. Player.NoGroup is refused too, whatever
        // its length. A refused text leaves the rows as they are and sends nothing.
        if (text.Length < MinSearchLength || text == Player.NoGroup)
        {
            Toast.ShowShort("anim_text_error_msg_in_searchGRP", "دستکم سه حرف از نام گروه را بنویس.");
            input.Focus();
            return;
        }
        // Until the first search the empty text tells the player what to do; from here on an empty
        // list has to mean that nothing matched.
        list.EmptyText = "گروهی با این نام پیدا نشد.";
        list.ShowWaiting();
        list.LoadRows(page.Server, new(Endpoints.searchGroupURL, ("name_GRP", text)),
            record => set_radifha_GRP(GroupRecord.Of(record), searched: true));
    }

    private ListRow set_radifha_GRP(GroupRecord group, bool searched)
    {
        // The row and its left button share this handler, so the button does not join at once but
        // shows the group first.
        void Open() => btn_ozvit_click(group, searched);
        return new groupClass(group, Open, () => DisableWhileRequested(RowParts.LeftEndButton("btn_ozvit", JoinText, Open), group)).ToListRow();
    }

    private void btn_ozvit_click(GroupRecord group, bool searched)
    {
        var info = new userList_in_GRPList("panel_info_GRP_and_member", group);
        // Closing is handed over as a callback, so the press alone does not close the window.
        var join = Panels.MainButton("btn_join", JoinText, () => membership.startUserJoinGroup_new(group, searched, info.Window.Close));
        info.Window.Add(DisableWhileRequested(join, group));
        page.Windows.Open(info.Window);
        info.startSearchUsersOfGroup(page.Server);
    }

    /// <summary>The button rests while the group's admin has still to answer.</summary>
    private Button DisableWhileRequested(Button button, GroupRecord group)
    {
        // The state is read through requests.Has and not fixed when the button is made, so the
        // button can go back to the join text once a request is gone.
        button.Add(new ValueWatcher<bool>(() => requests.Has(group.Code), waits =>
        {
            button.Interactable = !waits;
            button.Text = waits ? WaitingText : JoinText;
        }));
        return button;
    }
}
