using Tarnvik.Mechanics;

namespace Tarnvik.Board;

public sealed partial class LevelData
{
    private Target? target;

    /// <summary>The running goals.</summary>
    public List<TargetCounter> TargetCounters { get; set; } = [];

    /// <summary>Where destruction reports itself.</summary>
    public Target targetObject => target ??= new Target(this);

    public int maxRows => GetField().maxRows;
    public int maxCols => GetField().maxCols;
    public FieldData GetField() => fields[currentSublevelIndex];
    public FieldData GetField(int index) => fields[index];

    public TargetCounter[] GetTargetCounters() => [.. TargetCounters];
    public IEnumerable<TargetCounter> GetTargetsByAction(CollectingTypes action) =>
        TargetCounters.Where(counter => counter.collectingAction == action);

    /// <summary>The goals to show. Beside others, the stars show themselves.</summary>
    public List<TargetCounter> GetTargetContainersForUI() =>
    [
        .. TargetCounters.Where(counter => TargetCounters.Count < 2 || !counter.IsTargetStars()).OrderBy(counter => counter.count),
    ];

    public List<Sprite> GetTargetSprites() => [.. GetTargetContainersForUI().Select(counter => counter.extraObject).OfType<Sprite>()];

    /// <param name="skipStarsAndSpreading">Skips goals of stars and of spreading.</param>
    public TargetCounter? GetFirstTarget(bool skipStarsAndSpreading) => skipStarsAndSpreading
        ? TargetCounters.Find(counter => !counter.IsTargetStars() && counter.collectingAction != CollectingTypes.Spread)
        : TargetCounters.FirstOrDefault();

    public bool IsTotalTargetReached() => TargetCounters.TrueForAll(static counter => counter.IsTotalTargetReached());
    public bool IsTargetReachedSublevel() => TargetCounters.TrueForAll(static counter => counter.IsTargetReachedSublevel());

    /// <summary>The level goes on until its moves have run out, whatever is reached.</summary>
    public bool WaitForMoveOut() => TargetCounters.Exists(static counter => counter.NotFinishUntilMoveOut);

    /// <summary>All is reached, and no move is left to wait for.</summary>
    public bool IsCompleted() => IsTotalTargetReached() && (limit <= 0 || !WaitForMoveOut());

    /// <summary>Tells the goals of a layer that a board has placed.</summary>
    public void SetSquareTarget(Square layer, SquareTypes type)
    {
        if (TargetCounters.Find(counter => counter.targetTemplate == type.ToString()) is { targetLevel.setCount: SetCount.FromLevel } goal)
        {
            goal.count++;
        }
    }

    /// <summary>Builds the running goals from those of the file and from what stands on the boards.</summary>
    public void InitTargetObjects()
    {
        TargetCounters = [];
        foreach (var goal in targets)
        {
            var kind = TargetEditorAsset.Shared.GetTargetbyName(goal.targetType)
                ?? throw new InvalidLevelException($"Level {levelNum}: there is no kind of goal {goal.targetType}");
            var counter = new TargetCounter(kind, goal, this);
            if (kind.setCount == SetCount.FromLevel || counter.count > 0) TargetCounters.Add(counter);
        }
        MechanicGoals.AppendTo(this);
        if (TargetCounters.Count == 0) Log.Error($"Level {levelNum} has no goal.");
    }
}
