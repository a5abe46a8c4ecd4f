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

    public CollectingTypes collectAction { get; set; }
    public SetCount setCount { get; set; }

    /// <summary>The goal never holds the level on a board.</summary>
    public bool CanSwithSublevel { get; set; }

    /// <summary>The sprites that count when a level names none.</summary>
    public string[] defaultSprites { get; set; } = [];

    /// <summary>What stands on the boards for this goal, named like cell types or pieces.</summary>
    public string[] templates { get; set; } = [];
}

/// <summary>
/// Where destruction reports itself: every counter of the level hears of it.
/// </summary>
public sealed class Target
{
    public void CheckItems(IReadOnlyList<Item?> items) => throw new NotImplementedException();
    public void CheckSquares(IReadOnlyList<Square?> squares) => throw new NotImplementedException();
    public void CheckSquare(params IReadOnlyList<Square?> squares) => throw new NotImplementedException();
}

/// <summary>One goal of the running level.</summary>
public sealed partial class TargetCounter
{
    /// <summary>What is still to be done.</summary>
    public int count { get; set; }

    /// <summary>The amount at the start.</summary>
    public int Savecount { get; set; }

    /// <summary>The icon.</summary>
    public Sprite? extraObject { get; set; }

    /// <summary>The sprites that count.</summary>
    public Sprite[]? extraObjects { get; set; }

    public TargetContainer? targetLevel { get; set; }

    /// <summary>The piece or cell type that stands for the goal on the boards; empty for none.</summary>
    public string targetTemplate { get; set; } = "";
    public CollectingTypes collectingAction { get; set; }

    /// <summary>The level goes on until its moves have run out, even when this goal is met.</summary>
    public bool NotFinishUntilMoveOut { get; set; }

    public void CheckTarget(IReadOnlyList<Item?> items) => throw new NotImplementedException();
    public void CheckTarget(IReadOnlyList<Square?> squares, bool afterDestroy) => throw new NotImplementedException();
    public void CheckBottom() => throw new NotImplementedException();
    public bool CheckBottom69() => throw new NotImplementedException();
    public void changeCount(int by) => throw new NotImplementedException();
    public int GetCount(bool game) => throw new NotImplementedException();
    public bool IsTargetReachedSublevel() => throw new NotImplementedException();
    public bool IsTotalTargetReached() => throw new NotImplementedException();
    public bool IsTargetStars() => targetLevel?.name == "Stars";
    public string GetTargetName() => targetLevel?.name ?? "";
}

/// <summary>Marks what stands on a board for a goal.</summary>
public sealed class TargetComponent : Component, IField
{
    /// <summary>Raised each time the component is switched on: a pooled object that is used again is a new source.</summary>
    public uint ActivationVersion { get; private set; }

    public FieldBoard? field { get; set; }
    public FieldBoard? GetField() => field;

    protected override void OnEnabled() => ActivationVersion++;
}
