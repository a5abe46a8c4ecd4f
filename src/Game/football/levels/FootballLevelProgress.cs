/*
 * Keeps the football results in the key-value storage and turns them into the figures of the
 * statistics list. A won level goes through goalZade_payani, which updates the level's record, the
 * gems and the running totals in one batch and then saves. Losses are counted separately by
 * CountRetry. Nothing is cached here, so each property reads the storage again.
 */
namespace Tarnvik.Football;

/// <summary>The player's progress in the football levels. The progress in the puzzle levels is stored separately.</summary>
public static class FootballLevelProgress
{
    /// <summary>
    /// Progress is found only by these strings, so a renamed key would no longer find the values
    /// that players have already stored.
    /// </summary>
    private const string HighestWonLevelKey = "football_akharinMarhale", LostLevelCountKey = "bakhtMarhaleii_profile";
    private const string GoalCountKey = "tedadGoalZadeMarhaleii_profile", ShotCountKey = "shootZadeMarhaleii_profile";
    private const string TotalStarCountKey = "StarDaryaftShodeTotal_profile", NewStarCountKey = "football_starMarhaleGHabl";

    /// <summary>
    /// Drives both sides of the mission totals: goalZade_payani adds to every key in this table,
    /// and Statistics shows a line for each entry.
    /// </summary>
    private static readonly (MissionKind Kind, string Key, string Icon, string Title)[] missionStatisticDefinitions =
    [
        (MissionKind.Dribbles, "dribleTotal_profile", "shoe_gold", "دریبل"),
        (MissionKind.Diamond, "shekarAlmasTotal_profile", "gem", "الماس با گل"),
        (MissionKind.Stars, "shekarStarDarZaminTotal_profile", "star_lit", "ستاره با گل"),
    ];

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>
    /// A negative stored value counts as 0, so NextLevel is at least 1.
    /// </summary>
    public static int HighestWonLevel => Math.Max(0, Storage.GetInt(HighestWonLevelKey));

    public static int NextLevel => HighestWonLevel + 1;

    public static IEnumerable<(string Icon, string Title, string Value)> Statistics
    {
        get
        {
            var (lost, goals, shots) = (Storage.GetInt(LostLevelCountKey), Storage.GetInt(GoalCountKey), Storage.GetInt(ShotCountKey));
            // Calculate the ratios here, because the stored ones are rounded to whole numbers.
            var shotsPerGoalTenths = goals > 0 ? (int)Math.Round(10.0 * shots / goals) : 0;
            // The win percentage counts each level up to the highest won one as a single win: 30
            // levels and 10 losses give 100 * 30 / 40 = 75. Shots per goal are passed in tenths,
            // so 25 shots for 10 goals become 25. Both fall back to 0 while there is nothing to
            // divide by.
            return
            [
                ("heart_broken", "باخت در مرحلهها", NumberAndTimeFormat.FormatThousands(lost)),
                ("crown", "درصد برد", $"{(HighestWonLevel > 0 ? 100 * HighestWonLevel / (HighestWonLevel + lost) : 0)}٪"),
                ("star", "ستارهٔ مرحلهها", NumberAndTimeFormat.FormatThousands(Storage.GetInt(TotalStarCountKey))),
                ("fb_target_on", "گل در مرحلهها", NumberAndTimeFormat.FormatThousands(goals)),
                ("fb_ball", "شوت در مرحلهها", NumberAndTimeFormat.FormatThousands(shots)),
                ("clock", "شوت برای هر گل", NumberAndTimeFormat.FormatTenths(shotsPerGoalTenths)),
                .. missionStatisticDefinitions.Select(
                    static statistic => (statistic.Icon, statistic.Title, NumberAndTimeFormat.FormatThousands(Storage.GetInt(statistic.Key)))),
            ];
        }
    }

    public static int GetStarCount(int level) => Storage.GetInt(GetLevelStarsKey(level));

    /// <summary>
    /// FootballLevelEndWindows calls this when the player tries again, not when the lost window
    /// opens.
    /// </summary>
    public static void CountRetry() => Add(LostLevelCountKey, 1);

    /// <summary>Returns the stars from the last win and deletes them, so that they are shown only once.</summary>
    public static int GetAndResetNewStars()
    {
        var stars = Math.Clamp(Storage.GetInt(NewStarCountKey), 0, 3);
        Storage.DeleteKey(NewStarCountKey);
        return stars;
    }

    /// <summary>Gives the player the gems that the ball has hit. Call this at the end of a level, and save afterwards.</summary>
    public static void GiveCollectedGems(FootballLevelAttempt attempt) => Wallet.Gems.Add(attempt.CollectNewGems());

    /// <summary>Stores the result of a won level, and gives the player the gems from it.</summary>
    public static void goalZade_payani(FootballLevelAttempt attempt)
    {
        using var _ = Storage.BeginBatch();
        var level = attempt.Plan.Level;
        mamuriatHaa.DiscardMissions(level);
        Storage.Set(HighestWonLevelKey, Math.Max(HighestWonLevel, level));
        // A replay never lowers the record: 2 stars after an earlier 3 leave 3 here, while the new
        // star count below becomes 2.
        Storage.Set(GetLevelStarsKey(level), Math.Max(GetStarCount(level), attempt.tedadStarDaryafSHode));
        Storage.Set(NewStarCountKey, attempt.tedadStarDaryafSHode);
        FootballWinStreak.OnLevelWon(level);
        GiveCollectedGems(attempt);
        // The totals grow with every win, replays included. Winning a level with 2 stars and then
        // with 3 adds 5 to the star total, although the level's own record is 3.
        foreach (var (kind, key, _, _) in missionStatisticDefinitions) Add(key, attempt.GetMissionProgress(kind));
        Add(TotalStarCountKey, attempt.tedadStarDaryafSHode);
        Add(GoalCountKey, attempt.tedadGoalZade);
        Add(ShotCountKey, attempt.ShotCount);
        Storage.Set("winPercentMarhaleii_profile", HighestWonLevel / (HighestWonLevel + Storage.GetInt(LostLevelCountKey)));
        // Must follow the additions above, because it divides the updated totals and relies on
        // this win's goals for a divisor above 0. The fraction is dropped, so 25 shots for 10
        // goals store 2.
        Storage.Set("nerkhShootBeGoalMarhaleii_profile", Storage.GetInt(ShotCountKey) / Storage.GetInt(GoalCountKey));
        Player.HasUnsentChanges = true;
        Storage.TrySave();
    }

    private static string GetLevelStarsKey(int level) => $"football_stars_{level}";

    private static void Add(string key, int amount) => Storage.Set(key, Storage.GetInt(key) + amount);
}
