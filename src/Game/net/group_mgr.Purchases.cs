namespace Tarnvik.Net;

/// <summary>
/// What the player has bought for coins, on its way into the news. It is noted wherever it is bought, and told with the next sync
/// from the main page.
/// </summary>
public sealed partial class group_mgr
{
    private const string UnreportedPurchasesKey = "kharid_untold";
    private const int MaxUnreportedPurchases = 20;

    private static string[] UnreportedPurchases => Store.Text(UnreportedPurchasesKey).Split('~', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>The caller saves.</summary>
    /// <param name="category">"Option" for boosters; the club for a football player.</param>
    /// <param name="kind">By its name in the news.</param>
    public static void AddUnreportedPurchase(string category, string kind)
    {
        if (ServerAddress.Exists) SaveUnreportedPurchases(UnreportedPurchases.Append($"{category};{kind}").TakeLast(MaxUnreportedPurchases));
    }

    private void ReportPurchases()
    {
        if (!onPage || UnreportedPurchases is not [var first, ..]) return;
        var (category, kind) = first.Split(';') is [var one, var other] ? (one, other) : ("", "");
        start_Post_KharidEverything(category, kind, through: () =>
        {
            SaveUnreportedPurchases(UnreportedPurchases.Skip(1));
            Store.TrySave();
            ReportPurchases();
        });
    }

    private static void SaveUnreportedPurchases(IEnumerable<string> some) => Store.Set(UnreportedPurchasesKey, string.Join('~', some));
}
