using Tarnvik.LevelUi;

namespace Tarnvik.Progression;

/// <summary>
/// Counts the player's wins and days of play for the club, even before the player joins. Code that changes these values must call Storage.Save().
/// </summary>
public static class ClubMemberProgress
{
    private const string IsMemberKey = "my_pelvariClub_state", WinsTodayKey = "win_inDay_gerefteShode";
    private const string LastPlayedDayKey = "last_win_inDay_gerefteShode", PlayedDayCountKey = "my_peyvastegi_Curr";
    private const string HasUnreadServerResultsKey = "pelvariClub_unread";

    /// <summary>
    /// Each badge can be earned once a day. With at most this many wins today, the player can't have earned a badge yet, so all badges are made available.
    /// </summary>
    private const int MaxWinsForDailyBadgeReset = 10, BadgeAvailableValue = 2;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static bool IsMember => Storage.GetInt(IsMemberKey) == 1 || Player.TenStepChallengeStep >= TenStepChallengeProgress.LastStep;

    public static ClubMemberRecord OwnMemberRecord =>
        new(Storage.GetInt(WinsTodayKey), Array.ConvertAll(ClubMemberRecord.BadgeThresholds, static wins => Storage.GetInt(GetBadgeCountKey(wins))),
            Storage.GetInt(PlayedDayCountKey));

    /// <summary>
    /// True after customer support has moved the player to another account. The server may then know badges from another device, which this device must take
    /// over before it sends its own results.
    /// </summary>
    public static bool HasUnreadServerResults
    {
        get => Storage.GetInt(HasUnreadServerResultsKey) == 1;
        set => Storage.Set(HasUnreadServerResultsKey, value ? 1 : 0);
    }

    /// <summary>
    /// Players join the club by finishing the ten-step challenge. Call this method so that they stay members when they restart the challenge.
    /// </summary>
    public static void MakeMembershipPermanent() => Storage.Set(IsMemberKey, 1);

    /// <summary>Takes over the badges and days of play that the server knows, unless this device already has more of them.</summary>
    public static void TakeOverServerResults(ClubMemberRecord results)
    {
        MakeMembershipPermanent();
        foreach (var (i, wins) in ClubMemberRecord.BadgeThresholds.Index()) StoreIfHigher(GetBadgeCountKey(wins), results.BadgeCounts[i]);
        StoreIfHigher(PlayedDayCountKey, results.DaysPlayed);
    }

    /// <summary>Awards badges, and then resets the wins if a new day has begun. In this order, the last win of the previous day still counts.</summary>
    public static void UpdateBadgesAndPlayedDays()
    {
        if (IsMember) MakeMembershipPermanent();
        GrantDueBadges();
        var today = World.Current.Clock.LocalTime.DayOfYear;
        if (Storage.GetInt(LastPlayedDayKey) == today) return;
        Storage.Set(LastPlayedDayKey, today);
        Storage.Set(WinsTodayKey, 0);
        IncrementStoredNumber(PlayedDayCountKey);
        GrantDueBadges();
    }

    /// <summary>Counts each new win on the day of the win, even if the player doesn't open the main page that day.</summary>
    public static void StartCountingWins(LevelMapUi levelMapUi) => levelMapUi.Manager.SavingNewWin.Add(static gain =>
    {
        if (!gain.IsFirstSaveOfWin) return;
        UpdateBadgesAndPlayedDays();
        IncrementStoredNumber(WinsTodayKey);
    });

    private static void GrantDueBadges()
    {
        var wins = Storage.GetInt(WinsTodayKey);
        foreach (var needed in ClubMemberRecord.BadgeThresholds)
        {
            var availabilityKey = $"ejaze_afzayesh_neshan{needed}win";
            if (wins <= MaxWinsForDailyBadgeReset) Storage.Set(availabilityKey, BadgeAvailableValue);
            if (wins < needed || Storage.GetInt(availabilityKey) < BadgeAvailableValue) continue;
            Storage.Set(availabilityKey, 0);
            IncrementStoredNumber(GetBadgeCountKey(needed));
        }
    }

    private static string GetBadgeCountKey(int requiredWins) => $"neshan{requiredWins}win_inDay_gerefteShode";

    private static void IncrementStoredNumber(string key) => Storage.Set(key, Storage.GetInt(key) + 1);
    private static void StoreIfHigher(string key, int value) => Storage.Set(key, Math.Max(Storage.GetInt(key), value));
}
