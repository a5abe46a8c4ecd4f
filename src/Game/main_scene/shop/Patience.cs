namespace Tarnvik.MainPage;

/// <summary>
/// Days that the player has waited, which pay in the trial store. A new player has enough for the smallest product. The days are those of the
/// calendar, so whoever sets the clock ahead to take something has to wait for it afterwards.
/// </summary>
public static class Patience
{
    /// <summary>From which day on the player has waited, and on which day that was noted.</summary>
    private const string FromKey = "trial_store_from", NotedKey = "trial_store_noted";

    /// <summary>What the last purchase has cost.</summary>
    private const string SpentKey = "trial_store_spent";

    /// <summary>From which day on the player has waited since the clock was set back.</summary>
    private const string CorrectedKey = "trial_store_corrected";

    private static readonly Product cheapest = Products.All.MinBy(static product => product.Price)!;
    private static readonly Product dearest = Products.All.MaxBy(static product => product.Price)!;

    private static Store Store => World.Current.Store;

    private static int Today => DateOnly.FromDateTime(World.Current.Clock.LocalNow).DayNumber;

    /// <summary>The clock was ahead when the player last took something, or is behind now.</summary>
    private static bool IsSetBack => Today < Store.Int(NotedKey);

    /// <summary>Below 0 for who still has to wait for what was taken ahead of time. No more than the dearest costs is saved up.</summary>
    public static int Held => Math.Min(Today - From, DaysFor(dearest));

    private static int From => IsSetBack ? Math.Min(Store.Int(CorrectedKey, Fresh), Fresh) : Store.Int(FromKey, Fresh);

    /// <summary>For a wait that begins today.</summary>
    private static int Fresh => Today + Store.Int(SpentKey, -DaysFor(cheapest));

    public static int DaysFor(Product product) =>
        ShopSettings.Current.RialsADay is > 0 and var rials ? (product.Price + rials - 1) / rials : 0;

    /// <summary>Counts from the first start on. The caller saves.</summary>
    public static void Begin()
    {
        if (!Store.Has(FromKey)) Note(Fresh);
        if (IsSetBack) Store.Set(CorrectedKey, From);
        else Store.Delete(CorrectedKey);
    }

    /// <summary>The caller saves.</summary>
    public static void Spend(int days)
    {
        var from = Today - Held + days;
        if (IsSetBack)
        {
            // The days up to the one that was noted have been counted before.
            Store.Set(FromKey, Store.Int(FromKey) + days);
            Store.Set(CorrectedKey, from);
        }
        else Note(from);
        Store.Set(SpentKey, days);
    }

    private static void Note(int from)
    {
        Store.Set(FromKey, from);
        Store.Set(NotedKey, Today);
        Store.Delete(CorrectedKey);
    }
}
