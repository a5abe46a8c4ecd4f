using Tarnvik.LevelUi;

namespace Tarnvik.Progression;

/// <summary>The player's wins and days as the store holds them. Everybody's are counted. The caller saves.</summary>
public static class ClubProgress
{
    private const string IsMemberKey = "my_pelvariClub_state", WinsTodayKey = "win_inDay_gerefteShode";
    private const string LastPlayedDayKey = "last_win_inDay_gerefteShode", PlayedDayCountKey = "my_peyvastegi_Curr";

    /// <summary>A badge can be earned again once the day's wins have been as few as this.</summary>
    private const int MaxWinsToResetBadge = 10, BadgeAvailableValue = 2;

    private static KeyValueStorage Store => World.Current.Store;

    public static bool IsMember => Store.GetInt(IsMemberKey) == 1 || Player.TenStepChallengeStep >= TenStepChallengeProgress.LastStep;

    public static ClubMemberRecord OwnMemberRecord =>
        new(Store.GetInt(WinsTodayKey), Array.ConvertAll(ClubMemberRecord.BadgeThresholds, static wins => Store.GetInt(GetBadgeCountKey(wins))), Store.GetInt(PlayedDayCountKey));

    /// <summary>For good, whatever becomes of the steps.</summary>
    public static void SaveMembership() => Store.Set(IsMemberKey, 1);

    /// <summary>Gives the badges that are due, those of a day that has ended unseen too, and turns the day.</summary>
    public static void UpdateCurrentDay()
    {
        if (IsMember) SaveMembership();
        GrantDueBadges();
        var today = World.Current.Clock.LocalTime.DayOfYear;
        if (Store.GetInt(LastPlayedDayKey) == today) return;
        Store.Set(LastPlayedDayKey, today);
        Store.Set(WinsTodayKey, 0);
        IncrementStoredNumber(PlayedDayCountKey);
        GrantDueBadges();
    }

    /// <summary>A win counts for the day on which it falls, whenever the page is next seen.</summary>
    public static void SubscribeToWins(LevelSceneContext levelScene) => levelScene.Manager.SavingNewWin.Add(static gain =>
    {
        if (!gain.IsFirstSave) return;
        UpdateCurrentDay();
        IncrementStoredNumber(WinsTodayKey);
    });

    private static void GrantDueBadges()
    {
        var wins = Store.GetInt(WinsTodayKey);
        foreach (var needed in ClubMemberRecord.BadgeThresholds)
        {
            var availabilityKey = $"ejaze_afzayesh_neshan{needed}win";
            if (wins <= MaxWinsToResetBadge) Store.Set(availabilityKey, BadgeAvailableValue);
            if (wins < needed || Store.GetInt(availabilityKey) < BadgeAvailableValue) continue;
            Store.Set(availabilityKey, 0);
            IncrementStoredNumber(GetBadgeCountKey(needed));
        }
    }

    private static string GetBadgeCountKey(int wins) => $"neshan{wins}win_inDay_gerefteShode";

    private static void IncrementStoredNumber(string key) => Store.Set(key, Store.GetInt(key) + 1);
}
