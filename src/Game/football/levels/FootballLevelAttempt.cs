namespace Tarnvik.Football;

/// <summary>Counts the player's goals, shots and progress in the missions during one attempt at a football level.</summary>
public sealed class FootballLevelAttempt(FootballLevelPlan plan, Mission[] missions)
{
    private readonly Dictionary<MissionKind, int> progressByMissionKind = [];
    private int collectedGemCount;

    public FootballLevelPlan Plan => plan;
    public IReadOnlyList<Mission> Missions => missions;
    public int tedadGoalZade { get; private set; }
    public int ShotCount { get; private set; }

    public bool IsWon => tedadGoalZade >= plan.minGoal_marhale;
    public bool lastRoundMarhale => tedadGoalZade == plan.minGoal_marhale - 1;

    /// <summary>Identifies the defenders' formation for the next goal.</summary>
    public int CurrentDefencePattern => plan.tarkib_RandGOAL[tedadGoalZade];

    public int tedadStarDaryafSHode => IsWon ? 1 + missions.Count(IsComplete) : 0;

    public IEnumerable<Mission> UnfinishedTargetZoneMissions =>
        missions.Where(mission => mission.Kind is not (MissionKind.Dribbles or MissionKind.QuickShots) && !IsComplete(mission));

    public int GetMissionProgress(MissionKind kind) => progressByMissionKind.GetValueOrDefault(kind);

    public bool IsComplete(Mission mission) => GetMissionProgress(mission.Kind) >= mission.Count;

    /// <param name="mission">Null for the first star, which the player earns by winning the level.</param>
    public bool HasEarnedStar(Mission? mission) => mission == null ? IsWon : IsComplete(mission);

    /// <summary>Returns the gems that the ball has hit since the last call, so that the player gets each gem only once.</summary>
    public int CollectNewGems()
    {
        var gems = GetMissionProgress(MissionKind.Diamond) - collectedGemCount;
        collectedGemCount += gems;
        return gems;
    }

    public void CountDribble() => Add(MissionKind.Dribbles);

    /// <summary>
    /// Returns the zone of the goal that the player must hit for some kinds of missions. These missions share the zone, so that one shot can count for
    /// several.
    /// </summary>
    public int ChooseTargetZone(RandomStream random) =>
        missions.Max(static mission => mission.GoalZone) is > 0 and var missionZone ? missionZone : random.NextInRange(1, PenaltyShot.GoalZoneCount + 1);

    public void CountShot(PenaltyShot shot, int targetZone, float secondsToChooseZone)
    {
        ShotCount++;
        if (!shot.IsGoal) return;
        tedadGoalZade++;
        if (secondsToChooseZone <= Mission.timeSHootMarhale) Add(MissionKind.QuickShots);
        if (shot.BallZone != targetZone) return;
        foreach (var mission in UnfinishedTargetZoneMissions.ToArray()) Add(mission.Kind);
    }

    private void Add(MissionKind kind) => progressByMissionKind[kind] = GetMissionProgress(kind) + 1;
}
