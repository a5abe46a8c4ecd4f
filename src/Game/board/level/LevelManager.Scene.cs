namespace Tarnvik.Board;

/// <summary>Shows a board as large as the picture allows.</summary>
public interface IBoardCamera
{
    /// <summary>A shift that the scene wants for its boards.</summary>
    Vector2 offsetFieldPosition { get; }

    /// <summary>The camera's size and place for the current board.</summary>
    (float Size, Vector2 Position) GetCameraParameters();
}

/// <summary>What the level scene gives its controller. Everything may be missing: the level is then played without it.</summary>
public sealed partial class LevelManager
{
    public IBoardCamera? orientationGameCameraHandle { get; init; }

    /// <summary>The parent of all boards.</summary>
    public SceneObject? FieldsParent { get; init; }

    /// <summary>The parent of all that is shown in a level and hidden on the map.</summary>
    public SceneObject? Level { get; init; }

    /// <summary>The settings button of a level.</summary>
    public SceneObject? btn_setting_gamPlay { get; init; }

    /// <summary>The banner with the goals, at the start of a level.</summary>
    public SceneObject? panel_start_level_car { get; init; }

    /// <summary>Says that there are no more moves.</summary>
    public SceneObject? NoMoreMatches { get; init; }

    public SceneObject? CompleteWord { get; init; }
    public SceneObject? FailedWord { get; init; }
    public SceneObject? preCompleteBanner { get; init; }

    /// <summary>Where the number of moves stands: lights fly from here to the board before a win.</summary>
    public SceneObject? movesTransform { get; init; }

    /// <summary>Numbers float up where points are made.</summary>
    public bool showPopupScores { get; init; }

    /// <summary>Shows those numbers.</summary>
    public ScorePopups? ScorePopups { get; init; }
}
