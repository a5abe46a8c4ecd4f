using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>How a goal is counted.</summary>
public enum CollectingTypes
{
    /// <summary>Pieces or cell layers that are destroyed.</summary>
    Destroy,

    /// <summary>Pieces that leave the board at an exit.</summary>
    ReachBottom,

    /// <summary>Cells covered by the goal's layer.</summary>
    Spread,

    /// <summary>Blocks whose cells were cleared.</summary>
    Clear,
}

/// <summary>Where a goal's amount comes from: the level's file, or whatever its boards hold.</summary>
public enum SetCount
{
    Manually,
    FromLevel,
}

/// <summary>A kind of goal.</summary>
public sealed class TargetContainer
{
    public string name { get; set; } = "";

    /// <summary>The goal's text when the board's objects write it; null for the kinds of the catalogue.</summary>
    public string? runtimeDescription { get; set; }

    /// <summary>What the goal's window says, and what the window of a lost level says.</summary>
    public string description { get; set; } = "";

    public string failed { get; set; } = "";
    public CollectingTypes collectAction { get; set; }
    public SetCount setCount { get; set; }

    /// <summary>The goal never holds the level on a board.</summary>
    public bool CanSwithSublevel { get; set; }

    /// <summary>The sprites that count when a level names none.</summary>
    public string[] defaultSprites { get; set; } = [];

    /// <summary>What stands on the boards for this goal, named like cell types or pieces.</summary>
    public string[] templates { get; set; } = [];

    public string GetDescription() => runtimeDescription ?? description;
    public string GetFailedDescription() => runtimeDescription ?? failed;
    public TargetContainer DeepCopy() => (TargetContainer)MemberwiseClone();
}

/// <summary>The goal catalogue, from "Levels/TargetEditorAsset": kinds apart by blank lines.</summary>
public sealed class TargetEditorAsset(IReadOnlyList<TargetContainer> targets)
{
    private const string Path = "Levels/TargetEditorAsset";

    private static readonly WorldLocal<TargetEditorAsset> shared = new(() => Read(World.Current.Assets.Text(Path)));

    public static TargetEditorAsset Shared => shared.Value;

    public IReadOnlyList<TargetContainer> targets { get; } = targets;

    public TargetContainer? GetTargetbyName(string name) => targets.FirstOrDefault(target => target.name == name);

    public static TargetEditorAsset Read(string? text) => new(
    [
        .. (text ?? "").ReplaceLineEndings("\n").Split("\n\n")
            .Where(part => part.Contains("name ="))
            .Select(part => Settings.Read<TargetContainer>(part, Path)),
    ]);
}

/// <summary>Where destruction reports itself: every goal of the level hears of it.</summary>
public sealed class Target(LevelData level)
{
    public void CheckItems(IReadOnlyList<Item?> items)
    {
        foreach (var item in items)
        {
            if (item.Exists()) ChallengeProgress.Record(item, item.GetSprite());
        }
        foreach (var counter in level.TargetCounters) counter.CheckTarget(items);
    }

    public void CheckSquares(IReadOnlyList<Square?> squares)
    {
        foreach (var counter in level.TargetCounters) counter.CheckTarget(squares, afterDestroy: true);
    }

    public void CheckSquare(params IReadOnlyList<Square?> squares) => CheckSquares(squares);
}

/// <summary>Marks what stands on a board for a goal.</summary>
public sealed class TargetComponent : Component, IField
{
    private static readonly WorldLocal<List<TargetComponent>> all = new(() => []);

    /// <summary>Those that are switched on, on all boards.</summary>
    public static IReadOnlyList<TargetComponent> All => all.Value;

    /// <summary>Raised each time the component is switched on: a pooled object that is used again is a new source.</summary>
    public uint ActivationVersion { get; private set; }

    public FieldBoard? field { get; set; }
    public FieldBoard? GetField() => field;

    protected override void OnEnabled()
    {
        ActivationVersion++;
        all.Value.Add(this);
    }

    protected override void OnDisabled() => all.Value.Remove(this);
}
