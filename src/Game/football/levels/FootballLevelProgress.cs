namespace Tarnvik.Football;

/// <summary>The player's progress in the football levels. The progress in the puzzle levels is stored separately.</summary>
public static class FootballLevelProgress
{
    private const string HighestLevelKey = "football_akharinMarhale", LostLevelCountKey = "bakhtMarhaleii_profile";
    private const string GoalCountKey = "tedadGoalZadeMarhaleii_profile", ShotCountKey = "shootZadeMarhaleii_profile";
    private const string TotalStarCountKey = "StarDaryaftShodeTotal_profile", NewStarCountKey = "football_starMarhaleGHabl";

    private static readonly (MissionKind Kind, string Key, string Icon, string Title)[] missionStatistics =
    [
        (MissionKind.Dribbles, "dribleTotal_profile", "shoe_gold", "دریبل"),
        (MissionKind.Diamond, "shekarAlmasTotal_profile", "gem", "الماس با گل"),
        (MissionKind.Stars, "shekarStarDarZaminTotal_profile", "star_lit", "ستاره با گل"),
    ];

    private static KeyValueStorage Store => World.Current.Store;

    public static int HighestLevel => Math.Max(0, Store.GetInt(HighestLevelKey));

    public static int NextLevel => HighestLevel + 1;

    public static IEnumerable<(string Icon, string Title, string Value)> Statistics
    {
        get
        {
            var (lost, goals, shots) = (Store.GetInt(LostLevelCountKey), Store.GetInt(GoalCountKey), Store.GetInt(ShotCountKey));
            // Calculate the ratios here, because the stored ones are rounded to whole numbers.
            var shotsPerGoalTenths = goals > 0 ? (int)Math.Round(10.0 * shots / goals) : 0;
            return
            [
                ("heart_broken", "باخت در مرحلهها", NumberAndTimeFormat.FormatThousands(lost)),
                ("crown", "درصد برد", $"{(HighestLevel > 0 ? 100 * HighestLevel / (HighestLevel + lost) : 0)}٪"),
                ("star", "ستارهٔ مرحلهها", NumberAndTimeFormat.FormatThousands(Store.GetInt(TotalStarCountKey))),
                ("fb_target_on", "گل در مرحلهها", NumberAndTimeFormat.FormatThousands(goals)),
                ("fb_ball", "شوت در مرحلهها", NumberAndTimeFormat.FormatThousands(shots)),
                ("clock", "شوت برای هر گل", NumberAndTimeFormat.FormatTenths(shotsPerGoalTenths)),
                .. missionStatistics.Select(
                    static statistic => (statistic.Icon, statistic.Title, NumberAndTimeFormat.FormatThousands(Store.GetInt(statistic.Key)))),
            ];
        }
    }

    public static int GetStarCount(int level) => Store.GetInt(GetLevelStarsKey(level));

    public static void CountRetry() => Add(LostLevelCountKey, 1);

    /// <summary>Returns the stars from the last win and deletes them, so that they are shown only once.</summary>
    public static int GetAndResetNewStars()
    {
        var stars = Math.Clamp(Store.GetInt(NewStarCountKey), 0, 3);
        Store.DeleteKey(NewStarCountKey);
        return stars;
    }

    /// <summary>Gives the player the gems that the ball has hit. Call this at the end of a level, and save afterwards.</summary>
    public static void GiveCollectedGems(FootballLevelAttempt attempt) => Wallet.Gems.Add(attempt.CollectNewGems());

    /// <summary>Stores the result of a won level, and gives the player the gems from it.</summary>
    public static void goalZade_payani(FootballLevelAttempt attempt)
    {
        using var _ = Store.BeginBatch();
        var level = attempt.Plan.Level;
        mamuriatHaa.DiscardMissions(level);
        Store.Set(HighestLevelKey, Math.Max(HighestLevel, level));
        Store.Set(GetLevelStarsKey(level), Math.Max(GetStarCount(level), attempt.tedadStarDaryafSHode));
        Store.Set(NewStarCountKey, attempt.tedadStarDaryafSHode);
        FootballWinStreak.OnLevelWon(level);
        GiveCollectedGems(attempt);
        foreach (var (kind, key, _, _) in missionStatistics) Add(key, attempt.GetMissionProgress(kind));
        Add(TotalStarCountKey, attempt.tedadStarDaryafSHode);
        Add(GoalCountKey, attempt.tedadGoalZade);
        Add(ShotCountKey, attempt.ShotCount);
        Store.Set("winPercentMarhaleii_profile", HighestLevel / (HighestLevel + Store.GetInt(LostLevelCountKey)));
        Store.Set("nerkhShootBeGoalMarhaleii_profile", Store.GetInt(ShotCountKey) / Store.GetInt(GoalCountKey));
        Player.HasUnsentChanges = true;
        Store.TrySave();
    }

    private static string GetLevelStarsKey(int level) => $"football_stars_{level}";

    private static void Add(string key, int amount) => Store.Set(key, Store.GetInt(key) + amount);
}
