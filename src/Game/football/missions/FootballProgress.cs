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
        (MissionKind.ShekarAlmas, "shekarAlmasTotal_profile", "gem", "الماس شکار شده"),
        (MissionKind.ShekarSetare, "shekarStarDarZaminTotal_profile", "star_lit", "ستارهٔ شکار شده"),
    ];

    private static Store Store => World.Current.Store;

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
        var stars = Math.Clamp(Store.Int(NewStarsKey), 0, 3);
        Store.Delete(NewStarsKey);
        return stars;
    }

    /// <summary>Stores a won level.</summary>
    public static void goalZade_payani(LevelTally tally)
    {
        var level = tally.Plan.Level;
        mamuriatHaa.Forget(level);
        Store.Set(LevelKey, Math.Max(Highest, level));
        Store.Set(StarsKeyOf(level), Math.Max(StarsOf(level), tally.tedadStarDaryafSHode));
        Store.Set(NewStarsKey, tally.tedadStarDaryafSHode);
        Honour.Won(level);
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

/// <summary>The streak of football levels won in a row, from the 26th on: a bronze, a silver and a golden shoe.</summary>
public static class Honour
{
    public const int FromLevel = 26;

    private const int Most = 3;
    private const string CountKey = "numberEftekhar", LostKey = "loseEftekhar", GrownKey = "afzayeshNumberEftekhar";

    private static Store Store => World.Current.Store;

    public static int numberEftekhar => Math.Clamp(Store.Int(CountKey), 0, Most);

    /// <summary>The time has run out, and no more of it has been bought.</summary>
    public static bool loseEftekhar
    {
        get => Store.Int(LostKey) != 0;
        set => Store.Set(LostKey, value ? 1 : 0);
    }

    public static string Shoe(int streak) => streak switch { <= 1 => "shoe_bronze", 2 => "shoe_silver", _ => "shoe_gold" };

    public static void Won(int level)
    {
        if (level < FromLevel || Settle() || numberEftekhar == Most) return;
        Store.Set(CountKey, numberEftekhar + 1);
        Store.Set(GrownKey, 1);
    }

    public static void GiveUp()
    {
        Store.Set(CountKey, 0);
        loseEftekhar = true;
    }

    /// <summary>Ends the streak if a level was lost; true when it did.</summary>
    public static bool Settle()
    {
        if (!loseEftekhar) return false;
        foreach (var key in (string[])[CountKey, LostKey, GrownKey]) Store.Set(key, 0);
        return true;
    }

    /// <summary>True once after the streak has grown.</summary>
    public static bool TakeGrowth()
    {
        if (Store.Int(GrownKey) == 0) return false;
        Store.Set(GrownKey, 0);
        return true;
    }
}
