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
    public const string Unchanged = "unchanged", Pending = "pending", Switched = "applied", NoOp = "noop", Cancelled = "cancelled";

    private const string AuditPrefix = "UserCtrlAudit_v2_", DonePrefix = "UserCtrlAuditDone_v2_";

    private static readonly string[] parts =
        ["Record", "Domain", "Before", "After", "Name", "Effective", "Status", "Applied", "Already", "Ready"];

    private static readonly string[] AuditStateKeys =
    [
        Wallet.Coins.Key, Wallet.Gems.Key, Player.LevelKey, Player.CupKey, Player.ChallengeKey,
        .. Enumerable.Range(1, StepBook.Top - 1).Select(StepBook.ValueKey),
        CommandGrant.LockKey, Chalesh_Ticket.Key, CommandGrant.ActivationKey,
        .. AccountCommand.ServerOptionKeys.Select(static booster => booster.ToString()),
    ];

    /// <summary>The command in its canonical form.</summary>
    public static string Record => Text("Record");

    /// <summary>The address that it came from. Only that one may confirm it.</summary>
    public static string Domain => Text("Domain");

    public static bool HasPendingAudit => Record.Length > 0;

    /// <summary>It waits for no pack and no change of identity.</summary>
    public static bool IsReady => HasPendingAudit && Number("Ready") == 1;

    public static Effects Applied => (Effects)Number("Applied");

    private static Store Store => World.Current.Store;

    public static string AuditReceiptKey(string canonical) => Signature.Sha256Sum(canonical);

    public static bool IsDone(string canonical) => Store.Int(DonePrefix + AuditReceiptKey(canonical)) == 1;

    public static string CaptureAuditState() => string.Join(',', AuditStateKeys.Select(static key => Store.Int(key)));

    /// <summary>Begins the entry, or adds a further coming of its command.</summary>
    public static void QueueAudit(string canonical, string domain, string before, Effects applied, Effects already, bool ready, string status)
    {
        if (!HasPendingAudit)
        {
            Set("Record", canonical);
            Set("Domain", domain);
            Set("Before", before);
            Set("Name", Player.Name);
        }
        Note(applied, already);
        Mark(status, ready);
    }

    /// <summary>What this entry has applied at any time is never told as given before.</summary>
    public static void Note(Effects applied, Effects already = Effects.None)
    {
        if (!HasPendingAudit) return;
        Set("Applied", (int)(Applied | applied));
        Set("Already", (Number("Already") | (int)already) & ~(int)Applied);
        Set("After", CaptureAuditState());
    }

    public static void MarkAuditReady(string status)
    {
        if (!HasPendingAudit) return;
        Note(Effects.None);
        Mark(status, ready: true);
    }

    /// <summary>The entry as the server is told it.</summary>
    public static Question Acknowledgement() => new(Endpoints.updateUserCtrl6,
        ("record", Record), ("applied", Number("Applied")), ("already", Number("Already")),
        ("state_before", Text("Before")), ("state_after", Text("After")), ("effective_code_user", Text("Effective")),
        ("code_status", Text("Status")), ("name_user", Text("Name")), ("receipt_key", AuditReceiptKey(Record)))
    { Domain = Domain };

    /// <summary>The server has confirmed it. Its receipt stays for ever.</summary>
    public static void Close()
    {
        Store.Set(DonePrefix + AuditReceiptKey(Record), 1);
        foreach (var part in parts) Store.Delete(AuditPrefix + part);
    }

    private static void Mark(string status, bool ready)
    {
        Set("Effective", Player.Code);
        Set("Status", status);
        Set("Ready", ready ? 1 : 0);
    }

    private static string Text(string part) => Store.Text(AuditPrefix + part);
    private static int Number(string part) => Store.Int(AuditPrefix + part);
    private static void Set(string part, string value) => Store.Set(AuditPrefix + part, value);
    private static void Set(string part, int value) => Store.Set(AuditPrefix + part, value);
}
