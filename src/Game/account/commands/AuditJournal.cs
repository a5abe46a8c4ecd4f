using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>
/// The one command that has been applied and that the server has not confirmed yet, with the player's state before and after.
/// While there is one, no other is applied. Whoever changes it saves.
/// </summary>
public static class AuditJournal
{
    /// <summary>What has become of the player's identity.</summary>
    public const string CodeUnchanged = "unchanged", CodeChangePending = "pending", CodeChanged = "applied", CodeAlreadyChanged = "noop", CodeChangeCancelled = "cancelled";

    private const string AuditPrefix = "UserCtrlAudit_v2_", CompletedPrefix = "UserCtrlAuditDone_v2_";

    private static readonly string[] fieldNames =
        ["Record", "Domain", "Before", "After", "Name", "Effective", "Status", "Applied", "Already", "Ready"];

    private static readonly string[] AuditStateKeys =
    [
        Wallet.Coins.Key, Wallet.Gems.Key, Player.LevelKey, Player.CupKey, Player.ChallengeKey,
        .. Enumerable.Range(1, StepProgress.LastStep - 1).Select(StepProgress.ProgressKey),
        CommandExecution.LockKey, Chalesh_Ticket.CountKey, CommandExecution.ActivationKey,
        .. AccountCommand.ServerOptionKeys.Select(static booster => booster.ToString()),
    ];

    /// <summary>The command in its canonical form.</summary>
    public static string CommandRecord => ReadText("Record");

    /// <summary>The address that it came from. Only that one may confirm it.</summary>
    public static string ServerUrl => ReadText("Domain");

    public static bool HasPendingAudit => CommandRecord.Length > 0;

    /// <summary>It waits for no pack and no change of identity.</summary>
    public static bool IsReadyToSend => HasPendingAudit && ReadNumber("Ready") == 1;

    public static CommandEffects AppliedEffects => (CommandEffects)ReadNumber("Applied");

    private static Store Store => World.Current.Store;

    public static string AuditReceiptKey(string canonical) => Signature.Sha256Sum(canonical);

    public static bool IsCompleted(string canonical) => Store.Int(CompletedPrefix + AuditReceiptKey(canonical)) == 1;

    public static string CaptureAuditState() => string.Join(',', AuditStateKeys.Select(static key => Store.Int(key)));

    /// <summary>Begins the entry, or adds a further coming of its command.</summary>
    public static void QueueAudit(string canonical, string domain, string before, CommandEffects applied, CommandEffects already, bool ready, string status)
    {
        if (!HasPendingAudit)
        {
            Set("Record", canonical);
            Set("Domain", domain);
            Set("Before", before);
            Set("Name", Player.Name);
        }
        AddEffects(applied, already);
        SetStatus(status, ready);
    }

    /// <summary>What this entry has applied at any time is never told as given before.</summary>
    public static void AddEffects(CommandEffects applied, CommandEffects already = CommandEffects.None)
    {
        if (!HasPendingAudit) return;
        Set("Applied", (int)(AppliedEffects | applied));
        Set("Already", (ReadNumber("Already") | (int)already) & ~(int)AppliedEffects);
        Set("After", CaptureAuditState());
    }

    public static void MarkAuditReady(string status)
    {
        if (!HasPendingAudit) return;
        AddEffects(CommandEffects.None);
        SetStatus(status, ready: true);
    }

    /// <summary>The entry as the server is told it.</summary>
    public static ServerRequest CreateAcknowledgement() => new(Endpoints.updateUserCtrl6,
        ("record", CommandRecord), ("applied", ReadNumber("Applied")), ("already", ReadNumber("Already")),
        ("state_before", ReadText("Before")), ("state_after", ReadText("After")), ("effective_code_user", ReadText("Effective")),
        ("code_status", ReadText("Status")), ("name_user", ReadText("Name")), ("receipt_key", AuditReceiptKey(CommandRecord)))
    { ServerUrl = ServerUrl };

    /// <summary>The server has confirmed it. Its receipt stays for ever.</summary>
    public static void CompleteEntry()
    {
        Store.Set(CompletedPrefix + AuditReceiptKey(CommandRecord), 1);
        foreach (var part in fieldNames) Store.Delete(AuditPrefix + part);
    }

    private static void SetStatus(string status, bool ready)
    {
        Set("Effective", Player.Code);
        Set("Status", status);
        Set("Ready", ready ? 1 : 0);
    }

    private static string ReadText(string part) => Store.Text(AuditPrefix + part);
    private static int ReadNumber(string part) => Store.Int(AuditPrefix + part);
    private static void Set(string part, string value) => Store.Set(AuditPrefix + part, value);
    private static void Set(string part, int value) => Store.Set(AuditPrefix + part, value);
}
