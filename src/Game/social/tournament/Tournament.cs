using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's part in the star tournament, as the store knows it. Whoever changes something saves.</summary>
public static class Tournament
{
    /// <summary>The player, and the opponents in the slots before.</summary>
    public const int jameieTur_enferadi = 30;

    /// <summary>So many levels must be won.</summary>
    public const int UnlockLevel = 25;

    internal const string PlayerStarsKey = "star_turnoment_user";

    private const string UnshownStarCountKey = "star_turnoment_unseen", RankKey = "myRank_Tur";
    private const string StandingsShownKey = "show_leaderB_start", StartWindowShownKey = "show_tur_start", LastAutoOpenDayKey = "turnoment_look_day";
    private const string PurchasesBeforeTournamentKey = "tedaKharidGhablTur";

    private static KeyValueStorage Store => World.Current.Store;

    public static bool IsUnlocked => Player.HighestLevel >= UnlockLevel;

    public static int Stars => Store.GetInt(PlayerStarsKey);

    /// <summary>Stars that are counted, and have not yet flown to the icon.</summary>
    public static int UnshownStars => Store.GetInt(UnshownStarCountKey);

    /// <summary>What the player has bought since it began.</summary>
    public static int PurchasesDuringTournament => group_mgr.PurchaseCount - Store.GetInt(PurchasesBeforeTournamentKey);

    public static int Rank
    {
        get => Store.GetInt(RankKey);
        set => Store.Set(RankKey, value);
    }

    /// <summary>The running list has opened by itself for the first stars.</summary>
    public static bool WereStandingsShown
    {
        get => Store.GetInt(StandingsShownKey) != 0;
        private set => Store.Set(StandingsShownKey, value ? 1 : 0);
    }

    /// <summary>The player has seen that this one has begun.</summary>
    public static bool WasStartWindowShown
    {
        get => Store.GetInt(StartWindowShownKey) != 0;
        set => Store.Set(StartWindowShownKey, value ? 1 : 0);
    }

    /// <summary>For the first stars the running list opens by itself whatever the day has brought, and takes nothing from it.</summary>
    public static bool MarkStandingsShown() => WereStandingsShown = true;

    /// <summary>At the start of the game it opens once a day at most. True for the first who asks.</summary>
    public static bool TryUseDailyWindowOpening()
    {
        var today = World.Current.Clock.LocalTime.DayOfYear;
        if (Store.GetInt(LastAutoOpenDayKey) == today) return false;
        Store.Set(LastAutoOpenDayKey, today);
        return true;
    }

    /// <summary>Stars count when they are won, so those of a level that outlasts the tournament don't.</summary>
    public static void AddStars(int stars)
    {
        if (timer_turnoment_star.IsOver || DeviceClock.Now >= timer_turnoment_star.End) return;
        Store.Set(PlayerStarsKey, Stars + stars);
        Store.Set(UnshownStarCountKey, UnshownStars + stars);
    }

    public static void MarkStarsShown() => Store.Set(UnshownStarCountKey, 0);

    public static void ClearStars()
    {
        Store.Set(PlayerStarsKey, 0);
        MarkStarsShown();
    }

    /// <summary>Nothing of the last one is left to the player.</summary>
    public static void ResetForNextTournament()
    {
        ClearStars();
        WereStandingsShown = WasStartWindowShown = false;
        Rank = jameieTur_enferadi;
        Store.Set(PurchasesBeforeTournamentKey, group_mgr.PurchaseCount);
    }
}
