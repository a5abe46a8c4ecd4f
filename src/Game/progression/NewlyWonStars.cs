namespace Tarnvik.Progression;

/// <summary>Stores newly won stars until the main page has shown them flying into the star chest.</summary>
public static class NewlyWonStars
{
    private const string NewStarCountKey = "afzayesh_star_level_morv", StarCountSentToChestKey = NewStarCountKey + "_chest";

    private static KeyValueStorage Store => World.Current.Store;

    public static int Count => Store.GetInt(NewStarCountKey);

    /// <summary>The number of new stars that the star chest has received, or has refused because it was full.</summary>
    public static int StarCountSentToChest => Store.GetInt(StarCountSentToChestKey);

    public static int StarCountWaitingForChest => Math.Max(0, Count - StarCountSentToChest);

    /// <summary>True if the star chest is full, or will be when the new stars arrive. Any further stars are lost.</summary>
    public static bool WillChestBeFull => StarChest.Stars + StarCountWaitingForChest >= StarChest.RequiredStarCount;

    /// <summary>Adds the stars of a win to those that the main page hasn't shown yet. The caller must save.</summary>
    public static void Add(int starCount) => Store.Set(NewStarCountKey, Count + starCount);

    /// <summary>Adds the new stars to the star chest. If the chest is already full, the stars are lost, and the method returns false.</summary>
    public static bool TrySendToChest()
    {
        var isAccepted = !StarChest.IsFull;
        if (isAccepted) StarChest.Add(StarCountWaitingForChest);
        // Before the animation starts, save that the stars were sent. Otherwise, an interrupted animation would add the same stars again.
        Store.Set(StarCountSentToChestKey, Count);
        Store.TrySave();
        return isAccepted;
    }

    /// <summary>Forgets the new stars that the opened chest contained. The caller must save.</summary>
    public static void ForgetStarsSentToChest()
    {
        // The stars that were in the chest no longer count as new. Otherwise, they would be shown flying into the next chest.
        Store.Set(NewStarCountKey, StarCountWaitingForChest);
        Store.Set(StarCountSentToChestKey, 0);
    }

    /// <summary>Forgets all new stars. Call this when the main page has shown them.</summary>
    public static void Clear()
    {
        Store.Set(NewStarCountKey, 0);
        Store.Set(StarCountSentToChestKey, 0);
        Store.TrySave();
    }
}
