using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's own group: the data that is stored on the device, and the group's record from the server.</summary>
public sealed class JoinedGroup(group_mgr server) : Component, IUpdate
{
    private const string GroupCodeKey = Player.GroupCodeKey, GroupNameKey = Player.GroupNameKey, RoleKey = Player.RoleKey, MemberCountKey = "number_of_member";
    private const string AdminSuccessorIdKey = "code_user_jaaneshin_admin", JoinTimeKey = "time_join_GRP";

    /// <summary>The storage key for the last known group's code. If the player is now in a different group, the stored group data is reset.</summary>
    private const string LastKnownGroupCodeKey = "code_GRP_settled";

    public static string Code => Storage.GetText(GroupCodeKey, Player.NoGroupPlaceholder);

    public static string Name => Storage.GetText(GroupNameKey, Player.NoGroupPlaceholder);

    public static bool IsPlayerAdmin => Player.IsInGroup && Storage.GetInt(RoleKey, (int)GroupRole.None) == (int)GroupRole.Admin;

    /// <summary>The number of members in the last record from the server. 0 if the number isn't known yet.</summary>
    public static int MemberCount => Storage.GetInt(MemberCountKey);

    /// <summary>When the player joined the group, in seconds on the <see cref="DeviceClock"/>. 0 if unknown.</summary>
    public static long JoinTime => DeviceClock.ReadStoredTime(JoinTimeKey);

    /// <summary>The ID of the member who becomes the admin when the player leaves. Empty if there is none, or if the player isn't the admin.</summary>
    public static string AdminSuccessorId => Storage.GetText(AdminSuccessorIdKey);

    /// <summary>The group's data from the server. Null if it hasn't been fetched since the page was opened.</summary>
    public GroupRecord? Record { get; private set; }

    /// <summary>Raised when the server has sent the group's record, or when the player has edited it.</summary>
    public Signal<GroupRecord> GroupRecordReceived { get; } = new();

    /// <summary>Raised when the player has joined or left a group, even if somebody else has caused the change.</summary>
    public Signal Changed { get; } = new();

    /// <summary>
    /// Raised when this class learns from the server that the player's group has changed. If <see cref="group_mgr"/> learns this first, it raises its own event
    /// with the same name instead.
    /// </summary>
    public Signal GroupChangedByServer { get; } = new();

    /// <summary>Raised when somebody has joined or left the group. Lists of its members must then be fetched again.</summary>
    public Signal MembersChanged { get; } = new();

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>Fetches the group's record into <see cref="Record"/>, unless it is still up to date.</summary>
    /// <param name="onFailed">Called if the request fails. If this is null, the player gets an error message instead.</param>
    /// <param name="isPlayerWaiting">True to block touches until the request has ended. Otherwise, pressing the same button again would restart it.</param>
    public void startdisplayMyGroup(Action? onFailed = null, bool isPlayerWaiting = false)
    {
        if (!Player.IsInGroup) return;
        server.SendRequest(new(Endpoints.myGroupURL)
        {
            IsSentOncePerScene = true, CancellationKey = this, RecordsReceived = UpdateGroupDetails, Failed = onFailed, HidesErrorMessage = onFailed != null,
            ShowsWaitIndicator = isPlayerWaiting,
        });
    }

    /// <summary>Stores the player's new group on the device. The server must already have accepted the change.</summary>
    public void Enter(string code, string name, GroupRole role)
    {
        using var _ = Storage.BeginBatch();
        Storage.Set(GroupCodeKey, code);
        Storage.Set(GroupNameKey, name);
        Storage.Set(RoleKey, (int)role);
        Player.HasUnsentChanges = true;
        ResetGroupData();
    }

    public void Leave() => Enter(Player.NoGroupPlaceholder, Player.NoGroupPlaceholder, GroupRole.None);

