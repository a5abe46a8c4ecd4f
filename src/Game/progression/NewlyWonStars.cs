namespace Tarnvik.Progression;

/// <summary>
/// Stores the stars from new wins until the main page has shown them. On the main page, they are added to the star chest. Each star is added only once, even if
/// the animation is interrupted and starts again.
/// </summary>
public static class NewlyWonStars
{
    private const string NewStarCountKey = "afzayesh_star_level_morv", StarsOfferedToChestKey = NewStarCountKey + "_chest";

    private static KeyValueStorage Store => World.Current.Store;

    public static int Count => Store.GetInt(NewStarCountKey);

    /// <summary>The number of new stars that the star chest has already received, or couldn't take because it was full.</summary>
    public static int StarsOfferedToChest => Store.GetInt(StarsOfferedToChestKey);

    public static int StarsWaitingForChest => Math.Max(0, Count - StarsOfferedToChest);

    /// <summary>True if the star chest is full, or will be when it has received the new stars. Any further stars are lost.</summary>
    public static bool WillChestBeFull => StarChest.Stars + StarsWaitingForChest >= StarChest.RequiredStars;

    /// <summary>Adds the stars of a win. The player can win several levels before returning to the main page. Doesn't save: the caller must do this.</summary>
    public static void Add(int starCount) => Store.Set(NewStarCountKey, Count + starCount);

    /// <summary>
    /// Adds the new stars to the star chest, except those that it has already received. If the chest is full, the stars are lost, and the method returns false.
    /// </summary>
    public static bool TryAddToChest()
    {
        var isAccepted = !StarChest.IsFull;
        if (isAccepted) StarChest.Add(StarsWaitingForChest);
        Store.Set(StarsOfferedToChestKey, Count);
        Store.TrySave();
        return isAccepted;
    }

    /// <summary>
    /// Call this when the player has opened the star chest. The stars that were in the chest then no longer count as new. Otherwise, they would be shown flying
    /// into the next chest, too. Doesn't save: the caller must do this.
    /// </summary>
    public static void HandleChestEmptied()
    {
        Store.Set(NewStarCountKey, StarsWaitingForChest);
        Store.Set(StarsOfferedToChestKey, 0);
    }

    /// <summary>Call this when the main page has shown the new stars.</summary>
    public static void Clear()
    {
        Store.Set(NewStarCountKey, 0);
        Store.Set(StarsOfferedToChestKey, 0);
        Store.TrySave();
    }
}
