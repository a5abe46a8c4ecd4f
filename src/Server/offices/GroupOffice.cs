using System.Net;
using Tarnvik.Engine;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>When they came into their group; 0 for who has always been there.</summary>
    public long Joined { get; set; }
}

public sealed partial class TownGroup
{
    /// <summary>Groups with a higher one are suggested first.</summary>
    public int AdRank { get; set; } = 20;

    /// <summary>Who can't join any more.</summary>
    public HashSet<string> Barred { get; } = [];
}

/// <summary>
/// Finding, founding, joining and leaving groups. An admin's requests don't say who sends them, only the group and whom they concern:
/// so the town grants them only in a group that a player leads, lets in or refuses only who has asked, and never removes the admin.
/// </summary>
public sealed class GroupOffice : Office
{
    private const int Suggested = 30;

    public GroupOffice(Town town) : base(town)
    {
        Answer(Endpoints.searchGroup_pishnahadiURL, asked => GroupRows(Town.Groups
            .Where(group => group.LevelNeed <= asked.Int("level_need") && Town.Members(group).Length is > 0 and < TownGroup.MostMembers)
            .OrderByDescending(static group => group.AdRank).ThenBy(static group => group.Number)));
        Answer(Endpoints.searchGroupURL, asked =>
            GroupRows(Town.Groups.Where(group => Persian.IsFound(group.Name, asked["name_GRP"]) && Town.Members(group).Length > 0)));
        Answer(Endpoints.myGroupURL, asked => GroupRows(Town.GroupOf(asked["code_GRP"]) is { } group ? [group] : []));
        Answer(Endpoints.searchUsersOfGroupURL, asked => Town.GroupOf(asked["code_GRP"]) is { } group ? MemberRows(group) : "");

        Take(Endpoints.CreateGroups_2func, Create);
        Take(Endpoints.updateGroup_edit, asked => Edit(LedByPlayer(asked), asked));
        // The town counts by itself.
        Take(Endpoints.updateGroup_member, static _ => { });

        Answer(Endpoints.JoinGroup_2func, asked => Enter(Asker(asked), Town.Known(asked["code_GRP"]), successor: ""));
        Answer(Endpoints.JoinGroup_2func_GRP_private, Admit);
        Answer(Endpoints.changeGroup_3func, asked =>
            Enter(Asker(asked), Town.Known(asked["code_GRP_jadid"]), asked["code_user_jaaneshin_admin"]));
        Take(Endpoints.UserLeaveGroup_2func, asked =>
        {
            if (Asker(asked).GroupCode == asked["code_GRP"]) Leave(Asker(asked), asked["code_user_jaaneshin_admin"], Now);
        });
        Take(Endpoints.ShootUser_from_Grp_3func, Dismiss);
        Take(Endpoints.addBlackList_row, asked => Bar(Asker(asked), LedByPlayer(asked)));
        Take(Endpoints.addBlackList_row_GRP_private, asked =>
        {
            var (guest, group) = (Asker(asked), LedByPlayer(asked));
            if (HasAsked(guest, group)) Bar(guest, group);
        });
    }

    /// <summary>Empty, or the word for somebody who is barred.</summary>
    /// <param name="successor">Who is to lead the group that is left for this one.</param>
    /// <exception cref="Refusal">The group is full.</exception>
    public string Join(Citizen citizen, TownGroup group, Role role, long time, string successor = "")
    {
        if (group.Barred.Contains(citizen.Code)) return GroupRecord.Barred;
        if (citizen.GroupCode == group.Code)
        {
            EndRequest(citizen, group);
            return "";
        }
        // Somebody may have to make room.
        Town.Register(citizen);
        var members = Town.Members(group).Length;
        if (members >= TownGroup.MostMembers) throw new Refusal(HttpStatusCode.Conflict, "the group is full");
        // Only the new group hears of a change.
        Part(citizen, successor, time);
        foreach (var other in Town.Groups) EndRequest(citizen, other);
        citizen.GroupCode = group.Code;
        citizen.Joined = time;
        citizen.Role = members == 0 ? Role.Admin : role;
        citizen.IsReturning = false;
        if (!citizen.IsResident) Town.Office<NeighbourOffice>().Welcome(citizen, group, time);
        return "";
    }

    /// <summary>Who leads a group hands it to the successor, or to the strongest member.</summary>
    public void Leave(Citizen citizen, string successor, long time)
    {
        if (Town.GroupOf(citizen) is { } group) ChatOffice.Post(group, new(citizen.Code, citizen.Name, MsgClass.Left, time));
        Part(citizen, successor, time);
    }

