namespace Tarnvik.Net;

/// <summary>
/// What the player has bought for coins, on its way into the news. It is noted wherever it is bought, and told with the next sync
/// from the main page.
/// </summary>
public sealed partial class group_mgr
{
    private const string UnreportedPurchasesKey = "kharid_untold";
    private const int MaxUnreportedPurchases = 20;

    private static string[] UnreportedPurchases => Store.GetText(UnreportedPurchasesKey).Split('~', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>The caller saves.</summary>
    /// <param name="category">"Option" for boosters; the club for a football player.</param>
    /// <param name="itemName">By its name in the news.</param>
    public static void AddUnreportedPurchase(string category, string itemName)
    {
        if (ServerAddress.HasServer) SaveUnreportedPurchases(UnreportedPurchases.Append($"{category};{itemName}").TakeLast(MaxUnreportedPurchases));
    }

    private void ReportPurchases()
    {
        if (!isOnMainPage || UnreportedPurchases is not [var purchase, ..]) return;
        var (category, itemName) = purchase.Split(';') is [var firstPart, var secondPart] ? (firstPart, secondPart) : ("", "");
        start_Post_KharidEverything(category, itemName, onHandled: () =>
        {
            SaveUnreportedPurchases(UnreportedPurchases.Skip(1));
            Store.TrySave();
            ReportPurchases();
        });
    }

    private static void SaveUnreportedPurchases(IEnumerable<string> purchases) => Store.Set(UnreportedPurchasesKey, string.Join('~', purchases));
}
