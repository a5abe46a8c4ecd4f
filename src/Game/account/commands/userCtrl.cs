using Tarnvik.MainPage;

namespace Tarnvik.Account;

/// <summary>
/// Obeys the server's commands to the account, each exactly once: all that a command changes reaches the disk in one save
/// with its entry in the <see cref="AccountCommandJournal"/>.
/// </summary>
/// <param name="onPlayerCodeChanged">The player has another code now: its access code is to be asked for.</param>
public sealed partial class userCtrl(Page page, Shop shop, Action onPlayerCodeChanged) : Component
{
    private const float PauseAroundPackDeliverySeconds = 2, ReloadDelaySeconds = 2;

    private readonly SupportActionNotices supportNotices = new(page);
    private bool packDeliveryRunning;

    private static KeyValueStorage Store => World.Current.Store;

    public static userCtrl AddTo(Page page, Shop shop, Action onPlayerCodeChanged) => page.Add(new userCtrl(page, shop, onPlayerCodeChanged));

    /// <summary>Goes on with whatever the end of the game, or of the last visit to the page, has cut off.</summary>
    protected override void OnStart()
    {
        page.Server.AccountCommandReceived.Add(received => set_userCtrl(received.Record, received.Domain));
        if (PlayerCodeChange.NeedsPlayerNotice)
        {
            onPlayerCodeChanged();
            supportNotices.ShowPlayerCodeChange();
        }
        ResumeCodeUserChange();
        ResumeAuditLogging();
        if (!AccountCommandJournal.IsReadyToSend && !PlayerCodeChange.IsPending) set_userCtrl(AccountCommandJournal.CommandRecord, AccountCommandJournal.ServerUrl);
        OfferPendingPack();
    }

    /// <param name="serverUrl">The address that the record came from.</param>
    public void set_userCtrl(string record, string serverUrl)
    {
        record = record.TrimEnd(';');
        if (record.Length == 0 || serverUrl.Length == 0 || IsBusyWithOtherCommand(record)) return;
        if (AccountCommand.Parse(record, out var error) is not { } command)
        {
            LogCommandWarning(error);
            return;
        }
        if (AccountCommandJournal.IsCommandCompleted(command.CanonicalRecord) || AccountCommandJournal.HasPendingAudit && AccountCommandJournal.CommandRecord != command.CanonicalRecord) return;
        var execution = new AccountCommandExecution(command);
        error = command.PlayerCode.Length > 0 && command.PlayerCode == Player.Code ? execution.ValidationError : "the record is for another player.";
        if (error == null) Apply(command, execution, serverUrl);
        else LogCommandWarning(error);
    }

    /// <summary>The player accepts the pack that waits.</summary>
    public void setPackOrCoin()
    {
        if (!packDeliveryRunning && AccountCommandExecution.PendingPackIndex is { } pack) RunCoroutine(StartsetPackOrCoin(pack));
    }

    private static void LogCommandWarning(string? error) => Log.Warning("userCtrl: " + error);

    /// <summary>An earlier command is not through yet. The server will offer this one again.</summary>
    private bool IsBusyWithOtherCommand(string record)
    {
        if (AccountCommandJournal.IsReadyToSend)
        {
            ResumeAuditLogging();
            return true;
        }
        if (packDeliveryRunning || !PlayerCodeChange.IsPending) return packDeliveryRunning;
        if (!PlayerCodeChange.IsReadyToSend) return ToCanonicalRecord(record) != ToCanonicalRecord(PlayerCodeChange.CommandRecord);
        ResumeCodeUserChange();
        return true;

        static string? ToCanonicalRecord(string text) => AccountCommand.Parse(text, out _)?.CanonicalRecord;
    }