    private void Part(Citizen citizen, string successor, long time)
    {
        var group = Town.GroupOf(citizen);
        Town.Office<BattleOffice>().Bequeath(citizen, time);
        var led = citizen.Role == Role.Admin;
        citizen.GroupCode = TownGroup.None;
        citizen.Role = Role.None;
        if (group == null) return;
        group.Wishes.RemoveAll(wish => wish.Code == citizen.Code);
        if (led) HandOver(group, successor);
    }

    /// <summary>Who has asked to be let in hears from the new admin, or that there is nobody to answer.</summary>
    private void HandOver(TownGroup group, string successor)
    {
        if (Town.Members(group).OrderByDescending(member => member.Code == successor).FirstOrDefault() is not { } heir)
        {
            group.Wishes.Clear();
            return;
        }
        heir.Role = Role.Admin;
        if (!heir.IsResident) return;
        foreach (var wish in group.Wishes.Where(static wish => wish.IsForEntry)) Town.Office<NeighbourOffice>().HearWish(group, wish);
    }

    private string GroupRows(IEnumerable<TownGroup> some) => Rows(some.Take(Suggested), group =>
    [
        group.Code, group.Name, group.Avatar, group.Text, group.LevelNeed, group.IsPrivate ? 1 : 0,
        Town.Members(group).Length, group.Helps, group.HelpWeek,
    ], '-');

    private string MemberRows(TownGroup group) => Rows(Town.Members(group), (member, place) =>
    [
        member.Code, member.Name, group.Code, group.Name, member.Cup, member.Level,
        member.Role == Role.Admin ? 1 : 0, member.Helps, "", Shoe(place),
    ], '-');

    private void Create(Asked asked)
    {
        var founder = Asker(asked);
        if (Town.GroupOf(asked["code_GRP"]) is { } known)
        {
            // The game asks again when an answer was lost.
            if (founder.GroupCode == known.Code) return;
            throw new Refusal(HttpStatusCode.Conflict, "there is such a group");
        }
        var group = Town.Found(asked["code_GRP"], asked["name_GRP"]);
        group.Avatar = asked.Int("avator");
        group.AdRank = asked.Int("ad_rank");
        Edit(group, asked);
        Join(founder, group, Role.Admin, Now);
    }

    private static void Edit(TownGroup group, Asked asked)
    {
        group.Text = asked["disc_GRP"];
        group.LevelNeed = asked.Int("level_need");
        group.IsPrivate = asked.Int("type_GRP") != 0;
    }

    /// <exception cref="Refusal">No game can be its admin.</exception>
    private TownGroup LedByPlayer(Asked asked)
    {
        var group = Town.Known(asked["code_GRP"]);
        return Town.LeaderOf(group) != null ? group : throw new Refusal(HttpStatusCode.Forbidden, "only its admin may");
    }

    /// <summary>Into a private group only its admin lets anybody, but for who comes back to a town that has begun anew.</summary>
    private string Enter(Citizen player, TownGroup group, string successor) =>
        group.IsPrivate && player.GroupCode != group.Code && !player.IsReturning
            ? GroupRecord.Barred
            : Join(player, group, Role.Member, Now, successor);

    private static bool HasAsked(Citizen guest, TownGroup group) => group.Wishes.Exists(wish => wish.IsForEntry && wish.Code == guest.Code);

    /// <summary>Who has found another group meanwhile stays there. The game knows only one word for no.</summary>
    private string Admit(Asked asked)
    {
        var (guest, group) = (Asker(asked), LedByPlayer(asked));
        return HasAsked(guest, group) || guest.GroupCode == group.Code ? Join(guest, group, Role.Admitted, Now) : GroupRecord.Barred;
    }

    private void Dismiss(Asked asked)
    {
        var (member, group) = (Asker(asked), LedByPlayer(asked));
        if (member.GroupCode != group.Code) return;
        if (member.Role == Role.Admin) throw new Refusal(HttpStatusCode.Forbidden, "the admin can't be removed");
        Part(member, successor: "", Now);
        member.Role = Role.Dismissed;
        ChatOffice.Post(group, new(member.Code, asked["name_user"], MsgClass.Removed, asked.Seconds("time_payam")));
    }

    private static void Bar(Citizen citizen, TownGroup group)
    {
        EndRequest(citizen, group);
        if (citizen.GroupCode != group.Code) group.Barred.Add(citizen.Code);
    }

    private static void EndRequest(Citizen guest, TownGroup group) => group.Wishes.RemoveAll(wish => wish.IsForEntry && wish.Code == guest.Code);
}
