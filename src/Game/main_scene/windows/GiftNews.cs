namespace Tarnvik.MainPage;

/// <summary>
/// Tells the player of gifts that they have already. What is untold waits in the store: who leaves the page or closes the
/// game before its turn hears of it on the next page.
/// </summary>
public sealed class GiftNews(WindowStack windows) : Component
{
    private const string ListKey = "gifts_untold";

    private static Store Store => World.Current.Store;

    private static Gift[] Untold => [.. (Json.Read(Store.Text(ListKey, "[]"), PageForms.Default.GiftArray) ?? []).OfType<Gift>()];

    /// <summary>Whoever gives something tells it within the same save.</summary>
    public static void Tell(WindowStack windows, Gift gift)
    {
        Keep([.. Untold, gift]);
        windows.Announce(Next);
    }

    protected override void OnStart()
    {
        foreach (var _ in Untold) windows.AnnounceOverdue(Next);
    }

    /// <summary>Null once all are told.</summary>
    private static GiftWindow? Next()
    {
        if (Untold is not [var gift, .. var later]) return null;
        Keep(later);
        return new GiftWindow(gift);
    }

    private static void Keep(Gift[] untold)
    {
        if (untold.Length == 0) Store.Delete(ListKey);
        else Store.Set(ListKey, Json.Write(untold, PageForms.Default.GiftArray));
        Store.TrySave();
    }
}
