namespace Tarnvik.Football;

/// <summary>What has been achieved in one try at a level.</summary>
public sealed class FootballLevelAttempt(FootballLevelPlan plan, Mission[] missions)
{
    private readonly Dictionary<MissionKind, int> progressByMissionKind = [];
    private int paidGemCount;

    public FootballLevelPlan Plan => plan;
    public IReadOnlyList<Mission> Missions => missions;
    public int tedadGoalZade { get; private set; }
    public int ShotCount { get; private set; }

    public bool IsWon => tedadGoalZade >= plan.minGoal_marhale;
    public bool lastRoundMarhale => tedadGoalZade == plan.minGoal_marhale - 1;

    /// <summary>How the other side defends against the next goal.</summary>
    public int CurrentDefencePattern => plan.tarkib_RandGOAL[tedadGoalZade];

    public int tedadStarDaryafSHode => IsWon ? 1 + missions.Count(IsComplete) : 0;

    /// <summary>The missions that are still waiting for a goal into the marked place.</summary>
    public IEnumerable<Mission> PendingZoneMissions =>
        missions.Where(mission => mission.Kind is not (MissionKind.Dribbles or MissionKind.QuickShots) && !IsComplete(mission));

    public int Count(MissionKind kind) => progressByMissionKind.GetValueOrDefault(kind);

    public bool IsComplete(Mission mission) => Count(mission.Kind) >= mission.Count;

    /// <param name="mission">Null for the goals.</param>
    public bool HasEarnedStar(Mission? mission) => mission == null ? IsWon : IsComplete(mission);

    /// <summary>Those that were shot since the last call.</summary>
    public int TakeNewGemCount()
    {
        var gems = Count(MissionKind.Diamond) - paidGemCount;
        paidGemCount += gems;
        return gems;
    }

    public void CountDribble() => Add(MissionKind.Dribbles);

    /// <summary>Flag, star and diamond share one place, so that one goal can be enough for all.</summary>
    public int ChooseMarkedZone(RandomStream random) =>
        missions.Max(static mission => mission.GoalZone) is > 0 and var missionZone ? missionZone : random.NextInRange(1, PenaltyShot.ZoneCount + 1);

    public void CountShot(PenaltyShot shot, int markedZone, float choiceSeconds)
    {
        ShotCount++;
        if (!shot.IsGoal) return;
        tedadGoalZade++;
        if (choiceSeconds <= Mission.timeSHootMarhale) Add(MissionKind.QuickShots);
        if (shot.BallZone != markedZone) return;
        foreach (var mission in PendingZoneMissions.ToArray()) Add(mission.Kind);
    }

    private void Add(MissionKind kind) => progressByMissionKind[kind] = Count(kind) + 1;
}
