namespace Tarnvik.Social;

/// <summary>Stores the last ten requests for hearts that the player has helped with, so that they can't help with the same request twice.</summary>
public static class AnsweredHeartRequests
{
    private const int MaxStoredRequests = 10;
    private const string NextStorageIndexKey = "help_pointer";

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>Returns true if the player has already helped with the heart request that was made at the given time.</summary>
    public static bool aya_ghablan_help_behesh_shode(string requestTime) =>
        Enumerable.Range(1, MaxStoredRequests).Any(slot => Storage.GetText($"helped{slot}") == requestTime);

    public static void save_helphaye_anjam_dadm(string requestTime)
    {
        var slot = Storage.GetInt(NextStorageIndexKey) is >= 1 and <= MaxStoredRequests and var nextSlot ? nextSlot : 1;
        Storage.Set($"helped{slot}", requestTime);
        Storage.Set(NextStorageIndexKey, slot % MaxStoredRequests + 1);
    }
}
