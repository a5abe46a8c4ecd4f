using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>
/// Stores what customer support has changed in the player's account, until the game reports the changes to the server. After each update, the caller must save
/// the game.
/// </summary>
public static class CustomerSupportCommandReport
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
        CustomerSupportCommandExecution.AccountLockKey, Chalesh_Ticket.TicketCountKey, CustomerSupportCommandExecution.PreviousSeasonStepKey,
        .. CustomerSupportCommand.ServerOptionKeys.Select(static booster => booster.ToString()),
    ];

    /// <summary>The stored command, in the form of <see cref="CustomerSupportCommand.NormalizedCommandText"/>. Empty if there is none.</summary>
    public static string CommandText => ReadTextField("Record");

    /// <summary>The address of the server that sent the customer support command. The game reports the result to the same server.</summary>
    public static string ReceivingServerUrl => ReadTextField("Domain");

    public static bool HasPendingAudit => CommandText.Length > 0;

    /// <summary>False while the report to the server must wait, for example until the player accepts a free product.</summary>
    public static bool IsReadyToSend => HasPendingAudit && ReadNumberField("Ready") == 1;

    public static CommandEffects NewlyAppliedEffects => (CommandEffects)ReadNumberField("Applied");

    private static KeyValueStorage Store => World.Current.Store;

    public static string AuditReceiptKey(string commandText) => Signature.Sha256Sum(commandText);

    public static bool IsCommandCompleted(string commandText) => Store.GetInt(CompletedCommandKeyPrefix + AuditReceiptKey(commandText)) == 1;

    public static string CaptureAuditState() => string.Join(',', AuditStateKeys.Select(static key => Store.GetInt(key)));

    /// <summary>Queues a report to the server about a customer support command. If the report is already queued, updates its effects and status.</summary>
    public static void QueueAudit(
        string commandText, string serverUrl, string stateBefore, CommandEffects applied, CommandEffects alreadyApplied, bool isReadyToSend, string status)
    {
        if (!HasPendingAudit)
        {
            Set("Record", commandText);
            Set("Domain", serverUrl);
            Set("Before", stateBefore);
            Set("Name", Player.Name);
        }
        AddCommandEffects(applied, alreadyApplied);
        SetPlayerCodeStatus(status, isReadyToSend);
    }

    public static void AddCommandEffects(CommandEffects applied, CommandEffects alreadyApplied = CommandEffects.None)
    {
        if (!HasPendingAudit) return;
        Set("Applied", (int)(NewlyAppliedEffects | applied));
        // Report each change either as applied now or as applied earlier, never as both.
        Set("Already", (ReadNumberField("Already") | (int)alreadyApplied) & ~(int)NewlyAppliedEffects);
        Set("After", CaptureAuditState());
    }

    public static void MarkAuditReady(string status)
    {
        if (!HasPendingAudit) return;
        AddCommandEffects(CommandEffects.None);
        SetPlayerCodeStatus(status, isReadyToSend: true);
    }

    public static ServerRequest CreateReportRequest() => new(Endpoints.updateUserCtrl6,
        ("record", CommandText), ("applied", ReadNumberField("Applied")), ("already", ReadNumberField("Already")),
        ("state_before", ReadTextField("Before")), ("state_after", ReadTextField("After")), ("effective_code_user", ReadTextField("Effective")),
        ("code_status", ReadTextField("Status")), ("name_user", ReadTextField("Name")), ("receipt_key", AuditReceiptKey(CommandText)))
    { ServerUrl = ReceivingServerUrl };

    /// <summary>Deletes the stored command, but remembers that it is complete, so that it never runs again.</summary>
    public static void MarkCommandCompleted()
    {
        Store.Set(CompletedCommandKeyPrefix + AuditReceiptKey(CommandText), 1);
        foreach (var fieldName in storedFieldNames) Store.DeleteKey(AuditPrefix + fieldName);
    }

    private static void SetPlayerCodeStatus(string status, bool isReadyToSend)
    {
        Set("Effective", Player.Id);
        Set("Status", status);
        Set("Ready", isReadyToSend ? 1 : 0);
    }

    private static string ReadTextField(string fieldName) => Store.GetText(AuditPrefix + fieldName);
    private static int ReadNumberField(string fieldName) => Store.GetInt(AuditPrefix + fieldName);
    private static void Set(string fieldName, string value) => Store.Set(AuditPrefix + fieldName, value);
    private static void Set(string fieldName, int value) => Store.Set(AuditPrefix + fieldName, value);
}
