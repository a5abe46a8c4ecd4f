using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's state in the star tournament, as stored on the device. After a change, the caller must save the store.</summary>
public static class Tournament
{
    /// <summary>The number of participants: the player and 29 simulated opponents.</summary>
    public const int jameieTur_enferadi = 30;

    /// <summary>The player can take part in the tournament after winning this level.</summary>
    public const int UnlockLevel = 25;

    internal const string PlayerStarsKey = "star_turnoment_user";

    private const string StarsToAnimateKey = "star_turnoment_unseen", RankKey = "myRank_Tur";
    private const string FirstStandingsShownKey = "show_leaderB_start", AnnouncementShownKey = "show_tur_start", LastAutoOpenDayKey = "turnoment_look_day";
    private const string PurchasesBeforeTournamentKey = "tedaKharidGhablTur";

    private static KeyValueStorage Store => World.Current.Store;

    public static bool IsUnlocked => Player.HighestLevel >= UnlockLevel;

    public static int Stars => Store.GetInt(PlayerStarsKey);

    /// <summary>The number of new stars that haven't flown to the tournament's icon yet. They already count in the tournament.</summary>
    public static int StarsToAnimate => Store.GetInt(StarsToAnimateKey);

    public static int PurchasesDuringTournament => group_mgr.PurchaseCount - Store.GetInt(PurchasesBeforeTournamentKey);

    public static int Rank
    {
        get => Store.GetInt(RankKey);
        set => Store.Set(RankKey, value);
    }

    /// <summary>True if the standings have already opened automatically after the player's first stars in this tournament.</summary>
    public static bool WereFirstStandingsShown
    {
        get => Store.GetInt(FirstStandingsShownKey) != 0;
        private set => Store.Set(FirstStandingsShownKey, value ? 1 : 0);
    }

    public static bool WasAnnouncementShown
    {
        get => Store.GetInt(AnnouncementShownKey) != 0;
        set => Store.Set(AnnouncementShownKey, value ? 1 : 0);
    }

    /// <summary>Called just before the standings open after the player's first stars. Always returns true, so that the standings do open.</summary>
    public static bool TryRecordFirstStandingsOpening() => WereFirstStandingsShown = true;

    /// <summary>Returns true only for the first call of each day, so that the tournament's window opens automatically at most once a day.</summary>
    public static bool TryRecordFirstWindowOpeningToday()
    {
        var today = World.Current.Clock.LocalTime.DayOfYear;
        if (Store.GetInt(LastAutoOpenDayKey) == today) return false;
        Store.Set(LastAutoOpenDayKey, today);
        return true;
    }

    /// <summary>Adds stars that the player has just won. They don't count if the tournament ended while the level was being played.</summary>
    public static void AddStars(int stars)
    {
        if (timer_turnoment_star.IsOver || DeviceClock.Now >= timer_turnoment_star.End) return;
        Store.Set(PlayerStarsKey, Stars + stars);
        Store.Set(StarsToAnimateKey, StarsToAnimate + stars);
    }

    public static void ClearStarsToAnimate() => Store.Set(StarsToAnimateKey, 0);

    public static void ClearStars()
    {
        Store.Set(PlayerStarsKey, 0);
        ClearStarsToAnimate();
    }

    public static void ResetForNextTournament()
    {
        ClearStars();
        WereFirstStandingsShown = WasAnnouncementShown = false;
        Rank = jameieTur_enferadi;
        Store.Set(PurchasesBeforeTournamentKey, group_mgr.PurchaseCount);
    }
}
