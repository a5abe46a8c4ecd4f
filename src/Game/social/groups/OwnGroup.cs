using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The group that the player is in: what the device remembers of it, and its record from the server.</summary>
public sealed class OwnGroup(group_mgr server) : Component, IUpdate
{
    private const string GroupCodeKey = Player.GroupCodeKey, GroupNameKey = Player.GroupNameKey, RoleKey = Player.RoleKey, MemberCountKey = "number_of_member";
    private const string SuccessorKey = "code_user_jaaneshin_admin", JoinTimeKey = "time_join_GRP";

    /// <summary>The group to which the saved chat, the successor and the time of joining belong.</summary>
    private const string SavedDataGroupCodeKey = "code_GRP_settled";

    /// <summary><see cref="Player.NoGroupCode"/> for none.</summary>
    public static string Code => Store.GetText(GroupCodeKey, Player.NoGroupCode);

    public static string Name => Store.GetText(GroupNameKey, Player.NoGroupCode);

    public static bool IsAdmin => Player.IsInGroup && Store.GetInt(RoleKey, (int)GroupRole.None) == (int)GroupRole.Admin;

    /// <summary>By the last record that was read; 0 before the first.</summary>
    public static int MemberCount => Store.GetInt(MemberCountKey);

    /// <summary>When the player came in; 0 where that isn't known.</summary>
    public static long JoinTime => DeviceClock.ReadStoredTime(JoinTimeKey);

    /// <summary>Who is to lead the group when its admin leaves; empty for nobody.</summary>
    public static string SuccessorCode => Store.GetText(SuccessorKey);

    /// <summary>Null until it has been read on this visit.</summary>
    public GroupRecord? Record { get; private set; }

    /// <summary>The record has come, or has been edited.</summary>
    public Signal<GroupRecord> GroupRecordReceived { get; } = new();

    /// <summary>The player is in another group than before, or in none, whoever has seen to that.</summary>
    public Signal Changed { get; } = new();

    /// <summary>The server sees the player elsewhere than the device did. Comes after <see cref="Changed"/>.</summary>
    public Signal GroupChangedByServer { get; } = new();

    /// <summary>Somebody has come or gone: whoever shows the members asks again.</summary>
    public Signal MembersChanged { get; } = new();

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>Asks for the record, once on each visit and after each change. Then <see cref="Record"/> has it.</summary>
    /// <param name="onFailed">Takes the place of the window that tells of a failure.</param>
    public void startdisplayMyGroup(Action? onFailed = null)
    {
        if (!Player.IsInGroup) return;
        server.SendRequest(new(Endpoints.myGroupURL) { IsOncePerScene = true, ReplacementKey = this, RecordsReceived = HandleGroupRecords, Failed = onFailed, HidesFailure = onFailed != null });
    }

    /// <summary>The server has let the player in.</summary>
    public void Enter(string code, string name, GroupRole role)
    {
        using var _ = Store.BeginBatch();
        Store.Set(GroupCodeKey, code);
        Store.Set(GroupNameKey, name);
        Store.Set(RoleKey, (int)role);
        Player.HasUnsentChanges = true;
        ResetGroupData();
    }

    public void Leave() => Enter(Player.NoGroupCode, Player.NoGroupCode, GroupRole.None);

    /// <summary>The player has been removed, or the group is no more.</summary>
    public void HandleRemovalByServer() => ApplyServerGroup(Player.NoGroupCode, Player.NoGroupCode, GroupRole.None);

    /// <summary>Something says that the player is elsewhere. Their own record on the server knows.</summary>
    /// <param name="onConfirmed">It says what the device says.</param>
    public void VerifyMembership(Action? onConfirmed = null)
    {
        var code = Code;
        server.SendRequest(new(Endpoints.MyUserURL)
        {
            RecordsReceived = records =>
            {
                if (records is not [var playerRecord, ..] || code != Code) return;
                if (playerRecord.ReadShortText(0) != code) ApplyServerGroup(playerRecord.ReadShortText(0), playerRecord.ReadShortText(1), (GroupRole)playerRecord.ReadInt(2));
                else onConfirmed?.Invoke();
            },
        });
    }

    /// <summary>Nobody waits for it, so a failure isn't told.</summary>
    public void RefreshMembers()
    {
        server.InvalidateLists(Endpoints.myGroupURL, Endpoints.searchUsersOfGroupURL);
        startdisplayMyGroup(onFailed: static () => { });
        MembersChanged.Raise();
    }

    public void set_myGroup(GroupRecord record)
    {
        Record = record;
        Store.Set(GroupNameKey, record.Name);
        Store.Set(MemberCountKey, record.MemberCount);
        GroupRecordReceived.Raise(record);
    }

    /// <summary>The members say whether the player leads them, and who would next: the second, or else the first.</summary>
    public static void UpdateRoleAndSuccessor(IReadOnlyList<MemberRecord> members)
    {
        if (members.Any(static member => member.IsAdmin && member.Code == Player.Code)) Store.Set(RoleKey, (int)GroupRole.Admin);
        if (IsAdmin) Store.Set(SuccessorKey, members.Take(2).LastOrDefault(static member => member.Code != Player.Code)?.Code ?? "");
    }

    protected override void OnCreated()
    {
        if (!Store.HasKey(SavedDataGroupCodeKey)) Store.Set(SavedDataGroupCodeKey, Code);
        server.MemberRequestRefused.Add(() => VerifyMembership(onConfirmed: server.ConnectionFailed.Raise));
    }

    /// <summary>The player's own record and the server's commands write the group too, in any scene.</summary>
    void IUpdate.Update()
    {
        if (Store.GetText(SavedDataGroupCodeKey) != Code) ResetGroupData();
    }

    private void ApplyServerGroup(string code, string name, GroupRole role)
    {
        Enter(code, name, role);
        GroupChangedByServer.Raise();
    }

    private void ResetGroupData()
    {
        Store.Set(SavedDataGroupCodeKey, Code);
        Store.Set(SuccessorKey, "");
        Store.Set(MemberCountKey, 0);
        SavedChat.clear_chat_saveShode();
        DeviceClock.StoreTime(JoinTimeKey, Player.IsInGroup ? DeviceClock.Now : 0);
        Store.TrySave();
        Record = null;
        server.CancelRequest(this);
        server.InvalidateGroupLists();
        Changed.Raise();
    }

    private void HandleGroupRecords(ServerRecord[] records)
    {
        if (records.Length == 0)
        {
            VerifyMembership();
            throw new FormatException("it names no group");
        }
        foreach (var record in Array.ConvertAll(records, GroupRecord.Parse)) set_myGroup(record);
    }
}
