namespace Tarnvik.Progression;

/// <summary>Stores newly won stars until the main page has shown them flying into the star chest.</summary>
public static class NewlyWonStars
{
    private const string NewStarCountKey = "afzayesh_star_level_morv", StarCountSentToChestKey = NewStarCountKey + "_chest";

    private static KeyValueStorage Storage => World.Current.Storage;

    public static int Count => Storage.GetInt(NewStarCountKey);

    /// <summary>The number of new stars that were already sent to the star chest, including stars that were lost because the chest was full.</summary>
    public static int StarCountSentToChest => Storage.GetInt(StarCountSentToChestKey);

    public static int StarCountWaitingForChest => Math.Max(0, Count - StarCountSentToChest);

    /// <summary>True if the star chest is full, or will be when the new stars arrive. Any further stars are lost.</summary>
    public static bool WillChestBeFull => StarChest.Stars + StarCountWaitingForChest >= StarChest.RequiredStarCount;

    /// <summary>Records stars that the player has just won, so that the main page can show them flying into the star chest. The caller must save.</summary>
    public static void Add(int starCount) => Storage.Set(NewStarCountKey, Count + starCount);

    /// <summary>Adds the new stars to the star chest. If the chest is already full, the stars are lost, and the method returns false.</summary>
    public static bool TrySendToChest()
    {
        var isAccepted = !StarChest.IsFull;
        if (isAccepted) StarChest.Add(StarCountWaitingForChest);
        // Before the animation starts, save that the chest has received the stars. Otherwise, an interrupted animation would add them again.
        Storage.Set(StarCountSentToChestKey, Count);
        Storage.TrySave();
        return isAccepted;
    }

    /// <summary>Call this when the player opens the star chest. The caller must then save the changed values.</summary>
    public static void ForgetStarsSentToChest()
    {
        // Stop counting the opened chest's stars as new. Otherwise, the main page would show them flying into the next chest.
        Storage.Set(NewStarCountKey, StarCountWaitingForChest);
        Storage.Set(StarCountSentToChestKey, 0);
    }

    /// <summary>Forgets all new stars. Call this when the main page has shown them.</summary>
    public static void Clear()
    {
        Storage.Set(NewStarCountKey, 0);
        Storage.Set(StarCountSentToChestKey, 0);
        Storage.TrySave();
    }
}
