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
    public string name { get; init; } = "";

    /// <summary>The goal's text when the board's objects write it; null for the kinds of the catalogue.</summary>
    public string? runtimeDescription { get; init; }

    /// <summary>What the goal's window says, and what the window of a lost level says.</summary>
    public string description { get; init; } = "";

    public string failed { get; init; } = "";
    public CollectingTypes collectAction { get; init; }
    public SetCount setCount { get; init; }

    /// <summary>The player makes such pieces out of others, so any board can bring more.</summary>
    public bool isMade { get; init; }

    /// <summary>The goal never holds the level on a board.</summary>
    public bool CanSwithSublevel { get; set; }

    /// <summary>The sprites that count when a level names none.</summary>
    public string[] defaultSprites { get; init; } = [];

    /// <summary>What stands on the boards for this goal, named like cell types or pieces.</summary>
    public string[] templates { get; init; } = [];

    public string GetDescription() => runtimeDescription ?? description;
    public string GetFailedDescription() => runtimeDescription ?? failed;
    public TargetContainer DeepCopy() => (TargetContainer)MemberwiseClone();
}
