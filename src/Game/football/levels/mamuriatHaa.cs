using Tarnvik.Progression;

namespace Tarnvik.Football;

/// <summary>Draws the two missions of a level, and keeps them until it is won.</summary>
public static class mamuriatHaa
{
    /// <summary>Holds the level whose missions are stored; 0 for none.</summary>
    private const string StoredLevelKey = "set_mamuriatHA";

    private const string SecondStarCornerKey = "gusheDarvaze2_mamuriat", ThirdStarCornerKey = "gusheDarvaze3_mamuriat";

    /// <summary>In the order in which the stars go to them.</summary>
    private static readonly (MissionKind Kind, string Key)[] missionKeys =
    [
        (MissionKind.GoalsInZone, SecondStarCornerKey),
        (MissionKind.Dribbles, "minDrible_mamuriat"),
        (MissionKind.Stars, "minShekarSetare_mamuriat"),
        (MissionKind.Diamond, "minShekarAlmas_mamuriat"),
        (MissionKind.QuickShots, "shootSarii_mamuriat"),
        (MissionKind.GoalsInZone, ThirdStarCornerKey),
    ];

    private static Store Store => World.Current.Store;

    public static Mission[] chap_mamuriatHA(FootballLevelPlan plan, RandomStream random)
    {
        var shelf = KeyPrefixOf(plan.Level);
        if (Store.Int(shelf + StoredLevelKey) != plan.Level || ReadMissions(shelf).Length != 2) DrawMissions(plan, shelf, random);
        return ReadMissions(shelf);
    }

    /// <summary>Before the level counts as won.</summary>
    public static void DiscardMissions(int level) => Store.Set(KeyPrefixOf(level) + StoredLevelKey, 0);

    /// <summary>A level that is played again has keys of its own, or a look at it would draw the next level's missions anew.</summary>
    private static string KeyPrefixOf(int level) => level <= FootballProgress.HighestLevel ? "football_again_" : "";

    /// <summary>A corner is stored as its place and ten for each goal.</summary>
    private static Mission[] ReadMissions(string shelf) =>
    [
        .. from one in missionKeys
           let value = Store.Int(shelf + one.Key)
           where value > 0
           select one.Kind == MissionKind.GoalsInZone ? new Mission(one.Kind, value / 10, value % 10) : new Mission(one.Kind, value),
    ];

    private static void DrawMissions(FootballLevelPlan plan, string shelf, RandomStream random)
    {
        var second = ruzane_chalesh.CurrentTask?.StoredNumber switch
        {
            1 => MissionKind.Diamond,
            3 => MissionKind.Stars,
            _ => (MissionKind)random.Range(1, 6),
        };
        var third = random.Pick(Enum.GetValues<MissionKind>().Where(kind => kind != second).ToArray());
        foreach (var (kind, key) in missionKeys)
        {
            var isDrawn = kind == second && key != ThirdStarCornerKey || kind == third && key != SecondStarCornerKey;
            Store.Set(shelf + key, isDrawn ? DrawStoredValue(kind, plan, random) : 0);
        }
        Store.Set(shelf + StoredLevelKey, plan.Level);
        Store.TrySave();
    }

    private static int DrawStoredValue(MissionKind kind, FootballLevelPlan plan, RandomStream random) => kind switch
    {
        MissionKind.GoalsInZone => random.Range(1, PenaltyShot.ZoneCount + 1) + 10 * random.Range(1, plan.minGoal_marhale + 1),
        MissionKind.Dribbles => random.Range(2, 4) * plan.DefendedGoalCount,
        MissionKind.Stars => random.Range(1, plan.DefendedGoalCount + 1),
        MissionKind.Diamond => 1,
        _ => random.Range(1, plan.minGoal_marhale + 1),
    };
}
