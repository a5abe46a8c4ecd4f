using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>The two workers that ask until the server has given its word. What they wait for may be replaced while they wait.</summary>
public sealed partial class userCtrl
{
    private const float SecondsBetweenServerRetries = 15;

    private Coroutine? auditCoroutine, codeChangeCoroutine;

    private void ResumeAuditLogging()
    {
        if (AccountCommandJournal.IsReadyToSend && auditCoroutine is not { IsDone: false }) auditCoroutine = RunCoroutine(SendAudit());
    }

    private void ResumeCodeUserChange()
    {
        if (!PlayerCodeChange.IsPending || codeChangeCoroutine is { IsDone: false }) return;
        if (PlayerCodeChange.IsReadyToSend) codeChangeCoroutine = RunCoroutine(CompleteCodeUserChange());
        else set_userCtrl(PlayerCodeChange.CommandRecord, PlayerCodeChange.ServerUrl);
    }

    /// <summary>Tells the server that a command is through. The plain request is for a pack that has no entry in the journal.</summary>
    private void startupdateUserCtrl()
    {
        if (!TryHandleAuditAcknowledgement()) page.Server.SendRequest(new(Endpoints.updateUserCtrlURL));
    }

    private IEnumerator SendAudit()
    {
        while (AccountCommandJournal.IsReadyToSend)
        {
            // The server must not strike off what a full disk has kept from being saved.
            Store.Save();
            var record = AccountCommandJournal.CommandRecord;
            var response = "";
            yield return page.Server.SendRequest(AccountCommandJournal.CreateConfirmationRequest() with { ResponseReceived = text => response = text.Trim() });
            if (AccountCommandJournal.CommandRecord != record) yield break;
            if (response == "OK;" + AccountCommandJournal.AuditReceiptKey(record))
            {
                AccountCommandJournal.MarkCommandCompleted();
                Store.TrySave();
                yield break;
            }
            yield return Wait.RealSeconds(SecondsBetweenServerRetries);
        }
    }

    private IEnumerator CompleteCodeUserChange()
    {
        while (PlayerCodeChange.CommandRecord is var record && AccountCommand.Parse(record, out _) is { NewPlayerCode.Length: > 0 } change)
        {
            if (!IsForThisPlayer(change))
            {
                LogCommandWarning("pending code change belongs to another identity.");
                yield break;
            }
            var response = "";
            yield return page.Server.SendRequest(new(Endpoints.updateUserCtrlCodeUser,
                ("code_user", change.PlayerCode), ("code_user_new", change.NewPlayerCode), ("purchaseTokenQev", change.GrantToken))
            { ServerUrl = PlayerCodeChange.ServerUrl, ResponseReceived = text => response = text.Trim() });
            if (PlayerCodeChange.CommandRecord != record || !IsForThisPlayer(change)) yield break;
            if (response == "OK;" + change.GrantToken) ConfirmCodeChange(change);
            else if (response == "STALE") CancelCodeChange(change);
            else yield return Wait.RealSeconds(SecondsBetweenServerRetries);
        }
    }

    private static bool IsForThisPlayer(AccountCommand change) => Player.Code == change.PlayerCode || Player.Code == change.NewPlayerCode;

    private void ConfirmCodeChange(AccountCommand change)
    {
        if (Player.Code == change.NewPlayerCode)
        {
            PlayerCodeChange.Complete(change, AccountCommandJournal.CodeAlreadyChangedStatus);
            ResumeAuditLogging();
            return;
        }
        PlayerCodeChange.Complete(change, AccountCommandJournal.CodeChangedStatus);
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
            if (page.Windows.HasNoOpenWindow && !page.IsHomeViewUncovered && !page.Views.IsSwitching) page.Views.PressTab(MainTab.Home);
            yield return null;
        }
        page.Navigation.reload_scene_game();
    }

    private void CancelCodeChange(AccountCommand change)
    {
        PlayerCodeChange.Complete(change, AccountCommandJournal.CodeChangeCancelledStatus);
        SendCommandJournalEntry();
        LogCommandWarning("code change was cancelled/replaced on the server; identity unchanged.");
    }
}
