namespace Tarnvik.MainPage;

/// <summary>
/// Shows a window for each gift that <see cref="AnnounceGift"/> has stored. If the player leaves before the window opens, the window opens at the next visit.
/// </summary>
public sealed class GiftAnnouncements(WindowStack windows) : Component
{
    private const string UnseenGiftsKey = "gifts_untold";

    private static KeyValueStorage Storage => World.Current.Storage;

    private static Gift[] UnseenGifts => [.. (Json.Read(Storage.GetText(UnseenGiftsKey, "[]"), PageJsonContext.Default.GiftArray) ?? []).OfType<Gift>()];

    /// <summary>Shows the gift in a window, but doesn't add its coins or boosters. The caller should add them in the same storage batch as this call.</summary>
    public static void AnnounceGift(WindowStack windows, Gift gift)
    {
        SaveUnseenGifts([.. UnseenGifts, gift]);
        windows.EnqueueWindow(CreateNextGiftWindow);
    }

    protected override void OnStart()
    {
        foreach (var _ in UnseenGifts) windows.EnqueuePriorityWindow(CreateNextGiftWindow);
    }

    private static GiftWindow? CreateNextGiftWindow()
    {
        if (UnseenGifts is not [var gift, .. var remainingGifts]) return null;
        SaveUnseenGifts(remainingGifts);
        return new GiftWindow(gift);
    }

    private static void SaveUnseenGifts(Gift[] unseenGifts)
    {
        if (unseenGifts.Length == 0) Storage.DeleteKey(UnseenGiftsKey);
        else Storage.Set(UnseenGiftsKey, Json.Write(unseenGifts, PageJsonContext.Default.GiftArray));
        Storage.TrySave();
    }
}