    private void Apply(AccountCommand command, AccountCommandExecution execution, string serverUrl)
    {
        var wasLocked = AccountCommandExecution.IsLocked;
        var changesPlayerCode = command.NewPlayerCode.Length > 0;
        bool isPackDelivered;
        using (Store.BeginBatch())
        {
            var stateBefore = AccountCommandJournal.CaptureAuditState();
            execution.Apply(earlierEffects: AccountCommandJournal.AppliedEffects);
            isPackDelivered = command.ShopProductIndex == null || AccountCommandExecution.PendingPackIndex == null;
            var status = changesPlayerCode ? AccountCommandJournal.CodeChangePendingStatus : AccountCommandJournal.CodeUnchangedStatus;
            AccountCommandJournal.QueueAudit(command.CanonicalRecord, serverUrl, stateBefore, execution.NewlyAppliedEffects, execution.PreviouslyAppliedEffects, isPackDelivered && !changesPlayerCode, status);
            if (changesPlayerCode) PlayerCodeChange.StorePendingChange(command.CanonicalRecord, serverUrl, isPackDelivered);
            supportNotices.ShowSupportGifts(command, execution.NewlyAppliedEffects);
            Store.Save();
        }
        supportNotices.ShowAccountLockChange(wasLocked);
        if (command.ShouldRestoreProgress) page.ProgressRestored.Raise();
        if (isPackDelivered) startupdateUserCtrl();
        else OfferPendingPack();
    }

    private void OfferPendingPack() => supportNotices.OfferPack(() => packDeliveryRunning ? null : AccountCommandExecution.PendingPackIndex, setPackOrCoin);

    /// <summary>The player sees the product on its shelf before it arrives.</summary>
    private IEnumerator StartsetPackOrCoin(int pack)
    {
        packDeliveryRunning = true;
        try
        {
            shop.show_pack_inShop(pack);
            yield return Wait.Seconds(PauseAroundPackDeliverySeconds);
            using (Store.BeginBatch())
            {
                shop.PurchaseHandler.OnPurchasedSuccessfully_qev(pack);
                AccountCommandExecution.PendingPackIndex = null;
                AccountCommandJournal.AddCommandEffects(CommandEffects.PackOrTicket);
                Store.Save();
            }
            yield return Wait.Seconds(PauseAroundPackDeliverySeconds);
        }
        finally
        {
            packDeliveryRunning = false;
        }
        if (PlayerCodeChange.IsPending) PlayerCodeChange.IsReadyToSend = true;
        else AccountCommandJournal.MarkAuditReady(AccountCommandJournal.CodeUnchangedStatus);
        Store.TrySave();
        startupdateUserCtrl();
    }

    /// <summary>False when neither a change of code nor an entry of the journal waits to be sent.</summary>
    private bool TryHandleAuditAcknowledgement()
    {
        if (PlayerCodeChange.IsPending) ResumeCodeUserChange();
        else if (AccountCommandJournal.HasPendingAudit) SendCommandJournalEntry();
        else return false;
        return true;
    }

    private static bool RecordNeedsReload(string record) => AccountCommand.Parse(record, out _) is { ShouldRestoreProgress: true };

    private void SendCommandJournalEntry()
    {
        if (RecordNeedsReload(AccountCommandJournal.CommandRecord)) RunCoroutine(StartReloadChangeLevel());
        ResumeAuditLogging();
    }

    /// <summary>A page that is built anew shows restored progress everywhere. It doesn't take a notice from under the player's eyes.</summary>
    private IEnumerator StartReloadChangeLevel()
    {
        yield return Wait.Seconds(ReloadDelaySeconds);
        page.Navigation.niaz_be_reload = true;
        yield return Wait.Until(() => IsPlayerIdle && page.IsHomeViewUncovered);
        page.Navigation.reload_scene_game();
    }

    /// <summary>No window is open or about to come, the store asks nothing, and the player is not on the way to a level.</summary>
    private bool IsPlayerIdle =>
        page.Windows.HasNoOpenWindow && !page.Windows.HasQueuedWindows && !shop.PurchaseHandler.IsBuying && !page.SceneLoader.Panel_relodScene.Active;
}
