namespace Tarnvik.Football;

/// <summary>What has been achieved in one try at a level.</summary>
public sealed class LevelTally(FootballLevelPlan plan, Mission[] missions)
{
    private readonly Dictionary<MissionKind, int> missionCounts = [];
    private int collectedGems;

    public FootballLevelPlan Plan => plan;
    public IReadOnlyList<Mission> Missions => missions;
    public int tedadGoalZade { get; private set; }
    public int Shots { get; private set; }

    public bool IsWon => tedadGoalZade >= plan.minGoal_marhale;
    public bool lastRoundMarhale => tedadGoalZade == plan.minGoal_marhale - 1;

    /// <summary>How the other side defends against the next goal.</summary>
    public int DefencePattern => plan.tarkib_RandGOAL[tedadGoalZade];

    public int tedadStarDaryafSHode => IsWon ? 1 + missions.Count(IsComplete) : 0;

    /// <summary>The missions that are still waiting for a goal into the marked place.</summary>
    public IEnumerable<Mission> OpenZoneMissions =>
        missions.Where(mission => mission.Kind is not (MissionKind.Dribbles or MissionKind.QuickShots) && !IsComplete(mission));

    public int Count(MissionKind kind) => missionCounts.GetValueOrDefault(kind);

    public bool IsComplete(Mission mission) => Count(mission.Kind) >= mission.Count;

    /// <param name="mission">Null for the goals.</param>
    public bool HasEarnedStar(Mission? mission) => mission == null ? IsWon : IsComplete(mission);

    /// <summary>Those that were shot since the last call.</summary>
    public int CollectNewGems()
    {
        var gems = Count(MissionKind.Diamond) - collectedGems;
        collectedGems += gems;
        return gems;
    }

    public void CountDribble() => Add(MissionKind.Dribbles);

    /// <summary>Flag, star and diamond share one place, so that one goal can be enough for all.</summary>
    public int ChooseMarkedZone(RandomStream random) =>
        missions.Max(static mission => mission.GoalZone) is > 0 and var place ? place : random.Range(1, PenaltyShot.ZoneCount + 1);

    public void CountShot(PenaltyShot shot, int mark, float seconds)
    {
        Shots++;
        if (!shot.IsGoal) return;
        tedadGoalZade++;
        if (seconds <= Mission.timeSHootMarhale) Add(MissionKind.QuickShots);
        if (shot.BallZone != mark) return;
        foreach (var mission in OpenZoneMissions.ToArray()) Add(mission.Kind);
    }

    private void Add(MissionKind kind) => missionCounts[kind] = Count(kind) + 1;
}
