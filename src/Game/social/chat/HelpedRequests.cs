namespace Tarnvik.Social;

/// <summary>The last ten requests that the player has helped.</summary>
public static class HelpedRequests
{
    private const int SlotCount = 10;
    private const string NextSlotKey = "help_pointer";

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>Whether the player has helped this request before.</summary>
    public static bool aya_ghablan_help_behesh_shode(string requestTime) =>
        Enumerable.Range(1, SlotCount).Any(slot => Store.GetText($"helped{slot}") == requestTime);

    public static void save_helphaye_anjam_dadm(string requestTime)
    {
        var slot = Store.GetInt(NextSlotKey) is >= 1 and <= SlotCount and var nextSlot ? nextSlot : 1;
        Store.Set($"helped{slot}", requestTime);
        Store.Set(NextSlotKey, slot % SlotCount + 1);
    }
}
