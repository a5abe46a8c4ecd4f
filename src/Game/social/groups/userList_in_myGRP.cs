using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The members of the player's own group.</summary>
internal sealed class userList_in_myGRP(group_mgr server, OwnGroup group, GroupAdmin admin, PlayerPanel players)
{
    public Element Build()
    {
        var list = new ServerList("Scrol_myTeam", "این گروه عضوی ندارد.", "group");
        void AskAgain() => startSearchUsersOf_myGroup(list, asked: false);
        list.Add(new Watch
        {
            Opened = () =>
            {
                startSearchUsersOf_myGroup(list, asked: true);
                group.Recounting.Add(AskAgain);
            },
            Closed = () => group.Recounting.Remove(AskAgain),
        });
        return list;
    }

    /// <param name="asked">By the player, who then hears of a failure.</param>
    private void startSearchUsersOf_myGroup(ServerList list, bool asked)
    {
        var code = OwnGroup.Code;
        list.Fill(server, new(Endpoints.searchUsersOfGroupURL) { Once = true, Quiet = !asked }, (Record[] records) =>
        {
            var members = records.Readable(MemberRecord.Of);
            if (code == OwnGroup.Code) OwnGroup.Learn(members);
            return members.Select(set_radifha_myUSERS_in_GRPinfo);
        });
    }

    private ListRow set_radifha_myUSERS_in_GRPinfo(MemberRecord member, int index) =>
        (member.Row(index) with { Touched = () => btn_user_touch_shod(member) }).InList();

    private void btn_user_touch_shod(MemberRecord member) =>
        players.Open(new Somebody(member.Code, member.Name, OwnGroup.Name, member.Level), admin.KickOf(member.Code, member.Name));
}
