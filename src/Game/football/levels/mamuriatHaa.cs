using Tarnvik.Progression;

namespace Tarnvik.Football;

/// <summary>Chooses two random missions for a football level, and stores them until the player wins the level.</summary>
public static class mamuriatHaa
{
    /// <summary>The storage key for the level that the missions belong to. The stored value is 0 if there are no missions.</summary>
    private const string MissionsLevelKey = "set_mamuriatHA";

    private const string SecondStarCornerKey = "gusheDarvaze2_mamuriat", ThirdStarCornerKey = "gusheDarvaze3_mamuriat";

    /// <summary>
    /// The possible missions, with their storage keys. The order of this list decides which of a level's two missions earns the second star, and which the
    /// third.
    /// </summary>
    private static readonly (MissionKind Kind, string Key)[] storedMissionKeys =
    [
        (MissionKind.GoalsInZone, SecondStarCornerKey),
        (MissionKind.Dribbles, "minDrible_mamuriat"),
        (MissionKind.Stars, "minShekarSetare_mamuriat"),
        (MissionKind.Diamond, "minShekarAlmas_mamuriat"),
        (MissionKind.QuickShots, "shootSarii_mamuriat"),
        (MissionKind.GoalsInZone, ThirdStarCornerKey),
    ];

    private static KeyValueStorage Storage => World.Current.Storage;

    public static Mission[] chap_mamuriatHA(FootballLevelPlan plan, RandomStream random)
    {
        var keyPrefix = GetKeyPrefix(plan.Level);
        if (Storage.GetInt(keyPrefix + MissionsLevelKey) != plan.Level || ReadMissions(keyPrefix).Length != 2) StoreRandomMissions(plan, keyPrefix, random);
        return ReadMissions(keyPrefix);
    }

    /// <summary>Discards the missions of a level. Call this before a win is stored, because the win changes the storage keys of the missions.</summary>
    public static void DiscardMissions(int level) => Storage.Set(GetKeyPrefix(level) + MissionsLevelKey, 0);

    /// <summary>
    /// Returns the prefix for the storage keys of a level's missions. Won levels use a separate prefix, so that replaying one doesn't overwrite the missions of
    /// the next new level.
    /// </summary>
    private static string GetKeyPrefix(int level) => level <= FootballLevelProgress.HighestWonLevel ? "football_again_" : "";

    /// <summary>Reads the stored missions. For <c>GoalsInZone</c>, the stored value 23 means 2 goals in zone 3.</summary>
    private static Mission[] ReadMissions(string keyPrefix) =>
    [
        .. from one in storedMissionKeys
           let value = Storage.GetInt(keyPrefix + one.Key)
           where value > 0
           select one.Kind == MissionKind.GoalsInZone ? new Mission(one.Kind, value / 10, value % 10) : new Mission(one.Kind, value),
    ];

    private static void StoreRandomMissions(FootballLevelPlan plan, string keyPrefix, RandomStream random)
    {
        var secondStarMission = ruzane_chalesh.CurrentTask?.WeekdayNumber switch
        {
            1 => MissionKind.Diamond,
            3 => MissionKind.Stars,
            _ => (MissionKind)random.NextInRange(1, 6),
        };
        var thirdStarMission = random.PickItem(Enum.GetValues<MissionKind>().Where(kind => kind != secondStarMission).ToArray());
        foreach (var (kind, key) in storedMissionKeys)
        {
            var isChosen = kind == secondStarMission && key != ThirdStarCornerKey || kind == thirdStarMission && key != SecondStarCornerKey;
            Storage.Set(keyPrefix + key, isChosen ? CreateRandomStoredValue(kind, plan, random) : 0);
        }
        Storage.Set(keyPrefix + MissionsLevelKey, plan.Level);
        Storage.TrySave();
    }

    private static int CreateRandomStoredValue(MissionKind kind, FootballLevelPlan plan, RandomStream random) => kind switch
    {
        MissionKind.GoalsInZone => random.NextInRange(1, PenaltyShot.GoalZoneCount + 1) + 10 * random.NextInRange(1, plan.minGoal_marhale + 1),
        MissionKind.Dribbles => random.NextInRange(2, 4) * plan.RequiredGoalsPastDefenders,
        MissionKind.Stars => random.NextInRange(1, plan.RequiredGoalsPastDefenders + 1),
        MissionKind.Diamond => 1,
        _ => random.NextInRange(1, plan.minGoal_marhale + 1),
    };
}
