using Tarnvik.Progression;

namespace Tarnvik.Football;

/// <summary>Draws the two missions of a level, and keeps them until it is won.</summary>
public static class mamuriatHaa
{
    /// <summary>Holds the level whose missions are stored; 0 for none.</summary>
    private const string SetKey = "set_mamuriatHA";

    private const string Corner2Key = "gusheDarvaze2_mamuriat", Corner3Key = "gusheDarvaze3_mamuriat";

    /// <summary>In the order in which the stars go to them.</summary>
    private static readonly (MissionKind Kind, string Key)[] keys =
    [
        (MissionKind.gusheDarvaze, Corner2Key),
        (MissionKind.Drible, "minDrible_mamuriat"),
        (MissionKind.ShekarSetare, "minShekarSetare_mamuriat"),
        (MissionKind.ShekarAlmas, "minShekarAlmas_mamuriat"),
        (MissionKind.shootSarii, "shootSarii_mamuriat"),
        (MissionKind.gusheDarvaze, Corner3Key),
    ];

    private static Store Store => World.Current.Store;

    public static Mission[] chap_mamuriatHA(LevelPlan plan, RandomStream random)
    {
        var shelf = ShelfOf(plan.Level);
        if (Store.Int(shelf + SetKey) != plan.Level || Stored(shelf).Length != 2) Draw(plan, shelf, random);
        return Stored(shelf);
    }

    /// <summary>Before the level counts as won.</summary>
    public static void Forget(int level) => Store.Set(ShelfOf(level) + SetKey, 0);

    /// <summary>A level that is played again has keys of its own, or a look at it would draw the next level's missions anew.</summary>
    private static string ShelfOf(int level) => level <= FootballProgress.Highest ? "football_again_" : "";

    /// <summary>A corner is stored as its place and ten for each goal.</summary>
    private static Mission[] Stored(string shelf) =>
    [
        .. from one in keys
           let value = Store.Int(shelf + one.Key)
           where value > 0
           select one.Kind == MissionKind.gusheDarvaze ? new Mission(one.Kind, value / 10, value % 10) : new Mission(one.Kind, value),
    ];

    private static void Draw(LevelPlan plan, string shelf, RandomStream random)
    {
        var second = ruzane_chalesh.Kind?.Number switch
        {
            1 => MissionKind.ShekarAlmas,
            3 => MissionKind.ShekarSetare,
            _ => (MissionKind)random.Range(1, 6),
        };
        var third = random.Pick(Enum.GetValues<MissionKind>().Where(kind => kind != second).ToArray());
        foreach (var (kind, key) in keys)
        {
            var isDrawn = kind == second && key != Corner3Key || kind == third && key != Corner2Key;
            Store.Set(shelf + key, isDrawn ? Value(kind, plan, random) : 0);
        }
        Store.Set(shelf + SetKey, plan.Level);
        Store.TrySave();
    }

    private static int Value(MissionKind kind, LevelPlan plan, RandomStream random) => kind switch
    {
        MissionKind.gusheDarvaze => random.Range(1, PenaltyShot.Places + 1) + 10 * random.Range(1, plan.minGoal_marhale + 1),
        MissionKind.Drible => random.Range(2, 4) * plan.Attacks,
        MissionKind.ShekarSetare => random.Range(1, plan.Attacks + 1),
        MissionKind.ShekarAlmas => 1,
        _ => random.Range(1, plan.minGoal_marhale + 1),
    };
}
