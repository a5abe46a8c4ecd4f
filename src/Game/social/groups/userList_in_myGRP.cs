using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The members of the player's own group.</summary>
internal sealed class userList_in_myGRP(group_mgr server, OwnGroup group, GroupAdmin admin, PlayerMenu players)
{
    public Element Build()
    {
        var list = new ServerList("Scrol_myTeam", "این گروه عضوی ندارد.", "group");
        void AskAgain() => startSearchUsersOf_myGroup(list, asked: false);
        list.Add(new VisibilityEvents
        {
            Opened = () =>
            {
                startSearchUsersOf_myGroup(list, asked: true);
                group.MembersChanged.Add(AskAgain);
            },
            Closed = () => group.MembersChanged.Remove(AskAgain),
        });
        return list;
    }

    /// <param name="asked">By the player, who then hears of a failure.</param>
    private void startSearchUsersOf_myGroup(ServerList list, bool asked)
    {
        var code = OwnGroup.Code;
        list.LoadRows(server, new(Endpoints.searchUsersOfGroupURL) { IsOncePerScene = true, HidesFailure = !asked }, (ServerRecord[] records) =>
        {
            var members = records.ParseValid(MemberRecord.Of);
            if (code == OwnGroup.Code) OwnGroup.UpdateRoleAndSuccessor(members);
            return members.Select(set_radifha_myUSERS_in_GRPinfo);
        });
    }

    private ListRow set_radifha_myUSERS_in_GRPinfo(MemberRecord member, int index) =>
        (member.ToRow(index) with { Touched = () => btn_user_touch_shod(member) }).ToListRow();

    private void btn_user_touch_shod(MemberRecord member) =>
        players.Open(new PlayerInfo(member.Code, member.Name, OwnGroup.Name, member.Level), admin.KickAction(member.Code, member.Name));
}
