using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>Thanks those who played before this version came, once.</summary>
public sealed class hadie_update_1(WindowStack windows) : Component
{
    private const string GiftHandledKey = "hadieCoin_v3015";
    private const int GiftHandledValue = 2, GiftCoins = 3000;

    private static KeyValueStorage Store => World.Current.Store;

    public static void AddTo(Page page) => page.Add(new hadie_update_1(page.Windows));

    /// <summary>Before the first scene: a level marks the device as played on, and may come before the page.</summary>
    public static void ExcludeNewPlayerFromGift()
    {
        if (!InitScript.HasLaunchedBefore) Store.Set(GiftHandledKey, GiftHandledValue);
    }

    protected override void OnStart()
    {
        if (Store.GetInt(GiftHandledKey) > 0) return;
        using var _ = Store.BeginBatch();
        Store.Set(GiftHandledKey, GiftHandledValue);
        Wallet.Coins.Add(GiftCoins);
        GiftAnnouncements.AnnounceGift(windows, new("panel_daryafteHdie_update", "هدیهٔ نسخهٔ تازه", "coins_chest", GiftCoins, []));
    }
}
