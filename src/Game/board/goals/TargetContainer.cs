namespace Tarnvik.Board;

/// <summary>The events that count towards a goal, such as destroyed pieces or fruits that reach an exit.</summary>
public enum CollectingTypes
{
    /// <summary>Counts destroyed pieces or layers.</summary>
    Destroy,

    /// <summary>Counts pieces that leave the board at an exit.</summary>
    ReachBottom,

    /// <summary>Counts cells that are covered with jelly. The player must spread the jelly to all cells.</summary>
    Spread,

    /// <summary>Counts collected marshmallows. The player collects a marshmallow by removing everything that covers it.</summary>
    Clear,
}

/// <summary>Determines where a goal's required number comes from. Manually: it is written in the level file. FromLevel: it is counted on the boards.</summary>
public enum SetCount
{
    Manually,
    FromLevel,
}

/// <summary>A type of goal, such as bringing cherries to an exit.</summary>
public sealed class TargetContainer
{
    public string name { get; init; } = "";

    /// <summary>
    /// Describes a goal to clear objects such as vases. The text is created when the level is loaded. Null for other goals, which use
    /// <see cref="description"/>.
    /// </summary>
    public string? runtimeDescription { get; init; }

    /// <summary>The text that explains the goal to the player. If the level is lost, <see cref="failed"/> is shown instead.</summary>
    public string description { get; init; } = "";

    public string failed { get; init; } = "";
    public CollectingTypes collectAction { get; init; }
    public SetCount setCount { get; init; }

    /// <summary>True if the goal requires pieces that the player creates by making matches, such as striped pieces.</summary>
    public bool isMade { get; init; }

    /// <summary>True if the level can continue on its next board before this goal is met.</summary>
    public bool CanSwithSublevel { get; set; }

    /// <summary>A piece or layer counts for the goal if it shows one of these sprites. The level file can name other sprites instead.</summary>
    public string[] defaultSprites { get; init; } = [];

    /// <summary>The name of the fruit or layer that the goal requires. Empty if the goal requires neither. Only the first entry is used.</summary>
    public string[] templates { get; init; } = [];

    public string GetDescription() => runtimeDescription ?? description;
    public string GetFailedDescription() => runtimeDescription ?? failed;
    public TargetContainer DeepCopy() => (TargetContainer)MemberwiseClone();
}
