using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>The two workers that ask until the server has given its word. What they wait for may be replaced while they wait.</summary>
public sealed partial class userCtrl
{
    private const float RetryPause = 15;

    private Routine? auditWorker, codeChangeWorker;

    private void ResumeAuditLogging()
    {
        if (AuditJournal.IsReady && auditWorker is not { Done: false }) auditWorker = Run(SendAudit());
    }

    private void ResumeCodeUserChange()
    {
        if (!CodeChange.IsStored || codeChangeWorker is { Done: false }) return;
        if (CodeChange.IsReady) codeChangeWorker = Run(CompleteCodeUserChange());
        else set_userCtrl(CodeChange.Record, CodeChange.Domain);
    }

    /// <summary>Tells the server that a command is through. The plain request is for a pack that has no entry in the journal.</summary>
    private void startupdateUserCtrl()
    {
        if (!TryHandleAuditAcknowledgement()) page.Server.Ask(new(Endpoints.updateUserCtrlURL));
    }

    private IEnumerator SendAudit()
    {
        while (AuditJournal.IsReady)
        {
            // The server must not strike off what a full disk has kept from being saved.
            Store.Save();
            var record = AuditJournal.Record;
            var answer = "";
            yield return page.Server.Ask(AuditJournal.Acknowledgement() with { Answered = text => answer = text.Trim() });
            if (AuditJournal.Record != record) yield break;
            if (answer == "OK;" + AuditJournal.AuditReceiptKey(record))
            {
                AuditJournal.Close();
                Store.TrySave();
                yield break;
            }
            yield return Wait.RealSeconds(RetryPause);
        }
    }

    private IEnumerator CompleteCodeUserChange()
    {
        while (CodeChange.Record is var record && AccountCommand.Read(record, out _) is { NewCode.Length: > 0 } change)
        {
            if (!Concerns(change))
            {
                Warn("pending code change belongs to another identity.");
                yield break;
            }
            var answer = "";
            yield return page.Server.Ask(new(Endpoints.updateUserCtrlCodeUser,
                ("code_user", change.Code), ("code_user_new", change.NewCode), ("purchaseTokenQev", change.Token))
            { Domain = CodeChange.Domain, Answered = text => answer = text.Trim() });
            if (CodeChange.Record != record || !Concerns(change)) yield break;
            if (answer == "OK;" + change.Token) Confirm(change);
            else if (answer == "STALE") Cancel(change);
            else yield return Wait.RealSeconds(RetryPause);
        }
    }

    private static bool Concerns(AccountCommand change) => Player.Code == change.Code || Player.Code == change.NewCode;

    private void Confirm(AccountCommand change)
    {
        if (Player.Code == change.NewCode)
        {
            CodeChange.End(change, AuditJournal.NoOp);
            ResumeAuditLogging();
            return;
        }
        CodeChange.End(change, AuditJournal.Switched);
        // What is on its way was asked for somebody else. The new page sends the entry.
        page.Server.StopAll();
        Run(ReloadWhenTold());
    }

    private IEnumerator ReloadWhenTold()
    {
        // The server need not wait for a player who is reading a notice.
        if (!IsQuiet) ResumeAuditLogging();
        while (!IsQuiet)
        {
            // Notices are told in the garden, and that is where the new page begins.
            if (page.Windows.IsEmpty && !page.IsHome && !page.Views.IsSwitching) page.Views.Press(MainTab.Main);
            yield return null;
        }
        page.Hub.reload_scene_game();
    }

    private void Cancel(AccountCommand change)
    {
        CodeChange.End(change, AuditJournal.Cancelled);
        SendEntry();
        Warn("code change was cancelled/replaced on the server; identity unchanged.");
    }
}
