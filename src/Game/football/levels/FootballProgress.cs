namespace Tarnvik.Football;

/// <summary>How far the player has come in the football levels. The puzzle has keys of its own, and these never touch them.</summary>
public static class FootballProgress
{
    private const string LevelKey = "football_akharinMarhale", LostKey = "bakhtMarhaleii_profile";
    private const string GoalsKey = "tedadGoalZadeMarhaleii_profile", ShotsKey = "shootZadeMarhaleii_profile";
    private const string StarsKey = "StarDaryaftShodeTotal_profile", NewStarsKey = "football_starMarhaleGHabl";

    private static readonly (MissionKind Kind, string Key, string Icon, string Title)[] missionTotals =
    [
        (MissionKind.Dribbles, "dribleTotal_profile", "shoe_gold", "دریبل"),
        (MissionKind.Diamond, "shekarAlmasTotal_profile", "gem", "الماس با گل"),
        (MissionKind.Stars, "shekarStarDarZaminTotal_profile", "star_lit", "ستاره با گل"),
    ];

    private static Store Store => World.Current.Store;

    public static int HighestLevel => Math.Max(0, Store.Int(LevelKey));

    public static int NextLevel => HighestLevel + 1;

    /// <summary>The quotients are worked out here: as whole numbers, which they are stored as, they would say nothing.</summary>
    public static IEnumerable<(string Icon, string Title, string Value)> Statistics
    {
        get
        {
            var (lost, goals, shots) = (Store.Int(LostKey), Store.Int(GoalsKey), Store.Int(ShotsKey));
            var tenths = goals > 0 ? (int)Math.Round(10.0 * shots / goals) : 0;
            return
            [
                ("heart_broken", "باخت در مرحلهها", NumberFormat.Grouped(lost)),
                ("crown", "درصد برد", $"{(HighestLevel > 0 ? 100 * HighestLevel / (HighestLevel + lost) : 0)}٪"),
                ("star", "ستارهٔ مرحلهها", NumberFormat.Grouped(Store.Int(StarsKey))), ("fb_target_on", "گل در مرحلهها", NumberFormat.Grouped(goals)),
                ("fb_ball", "شوت در مرحلهها", NumberFormat.Grouped(shots)),
                ("clock", "شوت برای هر گل", NumberFormat.FromTenths(tenths)),
                .. missionTotals.Select(static one => (one.Icon, one.Title, NumberFormat.Grouped(Store.Int(one.Key)))),
            ];
        }
    }

    public static int StarsOf(int level) => Store.Int(StarsKeyOf(level));

    public static void CountRetry() => Add(LostKey, 1);

    /// <summary>The stars of the last won level, once.</summary>
    public static int ConsumeNewStars()
    {
        var stars = Math.Clamp(Store.Int(NewStarsKey), 0, 3);
        Store.Delete(NewStarsKey);
        return stars;
    }

    /// <summary>A try is won, or its time is over: the gems that were shot until then are the player's. The caller saves.</summary>
    public static void PayCollectedGems(LevelTally tally) => Wallet.Gems.Add(tally.CollectNewGems());

    /// <summary>Stores a won level.</summary>
    public static void goalZade_payani(LevelTally tally)
    {
        using var _ = Store.Batch();
        var level = tally.Plan.Level;
        mamuriatHaa.DiscardMissions(level);
        Store.Set(LevelKey, Math.Max(HighestLevel, level));
        Store.Set(StarsKeyOf(level), Math.Max(StarsOf(level), tally.tedadStarDaryafSHode));
        Store.Set(NewStarsKey, tally.tedadStarDaryafSHode);
        HonourStreak.OnLevelWon(level);
        PayCollectedGems(tally);
        foreach (var (kind, key, _, _) in missionTotals) Add(key, tally.Count(kind));
        Add(StarsKey, tally.tedadStarDaryafSHode);
        Add(GoalsKey, tally.tedadGoalZade);
        Add(ShotsKey, tally.Shots);
        Store.Set("winPercentMarhaleii_profile", HighestLevel / (HighestLevel + Store.Int(LostKey)));
        Store.Set("nerkhShootBeGoalMarhaleii_profile", Store.Int(ShotsKey) / Store.Int(GoalsKey));
        Player.HasUnsentChanges = true;
        Store.TrySave();
    }

    private static string StarsKeyOf(int level) => $"football_stars_{level}";

    private static void Add(string key, int amount) => Store.Set(key, Store.Int(key) + amount);
}
