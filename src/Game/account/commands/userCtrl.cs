using Tarnvik.MainPage;

namespace Tarnvik.Account;

/// <summary>
/// Obeys the server's commands to the account, each exactly once: all that a command changes reaches the disk in one save
/// with its entry in the <see cref="AuditJournal"/>.
/// </summary>
/// <param name="moved">The player has another code now: its access code is to be asked for.</param>
public sealed partial class userCtrl(Page page, Shop shop, Action moved) : Component
{
    private const float PackPauseSeconds = 2, ReloadDelaySeconds = 2;

    private readonly SupportNotices notices = new(page);
    private bool packDeliveryRunning;

    private static Store Store => World.Current.Store;

    public static userCtrl AddTo(Page page, Shop shop, Action moved) => page.Add(new userCtrl(page, shop, moved));

    /// <summary>Goes on with whatever the end of the game, or of the last visit to the page, has cut off.</summary>
    protected override void OnStart()
    {
        page.Server.AccountCommandReceived.Add(came => set_userCtrl(came.Record, came.Domain));
        if (PlayerCodeChange.NeedsPlayerNotice)
        {
            moved();
            notices.ShowCodeChange();
        }
        ResumeCodeUserChange();
        ResumeAuditLogging();
        if (!AuditJournal.IsReadyToSend && !PlayerCodeChange.IsPending) set_userCtrl(AuditJournal.CommandRecord, AuditJournal.ServerUrl);
        OfferPendingPack();
    }

    /// <param name="domain">The address that the record came from.</param>
    public void set_userCtrl(string record, string domain)
    {
        record = record.TrimEnd(';');
        if (record.Length == 0 || domain.Length == 0 || IsBusyWithOtherCommand(record)) return;
        if (AccountCommand.Parse(record, out var fault) is not { } command)
        {
            Warn(fault);
            return;
        }
        if (AuditJournal.IsCompleted(command.CanonicalText) || AuditJournal.HasPendingAudit && AuditJournal.CommandRecord != command.CanonicalText) return;
        var grant = new CommandExecution(command);
        fault = command.PlayerCode.Length > 0 && command.PlayerCode == Player.Code ? grant.ValidationError : "the record is for another player.";
        if (fault == null) Apply(command, grant, domain);
        else Warn(fault);
    }

    /// <summary>The player accepts the pack that waits.</summary>
    public void setPackOrCoin()
    {
        if (!packDeliveryRunning && CommandExecution.PendingPack is { } pack) RunCoroutine(StartsetPackOrCoin(pack));
    }

    private static void Warn(string? fault) => Log.Warning("userCtrl: " + fault);

    /// <summary>An earlier command is not through yet. The server will offer this one again.</summary>
    private bool IsBusyWithOtherCommand(string record)
    {
        if (AuditJournal.IsReadyToSend)
        {
            ResumeAuditLogging();
            return true;
        }
        if (packDeliveryRunning || !PlayerCodeChange.IsPending) return packDeliveryRunning;
        if (!PlayerCodeChange.IsReadyToSend) return Canonical(record) != Canonical(PlayerCodeChange.CommandRecord);
        ResumeCodeUserChange();
        return true;

        static string? Canonical(string text) => AccountCommand.Parse(text, out _)?.CanonicalText;
    }

    private void Apply(AccountCommand command, CommandExecution grant, string domain)
    {
        var wasLocked = CommandExecution.IsLocked;
        var moves = command.NewPlayerCode.Length > 0;
        bool ready;
        using (Store.Batch())
        {
            var before = AuditJournal.CaptureAuditState();
            grant.Apply(earlier: AuditJournal.AppliedEffects);
            ready = command.ShopPackIndex == null || CommandExecution.PendingPack == null;
            var status = moves ? AuditJournal.CodeChangePending : AuditJournal.CodeUnchanged;
            AuditJournal.QueueAudit(command.CanonicalText, domain, before, grant.NewlyApplied, grant.AlreadyApplied, ready && !moves, status);
            if (moves) PlayerCodeChange.StorePending(command.CanonicalText, domain, ready);
            notices.ShowGifts(command, grant.NewlyApplied);
            Store.Save();
        }
        notices.ShowLockChange(wasLocked);
        if (command.RestoresProgress) page.ProgressRestored.Raise();
        if (ready) startupdateUserCtrl();
        else OfferPendingPack();
    }

    private void OfferPendingPack() => notices.OfferPack(() => packDeliveryRunning ? null : CommandExecution.PendingPack, setPackOrCoin);

    /// <summary>The player sees the product on its shelf before it arrives.</summary>
    private IEnumerator StartsetPackOrCoin(int pack)
    {
        packDeliveryRunning = true;
        try
        {
            shop.show_pack_inShop(pack);
            yield return Wait.Seconds(PackPauseSeconds);
            using (Store.Batch())
            {
                shop.Purchasing.OnPurchasedSuccessfully_qev(pack);
                CommandExecution.PendingPack = null;
                AuditJournal.AddEffects(CommandEffects.PackOrTicket);
                Store.Save();
            }
            yield return Wait.Seconds(PackPauseSeconds);
        }
        finally
        {
            packDeliveryRunning = false;
        }
        if (PlayerCodeChange.IsPending) PlayerCodeChange.IsReadyToSend = true;
        else AuditJournal.MarkAuditReady(AuditJournal.CodeUnchanged);
        Store.TrySave();
        startupdateUserCtrl();
    }

    /// <summary>False when neither a change of code nor an entry of the journal waits to be sent.</summary>
    private bool TryHandleAuditAcknowledgement()
    {
        if (PlayerCodeChange.IsPending) ResumeCodeUserChange();
        else if (AuditJournal.HasPendingAudit) SendJournalEntry();
        else return false;
        return true;
    }

    private static bool RecordNeedsReload(string record) => AccountCommand.Parse(record, out _) is { RestoresProgress: true };

    private void SendJournalEntry()
    {
        if (RecordNeedsReload(AuditJournal.CommandRecord)) RunCoroutine(StartReloadChangeLevel());
        ResumeAuditLogging();
    }

    /// <summary>A page that is built anew shows restored progress everywhere. It doesn't take a notice from under the player's eyes.</summary>
    private IEnumerator StartReloadChangeLevel()
    {
        yield return Wait.Seconds(ReloadDelaySeconds);
        page.Navigation.niaz_be_reload = true;
        yield return Wait.Until(() => IsPlayerIdle && page.IsHomeUncovered);
        page.Navigation.reload_scene_game();
    }

    /// <summary>No window is open or about to come, the store asks nothing, and the player is not on the way to a level.</summary>
    private bool IsPlayerIdle =>
        page.Windows.IsEmpty && !page.Windows.HasQueued && !shop.Purchasing.IsBuying && !page.SceneLoader.Panel_relodScene.Active;
}
