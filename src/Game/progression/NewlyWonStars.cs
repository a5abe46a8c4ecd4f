namespace Tarnvik.Progression;

/// <summary>
/// The stars of new wins, from the end of their levels until the main page has shown them. On that way they reach the
/// chest: each star once, however often the show is broken off and begins anew.
/// </summary>
public static class NewlyWonStars
{
    private const string NewStarCountKey = "afzayesh_star_level_morv", OfferedToChestCountKey = NewStarCountKey + "_chest";

    private static KeyValueStorage Store => World.Current.Store;

    public static int Count => Store.GetInt(NewStarCountKey);

    /// <summary>Those that the chest was already offered.</summary>
    public static int OfferedToChestCount => Store.GetInt(OfferedToChestCountKey);

    public static int PendingForChestCount => Math.Max(0, Count - OfferedToChestCount);

    /// <summary>Also counts those on their way. What a full one can't take is lost.</summary>
    public static bool IsChestFull => StarChest.Stars + PendingForChestCount >= StarChest.RequiredStars;

    /// <summary>There may be several wins before the player comes back to the main page. The caller saves.</summary>
    public static void Add(int starCount) => Store.Set(NewStarCountKey, Count + starCount);

    /// <summary>A full chest takes none. Tells whether they go there now, or went there before without being seen.</summary>
    public static bool TryGiveToChest()
    {
        var isAccepted = !StarChest.IsFull;
        if (isAccepted) StarChest.Add(PendingForChestCount);
        Store.Set(OfferedToChestCountKey, Count);
        Store.TrySave();
        return isAccepted;
    }

    /// <summary>Those that the chest was offered must not fly into the next one, too. The caller saves.</summary>
    public static void HandleChestEmptied()
    {
        Store.Set(NewStarCountKey, PendingForChestCount);
        Store.Set(OfferedToChestCountKey, 0);
    }

    /// <summary>They have been seen.</summary>
    public static void Clear()
    {
        Store.Set(NewStarCountKey, 0);
        Store.Set(OfferedToChestCountKey, 0);
        Store.TrySave();
    }
}
