namespace Tarnvik.Net;

/// <summary>
/// What the player has bought for coins, on its way into the news. It is noted wherever it is bought, and told with the next sync
/// from the main page.
/// </summary>
public sealed partial class group_mgr
{
    private const string UntoldKey = "kharid_untold";
    private const int MostUntold = 20;

    private static string[] Untold => Store.Text(UntoldKey).Split('~', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>The caller saves.</summary>
    /// <param name="category">"Option" for boosters; the club for a football player.</param>
    /// <param name="kind">By its name in the news.</param>
    public static void NotePurchase(string category, string kind)
    {
        if (ServerAddress.Exists) KeepUntold(Untold.Append($"{category};{kind}").TakeLast(MostUntold));
    }

    private void TellPurchases()
    {
        if (!onPage || Untold is not [var first, ..]) return;
        var (category, kind) = first.Split(';') is [var one, var other] ? (one, other) : ("", "");
        start_Post_KharidEverything(category, kind, through: () =>
        {
            KeepUntold(Untold.Skip(1));
            Store.TrySave();
            TellPurchases();
        });
    }

    private static void KeepUntold(IEnumerable<string> some) => Store.Set(UntoldKey, string.Join('~', some));
}
