using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The player's state in the star tournament, as stored on the device. After a change, the caller must call Storage.Save().</summary>
public static class Tournament
{
    /// <summary>The number of participants: the player and 29 simulated opponents.</summary>
    public const int jameieTur_enferadi = 30;

    /// <summary>The player can take part in the tournament after winning this level.</summary>
    public const int UnlockLevel = 25;

    internal const string PlayerStarsKey = "star_turnoment_user";

    private const string UnseenStarsKey = "star_turnoment_unseen", RankKey = "myRank_Tur";
    private const string StandingsAutoOpenedKey = "show_leaderB_start", AnnouncementShownKey = "show_tur_start", LastAutoOpenDayKey = "turnoment_look_day";
    private const string PurchasesBeforeTournamentKey = "tedaKharidGhablTur";

    private static KeyValueStorage Storage => World.Current.Storage;

    public static bool IsUnlocked => Player.HighestLevel >= UnlockLevel;

    public static int Stars => Storage.GetInt(PlayerStarsKey);

    /// <summary>The number of new stars that haven't flown to the tournament's icon yet. They already count in the tournament.</summary>
    public static int UnseenStars => Storage.GetInt(UnseenStarsKey);

    public static int PurchasesDuringTournament => group_mgr.PurchaseCount - Storage.GetInt(PurchasesBeforeTournamentKey);

    public static int Rank
    {
        get => Storage.GetInt(RankKey);
        set => Storage.Set(RankKey, value);
    }

    /// <summary>True if the standings have already opened automatically after the player's first stars in this tournament.</summary>
    public static bool WereStandingsAutoOpened
    {
        get => Storage.GetInt(StandingsAutoOpenedKey) != 0;
        private set => Storage.Set(StandingsAutoOpenedKey, value ? 1 : 0);
    }

    public static bool WasAnnouncementShown
    {
        get => Storage.GetInt(AnnouncementShownKey) != 0;
        set => Storage.Set(AnnouncementShownKey, value ? 1 : 0);
    }

    /// <summary>Records that the standings are being opened after the player's first stars. Always returns true, which tells the caller to open them.</summary>
    public static bool MarkStandingsAutoOpened() => WereStandingsAutoOpened = true;

    /// <summary>Returns true only for the first call of each day. Without this check, the standings would open at every start of the game.</summary>
    public static bool TryMarkWindowOpenedToday()
    {
        var today = World.Current.Clock.LocalTime.DayOfYear;
        if (Storage.GetInt(LastAutoOpenDayKey) == today) return false;
        Storage.Set(LastAutoOpenDayKey, today);
        return true;
    }

    /// <summary>Adds stars that the player has just won. They don't count if the tournament ended while the level was being played.</summary>
    public static void AddStars(int stars)
    {
        if (timer_turnoment_star.IsOver || DeviceClock.Now >= timer_turnoment_star.End) return;
        Storage.Set(PlayerStarsKey, Stars + stars);
        Storage.Set(UnseenStarsKey, UnseenStars + stars);
    }

    public static void MarkStarsAsSeen() => Storage.Set(UnseenStarsKey, 0);

    public static void ClearStars()
    {
        Storage.Set(PlayerStarsKey, 0);
        MarkStarsAsSeen();
    }

    public static void ResetForNextTournament()
    {
        ClearStars();
        WereStandingsAutoOpened = WasAnnouncementShown = false;
        Rank = jameieTur_enferadi;
        Storage.Set(PurchasesBeforeTournamentKey, group_mgr.PurchaseCount);
    }
}
