namespace Tarnvik.Social;

/// <summary>The last ten requests that the player has helped.</summary>
public static class HelpedRequests
{
    private const int Size = 10;
    private const string NextSlotKey = "help_pointer";

    private static Store Store => World.Current.Store;

    /// <summary>Whether the player has helped this request before.</summary>
    public static bool aya_ghablan_help_behesh_shode(string stamp) =>
        Enumerable.Range(1, Size).Any(place => Store.Text($"helped{place}") == stamp);

    public static void save_helphaye_anjam_dadm(string stamp)
    {
        var place = Store.Int(NextSlotKey) is >= 1 and <= Size and var pointer ? pointer : 1;
        Store.Set($"helped{place}", stamp);
        Store.Set(NextSlotKey, place % Size + 1);
    }
}
