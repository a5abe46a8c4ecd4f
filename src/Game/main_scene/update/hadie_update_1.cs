using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>Thanks those who played before this version came, once.</summary>
public sealed class hadie_update_1(WindowStack windows) : Component
{
    private const string DecidedKey = "hadieCoin_v3015";
    private const int DecidedValue = 2, GiftCoins = 3000;

    private static Store Store => World.Current.Store;

    public static void AddTo(Page page) => page.Add(new hadie_update_1(page.Windows));

    /// <summary>Before the first scene: a level marks the device as played on, and may come before the page.</summary>
    public static void ExcludeNewPlayer()
    {
        if (!InitScript.HasLaunchedBefore) Store.Set(DecidedKey, DecidedValue);
    }

    protected override void OnStart()
    {
        if (Store.Int(DecidedKey) > 0) return;
        using var _ = Store.Batch();
        Store.Set(DecidedKey, DecidedValue);
        Wallet.Coins.Add(GiftCoins);
        GiftAnnouncements.Announce(windows, new("panel_daryafteHdie_update", "هدیهٔ نسخهٔ تازه", "coins_chest", GiftCoins, []));
    }
}
