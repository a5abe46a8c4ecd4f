using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>Shows messages about what customer support has changed in the player's account.</summary>
internal sealed class CustomerSupportNotices(MainPageController page)
{
    public void ShowSupportGifts(AccountEditCommand command, AccountChanges appliedChanges)
    {
        GiftLine[] lines = [.. CreateGiftLines(command, appliedChanges)];
        var coins = appliedChanges.HasFlag(AccountChanges.Coins) ? command.CoinsToGive : 0;
        if (coins <= 0 && lines.Length == 0) return;
        var (title, spriteName) = command.ShouldRestoreProgress
            || appliedChanges.HasFlag(AccountChanges.PackOrTicket) && command.PreviousSeasonStepToSet != null
            ? ("پیشرفتت را پس گرفتی", "flag")
            : ("هدیهٔ پشتیبانی", "gift");
        GiftAnnouncements.AnnounceGift(page.Windows, new("payan_hadie_server_off", title, coins > 0 ? "coins_sack" : spriteName, coins, lines));
    }

    public void ShowAccountLockChange(bool wasLocked)
    {
        if (AccountEditExecutor.IsLocked == wasLocked) return;
        if (wasLocked) ShowAccountUnlocked();
        else page.PlayerDataSync.Read_Option();
    }

    /// <param name="getOfferedProductIndex">Returns the index of the free product that the player can accept, or null if there is none. Called again just
    /// before the window opens.</param>
    /// <param name="accept">Called when the player accepts the product.</param>
    public void OfferFreeProduct(Func<int?> getOfferedProductIndex, Action accept)
    {
        if (getOfferedProductIndex() == null) return;
        // While the account is locked, queued windows don't open. Open this window directly, because the account can't be unlocked before the player has
        // accepted the free product.
        if (AccountEditExecutor.IsLocked) page.Windows.OpenIfNotOpen(CreateOfferWindow()!);
        else page.Windows.EnqueuePriorityWindow(CreateOfferWindow);

        GiftWindow? CreateOfferWindow() => getOfferedProductIndex() is { } index ? CreateFreeProductWindow(Products.All[index], accept) : null;
    }

    public void ShowPlayerCodeChange() => page.Windows.EnqueuePriorityWindow(static () =>
    {
        PlayerIdChangeCommand.ShouldShowNewIdMessage = false;
        World.Current.Storage.TrySave();
        return WindowBuilder.CreateMessageWindow("Panel_account_moved", "حساب منتقل شد", "پشتیبانی حسابت را منتقل کرد. کد دسترسی تازه را در پروفایل میبینی.");
    });

    private static GiftWindow CreateFreeProductWindow(Product product, Action accept)
    {
        GiftLine[] lines = [.. product.Boosters.Select(kind => GiftLine.ForBooster(kind, product.AmountPerBooster))];
        var title = product.IsPack ? product.Name : "بستهٔ سکه";
        return new GiftWindow(new("payan_activePackKharid_server_off", title, product.SpriteName, product.Coins, lines),
            "دریافت")
        { ActionsOnAccept = { accept } };
    }

    private static IEnumerable<GiftLine> CreateGiftLines(AccountEditCommand command, AccountChanges appliedChanges)
    {
        if (appliedChanges.HasFlag(AccountChanges.LevelAndCup))
        {
            yield return new("flag", $"تا مرحله {command.Level}");
            if (command.CupRoundToSet > 0 && Main_marhaleHA.HasCupBegun) yield return new("cup", $"جام {command.CupRoundToSet}");
        }
        if (appliedChanges.HasFlag(AccountChanges.StepAndValue)) yield return new("challenge_big", $"پلهٔ {command.ChallengeStepToSet}");
        if (appliedChanges.HasFlag(AccountChanges.PackOrTicket))
        {
            yield return command.TicketCountToSet is { } tickets
                ? new("ticket", $"{tickets} بلیت داری")
                : new("challenge_big", $"دورهٔ قبل: پلهٔ {command.PreviousSeasonStepToSet}");
        }
        foreach (var (kind, amount) in command.BoostersToGive)
        {
            if (appliedChanges.HasFlag(AccountEditExecutor.GetBoosterFlag(kind))) yield return GiftLine.ForBooster(kind, amount);
        }
    }

    private void ShowAccountUnlocked()
    {
        page.Windows.Find("panel_qev")?.Destroy();
        page.Windows.EnqueueWindow(() => WindowBuilder.CreateQuestionWindow("panel_user_taghalob", "حساب باز شد", "خوش برگشتی! دوباره میتوانی بازی کنی.",
            new Button("btn_ok", Skin.GreenButton, "باشه") { OnClicked = { panel_user_taghalob_hide } }));
    }

    /// <summary>Reloads the main page, because it wasn't updated while the account was locked.</summary>
    private void panel_user_taghalob_hide() => page.Navigation.reload_scene_game();
}
