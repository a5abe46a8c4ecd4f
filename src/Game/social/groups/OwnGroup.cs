using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The group that the player is in: what the device remembers of it, and its record from the server.</summary>
public sealed class OwnGroup(group_mgr server) : Component, IUpdate
{
    private const string CodeKey = Player.GroupKey, NameKey = Player.GroupNameKey, RoleKey = Player.RoleKey, MemberCountKey = "number_of_member";
    private const string SuccessorKey = "code_user_jaaneshin_admin", JoinTimeKey = "time_join_GRP";

    /// <summary>The group to which the saved chat, the successor and the time of joining belong.</summary>
    private const string GroupOfSavedDataKey = "code_GRP_settled";

    /// <summary><see cref="Player.NoGroup"/> for none.</summary>
    public static string Code => Store.Text(CodeKey, Player.NoGroup);

    public static string Name => Store.Text(NameKey, Player.NoGroup);

    public static bool IsAdmin => Player.IsInGroup && Store.Int(RoleKey, (int)GroupRole.None) == (int)GroupRole.Admin;

    /// <summary>By the last record that was read; 0 before the first.</summary>
    public static int MemberCount => Store.Int(MemberCountKey);

    /// <summary>When the player came in; 0 where that isn't known.</summary>
    public static long JoinTime => DeviceClock.ReadStoredTime(JoinTimeKey);

    /// <summary>Who is to lead the group when its admin leaves; empty for nobody.</summary>
    public static string SuccessorCode => Store.Text(SuccessorKey);

    /// <summary>Null until it has been read on this visit.</summary>
    public GroupRecord? Record { get; private set; }

    /// <summary>The record has come, or has been edited.</summary>
    public Signal<GroupRecord> RecordReceived { get; } = new();

    /// <summary>The player is in another group than before, or in none, whoever has seen to that.</summary>
    public Signal Changed { get; } = new();

    /// <summary>The server sees the player elsewhere than the device did. Comes after <see cref="Changed"/>.</summary>
    public Signal ChangedByServer { get; } = new();

    /// <summary>Somebody has come or gone: whoever shows the members asks again.</summary>
    public Signal MembersChanged { get; } = new();

    private static Store Store => World.Current.Store;

    /// <summary>Asks for the record, once on each visit and after each change. Then <see cref="Record"/> has it.</summary>
    /// <param name="failed">Takes the place of the window that tells of a failure.</param>
    public void startdisplayMyGroup(Action? failed = null)
    {
        if (!Player.IsInGroup) return;
        server.SendRequest(new(Endpoints.myGroupURL) { IsOncePerScene = true, ReplacementKey = this, RecordsReceived = HandleRecords, Failed = failed, HidesFailure = failed != null });
    }

    /// <summary>The server has let the player in.</summary>
    public void Enter(string code, string name, GroupRole role)
    {
        using var _ = Store.Batch();
        Store.Set(CodeKey, code);
        Store.Set(NameKey, name);
        Store.Set(RoleKey, (int)role);
        Player.HasUnsentChanges = true;
        ResetGroupData();
    }

    public void Leave() => Enter(Player.NoGroup, Player.NoGroup, GroupRole.None);

    /// <summary>The player has been removed, or the group is no more.</summary>
    public void OnRemovedFromGroup() => ApplyServerGroup(Player.NoGroup, Player.NoGroup, GroupRole.None);

    /// <summary>Something says that the player is elsewhere. Their own record on the server knows.</summary>
    /// <param name="confirmed">It says what the device says.</param>
    public void VerifyMembership(Action? confirmed = null)
    {
        var code = Code;
        server.SendRequest(new(Endpoints.MyUserURL)
        {
            RecordsReceived = records =>
            {
                if (records is not [var own, ..] || code != Code) return;
                if (own.ShortText(0) != code) ApplyServerGroup(own.ShortText(0), own.ShortText(1), (GroupRole)own.Int(2));
                else confirmed?.Invoke();
            },
        });
    }

    /// <summary>Nobody waits for it, so a failure isn't told.</summary>
    public void RefreshMembers()
    {
        server.InvalidateLists(Endpoints.myGroupURL, Endpoints.searchUsersOfGroupURL);
        startdisplayMyGroup(failed: static () => { });
        MembersChanged.Raise();
    }

    public void set_myGroup(GroupRecord record)
    {
        Record = record;
        Store.Set(NameKey, record.Name);
        Store.Set(MemberCountKey, record.MemberCount);
        RecordReceived.Raise(record);
    }

    /// <summary>The members say whether the player leads them, and who would next: the second, or else the first.</summary>
    public static void UpdateRoleAndSuccessor(IReadOnlyList<MemberRecord> members)
    {
        if (members.Any(static member => member.IsAdmin && member.Code == Player.Code)) Store.Set(RoleKey, (int)GroupRole.Admin);
        if (IsAdmin) Store.Set(SuccessorKey, members.Take(2).LastOrDefault(static member => member.Code != Player.Code)?.Code ?? "");
    }

    protected override void OnCreated()
    {
        if (!Store.Has(GroupOfSavedDataKey)) Store.Set(GroupOfSavedDataKey, Code);
        server.MembershipRefused.Add(() => VerifyMembership(confirmed: server.NetworkFailed.Raise));
    }

    /// <summary>The player's own record and the server's commands write the group too, in any scene.</summary>
    void IUpdate.Update()
    {
        if (Store.Text(GroupOfSavedDataKey) != Code) ResetGroupData();
    }

    private void ApplyServerGroup(string code, string name, GroupRole role)
    {
        Enter(code, name, role);
        ChangedByServer.Raise();
    }

    private void ResetGroupData()
    {
        Store.Set(GroupOfSavedDataKey, Code);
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

    private void HandleRecords(ServerRecord[] records)
    {
        if (records.Length == 0)
        {
            VerifyMembership();
            throw new FormatException("it names no group");
        }
        foreach (var record in Array.ConvertAll(records, GroupRecord.Of)) set_myGroup(record);
    }
}
