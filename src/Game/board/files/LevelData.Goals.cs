using Tarnvik.Mechanics;

namespace Tarnvik.Board;

public sealed partial class LevelData
{
    private Target? target;

    /// <summary>The goals of the running level, with the progress that the player has made.</summary>
    public List<TargetCounter> TargetCounters { get; set; } = [];

    /// <summary>Updates the goals when pieces or cell layers (for example, sugar) are destroyed.</summary>
    public Target targetObject => target ??= new Target(this);

    public int maxRows => GetField().maxRows;
    public int maxCols => GetField().maxCols;
    public FieldData GetField() => fields[currentSublevelIndex];
    public FieldData GetField(int index) => fields[index];

    public TargetCounter[] GetTargetCounters() => [.. TargetCounters];
    public IEnumerable<TargetCounter> GetTargetsByAction(CollectingTypes action) =>
        TargetCounters.Where(counter => counter.collectingAction == action);

    /// <summary>Returns the goals to display. Omits the star goal if there are other goals, because the stars are always visible anyway.</summary>
    public List<TargetCounter> GetTargetContainersForUI() =>
    [
        .. TargetCounters.Where(counter => TargetCounters.Count < 2 || !counter.IsTargetStars()).OrderBy(counter => counter.count),
    ];

    public List<Sprite> GetTargetSprites() => [.. GetTargetContainersForUI().Select(counter => counter.extraObject).OfType<Sprite>()];

    public TargetCounter? GetFirstTarget(bool skipStarsAndSpreading) => skipStarsAndSpreading
        ? TargetCounters.Find(counter => !counter.IsTargetStars() && counter.collectingAction != CollectingTypes.Spread)
        : TargetCounters.FirstOrDefault();

    public bool IsTotalTargetReached() => TargetCounters.TrueForAll(static counter => counter.IsTotalTargetReached());
    public bool IsTargetReachedSublevel() => TargetCounters.TrueForAll(static counter => counter.IsTargetReachedSublevel());

    /// <summary>True if the level continues until the last move, even if all goals are met.</summary>
    public bool WaitForMoveOut() => TargetCounters.Exists(static counter => counter.NotFinishUntilMoveOut);

    /// <summary>True if the level is won, or will be as soon as the pieces that are flying to the goals have arrived.</summary>
    public bool IsCompleted() => TargetCounters.TrueForAll(static counter => counter.IsReachedAfterFlights()) && (limit <= 0 || !WaitForMoveOut());

    /// <summary>Called when a layer is created. If a goal counts all layers of this type, adds the new layer to the goal's count.</summary>
    public void SetSquareTarget(Square layer, SquareTypes type)
    {
        if (TargetCounters.Find(counter => counter.targetTemplate == type.ToString()) is { targetLevel.setCount: SetCount.FromLevel } goal)
        {
            goal.count++;
        }
    }

    /// <summary>Creates the goals of the running level from the level file and from the objects on its boards, such as vases.</summary>
    public void InitTargetObjects()
    {
        TargetCounters = [];
        foreach (var goal in targets)
        {
            var kind = TargetEditorAsset.Shared.GetTargetbyName(goal.targetType)
                ?? throw new InvalidLevelException($"Level {levelNum}: unknown goal {goal.targetType}");
            var counter = new TargetCounter(kind, goal, this);
            if (kind.setCount == SetCount.FromLevel || counter.count > 0) TargetCounters.Add(counter);
        }
        MechanicGoals.AppendTo(this);
        if (TargetCounters.Count == 0) Log.Error($"Level {levelNum} has no goal.");
    }
}
