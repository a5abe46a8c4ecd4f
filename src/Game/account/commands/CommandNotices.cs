/*
 * Turns the outcome of a support command into windows on the given page. Gift and lock notices
 * compare before and after: the caller passes the effects just applied and the lock state read
 * before the command ran, so both belong after CommandGrant.Apply. Pack and move notices are built
 * from delegates, which let them look at or change the stored state as late as possible.
 */
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>Tells the player what support has done.</summary>
internal sealed class CommandNotices(Page page)
{
    public void TellGifts(AccountCommand command, Effects applied)
    {
        GiftLine[] lines = [.. Lines(command, applied)];
        var coins = applied.HasFlag(Effects.Coins) ? command.Coins : 0;
        if (coins <= 0 && lines.Length == 0) return;
        // && binds before ||, so a restored step counts only if PackOrTicket was applied. Coins
        // override the picture but not the title: 500 coins with a restored step show the restore
        // title above the coin sack.
        var (title, picture) = command.Restores || applied.HasFlag(Effects.PackOrTicket) && command.Activation != null
            ? ("پیشرفتت را پس گرفتی", "flag")
            : ("هدیهٔ پشتیبانی", "gift");
        GiftNews.Tell(page.Windows, new("payan_hadie_server_off", title, coins > 0 ? "coins_sack" : picture, coins, lines));
    }

    public void TellLock(bool wasLocked)
    {
        // IsLocked reads the store now, so a wasLocked read after the command would always match
        // and nothing would be told.
        if (CommandGrant.IsLocked == wasLocked) return;
        if (wasLocked) TellUnlock();
        else page.Profile.Read_Option();
    }

    /// <param name="waiting">The product; asked when the notice has its turn, as it may have been accepted by then.</param>
    public void OfferPack(Func<int?> waiting, Action accept)
    {
        // Besides skipping an empty offer, this check backs the Offer()! below, which runs at once
        // for a locked player.
        if (waiting() == null) return;
        // The page of a locked player is never free, and no command could unlock it while the pack waits.
        if (CommandGrant.IsLocked) page.Windows.OpenOnce(Offer()!);
        else page.Windows.AnnounceOverdue(Offer);

        GiftWindow? Offer() => waiting() is { } index ? PackOffer(Products.All[index], accept) : null;
    }

    public void TellMove() => page.Windows.AnnounceOverdue(static () =>
    {
        // Cleared and saved only when the notice is built, so a move not yet told stays marked in
        // the store.
        CodeChange.IsUntold = false;
        World.Current.Store.TrySave();
        return Panels.Tell("Panel_account_moved", "حساب منتقل شد", "پشتیبانی حسابت را منتقل کرد. کد دسترسی تازه را در پروفایل میبینی.");
    });

    private static GiftWindow PackOffer(Product product, Action accept)
    {
        GiftLine[] lines = [.. product.Boosters.Select(kind => GiftLine.Of(kind, product.Each))];
        var title = product.IsPack ? product.Name : "بستهٔ سکه";
        return new GiftWindow(new("payan_activePackKharid_server_off", title, product.Picture, product.Coins, lines), "دریافت") { Taken = { accept } };
    }

    private static IEnumerable<GiftLine> Lines(AccountCommand command, Effects applied)
    {
        if (applied.HasFlag(Effects.LevelAndCup))
        {
            yield return new("flag", $"تا مرحله {command.Level}");
            if (command.Cup > 0 && Main_marhaleHA.IsCup) yield return new("cup", $"جام {command.Cup}");
        }
        if (applied.HasFlag(Effects.StepAndValue)) yield return new("challenge_big", $"پلهٔ {command.Step}");
        if (applied.HasFlag(Effects.PackOrTicket))
        {
            // Tickets and the earlier step share one flag; if a command has both, only the tickets
            // get a line.
            yield return command.Tickets is { } tickets
                ? new("ticket", $"{tickets} بلیت داری")
                : new("challenge_big", $"دورهٔ قبل: پلهٔ {command.Activation}");
        }
        foreach (var (kind, amount) in command.Boosters)
        {
            // Each booster has its own bit, so one that was already given gets no line.
            if (applied.HasFlag(CommandGrant.EffectOf(kind))) yield return GiftLine.Of(kind, amount);
        }
    }

    private void TellUnlock()
    {
        page.Windows.Find("panel_qev")?.Destroy();
        page.Windows.Announce(() => Panels.Ask("panel_user_taghalob", "حساب باز شد", "خوش برگشتی! دوباره میتوانی بازی کنی.",
            new Button("btn_ok", Skin.Green, "باشه") { Click = { panel_user_taghalob_hide } }));
    }

    /// <summary>The page of a locked player has left out its refresh.</summary>
    private void panel_user_taghalob_hide() => page.Hub.reload_scene_game();
}
