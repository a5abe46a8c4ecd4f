namespace Tarnvik.Progression;

/// <summary>Stores the stars in the star chest on the main page. The chest opens when the player has won enough stars.</summary>
public static class StarChest
{
    public const string StoredStarCountKey = "SandughSetare_Number";

    private const string OpenedChestCountKey = "numberMatris_openStar";

    /// <summary>The numbers of stars that fill the first chest, the second one and so on. The last number applies to all later chests.</summary>
    public static readonly int[] openStar = [5, 10, 15, 15, 20, 20, 25, 25, 30, 30];

    private static KeyValueStorage Storage => World.Current.Storage;

    public static int Stars => Storage.GetInt(StoredStarCountKey);
    public static int RequiredStarCount => openStar[OpenedChestCount];
    public static bool IsFull => Stars >= RequiredStarCount;

    /// <summary>
    /// The number of star chests that the player has opened. Stops at the last index of <see cref="openStar"/>, which lists the stars needed for each chest.
    /// </summary>
    private static int OpenedChestCount => Math.Clamp(Storage.GetInt(OpenedChestCountKey), 0, openStar.Length - 1);

    /// <summary>Adds stars to the chest. Stars beyond the required number are lost when the player opens the chest.</summary>
    public static void Add(int starCount) => Storage.Set(StoredStarCountKey, Stars + starCount);

    /// <summary>Removes all stars from the chest, and counts the chest as opened. The caller must save this change together with the rewards.</summary>
    public static void EmptyChest()
    {
        Storage.Set(OpenedChestCountKey, Math.Min(OpenedChestCount + 1, openStar.Length - 1));
        Storage.Set(StoredStarCountKey, 0);
        RaiseOpenedChestCountToMatchLevel();
    }

    /// <summary>
    /// If customer support has raised the player's level, increases the number of opened chests to a typical number for the new level. Returns true if stored
    /// values have changed.
    /// </summary>
    public static bool RaiseOpenedChestCountToMatchLevel()
    {
        var openedChestCount = OpenedChestCount;
        var restored = Storage.GetInt(SandooghSetare.Promotion89);
        // Don't increase the number of opened chests while the chest is full. The chest would then need more stars, and the player might not be able to open
        // it.
        var isAdvancing = restored > 0 && !IsFull;
        if (isAdvancing)
        {
            openedChestCount = Math.Max(openedChestCount, EstimateOpenedChestCount(restored));
            Storage.DeleteKey(SandooghSetare.Promotion89);
        }
        if (openedChestCount == Storage.GetInt(OpenedChestCountKey)) return isAdvancing;
        Storage.Set(OpenedChestCountKey, openedChestCount);
        return true;
    }

    /// <summary>Estimates the number of opened chests for a player who has won two stars in each level before this one.</summary>
    public static int EstimateOpenedChestCount(int level)
    {
        var starCount = 2L * Math.Max(0, level - 1L);
        var openedChestCount = 0;
        while (openedChestCount < openStar.Length - 1 && (starCount -= openStar[openedChestCount]) >= 0) openedChestCount++;
        return openedChestCount;
    }
}
