using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The members of the player's own group. Touching a member opens a menu.</summary>
internal sealed class userList_in_myGRP(group_mgr server, JoinedGroup group, GroupAdminActions admin, PlayerMenu playerMenu)
{
    public Element Build()
    {
        var list = new LoadableListView("Scrol_myTeam", "این گروه عضوی ندارد.", "group");
        void ReloadMembers() => startSearchUsersOf_myGroup(list, isRequestedByPlayer: false);
        list.Add(new VisibilityEvents
        {
            Opened = () =>
            {
                startSearchUsersOf_myGroup(list, isRequestedByPlayer: true);
                group.MembersChanged.Add(ReloadMembers);
            },
            Closed = () => group.MembersChanged.Remove(ReloadMembers),
        });
        return list;
    }

    /// <param name="isRequestedByPlayer">True if the player has opened the list. False if the list is reloaded automatically: a failure then shows an error
    /// only in the list.</param>
    private void startSearchUsersOf_myGroup(LoadableListView list, bool isRequestedByPlayer)
    {
        var code = JoinedGroup.Code;
        list.LoadRows(server, new(Endpoints.searchUsersOfGroupURL) { IsSentOncePerScene = true, HidesErrorMessage = !isRequestedByPlayer },
            (ServerResponseRecord[] records) =>
        {
            var members = records.ParseValidRecords(MemberRecord.Parse);
            if (code == JoinedGroup.Code) JoinedGroup.UpdateOwnRoleAndAdminSuccessor(members);
            return members.Select(set_radifha_myUSERS_in_GRPinfo);
        });
    }

    private ListRow set_radifha_myUSERS_in_GRPinfo(MemberRecord member, int index) =>
        (member.ToListEntry(index) with { OnTouch = () => btn_user_touch_shod(member) }).ToListRow();

    private void btn_user_touch_shod(MemberRecord member) =>
        playerMenu.Open(new PlayerInfo(member.Code, member.Name, JoinedGroup.Name, member.Level), admin.GetKickAction(member.Code, member.Name));
}
