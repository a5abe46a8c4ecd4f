using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>A command that moves the player to another code. That can't be taken back, so it waits here for the server's word.</summary>
public static class PlayerCodeChange
{
    private const string ChangeRecordKey = "UserCtrlCodeUser_v1_Record", ChangeDomainKey = "UserCtrlCodeUser_v1_Domain";
    private const string ChangeReadyKey = "UserCtrlCodeUser_v1_Ready", NeedsPlayerNoticeKey = "UserCtrlCodeUser_v1_Untold";

    public static string CommandRecord => Store.GetText(ChangeRecordKey);
    public static string ServerUrl => Store.GetText(ChangeDomainKey);
    public static bool IsPending => CommandRecord.Length > 0;

    /// <summary>The pack that came with it has been delivered.</summary>
    public static bool IsReadyToSend
    {
        get => Store.GetInt(ChangeReadyKey) == 1;
        set => Store.Set(ChangeReadyKey, value ? 1 : 0);
    }

    /// <summary>The player has been moved, and doesn't know it yet.</summary>
    public static bool NeedsPlayerNotice
    {
        get => Store.GetInt(NeedsPlayerNoticeKey) == 1;
        set => Store.Set(NeedsPlayerNoticeKey, value ? 1 : 0);
    }

    private static KeyValueStorage Store => World.Current.Store;

    public static void StorePendingChange(string record, string serverUrl, bool isReadyToSend)
    {
        Store.Set(ChangeRecordKey, record);
        Store.Set(ChangeDomainKey, serverUrl);
        IsReadyToSend = isReadyToSend;
    }

    /// <summary>The new code, the end of the change and the journal's word of it reach the disk together.</summary>
    public static void Complete(AccountCommand change, string status)
    {
        EnsureResumedChangeAudit(change);
        if (status == AccountCommandJournal.CodeChangedStatus) ApplyNewCode(change);
        ClearPendingCodeChange();
        AccountCommandJournal.MarkAuditReady(status);
        Store.Save();
    }

    private static void ApplyNewCode(AccountCommand change)
    {
        Store.Set("code_user_before_server_change", change.PlayerCode);
        Player.Code = change.NewPlayerCode;
        // It proves the old account.
        UserCtrlAccountIdentity.ForgetAccessCode();
        PlayerAppearance.DeleteStoredRevision();
        NeedsPlayerNotice = true;
        AccountCommandJournal.AddCommandEffects(CommandEffects.Identity);
    }

    /// <summary>For a change whose entry was lost.</summary>
    private static void EnsureResumedChangeAudit(AccountCommand change) =>
        AccountCommandJournal.QueueAudit(change.CanonicalRecord, ServerUrl, stateBefore: "", CommandEffects.None, CommandEffects.None, isReadyToSend: false, AccountCommandJournal.CodeChangePendingStatus);

    private static void ClearPendingCodeChange()
    {
        foreach (var key in (string[])[ChangeRecordKey, ChangeDomainKey, ChangeReadyKey]) Store.DeleteKey(key);
    }
}
