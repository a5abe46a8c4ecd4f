using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>
/// The one command that has been applied and that the server has not confirmed yet, with the player's state before and after.
/// While there is one, no other is applied. Whoever changes it saves.
/// </summary>
public static class AccountCommandJournal
{
    /// <summary>What has become of the player's identity.</summary>
    public const string CodeUnchangedStatus = "unchanged", CodeChangePendingStatus = "pending", CodeChangedStatus = "applied", CodeAlreadyChangedStatus = "noop", CodeChangeCancelledStatus = "cancelled";

    private const string AuditPrefix = "UserCtrlAudit_v2_", CompletedCommandKeyPrefix = "UserCtrlAuditDone_v2_";

    private static readonly string[] fieldNames =
        ["Record", "Domain", "Before", "After", "Name", "Effective", "Status", "Applied", "Already", "Ready"];

    private static readonly string[] AuditStateKeys =
    [
        Wallet.Coins.Key, Wallet.Gems.Key, Player.HighestLevelKey, Player.CupRoundKey, Player.TenStepChallengeStepKey,
        .. Enumerable.Range(1, TenStepChallengeProgress.LastStep - 1).Select(TenStepChallengeProgress.GetProgressKey),
        AccountCommandExecution.AccountLockKey, Chalesh_Ticket.TicketCountKey, AccountCommandExecution.PreviousSeasonStepKey,
        .. AccountCommand.ServerOptionKeys.Select(static booster => booster.ToString()),
    ];

    /// <summary>The command in its canonical form.</summary>
    public static string CommandRecord => ReadTextField("Record");

    /// <summary>The address that it came from. Only that one may confirm it.</summary>
    public static string ServerUrl => ReadTextField("Domain");

    public static bool HasPendingAudit => CommandRecord.Length > 0;

    /// <summary>It waits for no pack and no change of identity.</summary>
    public static bool IsReadyToSend => HasPendingAudit && ReadNumberField("Ready") == 1;

    public static CommandEffects AppliedEffects => (CommandEffects)ReadNumberField("Applied");

    private static KeyValueStorage Store => World.Current.Store;

    public static string AuditReceiptKey(string commandRecord) => Signature.Sha256Sum(commandRecord);

    public static bool IsCommandCompleted(string commandRecord) => Store.GetInt(CompletedCommandKeyPrefix + AuditReceiptKey(commandRecord)) == 1;

    public static string CaptureAuditState() => string.Join(',', AuditStateKeys.Select(static key => Store.GetInt(key)));

    /// <summary>Begins the entry, or adds a further coming of its command.</summary>
    public static void QueueAudit(string commandRecord, string serverUrl, string stateBefore, CommandEffects applied, CommandEffects alreadyApplied, bool isReadyToSend, string status)
    {
        if (!HasPendingAudit)
        {
            Set("Record", commandRecord);
            Set("Domain", serverUrl);
            Set("Before", stateBefore);
            Set("Name", Player.Name);
        }
        AddCommandEffects(applied, alreadyApplied);
        SetStatus(status, isReadyToSend);
    }

    /// <summary>What this entry has applied at any time is never told as given before.</summary>
    public static void AddCommandEffects(CommandEffects applied, CommandEffects alreadyApplied = CommandEffects.None)
    {
        if (!HasPendingAudit) return;
        Set("Applied", (int)(AppliedEffects | applied));
        Set("Already", (ReadNumberField("Already") | (int)alreadyApplied) & ~(int)AppliedEffects);
        Set("After", CaptureAuditState());
    }

    public static void MarkAuditReady(string status)
    {
        if (!HasPendingAudit) return;
        AddCommandEffects(CommandEffects.None);
        SetStatus(status, isReadyToSend: true);
    }

    /// <summary>The entry as the server is told it.</summary>
    public static ServerRequest CreateConfirmationRequest() => new(Endpoints.updateUserCtrl6,
        ("record", CommandRecord), ("applied", ReadNumberField("Applied")), ("already", ReadNumberField("Already")),
        ("state_before", ReadTextField("Before")), ("state_after", ReadTextField("After")), ("effective_code_user", ReadTextField("Effective")),
        ("code_status", ReadTextField("Status")), ("name_user", ReadTextField("Name")), ("receipt_key", AuditReceiptKey(CommandRecord)))
    { ServerUrl = ServerUrl };

    /// <summary>The server has confirmed it. Its receipt stays for ever.</summary>
    public static void MarkCommandCompleted()
    {
        Store.Set(CompletedCommandKeyPrefix + AuditReceiptKey(CommandRecord), 1);
        foreach (var fieldName in fieldNames) Store.DeleteKey(AuditPrefix + fieldName);
    }

    private static void SetStatus(string status, bool isReadyToSend)
    {
        Set("Effective", Player.Code);
        Set("Status", status);
        Set("Ready", isReadyToSend ? 1 : 0);
    }

    private static string ReadTextField(string fieldName) => Store.GetText(AuditPrefix + fieldName);
    private static int ReadNumberField(string fieldName) => Store.GetInt(AuditPrefix + fieldName);
    private static void Set(string fieldName, string value) => Store.Set(AuditPrefix + fieldName, value);
    private static void Set(string fieldName, int value) => Store.Set(AuditPrefix + fieldName, value);
}
