using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The group that the player is in: what the device remembers of it, and its record from the server.</summary>
public sealed class OwnGroup(group_mgr server) : Component, IUpdate
{
    private const string CodeKey = Player.GroupKey, NameKey = Player.GroupNameKey, RoleKey = Player.RoleKey, CountKey = "number_of_member";
    private const string SuccessorKey = "code_user_jaaneshin_admin", JoinedKey = "time_join_GRP";

    /// <summary>The group to which the saved chat, the successor and the time of joining belong.</summary>
    private const string SettledKey = "code_GRP_settled";

    /// <summary><see cref="Player.NoGroup"/> for none.</summary>
    public static string Code => Store.Text(CodeKey, Player.NoGroup);

    public static string Name => Store.Text(NameKey, Player.NoGroup);

    public static bool IsAdmin => Player.IsInGroup && Store.Int(RoleKey, (int)Role.None) == (int)Role.Admin;

    /// <summary>By the last record that was read; 0 before the first.</summary>
    public static int MemberCount => Store.Int(CountKey);

    /// <summary>When the player came in; 0 where that isn't known.</summary>
    public static long JoinedAt => DeviceClock.Noted(JoinedKey);

    /// <summary>Who is to lead the group when its admin leaves; empty for nobody.</summary>
    public static string Successor => Store.Text(SuccessorKey);

    /// <summary>Null until it has been read on this visit.</summary>
    public GroupRecord? Record { get; private set; }

    /// <summary>The record has come, or has been edited.</summary>
    public Signal<GroupRecord> Read { get; } = new();

    /// <summary>The player is in another group than before, or in none, whoever has seen to that.</summary>
    public Signal Changed { get; } = new();

    /// <summary>The server sees the player elsewhere than the device did. Comes after <see cref="Changed"/>.</summary>
    public Signal Corrected { get; } = new();

    /// <summary>Somebody has come or gone: whoever shows the members asks again.</summary>
    public Signal Recounting { get; } = new();

    private static Store Store => World.Current.Store;

    /// <summary>Asks for the record, once on each visit and after each change. Then <see cref="Record"/> has it.</summary>
    /// <param name="failed">Takes the place of the window that tells of a failure.</param>
    public void startdisplayMyGroup(Action? failed = null)
    {
        if (!Player.IsInGroup) return;
        server.Ask(new(Endpoints.myGroupURL) { Once = true, For = this, Listed = Take, Failed = failed, Quiet = failed != null });
    }

    /// <summary>The server has let the player in.</summary>
    public void Enter(string code, string name, Role role)
    {
        using var _ = Store.Batch();
        Store.Set(CodeKey, code);
        Store.Set(NameKey, name);
        Store.Set(RoleKey, (int)role);
        Player.HasNews = true;
        Settle();
    }

    public void Quit() => Enter(Player.NoGroup, Player.NoGroup, Role.None);

    /// <summary>The player has been removed, or the group is no more.</summary>
    public void Lose() => Correct(Player.NoGroup, Player.NoGroup, Role.None);

    /// <summary>Something says that the player is elsewhere. Their own record on the server knows.</summary>
    /// <param name="confirmed">It says what the device says.</param>
    public void Doubt(Action? confirmed = null)
    {
        var code = Code;
        server.Ask(new(Endpoints.MyUserURL)
        {
            Listed = records =>
            {
                if (records is not [var own, ..] || code != Code) return;
                if (own.Name(0) != code) Correct(own.Name(0), own.Name(1), (Role)own.Int(2));
                else confirmed?.Invoke();
            },
        });
    }

    /// <summary>Nobody waits for it, so a failure isn't told.</summary>
    public void Recount()
    {
        server.Forget(Endpoints.myGroupURL, Endpoints.searchUsersOfGroupURL);
        startdisplayMyGroup(failed: static () => { });
        Recounting.Raise();
    }

    public void set_myGroup(GroupRecord record)
    {
        Record = record;
        Store.Set(NameKey, record.Name);
        Store.Set(CountKey, record.Members);
        Read.Raise(record);
    }

    /// <summary>The members say whether the player leads them, and who would next: the second, or else the first.</summary>
    public static void Learn(IReadOnlyList<MemberRecord> members)
    {
        if (members.Any(static member => member.IsAdmin && member.Code == Player.Code)) Store.Set(RoleKey, (int)Role.Admin);
        if (IsAdmin) Store.Set(SuccessorKey, members.Take(2).LastOrDefault(static member => member.Code != Player.Code)?.Code ?? "");
    }

    protected override void OnCreated()
    {
        if (!Store.Has(SettledKey)) Store.Set(SettledKey, Code);
        server.MembershipRefused.Add(() => Doubt(confirmed: server.NetworkFailed.Raise));
    }

    /// <summary>The player's own record and the server's commands write the group too, in any scene.</summary>
    void IUpdate.Update()
    {
        if (Store.Text(SettledKey) != Code) Settle();
    }

    private void Correct(string code, string name, Role role)
    {
        Enter(code, name, role);
        Corrected.Raise();
    }

    private void Settle()
    {
        Store.Set(SettledKey, Code);
        Store.Set(SuccessorKey, "");
        Store.Set(CountKey, 0);
        SavedChat.clear_chat_saveShode();
        DeviceClock.Note(JoinedKey, Player.IsInGroup ? DeviceClock.Now : 0);
        Store.TrySave();
        Record = null;
        server.Drop(this);
        server.ForgetGroup();
        Changed.Raise();
    }

    private void Take(Record[] records)
    {
        if (records.Length == 0)
        {
            Doubt();
            throw new FormatException("it names no group");
        }
        foreach (var record in Array.ConvertAll(records, GroupRecord.Of)) set_myGroup(record);
    }
}
