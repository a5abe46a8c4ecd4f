namespace Tarnvik.MainPage;

/// <summary>
/// Tells the player of gifts that they have already. What is untold waits in the store: who leaves the page or closes the
/// game before its turn hears of it on the next page.
/// </summary>
public sealed class GiftAnnouncements(WindowStack windows) : Component
{
    private const string UnseenGiftsKey = "gifts_untold";

    private static KeyValueStorage Store => World.Current.Store;

    private static Gift[] UnseenGifts => [.. (Json.Read(Store.GetText(UnseenGiftsKey, "[]"), PageJsonContext.Default.GiftArray) ?? []).OfType<Gift>()];

    /// <summary>Whoever gives something tells it within the same save.</summary>
    public static void AnnounceGift(WindowStack windows, Gift gift)
    {
        SaveUnseenGifts([.. UnseenGifts, gift]);
        windows.EnqueueWindow(CreateNextGiftWindow);
    }

    protected override void OnStart()
    {
        foreach (var _ in UnseenGifts) windows.EnqueueOverdueWindow(CreateNextGiftWindow);
    }

    /// <summary>Null once all are told.</summary>
    private static GiftWindow? CreateNextGiftWindow()
    {
        if (UnseenGifts is not [var gift, .. var remainingGifts]) return null;
        SaveUnseenGifts(remainingGifts);
        return new GiftWindow(gift);
    }

    private static void SaveUnseenGifts(Gift[] unseenGifts)
    {
        if (unseenGifts.Length == 0) Store.DeleteKey(UnseenGiftsKey);
        else Store.Set(UnseenGiftsKey, Json.Write(unseenGifts, PageJsonContext.Default.GiftArray));
        Store.TrySave();
    }
}
