using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's part in the star tournament, as the store knows it. Whoever changes something saves.</summary>
public static class Tournament
{
    /// <summary>The player, and the opponents in the slots before.</summary>
    public const int jameieTur_enferadi = 30;

    /// <summary>So many levels must be won.</summary>
    public const int UnlockLevel = 25;

    internal const string StarsKey = "star_turnoment_user";

    private const string UnshownStarsKey = "star_turnoment_unseen", RankKey = "myRank_Tur";
    private const string ListSeenKey = "show_leaderB_start", BeginningSeenKey = "show_tur_start", AutoOpenDayKey = "turnoment_look_day";
    private const string EarlierPurchasesKey = "tedaKharidGhablTur";

    private static Store Store => World.Current.Store;

    public static bool IsUnlocked => Player.HighestLevel >= UnlockLevel;

    public static int Stars => Store.Int(StarsKey);

    /// <summary>Stars that are counted, and have not yet flown to the icon.</summary>
    public static int UnshownStars => Store.Int(UnshownStarsKey);

    /// <summary>What the player has bought since it began.</summary>
    public static int PurchaseCount => group_mgr.PurchaseCount - Store.Int(EarlierPurchasesKey);

    public static int Rank
    {
        get => Store.Int(RankKey);
        set => Store.Set(RankKey, value);
    }

    /// <summary>The running list has opened by itself for the first stars.</summary>
    public static bool WasListShown
    {
        get => Store.Int(ListSeenKey) != 0;
        private set => Store.Set(ListSeenKey, value ? 1 : 0);
    }

    /// <summary>The player has seen that this one has begun.</summary>
    public static bool WasBeginningShown
    {
        get => Store.Int(BeginningSeenKey) != 0;
        set => Store.Set(BeginningSeenKey, value ? 1 : 0);
    }

    /// <summary>For the first stars the running list opens by itself whatever the day has brought, and takes nothing from it.</summary>
    public static bool UseFirstAutoOpen() => WasListShown = true;

    /// <summary>At the start of the game it opens once a day at most. True for the first who asks.</summary>
    public static bool TryUseDailyAutoOpen()
    {
        var today = World.Current.Clock.LocalNow.DayOfYear;
        if (Store.Int(AutoOpenDayKey) == today) return false;
        Store.Set(AutoOpenDayKey, today);
        return true;
    }

    /// <summary>Stars count when they are won, so those of a level that outlasts the tournament don't.</summary>
    public static void AddStars(int stars)
    {
        if (timer_turnoment_star.IsOver || DeviceClock.Now >= timer_turnoment_star.End) return;
        Store.Set(StarsKey, Stars + stars);
        Store.Set(UnshownStarsKey, UnshownStars + stars);
    }

    public static void MarkStarsShown() => Store.Set(UnshownStarsKey, 0);

    public static void ClearStars()
    {
        Store.Set(StarsKey, 0);
        MarkStarsShown();
    }

    /// <summary>Nothing of the last one is left to the player.</summary>
    public static void ResetForNext()
    {
        ClearStars();
        WasListShown = WasBeginningShown = false;
        Rank = jameieTur_enferadi;
        Store.Set(EarlierPurchasesKey, group_mgr.PurchaseCount);
    }
}
