namespace Tarnvik.Progression;

/// <summary>The chest of the main page that won stars fill: what it holds, and what it opens at.</summary>
public static class StarChest
{
    /// <summary>Under which the stars in it are stored.</summary>
    public const string CountKey = "SandughSetare_Number";

    private const string TierKey = "numberMatris_openStar";

    /// <summary>Stars for each opening, one after the other; the last stays.</summary>
    public static readonly int[] openStar = [5, 10, 15, 15, 20, 20, 25, 25, 30, 30];

    private static Store Store => World.Current.Store;

    public static int Stars => Store.Int(CountKey);
    public static int RequiredStars => openStar[Tier];
    public static bool IsFull => Stars >= RequiredStars;

    private static int Tier => Math.Clamp(Store.Int(TierKey), 0, openStar.Length - 1);

    /// <summary>The last star may bring more than there is room for; what is over is lost when the chest is opened.</summary>
    public static void Add(int stars) => Store.Set(CountKey, Stars + stars);

    /// <summary>Begins the next filling. The caller saves, together with what the chest has given.</summary>
    public static void Empty()
    {
        Store.Set(TierKey, Math.Min(Tier + 1, openStar.Length - 1));
        Store.Set(CountKey, 0);
        RepairTier();
    }

    /// <summary>
    /// Puts a tier from outside the table back into it, and goes on to that of a game which was restored from the server.
    /// That waits while the chest is full: it will be opened as it was filled. True when something has changed.
    /// </summary>
    public static bool RepairTier()
    {
        var tier = Tier;
        var restored = Store.Int(SandooghSetare.Promotion89);
        var goesOn = restored > 0 && !IsFull;
        if (goesOn)
        {
            tier = Math.Max(tier, TierForLevel(restored));
            Store.Delete(SandooghSetare.Promotion89);
        }
        if (tier == Store.Int(TierKey)) return goesOn;
        Store.Set(TierKey, tier);
        return true;
    }

    /// <summary>How far a player of this level would have come, with two stars from each level before.</summary>
    public static int TierForLevel(int level)
    {
        var stars = 2L * Math.Max(0, level - 1L);
        var tier = 0;
        while (tier < openStar.Length - 1 && (stars -= openStar[tier]) >= 0) tier++;
        return tier;
    }
}
