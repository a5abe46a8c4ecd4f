namespace Tarnvik.MainPage;

/// <summary>
/// Tells the player of gifts that they have already. What is untold waits in the store: who leaves the page or closes the
/// game before its turn hears of it on the next page.
/// </summary>
public sealed class GiftAnnouncements(WindowStack windows) : Component
{
    private const string UnseenGiftsKey = "gifts_untold";

    private static Store Store => World.Current.Store;

    private static Gift[] UnseenGifts => [.. (Json.Read(Store.Text(UnseenGiftsKey, "[]"), PageJsonContext.Default.GiftArray) ?? []).OfType<Gift>()];

    /// <summary>Whoever gives something tells it within the same save.</summary>
    public static void Announce(WindowStack windows, Gift gift)
    {
        SaveUnseen([.. UnseenGifts, gift]);
        windows.Enqueue(CreateNextWindow);
    }

    protected override void OnStart()
    {
        foreach (var _ in UnseenGifts) windows.EnqueueOverdue(CreateNextWindow);
    }

    /// <summary>Null once all are told.</summary>
    private static GiftWindow? CreateNextWindow()
    {
        if (UnseenGifts is not [var gift, .. var later]) return null;
        SaveUnseen(later);
        return new GiftWindow(gift);
    }

    private static void SaveUnseen(Gift[] untold)
    {
        if (untold.Length == 0) Store.Delete(UnseenGiftsKey);
        else Store.Set(UnseenGiftsKey, Json.Write(untold, PageJsonContext.Default.GiftArray));
        Store.TrySave();
    }
}
