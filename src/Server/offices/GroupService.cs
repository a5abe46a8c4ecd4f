using System.Net;
using Tarnvik.Engine;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>When the player joined their group, in seconds since 1970. 0 for simulated players who were in it from the start.</summary>
    public long Joined { get; set; }
}

public sealed partial class TownGroup
{
    /// <summary>Groups with a higher rank are suggested first.</summary>
    public int AdRank { get; set; } = 20;

    /// <summary>The codes of players who can't join any more.</summary>
    public HashSet<string> Barred { get; } = [];
}

/// <summary>
/// Finds, creates and edits groups, and manages their members. An admin's requests name the group and the player concerned, but not the
/// admin. So they are accepted only if the group's admin is a real player. They can admit or refuse only players who have asked to join,
/// and never remove the admin.
/// </summary>
public sealed class GroupService : TownService
{
    private const int MaxListedGroups = 30;

    public GroupService(Town town) : base(town)
    {
        Answer(Endpoints.searchGroup_pishnahadiURL, asked => GroupRows(Town.Groups
            .Where(group => group.LevelNeed <= asked.Int("level_need") && Town.Members(group).Length is > 0 and < TownGroup.MostMembers)
            .OrderByDescending(static group => group.AdRank).ThenBy(static group => group.Number)));
        Answer(Endpoints.searchGroupURL, asked =>
            GroupRows(Town.Groups.Where(group => PersianText.MatchesSearch(group.Name, asked["name_GRP"]) && Town.Members(group).Length > 0)));
        Answer(Endpoints.myGroupURL, asked => GroupRows(Town.GroupOf(asked["code_GRP"]) is { } group ? [group] : []));
        Answer(Endpoints.searchUsersOfGroupURL, asked => Town.GroupOf(asked["code_GRP"]) is { } group ? MemberRows(group) : "");

        Receive(Endpoints.CreateGroups_2func, Create);
        Receive(Endpoints.updateGroup_edit, asked => Edit(RequirePlayerLedGroup(asked), asked));
        // The server counts the members itself.
        Receive(Endpoints.updateGroup_member, static _ => { });

        Answer(Endpoints.JoinGroup_2func, asked => JoinIfPublic(PlayerOf(asked), Town.RequireGroup(asked["code_GRP"]), successor: ""));
        Answer(Endpoints.JoinGroup_2func_GRP_private, Admit);
        Answer(Endpoints.changeGroup_3func, asked =>
            JoinIfPublic(PlayerOf(asked), Town.RequireGroup(asked["code_GRP_jadid"]), asked["code_user_jaaneshin_admin"]));
        Receive(Endpoints.UserLeaveGroup_2func, asked =>
        {
            if (PlayerOf(asked).GroupCode == asked["code_GRP"]) Leave(PlayerOf(asked), asked["code_user_jaaneshin_admin"], Now);
        });
        Receive(Endpoints.ShootUser_from_Grp_3func, RemoveMember);
        Receive(Endpoints.addBlackList_row, asked => BarPlayer(PlayerOf(asked), RequirePlayerLedGroup(asked)));
        Receive(Endpoints.addBlackList_row_GRP_private, asked =>
        {
            var (guest, group) = (PlayerOf(asked), RequirePlayerLedGroup(asked));
            if (HasEntryRequest(guest, group)) BarPlayer(guest, group);
        });
    }

    /// <summary>Returns <see cref="GroupRecord.BarredAnswer"/> if the player can't join this group, else an empty text.</summary>
    /// <param name="successor">The code of the next admin of the group that the player leaves.</param>
    /// <exception cref="RequestException">The group is full.</exception>
    public string Join(Citizen citizen, TownGroup group, GroupRole role, long time, string successor = "")
    {
        if (group.Barred.Contains(citizen.Code)) return GroupRecord.BarredAnswer;
        if (citizen.GroupCode == group.Code)
        {
            RemoveEntryRequest(citizen, group);
            return "";
        }
        // This may remove an inactive player, so count the members afterwards.
        Town.Register(citizen);
        var members = Town.Members(group).Length;
        if (members >= TownGroup.MostMembers) throw new RequestException(HttpStatusCode.Conflict, "the group is full");
        // Don't call Leave(): if a player changes groups, the old group gets no message.
        RemoveFromGroup(citizen, successor, time);
        foreach (var other in Town.Groups) RemoveEntryRequest(citizen, other);
        citizen.GroupCode = group.Code;
        citizen.Joined = time;
        citizen.Role = members == 0 ? GroupRole.Admin : role;
        citizen.IsReturning = false;
        if (!citizen.IsResident) Town.Service<ResidentActions>().Welcome(citizen, group, time);
        return "";
    }

    /// <summary>If the admin leaves, the successor takes over, or else the member with the most points.</summary>
    public void Leave(Citizen citizen, string successor, long time)
    {
        if (Town.GroupOf(citizen) is { } group) ChatService.Post(group, new(citizen.Code, citizen.Name, MsgClass.LeftNotice, time));
        RemoveFromGroup(citizen, successor, time);
    }

