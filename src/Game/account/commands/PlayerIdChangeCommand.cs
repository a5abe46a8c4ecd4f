using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>Stores a command to change the player's ID. This change can't be undone, so it happens only after the server has confirmed the command.</summary>
public static class PlayerIdChangeCommand
{
    private const string ChangeRecordKey = "UserCtrlCodeUser_v1_Record", ChangeDomainKey = "UserCtrlCodeUser_v1_Domain";
    private const string ChangeReadyKey = "UserCtrlCodeUser_v1_Ready", NeedsPlayerNoticeKey = "UserCtrlCodeUser_v1_Untold";

    public static string CommandText => Store.GetText(ChangeRecordKey);
    public static string ServerUrl => Store.GetText(ChangeDomainKey);
    public static bool IsPending => CommandText.Length > 0;

    /// <summary>
    /// True if the game may now ask the server to change the player's ID. If customer support also sent a free product, the player must accept the product
    /// first.
    /// </summary>
    public static bool IsReadyToSendToServer
    {
        get => Store.GetInt(ChangeReadyKey) == 1;
        set => Store.Set(ChangeReadyKey, value ? 1 : 0);
    }

    public static bool ShouldShowNewIdMessage
    {
        get => Store.GetInt(NeedsPlayerNoticeKey) == 1;
        set => Store.Set(NeedsPlayerNoticeKey, value ? 1 : 0);
    }

    private static KeyValueStorage Store => World.Current.Store;

    public static void StoreCommand(string commandText, string serverUrl, bool isReadyToSend)
    {
        Store.Set(ChangeRecordKey, commandText);
        Store.Set(ChangeDomainKey, serverUrl);
        IsReadyToSendToServer = isReadyToSend;
    }

    /// <summary>Finishes the change of the player's ID, whether it succeeded or was cancelled.</summary>
    public static void Complete(CustomerSupportCommand change, string status)
    {
        EnsureResumedChangeAudit(change);
        if (status == CustomerSupportCommandReport.PlayerCodeChangedStatus) ApplyNewPlayerId(change);
        ClearPendingCodeChange();
        CustomerSupportCommandReport.MarkAuditReady(status);
        // Save the new player ID together with the report that tells the server about it. With two saves, a crash in between could lose the report.
        Store.Save();
    }

    private static void ApplyNewPlayerId(CustomerSupportCommand change)
    {
        Store.Set("code_user_before_server_change", change.PlayerCode);
        Player.Id = change.NewPlayerCode;
        // The access code is valid only for the old account, so delete it.
        UserCtrlAccountIdentity.ForgetAccessCode();
        PlayerAppearance.DeleteStoredAppearanceVersion();
        ShouldShowNewIdMessage = true;
        CustomerSupportCommandReport.AddCommandEffects(CommandEffects.Identity);
    }

    /// <summary>Queues a report to the server about the change of the player's ID, if none is queued yet.</summary>
    private static void EnsureResumedChangeAudit(CustomerSupportCommand change) =>
        CustomerSupportCommandReport.QueueAudit(
            change.NormalizedCommandText, ServerUrl, stateBefore: "", CommandEffects.None, CommandEffects.None, isReadyToSend: false,
            CustomerSupportCommandReport.PlayerCodeChangePendingStatus);

    private static void ClearPendingCodeChange()
    {
        foreach (var key in (string[])[ChangeRecordKey, ChangeDomainKey, ChangeReadyKey]) Store.DeleteKey(key);
    }
}
