using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>The two workers that ask until the server has given its word. What they wait for may be replaced while they wait.</summary>
public sealed partial class userCtrl
{
    private const float RetrySeconds = 15;

    private Coroutine? auditWorker, codeChangeWorker;

    private void ResumeAuditLogging()
    {
        if (AuditJournal.IsReadyToSend && auditWorker is not { Done: false }) auditWorker = RunCoroutine(SendAudit());
    }

    private void ResumeCodeUserChange()
    {
        if (!PlayerCodeChange.IsPending || codeChangeWorker is { Done: false }) return;
        if (PlayerCodeChange.IsReadyToSend) codeChangeWorker = RunCoroutine(CompleteCodeUserChange());
        else set_userCtrl(PlayerCodeChange.CommandRecord, PlayerCodeChange.ServerUrl);
    }

    /// <summary>Tells the server that a command is through. The plain request is for a pack that has no entry in the journal.</summary>
    private void startupdateUserCtrl()
    {
        if (!TryHandleAuditAcknowledgement()) page.Server.SendRequest(new(Endpoints.updateUserCtrlURL));
    }

    private IEnumerator SendAudit()
    {
        while (AuditJournal.IsReadyToSend)
        {
            // The server must not strike off what a full disk has kept from being saved.
            Store.Save();
            var record = AuditJournal.CommandRecord;
            var answer = "";
            yield return page.Server.SendRequest(AuditJournal.CreateAcknowledgement() with { Answered = text => answer = text.Trim() });
            if (AuditJournal.CommandRecord != record) yield break;
            if (answer == "OK;" + AuditJournal.AuditReceiptKey(record))
            {
                AuditJournal.CompleteEntry();
                Store.TrySave();
                yield break;
            }
            yield return Wait.RealSeconds(RetrySeconds);
        }
    }

    private IEnumerator CompleteCodeUserChange()
    {
        while (PlayerCodeChange.CommandRecord is var record && AccountCommand.Parse(record, out _) is { NewPlayerCode.Length: > 0 } change)
        {
            if (!IsForThisPlayer(change))
            {
                Warn("pending code change belongs to another identity.");
                yield break;
            }
            var answer = "";
            yield return page.Server.SendRequest(new(Endpoints.updateUserCtrlCodeUser,
                ("code_user", change.PlayerCode), ("code_user_new", change.NewPlayerCode), ("purchaseTokenQev", change.Token))
            { ServerUrl = PlayerCodeChange.ServerUrl, Answered = text => answer = text.Trim() });
            if (PlayerCodeChange.CommandRecord != record || !IsForThisPlayer(change)) yield break;
            if (answer == "OK;" + change.Token) ConfirmCodeChange(change);
            else if (answer == "STALE") CancelCodeChange(change);
            else yield return Wait.RealSeconds(RetrySeconds);
        }
    }

    private static bool IsForThisPlayer(AccountCommand change) => Player.Code == change.PlayerCode || Player.Code == change.NewPlayerCode;

    private void ConfirmCodeChange(AccountCommand change)
    {
        if (Player.Code == change.NewPlayerCode)
        {
            PlayerCodeChange.Complete(change, AuditJournal.CodeAlreadyChanged);
            ResumeAuditLogging();
            return;
        }
        PlayerCodeChange.Complete(change, AuditJournal.CodeChanged);
        // What is on its way was asked for somebody else. The new page sends the entry.
        page.Server.StopCoroutines();
        RunCoroutine(ReloadWhenPlayerIdle());
    }

    private IEnumerator ReloadWhenPlayerIdle()
    {
        // The server need not wait for a player who is reading a notice.
        if (!IsPlayerIdle) ResumeAuditLogging();
        while (!IsPlayerIdle)
        {
            // Notices are told in the garden, and that is where the new page begins.
            if (page.Windows.IsEmpty && !page.IsHomeUncovered && !page.Views.IsSwitching) page.Views.Press(MainTab.Main);
            yield return null;
        }
        page.Navigation.reload_scene_game();
    }

    private void CancelCodeChange(AccountCommand change)
    {
        PlayerCodeChange.Complete(change, AuditJournal.CodeChangeCancelled);
        SendJournalEntry();
        Warn("code change was cancelled/replaced on the server; identity unchanged.");
    }
}
