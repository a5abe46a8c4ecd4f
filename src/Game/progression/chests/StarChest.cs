namespace Tarnvik.Progression;

/// <summary>The chest of the main page that won stars fill: what it holds, and what it opens at.</summary>
public static class StarChest
{
    /// <summary>Under which the stars in it are stored.</summary>
    public const string StoredStarsKey = "SandughSetare_Number";

    private const string TierIndexKey = "numberMatris_openStar";

    /// <summary>Stars for each opening, one after the other; the last stays.</summary>
    public static readonly int[] openStar = [5, 10, 15, 15, 20, 20, 25, 25, 30, 30];

    private static KeyValueStorage Store => World.Current.Store;

    public static int Stars => Store.GetInt(StoredStarsKey);
    public static int RequiredStars => openStar[TierIndex];
    public static bool IsFull => Stars >= RequiredStars;

    private static int TierIndex => Math.Clamp(Store.GetInt(TierIndexKey), 0, openStar.Length - 1);

    /// <summary>The last star may bring more than there is room for; what is over is lost when the chest is opened.</summary>
    public static void Add(int starCount) => Store.Set(StoredStarsKey, Stars + starCount);

    /// <summary>Begins the next filling. The caller saves, together with what the chest has given.</summary>
    public static void EmptyChest()
    {
        Store.Set(TierIndexKey, Math.Min(TierIndex + 1, openStar.Length - 1));
        Store.Set(StoredStarsKey, 0);
        TryRepairTier();
    }

    /// <summary>
    /// Puts a tier from outside the table back into it, and goes on to that of a game which was restored from the server.
    /// That waits while the chest is full: it will be opened as it was filled. True when something has changed.
    /// </summary>
    public static bool TryRepairTier()
    {
        var tier = TierIndex;
        var restored = Store.GetInt(SandooghSetare.Promotion89);
        var isAdvancing = restored > 0 && !IsFull;
        if (isAdvancing)
        {
            tier = Math.Max(tier, FindTierForLevel(restored));
            Store.DeleteKey(SandooghSetare.Promotion89);
        }
        if (tier == Store.GetInt(TierIndexKey)) return isAdvancing;
        Store.Set(TierIndexKey, tier);
        return true;
    }

    /// <summary>How far a player of this level would have come, with two stars from each level before.</summary>
    public static int FindTierForLevel(int level)
    {
        var starCount = 2L * Math.Max(0, level - 1L);
        var tier = 0;
        while (tier < openStar.Length - 1 && (starCount -= openStar[tier]) >= 0) tier++;
        return tier;
    }
}
