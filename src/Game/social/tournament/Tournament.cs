using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's part in the star tournament, as the store knows it. Whoever changes something saves.</summary>
public static class Tournament
{
    /// <summary>The player, and the opponents in the slots before.</summary>
    public const int jameieTur_enferadi = 30;

    /// <summary>So many levels must be won.</summary>
    public const int FirstLevel = 25;

    internal const string StarsKey = "star_turnoment_user";

    private const string UnseenKey = "star_turnoment_unseen", RankKey = "myRank_Tur";
    private const string ListSeenKey = "show_leaderB_start", BeginningSeenKey = "show_tur_start", LookDayKey = "turnoment_look_day";
    private const string EarlierPurchasesKey = "tedaKharidGhablTur";

    private static Store Store => World.Current.Store;

    public static bool IsOpen => Player.HighestLevel >= FirstLevel;

    public static int Stars => Store.Int(StarsKey);

    /// <summary>Stars that are counted, and have not yet flown to the icon.</summary>
    public static int Unseen => Store.Int(UnseenKey);

    /// <summary>What the player has bought since it began.</summary>
    public static int Purchases => group_mgr.Purchases - Store.Int(EarlierPurchasesKey);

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
    public static bool TakeFirstLook() => WasListShown = true;

    /// <summary>At the start of the game it opens once a day at most. True for the first who asks.</summary>
    public static bool TakeDailyLook()
    {
        var today = World.Current.Clock.LocalNow.DayOfYear;
        if (Store.Int(LookDayKey) == today) return false;
        Store.Set(LookDayKey, today);
        return true;
    }

    /// <summary>Stars count when they are won, so those of a level that outlasts the tournament don't.</summary>
    public static void Count(int stars)
    {
        if (timer_turnoment_star.IsOver || DeviceClock.Now >= timer_turnoment_star.End) return;
        Store.Set(StarsKey, Stars + stars);
        Store.Set(UnseenKey, Unseen + stars);
    }

    public static void MarkSeen() => Store.Set(UnseenKey, 0);

    public static void ClearStars()
    {
        Store.Set(StarsKey, 0);
        MarkSeen();
    }

    /// <summary>Nothing of the last one is left to the player.</summary>
    public static void Prepare()
    {
        ClearStars();
        WasListShown = WasBeginningShown = false;
        Rank = jameieTur_enferadi;
        Store.Set(EarlierPurchasesKey, group_mgr.Purchases);
    }
}
