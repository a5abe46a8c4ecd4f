namespace Tarnvik.Progression;

/// <summary>
/// The stars of new wins, from the end of their levels until the main page has shown them. On that way they reach the
/// chest: each star once, however often the show is broken off and begins anew.
/// </summary>
public static class NewStars
{
    private const string CountKey = "afzayesh_star_level_morv", OfferedToChestKey = CountKey + "_chest";

    private static Store Store => World.Current.Store;

    public static int Count => Store.Int(CountKey);

    /// <summary>Those that the chest was already offered.</summary>
    public static int OfferedToChest => Store.Int(OfferedToChestKey);

    public static int PendingForChest => Math.Max(0, Count - OfferedToChest);

    /// <summary>Also counts those on their way. What a full one can't take is lost.</summary>
    public static bool IsChestFull => StarChest.Stars + PendingForChest >= StarChest.RequiredStars;

    /// <summary>There may be several wins before the player comes back to the main page. The caller saves.</summary>
    public static void Add(int stars) => Store.Set(CountKey, Count + stars);

    /// <summary>A full chest takes none. Tells whether they go there now, or went there before without being seen.</summary>
    public static bool GiveToChest()
    {
        var takes = !StarChest.IsFull;
        if (takes) StarChest.Add(PendingForChest);
        Store.Set(OfferedToChestKey, Count);
        Store.TrySave();
        return takes;
    }

    /// <summary>Those that the chest was offered must not fly into the next one, too. The caller saves.</summary>
    public static void OnChestEmptied()
    {
        Store.Set(CountKey, PendingForChest);
        Store.Set(OfferedToChestKey, 0);
    }

    /// <summary>They have been seen.</summary>
    public static void Clear()
    {
        Store.Set(CountKey, 0);
        Store.Set(OfferedToChestKey, 0);
        Store.TrySave();
    }
}
