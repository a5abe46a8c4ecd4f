using Tarnvik.LevelUi;

namespace Tarnvik.MainPage;

/// <summary>A gift of coins for players who already played an earlier version of the game. Each player gets it once.</summary>
public sealed class hadie_update_1(WindowStack windows) : Component
{
    private const string GiftHandledKey = "hadieCoin_v3015";
    private const int GiftHandledValue = 2, GiftCoins = 3000;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static void AddTo(MainPageController page) => page.Add(new hadie_update_1(page.Windows));

    /// <summary>
    /// Prevents new players from getting the gift. Call this when the game starts, because <see cref="InitScript.HasLaunchedBefore"/> becomes true as soon as a
    /// level opens.
    /// </summary>
    public static void ExcludeNewPlayerFromGift()
    {
        if (!InitScript.HasLaunchedBefore) Storage.Set(GiftHandledKey, GiftHandledValue);
    }

    protected override void OnStart()
    {
        if (Storage.GetInt(GiftHandledKey) > 0) return;
        using var _ = Storage.BeginBatch();
        Storage.Set(GiftHandledKey, GiftHandledValue);
        Wallet.Coins.Add(GiftCoins);
        GiftAnnouncements.AnnounceGift(windows, new("panel_daryafteHdie_update", "هدیهٔ نسخهٔ تازه", "coins_chest", GiftCoins, []));
    }
}
