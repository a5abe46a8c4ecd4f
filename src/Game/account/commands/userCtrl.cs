using Tarnvik.MainPage;

namespace Tarnvik.Account;

/// <summary>
/// Carries out each command from customer support exactly once. Changes are saved together with their entry in the <see cref="AccountEditReport"/>.
/// </summary>
/// <param name="onPlayerCodeChanged">Called when the player has a new ID, so that the game can request the access code and the group of this account.</param>
public sealed partial class userCtrl(MainPageController page, Shop shop, Action onPlayerCodeChanged) : Component
{
    private const float PauseAroundPackDeliverySeconds = 2, ReloadDelaySeconds = 2;

    private readonly CustomerSupportNotices supportNotices = new(page);
    private bool packDeliveryRunning;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static userCtrl AddTo(MainPageController page, Shop shop, Action onPlayerCodeChanged) => page.Add(new userCtrl(page, shop, onPlayerCodeChanged));

    /// <summary>Starts to receive commands. Also continues a command that was interrupted because the player closed the game or left the main page.</summary>
    protected override void OnStart()
    {
        page.ServerClient.AccountCommandReceived.Add(received => set_userCtrl(received.Record, received.Domain));
        if (PlayerIdChangeCommand.ShouldShowNewIdMessage)
        {
            onPlayerCodeChanged();
            supportNotices.ShowPlayerCodeChange();
        }
        ResumeCodeUserChange();
        ResumeAuditLogging();
        if (!AccountEditReport.IsReadyToSend && !PlayerIdChangeCommand.IsPending)
            set_userCtrl(AccountEditReport.CommandText, AccountEditReport.ReceivingServerUrl);
        OfferPendingPack();
    }

    /// <summary>Carries out a command from the server, unless it is invalid, already done, or must wait for another command.</summary>
    /// <param name="serverUrl">The address of the server that sent the command.</param>
    public void set_userCtrl(string record, string serverUrl)
    {
        record = record.TrimEnd(';');
        if (record.Length == 0 || serverUrl.Length == 0 || IsBusyWithOtherCommand(record)) return;
        if (AccountEditCommand.Parse(record, out var error) is not { } command)
        {
            LogCommandWarning(error);
            return;
        }
        if (AccountEditReport.IsCommandCompleted(command.NormalizedCommandText)
            || AccountEditReport.HasPendingAudit && AccountEditReport.CommandText != command.NormalizedCommandText) return;
        var execution = new AccountEditExecutor(command);
        error = command.PlayerCode.Length > 0 && command.PlayerCode == Player.Id ? execution.ValidationError : "the record is for another player.";
        if (error == null) Apply(command, execution, serverUrl);
        else LogCommandWarning(error);
    }

    /// <summary>Gives the player the free product from customer support that they have just accepted.</summary>
    public void setPackOrCoin()
    {
        if (!packDeliveryRunning && AccountEditExecutor.OfferedProductIndex is { } pack) RunCoroutine(StartsetPackOrCoin(pack));
    }

    private static void LogCommandWarning(string? error) => Log.Warning("userCtrl: " + error);

    /// <summary>True if another command must be completed first. The server will send the new command again later.</summary>
    private bool IsBusyWithOtherCommand(string record)
    {
        if (AccountEditReport.IsReadyToSend)
        {
            ResumeAuditLogging();
            return true;
        }
        if (packDeliveryRunning || !PlayerIdChangeCommand.IsPending) return packDeliveryRunning;
        if (!PlayerIdChangeCommand.IsReadyToSendToServer) return ToNormalizedText(record) != ToNormalizedText(PlayerIdChangeCommand.CommandText);
        ResumeCodeUserChange();
        return true;

        static string? ToNormalizedText(string text) => AccountEditCommand.Parse(text, out _)?.NormalizedCommandText;
    }

