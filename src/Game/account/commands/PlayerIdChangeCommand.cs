using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>Stores a command from customer support to change the player's ID, so that the game can finish the change even after a restart.</summary>
public static class PlayerIdChangeCommand
{
    private const string ChangeRecordKey = "UserCtrlCodeUser_v1_Record", ChangeDomainKey = "UserCtrlCodeUser_v1_Domain";
    private const string ChangeReadyKey = "UserCtrlCodeUser_v1_Ready", NeedsPlayerNoticeKey = "UserCtrlCodeUser_v1_Untold";

    public static string CommandText => Storage.GetText(ChangeRecordKey);
    public static string ServerUrl => Storage.GetText(ChangeDomainKey);
    public static bool IsPending => CommandText.Length > 0;

    /// <summary>
    /// True if the game may now ask the server to change the player's ID. If customer support sent a free product with the new ID, the player must accept the
    /// product first.
    /// </summary>
    public static bool IsReadyToSendToServer
    {
        get => Storage.GetInt(ChangeReadyKey) == 1;
        set => Storage.Set(ChangeReadyKey, value ? 1 : 0);
    }

    public static bool ShouldShowNewIdMessage
    {
        get => Storage.GetInt(NeedsPlayerNoticeKey) == 1;
        set => Storage.Set(NeedsPlayerNoticeKey, value ? 1 : 0);
    }

    private static KeyValueStorage Storage => World.Current.Storage;

    public static void StoreCommand(string commandText, string serverUrl, bool isReadyToSend)
    {
        Storage.Set(ChangeRecordKey, commandText);
        Storage.Set(ChangeDomainKey, serverUrl);
        IsReadyToSendToServer = isReadyToSend;
    }

    /// <summary>Finishes the change of the player's ID, whether it succeeded or was cancelled.</summary>
    public static void Complete(AccountEditCommand change, string status)
    {
        EnsureResumedChangeAudit(change);
        if (status == AccountEditReport.PlayerCodeChangedStatus) ApplyNewPlayerId(change);
        ClearPendingCodeChange();
        AccountEditReport.MarkAuditReady(status);
        // Save the new player ID together with the report that tells the server about it. With two saves, a crash in between could lose the report.
        Storage.Save();
    }

    private static void ApplyNewPlayerId(AccountEditCommand change)
    {
        Storage.Set("code_user_before_server_change", change.PlayerCode);
        Player.Id = change.NewPlayerCode;
        // The access code is valid only for the old account, so delete it.
        UserCtrlAccountIdentity.ForgetAccessCode();
        PlayerAppearanceSync.DeleteStoredAppearanceVersion();
        ClubMemberProgress.HasUnreadServerResults = true;
        ShouldShowNewIdMessage = true;
        AccountEditReport.AddChanges(AccountChanges.Identity);
    }

    /// <summary>Queues a report to the server about the change of the player's ID, if none is queued yet.</summary>
    private static void EnsureResumedChangeAudit(AccountEditCommand change) =>
        AccountEditReport.QueueAudit(
            change.NormalizedCommandText, ServerUrl, stateBefore: "", AccountChanges.None, AccountChanges.None, isReadyToSend: false,
            AccountEditReport.PlayerCodeChangePendingStatus);

    private static void ClearPendingCodeChange()
    {
        foreach (var key in (string[])[ChangeRecordKey, ChangeDomainKey, ChangeReadyKey]) Storage.DeleteKey(key);
    }
}
