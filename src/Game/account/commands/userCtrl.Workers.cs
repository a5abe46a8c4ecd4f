using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>
/// This part of the class tells the server when a customer support command is complete. It repeats each request until the server confirms it.
/// </summary>
public sealed partial class userCtrl
{
    private const float SecondsBetweenServerRetries = 15;

    private Coroutine? auditCoroutine, codeChangeCoroutine;

    private void ResumeAuditLogging()
    {
        if (CustomerSupportCommandReport.IsReadyToSend && auditCoroutine is not { IsDone: false }) auditCoroutine = RunCoroutine(SendAudit());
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
        if (!TryHandleAuditAcknowledgement()) page.Server.SendRequest(new(Endpoints.updateUserCtrlURL));
    }

    private IEnumerator SendAudit()
    {
        while (CustomerSupportCommandReport.IsReadyToSend)
        {
            // Save the game first, because the request makes the server delete the command. If saving fails, Save throws an exception, and no request is sent.
            Store.Save();
            var record = CustomerSupportCommandReport.CommandText;
            var response = "";
            yield return page.Server.SendRequest(
                CustomerSupportCommandReport.CreateReportRequest() with { ResponseReceived = text => response = text.Trim() });
            // Another command may have replaced this one during the request.
            if (CustomerSupportCommandReport.CommandText != record) yield break;
            if (response == "OK;" + CustomerSupportCommandReport.AuditReceiptKey(record))
            {
                CustomerSupportCommandReport.MarkCommandCompleted();
                Store.TrySave();
                yield break;
            }
            yield return Wait.RealSeconds(SecondsBetweenServerRetries);
        }
    }

    private IEnumerator CompleteCodeUserChange()
    {
        while (PlayerIdChangeCommand.CommandText is var record && CustomerSupportCommand.Parse(record, out _) is { NewPlayerCode.Length: > 0 } change)
        {
            if (!IsForThisPlayer(change))
            {
                LogCommandWarning("pending code change belongs to another identity.");
                yield break;
            }
            var response = "";
            yield return page.Server.SendRequest(new(Endpoints.updateUserCtrlCodeUser,
                ("code_user", change.PlayerCode), ("code_user_new", change.NewPlayerCode), ("purchaseTokenQev", change.CommandId))
            { ServerUrl = PlayerIdChangeCommand.ServerUrl, ResponseReceived = text => response = text.Trim() });
            // Another command may have replaced this one during the request.
            if (PlayerIdChangeCommand.CommandText != record || !IsForThisPlayer(change)) yield break;
            if (response == "OK;" + change.CommandId) ConfirmCodeChange(change);
            else if (response == "STALE") CancelCodeChange(change);
            else yield return Wait.RealSeconds(SecondsBetweenServerRetries);
        }
    }

    private static bool IsForThisPlayer(CustomerSupportCommand change) => Player.Id == change.PlayerCode || Player.Id == change.NewPlayerCode;

    private void ConfirmCodeChange(CustomerSupportCommand change)
    {
        if (Player.Id == change.NewPlayerCode)
        {
            PlayerIdChangeCommand.Complete(change, CustomerSupportCommandReport.PlayerCodeAlreadyChangedStatus);
            ResumeAuditLogging();
            return;
        }
        PlayerIdChangeCommand.Complete(change, CustomerSupportCommandReport.PlayerCodeChangedStatus);
        // Cancel all running requests, because they contain the old player ID. Then reload the page, so that it uses the new ID.
        page.Server.StopCoroutines();
        RunCoroutine(ReloadWhenPlayerIdle());
    }

    private IEnumerator ReloadWhenPlayerIdle()
    {
        // ResumeAuditLogging reports the new player ID to the server. If the player is busy, do this now instead of after the reload.
        if (!IsPlayerIdle) ResumeAuditLogging();
        while (!IsPlayerIdle)
        {
            // The reload must wait until the player has seen all queued windows, which open only on the home tab. So switch to this tab.
            if (page.Windows.HasNoOpenWindow && !page.IsHomeViewUncovered && !page.TabViews.IsSwitchingView) page.TabViews.PressTab(MainTab.Home);
            yield return null;
        }
        page.Navigation.reload_scene_game();
    }

    private void CancelCodeChange(CustomerSupportCommand change)
    {
        PlayerIdChangeCommand.Complete(change, CustomerSupportCommandReport.PlayerCodeChangeCancelledStatus);
        SendCommandJournalEntry();
        LogCommandWarning("code change was cancelled/replaced on the server; identity unchanged.");
    }
}
