using Tarnvik.LevelUi;

namespace Tarnvik.Progression;

/// <summary>The player's wins and days as the store holds them. Everybody's are counted. The caller saves.</summary>
public static class ClubProgress
{
    private const string MemberKey = "my_pelvariClub_state", WinsKey = "win_inDay_gerefteShode";
    private const string LastDayKey = "last_win_inDay_gerefteShode", DayCountKey = "my_peyvastegi_Curr";

    /// <summary>A badge can be earned again once the day's wins have been as few as this.</summary>
    private const int MaxWinsToRearm = 10, BadgeArmed = 2;

    private static Store Store => World.Current.Store;

    public static bool IsMember => Store.Int(MemberKey) == 1 || Player.ChallengeStep >= StepProgress.LastStep;

    public static ClubRecord OwnRecord =>
        new(Store.Int(WinsKey), Array.ConvertAll(ClubRecord.BadgeThresholds, static wins => Store.Int(BadgeKey(wins))), Store.Int(DayCountKey));

    /// <summary>For good, whatever becomes of the steps.</summary>
    public static void MarkMember() => Store.Set(MemberKey, 1);

    /// <summary>Gives the badges that are due, those of a day that has ended unseen too, and turns the day.</summary>
    public static void UpdateDay()
    {
        if (IsMember) MarkMember();
        GrantDueBadges();
        var today = World.Current.Clock.LocalNow.DayOfYear;
        if (Store.Int(LastDayKey) == today) return;
        Store.Set(LastDayKey, today);
        Store.Set(WinsKey, 0);
        Increment(DayCountKey);
        GrantDueBadges();
    }

    /// <summary>A win counts for the day on which it falls, whenever the page is next seen.</summary>
    public static void CountWinsOf(LevelSceneContext stage) => stage.Manager.SavingNewWin.Add(static gain =>
    {
        if (!gain.IsFirstSave) return;
        UpdateDay();
        Increment(WinsKey);
    });

    private static void GrantDueBadges()
    {
        var wins = Store.Int(WinsKey);
        foreach (var needed in ClubRecord.BadgeThresholds)
        {
            var arming = $"ejaze_afzayesh_neshan{needed}win";
            if (wins <= MaxWinsToRearm) Store.Set(arming, BadgeArmed);
            if (wins < needed || Store.Int(arming) < BadgeArmed) continue;
            Store.Set(arming, 0);
            Increment(BadgeKey(needed));
        }
    }

    private static string BadgeKey(int wins) => $"neshan{wins}win_inDay_gerefteShode";

    private static void Increment(string key) => Store.Set(key, Store.Int(key) + 1);
}
