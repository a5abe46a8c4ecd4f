/*
 * Turns the effects of a support command into windows for the player and hands them to the page's
 * window queue. Gifts are listed from the effects that were applied, not from all that the command
 * asks for, and a lock notice needs a real change of state. The product offer and the ID notice
 * are passed as functions, so that their windows are built, and the state behind them read or
 * cleared, when their turn comes.
 */
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>Tells the player what support has done.</summary>
internal sealed class SupportNotices(Page page)
{
    public void ShowGifts(AccountCommand command, CommandEffects applied)
    {
        GiftLine[] lines = [.. GiftLines(command, applied)];
        // If a command holds 500 coins but its Coins effect was not applied, this is 0, and
        // without other lines no window opens.
        var coins = applied.HasFlag(CommandEffects.Coins) ? command.Coins : 0;
        if (coins <= 0 && lines.Length == 0) return;
        // && binds before ||, so PackOrTicket counts as restored progress only together with an
        // ActivationValue.
        var (title, picture) = command.RestoresProgress || applied.HasFlag(CommandEffects.PackOrTicket) && command.ActivationValue != null
            ? ("پیشرفتت را پس گرفتی", "flag")
            : ("هدیهٔ پشتیبانی", "gift");
        GiftAnnouncements.Announce(page.Windows, new("payan_hadie_server_off", title, coins > 0 ? "coins_sack" : picture, coins, lines));
    }

    public void ShowLockChange(bool wasLocked)
    {
        // The caller must pass the lock state from before the command ran, or a change goes
        // unnoticed.
        if (CommandExecution.IsLocked == wasLocked) return;
        if (wasLocked) ShowUnlocked();
        else page.Profile.Read_Option();
    }

    /// <param name="waiting">The product; asked when the notice has its turn, as it may have been accepted by then.</param>
    public void OfferPack(Func<int?> waiting, Action accept)
    {
        if (waiting() == null) return;
        // The page of a locked player is never free, and no command could unlock it while the pack waits.
        if (CommandExecution.IsLocked) page.Windows.OpenOnce(Offer()!);
        else page.Windows.EnqueueOverdue(Offer);

        // Asks again, and returns null instead of a window if the product is no longer waiting.
        GiftWindow? Offer() => waiting() is { } index ? PackOfferWindow(Products.All[index], accept) : null;
    }

    public void ShowCodeChange() => page.Windows.EnqueueOverdue(static () =>
    {
        // Cleared and saved as the window is built, so that a restart doesn't repeat the message.
        PlayerCodeChange.NeedsPlayerNotice = false;
        World.Current.Store.TrySave();
        return Panels.MessageWindow("Panel_account_moved", "حساب منتقل شد", "پشتیبانی حسابت را منتقل کرد. کد دسترسی تازه را در پروفایل میبینی.");
    });

    private static GiftWindow PackOfferWindow(Product product, Action accept)
    {
        GiftLine[] lines = [.. product.Boosters.Select(kind => GiftLine.ForBooster(kind, product.AmountPerBooster))];
        var title = product.IsPack ? product.Name : "بستهٔ سکه";
        return new GiftWindow(new("payan_activePackKharid_server_off", title, product.SpriteName, product.Coins, lines), "دریافت") { Accepted = { accept } };
    }

    private static IEnumerable<GiftLine> GiftLines(AccountCommand command, CommandEffects applied)
    {
        if (applied.HasFlag(CommandEffects.LevelAndCup))
        {
            yield return new("flag", $"تا مرحله {command.Level}");
            if (command.CupStep > 0 && Main_marhaleHA.HasCupBegun) yield return new("cup", $"جام {command.CupStep}");
        }
        if (applied.HasFlag(CommandEffects.StepAndValue)) yield return new("challenge_big", $"پلهٔ {command.ChallengeStep}");
        if (applied.HasFlag(CommandEffects.PackOrTicket))
        {
            // Tickets take precedence: the step of the previous season is shown only if Tickets is
            // null.
            yield return command.Tickets is { } tickets
                ? new("ticket", $"{tickets} بلیت داری")
                : new("challenge_big", $"دورهٔ قبل: پلهٔ {command.ActivationValue}");
        }
        foreach (var (kind, amount) in command.Boosters)
        {
            // Each booster kind has its own effect, so kinds that were not applied are left out.
            if (applied.HasFlag(CommandExecution.EffectOf(kind))) yield return GiftLine.ForBooster(kind, amount);
        }
    }

    private void ShowUnlocked()
    {
        page.Windows.Find("panel_qev")?.Destroy();
        page.Windows.Enqueue(() => Panels.QuestionWindow("panel_user_taghalob", "حساب باز شد", "خوش برگشتی! دوباره میتوانی بازی کنی.",
            new Button("btn_ok", Skin.GreenButton, "باشه") { Clicked = { panel_user_taghalob_hide } }));
    }

    /// <summary>The page of a locked player has left out its refresh.</summary>
    private void panel_user_taghalob_hide() => page.Navigation.reload_scene_game();
}
