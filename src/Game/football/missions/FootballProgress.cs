/*
 * Keeps the results of won levels in the store, under keys that belong to football. A win goes
 * through goalZade_payani, which raises the best results, adds to the running totals and saves
 * once at the end. The stars of that win also wait under a key of their own until TakeNewStars
 * collects them. The collected table drives both the counting of a win and the list in Totals, so
 * a new row takes effect in both.
 */
namespace Tarnvik.Football;

/// <summary>How far the player has come in the football levels. The puzzle has keys of its own, and these never touch them.</summary>
public static class FootballProgress
{
    private const string LevelKey = "football_akharinMarhale", LostKey = "bakhtMarhaleii_profile";
    private const string GoalsKey = "tedadGoalZadeMarhaleii_profile", ShotsKey = "shootZadeMarhaleii_profile";
    private const string StarsKey = "StarDaryaftShodeTotal_profile", NewStarsKey = "football_starMarhaleGHabl";

    private static readonly (MissionKind Kind, string Key, string Icon, string Title)[] collected =
    [
        (MissionKind.Drible, "dribleTotal_profile", "shoe_gold", "دریبل"),
        (MissionKind.ShekarAlmas, "shekarAlmasTotal_profile", "gem", "الماس با گل"),
        (MissionKind.ShekarSetare, "shekarStarDarZaminTotal_profile", "star_lit", "ستاره با گل"),
    ];

    private static Store Store => World.Current.Store;

    /// <summary>
    /// A negative stored value counts as 0, so Next is at least 1.
    /// </summary>
    public static int Highest => Math.Max(0, Store.Int(LevelKey));

    public static int Next => Highest + 1;

    public static IEnumerable<(string Icon, string Title, int Value)> Totals =>
    [
        ("star", "ستارهٔ مرحلهها", Store.Int(StarsKey)), ("fb_target_on", "گل در مرحلهها", Store.Int(GoalsKey)),
        .. collected.Select(static one => (one.Icon, one.Title, Store.Int(one.Key))),
    ];

    public static int StarsOf(int level) => Store.Int(StarsKeyOf(level));

    public static void CountRetry() => Add(LostKey, 1);

    /// <summary>The stars of the last won level, once.</summary>
    public static int TakeNewStars()
    {
        // Read before the key is deleted, and limited to the range 0 to 3.
        var stars = Math.Clamp(Store.Int(NewStarsKey), 0, 3);
        Store.Delete(NewStarsKey);
        return stars;
    }

    /// <summary>Stores a won level.</summary>
    public static void goalZade_payani(LevelTally tally)
    {
        var level = tally.Plan.Level;
        mamuriatHaa.Forget(level);
        // Replaying level 3 when the highest is 7 leaves 7.
        Store.Set(LevelKey, Math.Max(Highest, level));
        // Keeps the best result: 3 stars earlier and 1 now stays 3.
        Store.Set(StarsKeyOf(level), Math.Max(StarsOf(level), tally.tedadStarDaryafSHode));
        // Holds the stars of this win, even if the level's best is higher.
        Store.Set(NewStarsKey, tally.tedadStarDaryafSHode);
        Honour.Won(level);
        // From here on the values are sums, so a replayed level adds to them again.
        foreach (var (kind, key, _, _) in collected) Add(key, tally.Count(kind));
        Add(StarsKey, tally.tedadStarDaryafSHode);
        Add(GoalsKey, tally.tedadGoalZade);
        Add(ShotsKey, tally.Shots);
        Store.Set("winPercentMarhaleii_profile", Highest / (Highest + Store.Int(LostKey)));
        Store.Set("nerkhShootBeGoalMarhaleii_profile", Store.Int(ShotsKey) / Store.Int(GoalsKey));
        Player.HasNews = true;
        Store.TrySave();
    }

    private static string StarsKeyOf(int level) => $"football_stars_{level}";

    private static void Add(string key, int amount) => Store.Set(key, Store.Int(key) + amount);
}
