using Tarnvik.LevelUi;

namespace Tarnvik.Progression;

/// <summary>The player's wins and days as the store holds them. Everybody's are counted. The caller saves.</summary>
public static class ClubBook
{
    private const string MemberKey = "my_pelvariClub_state", WinsKey = "win_inDay_gerefteShode";
    private const string DayKey = "last_win_inDay_gerefteShode", DaysKey = "my_peyvastegi_Curr";

    /// <summary>A badge can be earned again once the day's wins have been as few as this.</summary>
    private const int FewWins = 10, Armed = 2;

    private static Store Store => World.Current.Store;

    public static bool IsMember => Store.Int(MemberKey) == 1 || Player.ChallengeStep >= StepBook.Top;

    public static ClubRecord Own =>
        new(Store.Int(WinsKey), Array.ConvertAll(ClubRecord.BadgeWins, static wins => Store.Int(BadgeKey(wins))), Store.Int(DaysKey));

    /// <summary>For good, whatever becomes of the steps.</summary>
    public static void Admit() => Store.Set(MemberKey, 1);

    /// <summary>Gives the badges that are due, those of a day that has ended unseen too, and turns the day.</summary>
    public static void Count()
    {
        if (IsMember) Admit();
        CountBadges();
        var today = World.Current.Clock.LocalNow.DayOfYear;
        if (Store.Int(DayKey) == today) return;
        Store.Set(DayKey, today);
        Store.Set(WinsKey, 0);
        Raise(DaysKey);
        CountBadges();
    }

    /// <summary>A win counts for the day on which it falls, whenever the page is next seen.</summary>
    public static void Join(LevelStage stage) => stage.Manager.StoringNewWin.Add(static gain =>
    {
        if (!gain.IsWin) return;
        Count();
        Raise(WinsKey);
    });

    private static void CountBadges()
    {
        var wins = Store.Int(WinsKey);
        foreach (var needed in ClubRecord.BadgeWins)
        {
            var arming = $"ejaze_afzayesh_neshan{needed}win";
            if (wins <= FewWins) Store.Set(arming, Armed);
            if (wins < needed || Store.Int(arming) < Armed) continue;
            Store.Set(arming, 0);
            Raise(BadgeKey(needed));
        }
    }

    private static string BadgeKey(int wins) => $"neshan{wins}win_inDay_gerefteShode";

    private static void Raise(string key) => Store.Set(key, Store.Int(key) + 1);
}
