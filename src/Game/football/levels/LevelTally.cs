namespace Tarnvik.Football;

/// <summary>What has been achieved in one try at a level.</summary>
public sealed class LevelTally(LevelPlan plan, Mission[] missions)
{
    private readonly Dictionary<MissionKind, int> counts = [];
    private int gemsTaken;

    public LevelPlan Plan => plan;
    public IReadOnlyList<Mission> Missions => missions;
    public int tedadGoalZade { get; private set; }
    public int Shots { get; private set; }

    public bool IsWon => tedadGoalZade >= plan.minGoal_marhale;
    public bool lastRoundMarhale => tedadGoalZade == plan.minGoal_marhale - 1;

    /// <summary>How the other side defends against the next goal.</summary>
    public int Pattern => plan.tarkib_RandGOAL[tedadGoalZade];

    public int tedadStarDaryafSHode => IsWon ? 1 + missions.Count(IsDone) : 0;

    /// <summary>The missions that are still waiting for a goal into the marked place.</summary>
    public IEnumerable<Mission> Marked =>
        missions.Where(mission => mission.Kind is not (MissionKind.Drible or MissionKind.shootSarii) && !IsDone(mission));

    public int Count(MissionKind kind) => counts.GetValueOrDefault(kind);

    public bool IsDone(Mission mission) => Count(mission.Kind) >= mission.Count;

    /// <param name="mission">Null for the goals.</param>
    public bool IsMet(Mission? mission) => mission == null ? IsWon : IsDone(mission);

    /// <summary>Those that were shot since the last call.</summary>
    public int TakeGems()
    {
        var gems = Count(MissionKind.ShekarAlmas) - gemsTaken;
        gemsTaken += gems;
        return gems;
    }

    public void Dribble() => Add(MissionKind.Drible);

    /// <summary>Flag, star and diamond share one place, so that one goal can be enough for all.</summary>
    public int Mark(RandomStream random) =>
        missions.Max(static mission => mission.Place) is > 0 and var place ? place : random.Range(1, PenaltyShot.Places + 1);

    public void Shoot(PenaltyShot shot, int mark, float seconds)
    {
        Shots++;
        if (!shot.IsGoal) return;
        tedadGoalZade++;
        if (seconds <= Mission.timeSHootMarhale) Add(MissionKind.shootSarii);
        if (shot.Place != mark) return;
        foreach (var mission in Marked.ToArray()) Add(mission.Kind);
    }

    private void Add(MissionKind kind) => counts[kind] = Count(kind) + 1;
}
