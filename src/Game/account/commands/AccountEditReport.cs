using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>
/// Stores what customer support has changed in the player's account, until the game reports the changes to the server. After each update, the caller must save
/// the game.
/// </summary>
public static class AccountEditReport
{
    /// <summary>The texts that tell the server whether the player's ID has changed. The server expects exactly these texts.</summary>
    public const string PlayerCodeUnchangedStatus = "unchanged", PlayerCodeChangePendingStatus = "pending", PlayerCodeChangedStatus = "applied",
        PlayerCodeAlreadyChangedStatus = "noop", PlayerCodeChangeCancelledStatus = "cancelled";

    private const string AuditPrefix = "UserCtrlAudit_v2_", CompletedCommandKeyPrefix = "UserCtrlAuditDone_v2_";

    private static readonly string[] storedFieldNames =
        ["Record", "Domain", "Before", "After", "Name", "Effective", "Status", "Applied", "Already", "Ready"];

    private static readonly string[] AuditStateKeys =
    [
        Wallet.Coins.Key, Wallet.Gems.Key, Player.HighestLevelKey, Player.CupRoundKey, Player.TenStepChallengeStepKey,
        .. Enumerable.Range(1, TenStepChallengeProgress.LastStep - 1).Select(TenStepChallengeProgress.GetProgressStorageKey),
        AccountEditExecutor.AccountLockKey, Chalesh_Ticket.TicketCountKey, AccountEditExecutor.PreviousSeasonStepKey,
        .. AccountEditCommand.ServerOptionKeys.Select(static booster => booster.ToString()),
    ];

    /// <summary>The stored command, in the form of <see cref="AccountEditCommand.NormalizedCommandText"/>. Empty if there is none.</summary>
    public static string CommandText => ReadStoredText("Record");

    /// <summary>The address of the server that sent the customer support command. The game reports the result to the same server.</summary>
    public static string ReceivingServerUrl => ReadStoredText("Domain");

    public static bool HasPendingAudit => CommandText.Length > 0;

    /// <summary>True when all account changes from customer support are complete, so that the game can report them to the server.</summary>
    public static bool IsReadyToSend => HasPendingAudit && ReadStoredNumber("Ready") == 1;

    public static AccountChanges NewlyAppliedChanges => (AccountChanges)ReadStoredNumber("Applied");

    private static KeyValueStorage Storage => World.Current.Storage;

    public static string AuditReceiptKey(string commandText) => SignatureScheme.Sha256Sum(commandText);

    public static bool IsCommandCompleted(string commandText) => Storage.GetInt(CompletedCommandKeyPrefix + AuditReceiptKey(commandText)) == 1;

    public static string CaptureAuditState() => string.Join(',', AuditStateKeys.Select(static key => Storage.GetInt(key)));

    /// <summary>
    /// Stores the account changes made by a customer support command, to report them to the server later. A repeated call adds its changes to the same report.
    /// </summary>
    public static void QueueAudit(
        string commandText, string serverUrl, string stateBefore, AccountChanges applied, AccountChanges alreadyApplied, bool isReadyToSend, string status)
    {
        if (!HasPendingAudit)
        {
            Set("Record", commandText);
            Set("Domain", serverUrl);
            Set("Before", stateBefore);
            Set("Name", Player.Name);
        }
        AddChanges(applied, alreadyApplied);
        SetPlayerCodeChangeStatus(status, isReadyToSend);
    }

    public static void AddChanges(AccountChanges applied, AccountChanges alreadyApplied = AccountChanges.None)
    {
        if (!HasPendingAudit) return;
        Set("Applied", (int)(NewlyAppliedChanges | applied));
        // Report each change either as applied now or as applied earlier, never as both.
        Set("Already", (ReadStoredNumber("Already") | (int)alreadyApplied) & ~(int)NewlyAppliedChanges);
        Set("After", CaptureAuditState());
    }

    public static void MarkAuditReady(string status)
    {
        if (!HasPendingAudit) return;
        AddChanges(AccountChanges.None);
        SetPlayerCodeChangeStatus(status, isReadyToSend: true);
    }

    public static ServerRequest CreateReportRequest() => new(Endpoints.updateUserCtrl6,
        ("record", CommandText), ("applied", ReadStoredNumber("Applied")), ("already", ReadStoredNumber("Already")),
        ("state_before", ReadStoredText("Before")), ("state_after", ReadStoredText("After")), ("effective_code_user", ReadStoredText("Effective")),
        ("code_status", ReadStoredText("Status")), ("name_user", ReadStoredText("Name")), ("receipt_key", AuditReceiptKey(CommandText)))
    { ServerUrl = ReceivingServerUrl };

    /// <summary>Deletes the stored command, but remembers that it is complete, so that it never runs again.</summary>
    public static void MarkStoredCommandCompleted()
    {
        Storage.Set(CompletedCommandKeyPrefix + AuditReceiptKey(CommandText), 1);
        foreach (var fieldName in storedFieldNames) Storage.DeleteKey(AuditPrefix + fieldName);
    }

    private static void SetPlayerCodeChangeStatus(string status, bool isReadyToSend)
    {
        Set("Effective", Player.Id);
        Set("Status", status);
        Set("Ready", isReadyToSend ? 1 : 0);
    }

    private static string ReadStoredText(string fieldName) => Storage.GetText(AuditPrefix + fieldName);
    private static int ReadStoredNumber(string fieldName) => Storage.GetInt(AuditPrefix + fieldName);
    private static void Set(string fieldName, string value) => Storage.Set(AuditPrefix + fieldName, value);
    private static void Set(string fieldName, int value) => Storage.Set(AuditPrefix + fieldName, value);
}
