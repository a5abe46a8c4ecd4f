namespace Tarnvik.Net;

/// <summary>
/// This part reports to the server what the player has bought with coins, so that it appears in the game's news. Each purchase is stored first. It is sent the
/// next time that the main page sends the player's progress.
/// </summary>
public sealed partial class group_mgr
{
    private const string UnreportedPurchasesKey = "kharid_untold";
    private const int MaxUnreportedPurchases = 20;

    private static string[] UnreportedPurchases => Store.GetText(UnreportedPurchasesKey).Split('~', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Stores a purchase that will be reported to the server later. The caller must save the storage.</summary>
    /// <param name="category">"Option" if the item is a booster. If it is a football player, the name of the team.</param>
    /// <param name="itemName">The name of the item in the news.</param>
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
