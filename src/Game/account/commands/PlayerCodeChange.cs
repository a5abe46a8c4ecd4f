using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>Stores a command that gives the player a new ID. This can't be undone, so the ID changes only when the server has confirmed it.</summary>
public static class PlayerCodeChange
{
    private const string ChangeRecordKey = "UserCtrlCodeUser_v1_Record", ChangeDomainKey = "UserCtrlCodeUser_v1_Domain";
    private const string ChangeReadyKey = "UserCtrlCodeUser_v1_Ready", NeedsPlayerNoticeKey = "UserCtrlCodeUser_v1_Untold";

    public static string CommandText => Store.GetText(ChangeRecordKey);
    public static string ServerUrl => Store.GetText(ChangeDomainKey);
    public static bool IsPending => CommandText.Length > 0;

    /// <summary>False while the player must still accept a free product that came with the new ID.</summary>
    public static bool IsReadyToSend
    {
        get => Store.GetInt(ChangeReadyKey) == 1;
        set => Store.Set(ChangeReadyKey, value ? 1 : 0);
    }

    /// <summary>True if the player has a new ID and hasn't seen the message about it yet.</summary>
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

    /// <summary>Finishes the change of the player's ID, whether it succeeded or was cancelled.</summary>
    public static void Complete(AccountCommand change, string status)
    {
        EnsureResumedChangeAudit(change);
        if (status == AccountCommandJournal.PlayerCodeChangedStatus) ApplyNewCode(change);
        ClearPendingCodeChange();
        AccountCommandJournal.MarkAuditReady(status);
        // Save only once, so that the new ID is never stored without the report to the server.
        Store.Save();
    }

    private static void ApplyNewCode(AccountCommand change)
    {
        Store.Set("code_user_before_server_change", change.PlayerCode);
        Player.Code = change.NewPlayerCode;
        // The access code is valid only for the old account, so delete it.
        UserCtrlAccountIdentity.ForgetAccessCode();
        PlayerAppearance.DeleteStoredVersionNumber();
        NeedsPlayerNotice = true;
        AccountCommandJournal.AddCommandEffects(CommandEffects.Identity);
    }

    /// <summary>Stores the command in the journal again, in case its entry was lost.</summary>
    private static void EnsureResumedChangeAudit(AccountCommand change) =>
        AccountCommandJournal.QueueAudit(
            change.NormalizedText, ServerUrl, stateBefore: "", CommandEffects.None, CommandEffects.None, isReadyToSend: false,
            AccountCommandJournal.PlayerCodeChangePendingStatus);

    private static void ClearPendingCodeChange()
    {
        foreach (var key in (string[])[ChangeRecordKey, ChangeDomainKey, ChangeReadyKey]) Store.DeleteKey(key);
    }
}
