using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>A command that moves the player to another code. That can't be taken back, so it waits here for the server's word.</summary>
public static class CodeChange
{
    private const string ChangeRecordKey = "UserCtrlCodeUser_v1_Record", ChangeDomainKey = "UserCtrlCodeUser_v1_Domain";
    private const string ChangeReadyKey = "UserCtrlCodeUser_v1_Ready", UntoldKey = "UserCtrlCodeUser_v1_Untold";

    public static string Record => Store.Text(ChangeRecordKey);
    public static string Domain => Store.Text(ChangeDomainKey);
    public static bool IsStored => Record.Length > 0;

    /// <summary>The pack that came with it has been delivered.</summary>
    public static bool IsReady
    {
        get => Store.Int(ChangeReadyKey) == 1;
        set => Store.Set(ChangeReadyKey, value ? 1 : 0);
    }

    /// <summary>The player has been moved, and doesn't know it yet.</summary>
    public static bool IsUntold
    {
        get => Store.Int(UntoldKey) == 1;
        set => Store.Set(UntoldKey, value ? 1 : 0);
    }

    private static Store Store => World.Current.Store;

    public static void Begin(string record, string domain, bool ready)
    {
        Store.Set(ChangeRecordKey, record);
        Store.Set(ChangeDomainKey, domain);
        IsReady = ready;
    }

    /// <summary>The new code, the end of the change and the journal's word of it reach the disk together.</summary>
    public static void End(AccountCommand change, string status)
    {
        EnsureResumedChangeAudit(change);
        if (status == AuditJournal.Switched) Switch(change);
        ClearPendingCodeChange();
        AuditJournal.MarkAuditReady(status);
        Store.Save();
    }

    private static void Switch(AccountCommand change)
    {
        Store.Set("code_user_before_server_change", change.Code);
        Player.Code = change.NewCode;
        // It proves the old account.
        UserCtrlAccountIdentity.ForgetAccessCode();
        OwnLook.Forget();
        IsUntold = true;
        AuditJournal.Note(Effects.Identity);
    }

    /// <summary>For a change whose entry was lost.</summary>
    private static void EnsureResumedChangeAudit(AccountCommand change) =>
        AuditJournal.QueueAudit(change.Canonical, Domain, before: "", Effects.None, Effects.None, ready: false, AuditJournal.Pending);

    private static void ClearPendingCodeChange()
    {
        foreach (var key in (string[])[ChangeRecordKey, ChangeDomainKey, ChangeReadyKey]) Store.Delete(key);
    }
}