    /// <summary>Stores that the player has no group any more, because the group's admin has removed the player.</summary>
    public void ApplyRemovalByAdmin()
    {
        // If group_mgr has just learned this from the server, it announces the removal itself.
        if (Player.IsInGroup) ApplyGroupChangeByServer(Player.NoGroupPlaceholder, Player.NoGroupPlaceholder, GroupRole.None);
    }

    /// <summary>Asks the server which group the player is in. If the group stored on the device is wrong, replaces it.</summary>
    /// <param name="onConfirmed">Called only if the stored group was already correct.</param>
    public void VerifyMembership(Action? onConfirmed = null)
    {
        var code = Code;
        server.SendRequest(new(Endpoints.MyUserURL)
        {
            RecordsReceived = records =>
            {
                if (records is not [var playerRecord, ..] || code != Code) return;
                if (playerRecord.ReadNameOrId(0) != code)
                    ApplyGroupChangeByServer(playerRecord.ReadNameOrId(0), playerRecord.ReadNameOrId(1), (GroupRole)playerRecord.ReadInt(2));
                else onConfirmed?.Invoke();
            },
        });
    }

    /// <summary>Fetches the group's data and members again, without an error message if this fails.</summary>
    public void RefreshMembers()
    {
        server.InvalidateLists(Endpoints.myGroupURL, Endpoints.searchUsersOfGroupURL);
        startdisplayMyGroup(onFailed: static () => { });
        MembersChanged.Raise();
    }

    public void set_myGroup(GroupRecord record)
    {
        Record = record;
        Storage.Set(GroupNameKey, record.Name);
        Storage.Set(MemberCountKey, record.MemberCount);
        GroupRecordReceived.Raise(record);
    }

    /// <summary>
    /// Stores the player's new role if the list shows that they have become the group's admin. If the player is the admin, also stores who becomes the next
    /// admin.
    /// </summary>
    public static void UpdateOwnRoleAndAdminSuccessor(IReadOnlyList<MemberRecord> members)
    {
        if (members.Any(static member => member.IsAdmin && member.Code == Player.Id)) Storage.Set(RoleKey, (int)GroupRole.Admin);
        // The next admin is the second member on the list, or the first one if the second is the player.
        if (IsPlayerAdmin) Storage.Set(AdminSuccessorIdKey, members.Take(2).LastOrDefault(static member => member.Code != Player.Id)?.Code ?? "");
    }

    protected override void OnCreated()
    {
        if (!Storage.HasKey(LastKnownGroupCodeKey)) Storage.Set(LastKnownGroupCodeKey, Code);
        server.MemberRequestRefused.Add(() => VerifyMembership(onConfirmed: server.ConnectionFailed.Raise));
    }

    /// <summary>Resets the stored data of the group when the player's group has changed. The server can change the group in any scene.</summary>
    void IUpdate.Update()
    {
        if (Storage.GetText(LastKnownGroupCodeKey) != Code) ResetGroupData();
    }

    private void ApplyGroupChangeByServer(string code, string name, GroupRole role)
    {
        Enter(code, name, role);
        GroupChangedByServer.Raise();
    }

    private void ResetGroupData()
    {
        // Handlers of Changed also change stored data. Save everything together, so that a crash can't separate the changes.
        using var _ = Storage.BeginBatch();
        Storage.Set(LastKnownGroupCodeKey, Code);
        Storage.Set(AdminSuccessorIdKey, "");
        Storage.Set(MemberCountKey, 0);
        SavedChatResponses.clear_chat_saveShode();
        DeviceClock.StoreTime(JoinTimeKey, Player.IsInGroup ? DeviceClock.Now : 0);
        Storage.TrySave();
        Record = null;
        server.CancelRequest(this);
        server.InvalidateGroupLists();
        Changed.Raise();
    }

    private void UpdateGroupDetails(ServerResponseRecord[] records)
    {
        if (records.Length == 0)
        {
            VerifyMembership();
            throw new FormatException("it doesn't name a group");
        }
        foreach (var record in Array.ConvertAll(records, GroupRecord.Parse)) set_myGroup(record);
    }
}
