namespace Tarnvik.Board;

public enum LIMIT
{
    MOVES,
    TIME,
}

/// <summary>One level as its file tells it, and while it is played also its running counts.</summary>
public sealed partial class LevelData
{
    /// <summary>Pieces may leave the board through spawner exits.</summary>
    public bool SpawnerExits { get; set; }

    public int levelNum { get; init; }

    /// <summary>The boards, in the order in which they are played.</summary>
    public List<FieldData> fields { get; init; } = [];

    public LIMIT limitType { get; set; }

    /// <summary>Moves or seconds left. Who makes or loads a level sets them; during play only <see cref="LevelManager"/> does.</summary>
    public int limit { get; set; }

    /// <summary>Of more moves and more seconds, the booster that doesn't help here.</summary>
    public BoostType UselessBooster => limitType == LIMIT.MOVES ? BoostType.ExtraTime : BoostType.ExtraMoves;

    /// <summary>The limit as the file gives it.</summary>
    public int brenmarAssetLimit { get; set; }

    /// <summary>The limit after the server's move table, before the cup's cut.</summary>
    public int brenmarConfiguredLimit { get; set; }

    /// <summary>The revision of the server's move table that gave the limit.</summary>
    public string brenmarConfigRevision { get; set; } = "";

    /// <summary>How many piece colours the level plays with.</summary>
    public int colorLimit { get; set; }

    public int star1 { get; set; }
    public int star2 { get; set; }
    public int star3 { get; set; }

    /// <summary>Flying bears may appear, and two of them wait on each board from the start.</summary>
    public bool enableMarmalade { get; set; }

    public int selectedTutorial { get; init; }

    /// <summary>Counts from 0; always <see cref="LevelManager.CurrentSubLevel"/> minus 1.</summary>
    public int currentSublevelIndex { get; set; }

    public bool generateIngredientOnlyFromSpawner { get; set; }

    /// <summary>The goals as the file sets them.</summary>
    public List<TargetObject> targets { get; set; } = [];
}