    private void Apply(AccountEditCommand command, AccountEditExecutor execution, string serverUrl)
    {
        var wasLocked = AccountEditExecutor.IsLocked;
        var changesPlayerCode = command.NewPlayerCode.Length > 0;
        bool isPackDelivered;
        using (Storage.BeginBatch())
        {
            var stateBefore = AccountEditReport.CaptureAuditState();
            execution.Apply(earlierChanges: AccountEditReport.NewlyAppliedChanges);
            isPackDelivered = command.FreeProductIndex == null || AccountEditExecutor.OfferedProductIndex == null;
            var status = changesPlayerCode
                ? AccountEditReport.PlayerCodeChangePendingStatus
                : AccountEditReport.PlayerCodeUnchangedStatus;
            AccountEditReport.QueueAudit(
                command.NormalizedCommandText, serverUrl, stateBefore, execution.NewlyAppliedChanges, execution.PreviouslyAppliedChanges,
                isPackDelivered && !changesPlayerCode, status);
            if (changesPlayerCode) PlayerIdChangeCommand.StoreCommand(command.NormalizedCommandText, serverUrl, isPackDelivered);
            supportNotices.ShowSupportGifts(command, execution.NewlyAppliedChanges);
            Storage.Save();
        }
        supportNotices.ShowAccountLockChange(wasLocked);
        if (command.ShouldRestoreProgress) page.ProgressChangedByServer.Raise();
        if (isPackDelivered) startupdateUserCtrl();
        else OfferPendingPack();
    }

    private void OfferPendingPack() =>
        supportNotices.OfferFreeProduct(() => packDeliveryRunning ? null : AccountEditExecutor.OfferedProductIndex, setPackOrCoin);

    /// <summary>Gives the player a free product. First opens the shop and shows the product there for a moment.</summary>
    private IEnumerator StartsetPackOrCoin(int pack)
    {
        packDeliveryRunning = true;
        try
        {
            shop.show_pack_inShop(pack);
            yield return Wait.Seconds(PauseAroundPackDeliverySeconds);
            using (Storage.BeginBatch())
            {
                shop.PurchaseHandler.OnPurchasedSuccessfully_qev(pack);
                AccountEditExecutor.OfferedProductIndex = null;
                AccountEditReport.AddChanges(AccountChanges.PackOrTicket);
                Storage.Save();
            }
            yield return Wait.Seconds(PauseAroundPackDeliverySeconds);
        }
        finally
        {
            packDeliveryRunning = false;
        }
        if (PlayerIdChangeCommand.IsPending) PlayerIdChangeCommand.IsReadyToSendToServer = true;
        else AccountEditReport.MarkAuditReady(AccountEditReport.PlayerCodeUnchangedStatus);
        Storage.TrySave();
        startupdateUserCtrl();
    }

    /// <summary>
    /// Continues a pending customer support command: changes the player's ID, or sends the server a report. Returns false if no command is pending.
    /// </summary>
    private bool TryHandleAuditAcknowledgement()
    {
        if (PlayerIdChangeCommand.IsPending) ResumeCodeUserChange();
        else if (AccountEditReport.HasPendingAudit) SendCommandJournalEntry();
        else return false;
        return true;
    }

    private static bool RecordNeedsReload(string record) => AccountEditCommand.Parse(record, out _) is { ShouldRestoreProgress: true };

    private void SendCommandJournalEntry()
    {
        if (RecordNeedsReload(AccountEditReport.CommandText)) RunCoroutine(StartReloadChangeLevel());
        ResumeAuditLogging();
    }

    /// <summary>
    /// Waits until the player is on the home tab and no window is open. Then reloads the main page, so that all its parts show the restored progress.
    /// </summary>
    private IEnumerator StartReloadChangeLevel()
    {
        yield return Wait.Seconds(ReloadDelaySeconds);
        page.Navigation.niaz_be_reload = true;
        yield return Wait.Until(() => IsPlayerIdle && page.IsHomeViewFullyVisible);
        page.Navigation.reload_scene_game();
    }

    private bool IsPlayerIdle =>
        page.Windows.HasNoOpenWindow && !page.Windows.HasQueuedWindows && !shop.PurchaseHandler.IsBuying && !page.SceneLoader.Panel_relodScene.Active;
}
