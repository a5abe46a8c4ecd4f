namespace Tarnvik.Board;

public enum LIMIT
{
    MOVES,
    TIME,
}

/// <summary>The data of one level from its file. During play, also holds the moves or seconds left and the progress of the goals.</summary>
public sealed partial class LevelData
{
    /// <summary>
    /// True if the level file states that the level has spawners for fruits. If false, <see cref="generateIngredientOnlyFromSpawner"/> has no effect.
    /// </summary>
    public bool SpawnerExits { get; set; }

    public int levelNum { get; init; }

    /// <summary>The boards of the level, in the order in which they are played.</summary>
    public List<FieldData> fields { get; init; } = [];

    public LIMIT limitType { get; set; }

    /// <summary>The number of moves or seconds that are left. While the level is played, only <see cref="LevelManager"/> changes it.</summary>
    public int limit { get; set; }

    /// <summary>The booster that has no effect in this level: more time if the moves are limited, or more moves if the time is limited.</summary>
    public BoostType UselessBooster => limitType == LIMIT.MOVES ? BoostType.ExtraTime : BoostType.ExtraMoves;

    /// <summary>The limit that the level file sets: a number of moves or seconds. The server can override the number of moves.</summary>
    public int brenmarAssetLimit { get; set; }

    /// <summary>
    /// The level's normal limit of moves or seconds: from the server if it has sent one, otherwise from the level file. A replayed level can start with fewer
    /// moves.
    /// </summary>
    public int brenmarConfiguredLimit { get; set; }

    /// <summary>The revision of the server's table that overrides the move limits of levels. Used only for statistics.</summary>
    public string brenmarConfigRevision { get; set; } = "";

    public int colorLimit { get; set; }

    public int star1 { get; set; }
    public int star2 { get; set; }
    public int star3 { get; set; }

    /// <summary>If true, each board starts with two bears (special pieces that fly to a target).</summary>
    public bool enableMarmalade { get; set; }

    public int selectedTutorial { get; init; }

    /// <summary>The index of the current board, counted from 0. During play, one less than <see cref="LevelManager.CurrentSubLevel"/>.</summary>
    public int currentSublevelIndex { get; set; }

    /// <summary>
    /// If true, only spawners create ingredients (fruits that the player must collect). Has an effect only if <see cref="SpawnerExits"/> is also true.
    /// </summary>
    public bool generateIngredientOnlyFromSpawner { get; set; }

    /// <summary>The goals as the level file describes them, without their progress.</summary>
    public List<TargetObject> targets { get; set; } = [];
}
