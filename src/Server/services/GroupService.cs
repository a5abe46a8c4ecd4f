using System.Net;
using Tarnvik.Engine;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class ServerPlayer
{
    /// <summary>When the player joined their group, in seconds since 1970. 0 for simulated players who have been in their group from the start.</summary>
    public long Joined { get; set; }
}

public sealed partial class PlayerGroup
{
    /// <summary>Groups with a higher rank are suggested first.</summary>
    public int AdRank { get; set; } = 20;

    /// <summary>The codes of players whom the admin has refused or banned. They can't join this group any more.</summary>
    public HashSet<string> Barred { get; } = [];
}

/// <summary>Finds, creates and edits groups, and manages their members.</summary>
public sealed class GroupService : LocalServerService
{
    private const int MaxListedGroups = 30;

    public GroupService(ServerState state) : base(state)
    {
        AddRequestHandler(Endpoints.searchGroup_pishnahadiURL, request => FormatGroups(State.Groups
            .Where(group => group.LevelNeed <= request.ReadInt("level_need") && State.GetMembers(group).Length is > 0 and < PlayerGroup.MaxMembers)
            .OrderByDescending(static group => group.AdRank).ThenBy(static group => group.Number)));
        AddRequestHandler(Endpoints.searchGroupURL, request =>
            FormatGroups(State.Groups.Where(group => PersianText.MatchesSearch(group.Name, request["name_GRP"]) && State.GetMembers(group).Length > 0)));
        AddRequestHandler(Endpoints.myGroupURL, request => FormatGroups(State.FindGroup(request["code_GRP"]) is { } group ? [group] : []));
        AddRequestHandler(Endpoints.searchUsersOfGroupURL, request => State.FindGroup(request["code_GRP"]) is { } group ? FormatMembers(group) : "");

        AddHandlerWithoutResponse(Endpoints.CreateGroups_2func, CreateGroup);
        AddHandlerWithoutResponse(Endpoints.updateGroup_edit, request => EditGroup(GetGroupForAdminRequest(request), request));
        // Ignore the number of members that the game sends. The server counts them itself.
        AddHandlerWithoutResponse(Endpoints.updateGroup_member, static _ => { });

        AddRequestHandler(Endpoints.JoinGroup_2func,
            request => JoinIfPublic(GetPlayer(request), State.GetExistingGroup(request["code_GRP"]), newAdminCodeOfOldGroup: ""));
        AddRequestHandler(Endpoints.JoinGroup_2func_GRP_private, AdmitPlayer);
        AddRequestHandler(Endpoints.changeGroup_3func, request =>
            JoinIfPublic(GetPlayer(request), State.GetExistingGroup(request["code_GRP_jadid"]), request["code_user_jaaneshin_admin"]));
        AddHandlerWithoutResponse(Endpoints.UserLeaveGroup_2func, request =>
        {
            if (GetPlayer(request).GroupCode == request["code_GRP"]) LeaveGroup(GetPlayer(request), request["code_user_jaaneshin_admin"], Now);
        });
        AddHandlerWithoutResponse(Endpoints.ShootUser_from_Grp_3func, RemoveMember);
        AddHandlerWithoutResponse(Endpoints.addBlackList_row, request => BanPlayer(GetPlayer(request), GetGroupForAdminRequest(request)));
        AddHandlerWithoutResponse(Endpoints.addBlackList_row_GRP_private, request =>
        {
            var (player, group) = (GetPlayer(request), GetGroupForAdminRequest(request));
            if (HasJoinRequest(player, group)) BanPlayer(player, group);
        });
    }

    /// <summary>
    /// Adds a player to a group. Returns <see cref="GroupRecord.PlayerBlockedResponse"/> if the player isn't allowed to join, else an empty text.
    /// </summary>
    /// <param name="newAdminCodeOfOldGroup">If the player is the admin of their old group, the code of the member who becomes its next admin.</param>
    /// <exception cref="RequestRefusedException">The group is full, or the server can't register any more players.</exception>
    public string JoinGroup(ServerPlayer player, PlayerGroup group, GroupRole role, long time, string newAdminCodeOfOldGroup = "")
    {
        if (group.Barred.Contains(player.Code)) return GroupRecord.PlayerBlockedResponse;
        if (player.GroupCode == group.Code)
        {
            RemoveJoinRequest(player, group);
            return "";
        }
        // If the server is full, registering a player removes an inactive one, possibly from this group. So count the members only afterwards.
        State.RegisterPlayer(player);
        var members = State.GetMembers(group).Length;
        if (members >= PlayerGroup.MaxMembers) throw new RequestRefusedException(HttpStatusCode.Conflict, "the group is full");
        // Don't call LeaveGroup(). It would add a message to the old group's chat, which isn't wanted if a player changes groups.
        RemoveFromGroup(player, newAdminCodeOfOldGroup, time);
        foreach (var other in State.Groups) RemoveJoinRequest(player, other);
        player.GroupCode = group.Code;
        player.Joined = time;
        player.Role = members == 0 ? GroupRole.Admin : role;
        player.IsReturning = false;
        if (!player.IsSimulated) State.GetService<SimulatedPlayerService>().WelcomePlayer(player, group, time);
        return "";
    }

    /// <summary>
    /// Removes a player from their group. An admin is replaced by the given successor or, if there is none, by the member with the most points.
    /// </summary>
    public void LeaveGroup(ServerPlayer player, string newAdminCode, long time)
    {
        if (State.FindGroup(player) is { } group) ChatService.AddChatLine(group, new(player.Code, player.Name, MsgClass.LeftNoticeMarker, time));
        RemoveFromGroup(player, newAdminCode, time);
    }

