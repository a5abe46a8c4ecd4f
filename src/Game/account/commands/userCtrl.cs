using Tarnvik.MainPage;

namespace Tarnvik.Account;

/// <summary>
/// Obeys the server's commands to the account, each exactly once: all that a command changes reaches the disk in one save
/// with its entry in the <see cref="AuditJournal"/>.
/// </summary>
/// <param name="moved">The player has another code now: its access code is to be asked for.</param>
public sealed partial class userCtrl(Page page, Shop shop, Action moved) : Component
{
    private const float PackPause = 2, ReloadPause = 2;

    private readonly CommandNotices notices = new(page);
    private bool packDeliveryRunning;

    private static Store Store => World.Current.Store;

    public static userCtrl AddTo(Page page, Shop shop, Action moved) => page.Add(new userCtrl(page, shop, moved));

    /// <summary>Goes on with whatever the end of the game, or of the last visit to the page, has cut off.</summary>
    protected override void OnStart()
    {
        page.Server.CommandCame.Add(came => set_userCtrl(came.Record, came.Domain));
        if (CodeChange.IsUntold)
        {
            moved();
            notices.TellMove();
        }
        ResumeCodeUserChange();
        ResumeAuditLogging();
        if (!AuditJournal.IsReady && !CodeChange.IsStored) set_userCtrl(AuditJournal.Record, AuditJournal.Domain);
        OfferPack();
    }

    /// <param name="domain">The address that the record came from.</param>
    public void set_userCtrl(string record, string domain)
    {
        record = record.TrimEnd(';');
        if (record.Length == 0 || domain.Length == 0 || IsBusy(record)) return;
        if (AccountCommand.Read(record, out var fault) is not { } command)
        {
            Warn(fault);
            return;
        }
        if (AuditJournal.IsDone(command.Canonical) || AuditJournal.HasPendingAudit && AuditJournal.Record != command.Canonical) return;
        var grant = new CommandGrant(command);
        fault = command.Code.Length > 0 && command.Code == Player.Code ? grant.Fault : "the record is for another player.";
        if (fault == null) Apply(command, grant, domain);
        else Warn(fault);
    }

    /// <summary>The player accepts the pack that waits.</summary>
    public void setPackOrCoin()
    {
        if (!packDeliveryRunning && CommandGrant.WaitingPack is { } pack) Run(StartsetPackOrCoin(pack));
    }

    private static void Warn(string? fault) => Log.Warning("userCtrl: " + fault);

    /// <summary>An earlier command is not through yet. The server will offer this one again.</summary>
    private bool IsBusy(string record)
    {
        if (AuditJournal.IsReady)
        {
            ResumeAuditLogging();
            return true;
        }
        if (packDeliveryRunning || !CodeChange.IsStored) return packDeliveryRunning;
        if (!CodeChange.IsReady) return Canonical(record) != Canonical(CodeChange.Record);
        ResumeCodeUserChange();
        return true;

        static string? Canonical(string text) => AccountCommand.Read(text, out _)?.Canonical;
    }

    private void Apply(AccountCommand command, CommandGrant grant, string domain)
    {
        var wasLocked = CommandGrant.IsLocked;
        var moves = command.NewCode.Length > 0;
        bool ready;
        using (Store.Batch())
        {
            var before = AuditJournal.CaptureAuditState();
            grant.Apply(earlier: AuditJournal.Applied);
            ready = command.Pack == null || CommandGrant.WaitingPack == null;
            var status = moves ? AuditJournal.Pending : AuditJournal.Unchanged;
            AuditJournal.QueueAudit(command.Canonical, domain, before, grant.Applied, grant.Already, ready && !moves, status);
            if (moves) CodeChange.Begin(command.Canonical, domain, ready);
            notices.TellGifts(command, grant.Applied);
            Store.Save();
        }
        notices.TellLock(wasLocked);
        if (command.Restores) page.Restored.Raise();
        if (ready) startupdateUserCtrl();
        else OfferPack();
    }

    private void OfferPack() => notices.OfferPack(() => packDeliveryRunning ? null : CommandGrant.WaitingPack, setPackOrCoin);

    /// <summary>The player sees the product on its shelf before it arrives.</summary>
    private IEnumerator StartsetPackOrCoin(int pack)
    {
        packDeliveryRunning = true;
        try
        {
            shop.show_pack_inShop(pack);
            yield return Wait.Seconds(PackPause);
            using (Store.Batch())
            {
                shop.Store.OnPurchasedSuccessfully_qev(pack);
                CommandGrant.WaitingPack = null;
                AuditJournal.Note(Effects.PackOrTicket);
                Store.Save();
            }
            yield return Wait.Seconds(PackPause);
        }
        finally
        {
            packDeliveryRunning = false;
        }
        if (CodeChange.IsStored) CodeChange.IsReady = true;
        else AuditJournal.MarkAuditReady(AuditJournal.Unchanged);
        Store.TrySave();
        startupdateUserCtrl();
    }

    /// <summary>False when neither a change of code nor an entry of the journal waits to be sent.</summary>
    private bool TryHandleAuditAcknowledgement()
    {
        if (CodeChange.IsStored) ResumeCodeUserChange();
        else if (AuditJournal.HasPendingAudit) SendEntry();
        else return false;
        return true;
    }

    private static bool RecordNeedsReload(string record) => AccountCommand.Read(record, out _) is { Restores: true };

    private void SendEntry()
    {
        if (RecordNeedsReload(AuditJournal.Record)) Run(StartReloadChangeLevel());
        ResumeAuditLogging();
    }

    /// <summary>A page that is built anew shows restored progress everywhere. It doesn't take a notice from under the player's eyes.</summary>
    private IEnumerator StartReloadChangeLevel()
    {
        yield return Wait.Seconds(ReloadPause);
        page.Hub.niaz_be_reload = true;
        yield return Wait.Until(() => IsQuiet && page.IsHome);
        page.Hub.reload_scene_game();
    }

    /// <summary>No window is open or about to come, the store asks nothing, and the player is not on the way to a level.</summary>
    private bool IsQuiet =>
        page.Windows.IsEmpty && !page.Windows.HasAnnounced && !shop.Store.IsBuying && !page.Levels.Panel_relodScene.Active;
}
