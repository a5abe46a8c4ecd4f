using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>
/// Customer support sends commands that change the player's account. This part of the class changes the player's ID, and tells the server when a command is
/// complete.
/// </summary>
public sealed partial class userCtrl
{
    private const float SecondsBetweenServerRetries = 15;

    private Coroutine? auditCoroutine, codeChangeCoroutine;

    private void ResumeAuditLogging()
    {
        if (AccountEditReport.IsReadyToSend && auditCoroutine is not { IsDone: false }) auditCoroutine = RunCoroutine(SendAudit());
    }

    private void ResumeCodeUserChange()
    {
        if (!PlayerIdChangeCommand.IsPending || codeChangeCoroutine is { IsDone: false }) return;
        if (PlayerIdChangeCommand.IsReadyToSendToServer) codeChangeCoroutine = RunCoroutine(CompleteCodeUserChange());
        else set_userCtrl(PlayerIdChangeCommand.CommandText, PlayerIdChangeCommand.ServerUrl);
    }

    /// <summary>Tells the server that a command from customer support is complete, so that the server stops sending it.</summary>
    private void startupdateUserCtrl()
    {
        if (!TryHandleAuditAcknowledgement()) page.ServerClient.SendRequest(new(Endpoints.updateUserCtrlURL));
    }

    private IEnumerator SendAudit()
    {
        while (AccountEditReport.IsReadyToSend)
        {
            // Save the account changes before reporting them, because the server won't send them again. If saving fails, Save throws an exception, so that
            // nothing is reported.
            Storage.Save();
            var record = AccountEditReport.CommandText;
            var response = "";
            yield return page.ServerClient.SendRequest(
                AccountEditReport.CreateReportRequest() with { ResponseReceived = text => response = text });
            // Another command may have replaced this one during the request.
            if (AccountEditReport.CommandText != record) yield break;
            if (response == "OK;" + AccountEditReport.AuditReceiptKey(record))
            {
                AccountEditReport.MarkStoredCommandCompleted();
                Storage.TrySave();
                yield break;
            }
            yield return Wait.RealSeconds(SecondsBetweenServerRetries);
        }
    }

    private IEnumerator CompleteCodeUserChange()
    {
        while (PlayerIdChangeCommand.CommandText is var record && AccountEditCommand.Parse(record, out _) is { NewPlayerCode.Length: > 0 } change)
        {
            if (!IsForThisPlayer(change))
            {
                LogCommandWarning("pending code change belongs to another identity.");
                yield break;
            }
            var response = "";
            yield return page.ServerClient.SendRequest(new(Endpoints.updateUserCtrlCodeUser,
                ("code_user", change.PlayerCode), ("code_user_new", change.NewPlayerCode), ("purchaseTokenQev", change.CommandId))
            { ServerUrl = PlayerIdChangeCommand.ServerUrl, ResponseReceived = text => response = text });
            // Another command may have replaced this one during the request.
            if (PlayerIdChangeCommand.CommandText != record || !IsForThisPlayer(change)) yield break;
            if (response == "OK;" + change.CommandId) ConfirmCodeChange(change);
            else if (response == "STALE") CancelCodeChange(change);
            else yield return Wait.RealSeconds(SecondsBetweenServerRetries);
        }
    }

    private static bool IsForThisPlayer(AccountEditCommand change) => Player.Id == change.PlayerCode || Player.Id == change.NewPlayerCode;

    private void ConfirmCodeChange(AccountEditCommand change)
    {
        if (Player.Id == change.NewPlayerCode)
        {
            PlayerIdChangeCommand.Complete(change, AccountEditReport.PlayerCodeAlreadyChangedStatus);
            ResumeAuditLogging();
            return;
        }
        PlayerIdChangeCommand.Complete(change, AccountEditReport.PlayerCodeChangedStatus);
        // Cancel all running requests, because they contain the old player ID. Then reload the page, so that it uses the new ID.
        page.ServerClient.StopCoroutines();
        RunCoroutine(ReloadWhenPlayerIdle());
    }

    private IEnumerator ReloadWhenPlayerIdle()
    {
        // The audit report is normally sent after the reload. If the reload must wait because the player is busy, send the report now.
        if (!IsPlayerIdle) ResumeAuditLogging();
        while (!IsPlayerIdle)
        {
            // The reload must wait until the player has seen all queued windows, which open only on the home tab. So switch to this tab.
            if (page.Windows.HasNoOpenWindow && !page.IsHomeViewFullyVisible && !page.TabSwitcher.IsSwitchingView) page.TabSwitcher.PressTab(MainTab.Home);
            yield return null;
        }
        page.Navigation.reload_scene_game();
    }

    private void CancelCodeChange(AccountEditCommand change)
    {
        PlayerIdChangeCommand.Complete(change, AccountEditReport.PlayerCodeChangeCancelledStatus);
        SendCommandJournalEntry();
        LogCommandWarning("code change was cancelled/replaced on the server; identity unchanged.");
    }
}