    private void RemoveFromGroup(Citizen citizen, string successor, long time)
    {
        var group = Town.GroupOf(citizen);
        Town.Service<BattleService>().SaveLeaverCounts(citizen, time);
        var led = citizen.Role == GroupRole.Admin;
        citizen.GroupCode = TownGroup.None;
        citizen.Role = GroupRole.None;
        if (group == null) return;
        group.Wishes.RemoveAll(wish => wish.Code == citizen.Code);
        if (led) ReplaceAdmin(group, successor);
    }

    /// <summary>
    /// If the new admin is a simulated player, they answer the open requests to join. If no members are left, all requests are deleted.
    /// </summary>
    private void ReplaceAdmin(TownGroup group, string successor)
    {
        if (Town.Members(group).OrderByDescending(member => member.Code == successor).FirstOrDefault() is not { } heir)
        {
            group.Wishes.Clear();
            return;
        }
        heir.Role = GroupRole.Admin;
        if (!heir.IsResident) return;
        foreach (var wish in group.Wishes.Where(static wish => wish.IsForEntry)) Town.Service<ResidentActions>().HandleWish(group, wish);
    }

    private string GroupRows(IEnumerable<TownGroup> some) => Rows(some.Take(MaxListedGroups), group =>
    [
        group.Code, group.Name, group.Avatar, group.Text, group.LevelNeed, group.IsPrivate ? 1 : 0,
        Town.Members(group).Length, group.Helps, group.HelpWeek,
    ], '-');

    private string MemberRows(TownGroup group) => Rows(Town.Members(group), (member, place) =>
    [
        member.Code, member.Name, group.Code, group.Name, member.Cup, member.Level,
        member.Role == GroupRole.Admin ? 1 : 0, member.Helps, "", Shoe(place),
    ], '-');

    private void Create(Request asked)
    {
        var founder = PlayerOf(asked);
        if (Town.GroupOf(asked["code_GRP"]) is { } known)
        {
            // The game repeats a request if it got no answer.
            if (founder.GroupCode == known.Code) return;
            throw new RequestException(HttpStatusCode.Conflict, "there is such a group");
        }
        var group = Town.CreateGroup(asked["code_GRP"], asked["name_GRP"]);
        group.Avatar = asked.Int("avator");
        group.AdRank = asked.Int("ad_rank");
        Edit(group, asked);
        Join(founder, group, GroupRole.Admin, Now);
    }

    private static void Edit(TownGroup group, Request asked)
    {
        group.Text = asked["disc_GRP"];
        group.LevelNeed = asked.Int("level_need");
        group.IsPrivate = asked.Int("type_GRP") != 0;
    }

    /// <exception cref="RequestException">The group has no real player as its admin, so no game can have sent this request.</exception>
    private TownGroup RequirePlayerLedGroup(Request asked)
    {
        var group = Town.RequireGroup(asked["code_GRP"]);
        return Town.PlayerLeaderOf(group) != null ? group : throw new RequestException(HttpStatusCode.Forbidden, "only its admin may");
    }

    /// <summary>
    /// Only the admin can add members to a private group. But players who lost their group with the server's data can join without asking.
    /// </summary>
    private string JoinIfPublic(Citizen player, TownGroup group, string successor) =>
        group.IsPrivate && player.GroupCode != group.Code && !player.IsReturning
            ? GroupRecord.BarredAnswer
            : Join(player, group, GroupRole.Member, Now, successor);

    private static bool HasEntryRequest(Citizen guest, TownGroup group) => group.Wishes.Exists(wish => wish.IsForEntry && wish.Code == guest.Code);

    /// <summary>
    /// Admits a player who has asked to join. If they have joined another group since, the answer is "barred", the only refusal that the
    /// game knows.
    /// </summary>
    private string Admit(Request asked)
    {
        var (guest, group) = (PlayerOf(asked), RequirePlayerLedGroup(asked));
        return HasEntryRequest(guest, group) || guest.GroupCode == group.Code ? Join(guest, group, GroupRole.Admitted, Now) : GroupRecord.BarredAnswer;
    }

    private void RemoveMember(Request asked)
    {
        var (member, group) = (PlayerOf(asked), RequirePlayerLedGroup(asked));
        if (member.GroupCode != group.Code) return;
        if (member.Role == GroupRole.Admin) throw new RequestException(HttpStatusCode.Forbidden, "the admin can't be removed");
        RemoveFromGroup(member, successor: "", Now);
        member.Role = GroupRole.Dismissed;
        ChatService.Post(group, new(member.Code, asked["name_user"], MsgClass.RemovedNotice, asked.Seconds("time_payam")));
    }

    private static void BarPlayer(Citizen citizen, TownGroup group)
    {
        RemoveEntryRequest(citizen, group);
        if (citizen.GroupCode != group.Code) group.Barred.Add(citizen.Code);
    }

    private static void RemoveEntryRequest(Citizen guest, TownGroup group) => group.Wishes.RemoveAll(wish => wish.IsForEntry && wish.Code == guest.Code);
}
