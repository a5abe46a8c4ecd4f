/*
 * Handles the life of a group: finding, founding, joining, leaving, dismissing and barring.
 * Membership lies in the Group and Role of each player, so moving a player means setting these
 * two, which Enter and Leave do. Role 1 leads, -1 stands for no group and -2 for dismissed. A
 * barred player gets the Barred text as a normal answer, while a full group or a code already
 * taken is refused with Conflict.
 */
using System.Net;
using Tarnvik.Net;

namespace Tarnvik.GameServer;

public sealed partial class Town
{
    private const int MostMembers = 50, Suggested = 30;
    private const string Barred = "user_block_shode", Dismissed = "shootQeV_fLage";

    private void AddGroups()
    {
        Answer(Endpoints.searchGroup_pishnahadiURL, asked =>
        {
            var level = asked.Int("level_need");
            return GroupRows(groups.Values.Where(group => group.LevelNeed <= level && Members(group).Count() < MostMembers).OrderByDescending(static group => group.Rank).ThenByDescending(Score).Take(Suggested));
        });
        Answer(Endpoints.searchGroupURL, asked => GroupRows(groups.Values.Where(group => group.Name.Contains(asked["name_GRP"], StringComparison.OrdinalIgnoreCase)).Take(Suggested)));
        Answer(Endpoints.myGroupURL, asked => GroupRows(GroupOf(asked["code_GRP"]) is { } group ? [group] : []));
        Answer(Endpoints.searchUsersOfGroupURL, asked => GroupOf(asked["code_GRP"]) is not { } group ? "" : Rows('-', Members(group).Select((member, place) =>
            (object[])[member.Code, member.Name, group.Code, group.Name, member.Cup, member.Level, Math.Max(0, member.Role == 1 ? 1 : 0), member.Helps, "", Shoe(place)])));

        Take(Endpoints.CreateGroups_2func, asked =>
        {
            // Found would put the new group in place of the old one under the same code, so this
            // has to come first.
            if (groups.ContainsKey(asked["code_GRP"])) throw new Refusal(HttpStatusCode.Conflict, "there is such a group");
            var group = Found(asked["code_GRP"], asked["name_GRP"]);
            (group.Avatar, group.Rank) = (asked.Int("avator"), asked.Int("ad_rank"));
            Edit(group, asked);
            Enter(Of(asked["code_user"]), group, 1);
        });
        Take(Endpoints.updateGroup_edit, asked => Edit(Known(asked["code_GRP"]), asked));
        // The server counts by itself.
        Take(Endpoints.updateGroup_member, static _ => { });

        Answer(Endpoints.JoinGroup_2func, asked => Join(asked["code_user"], asked["code_GRP"], 0));
        Answer(Endpoints.JoinGroup_2func_GRP_private, asked => Join(asked["code_user"], asked["code_GRP"], asked.Int("role")));
        Answer(Endpoints.changeGroup_3func, asked =>
        {
            // Looked up before Leave, so that a barred player stays in the old group.
            if (Known(asked["code_GRP_jadid"]).Barred.Contains(asked["code_user"])) return Barred;
            Leave(Of(asked["code_user"]), asked["code_user_jaaneshin_admin"]);
            return Join(asked["code_user"], asked["code_GRP_jadid"], 0);
        });
        Take(Endpoints.UserLeaveGroup_2func, asked => Leave(Of(asked["code_user"]), asked["code_user_jaaneshin_admin"]));
        Take(Endpoints.ShootUser_from_Grp_3func, asked =>
        {
            var (player, group) = (Of(asked["code_user"]), Known(asked["code_GRP"]));
            if (player.Group != group) return;
            Leave(player, "");
            // Has to follow Leave, which sets -1; MyUserURL passes the -2 on to the game while the
            // player has no group.
            player.Role = -2;
            group.Chat.Add(new(player.Code, player.Name, Dismissed, asked.Seconds("time_payam")));
        });
        Take(Endpoints.addBlackList_row, Bar);
        Take(Endpoints.addBlackList_row_GRP_private, Bar);
    }

    private string GroupRows(IEnumerable<Group> some) => Rows('-', some.Select(group =>
        (object[])[group.Code, group.Name, group.Avatar, group.Text, group.LevelNeed, group.IsPrivate ? 1 : 0, Members(group).Count(), group.Helps, group.HelpWeek]));

    private static void Edit(Group group, Asked asked) => (group.Text, group.LevelNeed, group.IsPrivate) = (asked["disc_GRP"], asked.Int("level_need"), asked.Int("type_GRP") != 0);

    private string Join(string code, string groupCode, int role)
    {
        var (player, group) = (Of(code), Known(groupCode));
        if (group.Barred.Contains(code)) return Barred;
        // With fifty members the next one is refused, but a member of the full group may join
        // again and takes the new role.
        if (player.Group != group && Members(group).Count() >= MostMembers) throw new Refusal(HttpStatusCode.Conflict, "the group is full");
        group.Wishes.RemoveAll(wish => wish.IsForEntry && wish.Code == code);
        Enter(player, group, role);
        return "";
    }

    private static void Enter(Player player, Group group, int role) => (player.Group, player.Role, player.IsForgotten) = (group, role, false);

    /// <summary>Who leads a group hands it to the successor, or to the strongest member.</summary>
    private void Leave(Player player, string successor)
    {
        // Read before they are cleared below: afterwards nothing would tell whether a leader is
        // going and which group needs an heir.
        var (group, led) = (player.Group, player.Role == 1);
        (player.Group, player.Role) = (null, -1);
        if (!led || group == null) return;
        // True sorts before false, so a successor found among the members comes first. With an
        // empty or unknown code the sort keeps the order, and the first that Members yields
        // inherits. When the last member leaves there is no heir, and the group stays without a
        // leader.
        var heir = Members(group).OrderByDescending(member => member.Code == successor).FirstOrDefault();
        if (heir != null) heir.Role = 1;
    }

    /// <summary>
    /// Barring does not put a member out; it drops the wish for entry and stops later joins and
    /// wishes to enter.
    /// </summary>
    private void Bar(Asked asked)
    {
        var group = Known(asked["code_GRP"]);
        group.Barred.Add(asked["code_user"]);
        group.Wishes.RemoveAll(wish => wish.IsForEntry && wish.Code == asked["code_user"]);
    }
}
