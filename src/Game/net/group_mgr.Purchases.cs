namespace Tarnvik.Net;

/// <summary>This part reports purchases with coins to the server, which shows them in the game's news feed.</summary>
public sealed partial class group_mgr
{
    private const string UnreportedPurchasesKey = "kharid_untold";
    private const int MaxUnreportedPurchases = 20;

    private static string[] UnreportedPurchases => Storage.GetText(UnreportedPurchasesKey).Split('~', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Adds a purchase to the list that the game later sends to the server for the news feed. This method doesn't write the list to disk.</summary>
    /// <param name="category">"Option" for a booster, or the name of the team for a football player.</param>
    /// <param name="itemName">The name that identifies the item in the news feed.</param>
    public static void AddUnreportedPurchase(string category, string itemName)
    {
        if (ServerAddress.HasServer) SaveUnreportedPurchases(UnreportedPurchases.Append($"{category};{itemName}").TakeLast(MaxUnreportedPurchases));
    }

    private void ReportPurchases()
    {
        if (!isOnMainPage || UnreportedPurchases is not [var purchase, ..]) return;
        // If a report is still running, the next one follows when it ends. Sending the same purchase again would show it twice in the news.
        if (IsRequestRunning(Endpoints.addKharidEverything)) return;
        var (category, itemName) = purchase.Split(';') is [var firstPart, var secondPart] ? (firstPart, secondPart) : ("", "");
        start_Post_KharidEverything(category, itemName, onHandled: () =>
        {
            SaveUnreportedPurchases(UnreportedPurchases.Skip(1));
            Storage.TrySave();
            ReportPurchases();
        });
    }

    private static void SaveUnreportedPurchases(IEnumerable<string> purchases) => Storage.Set(UnreportedPurchasesKey, string.Join('~', purchases));
}