    private void RemoveFromGroup(ServerPlayer player, string newAdminCode, long time)
    {
        var group = State.FindGroup(player);
        State.GetService<BattleService>().SaveScoresOfLeavingMember(player, time);
        var wasAdmin = player.Role == GroupRole.Admin;
        player.GroupCode = PlayerGroup.None;
        player.Role = GroupRole.None;
        if (group == null) return;
        group.Wishes.RemoveAll(groupRequest => groupRequest.Code == player.Code);
        if (wasAdmin) ReplaceAdmin(group, newAdminCode);
    }

    /// <summary>Makes the player with the given code the group's admin. If this player isn't a member, the member with the most points becomes admin.</summary>
    private void ReplaceAdmin(PlayerGroup group, string newAdminCode)
    {
        if (State.GetMembers(group).OrderByDescending(member => member.Code == newAdminCode).FirstOrDefault() is not { } newAdmin)
        {
            group.Wishes.Clear();
            return;
        }
        newAdmin.Role = GroupRole.Admin;
        if (!newAdmin.IsSimulated) return;
        // The new admin is a simulated player. Let this player answer the open requests to join.
        foreach (var groupRequest in group.Wishes.Where(static groupRequest => groupRequest.IsForEntry))
            State.GetService<SimulatedPlayerService>().RespondToGroupRequest(group, groupRequest);
    }

    private string FormatGroups(IEnumerable<PlayerGroup> groups) => FormatRecords(groups.Take(MaxListedGroups), group =>
    [
        group.Code, group.Name, group.Avatar, group.Text, group.LevelNeed, group.IsPrivate ? 1 : 0,
        State.GetMembers(group).Length, group.Helps, group.HelpWeek,
    ], '-');

    private string FormatMembers(PlayerGroup group) => FormatRecords(State.GetMembers(group), member =>
    [
        member.Code, member.Name, group.Code, group.Name, member.Cup, member.Level,
        member.Role == GroupRole.Admin ? 1 : 0, member.Helps, "", GetFootballAwardLevel(member),
    ], '-');

    private void CreateGroup(Request request)
    {
        var founder = GetPlayer(request);
        if (State.FindGroup(request["code_GRP"]) is { } existingGroup)
        {
            // The game repeats a request if it got no response, so the group may have been created already.
            if (founder.GroupCode == existingGroup.Code) return;
            throw new RequestRefusedException(HttpStatusCode.Conflict, "the group already exists");
        }
        var group = State.CreateGroup(request["code_GRP"], request["name_GRP"]);
        group.Avatar = request.ReadInt("avator");
        group.AdRank = request.ReadInt("ad_rank");
        EditGroup(group, request);
        JoinGroup(founder, group, GroupRole.Admin, Now);
    }

    private static void EditGroup(PlayerGroup group, Request request)
    {
        group.Text = request["disc_GRP"];
        group.LevelNeed = request.ReadInt("level_need");
        group.IsPrivate = request.ReadInt("type_GRP") != 0;
    }

    /// <exception cref="RequestRefusedException">The group doesn't exist, or its admin isn't a real player who could have sent the request.</exception>
    private PlayerGroup GetGroupForAdminRequest(Request request)
    {
        var group = State.GetExistingGroup(request["code_GRP"]);
        // If the admin is a real player, GameAuthentication has already checked the sender. A simulated admin sends no requests, so someone else must have sent
        // this one.
        return State.FindAdminIfRealPlayer(group) != null
            ? group
            : throw new RequestRefusedException(HttpStatusCode.Forbidden, "only the group's admin may do this");
    }

    private string JoinIfPublic(ServerPlayer player, PlayerGroup group, string newAdminCodeOfOldGroup) =>
        // If the server has lost a player's data, let the player join even a private group, because they may have been a member before.
        group.IsPrivate && player.GroupCode != group.Code && !player.IsReturning
            ? GroupRecord.PlayerBlockedResponse
            : JoinGroup(player, group, GroupRole.Member, Now, newAdminCodeOfOldGroup);

    private static bool HasJoinRequest(ServerPlayer player, PlayerGroup group) =>
        group.Wishes.Exists(groupRequest => groupRequest.IsForEntry && groupRequest.Code == player.Code);

    /// <summary>Adds a player who has asked to join a private group.</summary>
    private string AdmitPlayer(Request request)
    {
        var (player, group) = (GetPlayer(request), GetGroupForAdminRequest(request));
        // If the player's request to join is gone, for example because they have joined another group, refuse the admission. The game understands only
        // PlayerBlockedResponse as a refusal.
        return HasJoinRequest(player, group) || player.GroupCode == group.Code
            ? JoinGroup(player, group, GroupRole.Admitted, Now)
            : GroupRecord.PlayerBlockedResponse;
    }

    private void RemoveMember(Request request)
    {
        var (member, group) = (GetPlayer(request), GetGroupForAdminRequest(request));
        if (member.GroupCode != group.Code) return;
        if (member.Role == GroupRole.Admin) throw new RequestRefusedException(HttpStatusCode.Forbidden, "the admin can't be removed");
        RemoveFromGroup(member, newAdminCode: "", Now);
        member.Role = GroupRole.Dismissed;
        ChatService.AddChatLine(group, new(member.Code, request["name_user"], MsgClass.RemovedNoticeMarker, request.ReadSeconds("time_payam")));
    }

    private static void BanPlayer(ServerPlayer player, PlayerGroup group)
    {
        RemoveJoinRequest(player, group);
        if (player.GroupCode != group.Code) group.Barred.Add(player.Code);
    }

    private static void RemoveJoinRequest(ServerPlayer player, PlayerGroup group) =>
        group.Wishes.RemoveAll(groupRequest => groupRequest.IsForEntry && groupRequest.Code == player.Code);
}
