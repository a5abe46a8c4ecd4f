namespace Tarnvik.Board;

/// <summary>Shows a board as large as the picture allows.</summary>
public interface IBoardView
{
    /// <summary>A shift that the scene wants for its boards.</summary>
    Vector2 offsetFieldPosition { get; }

    /// <summary>The camera's size and place for the current board.</summary>
    (float Size, Vector2 Position) GetCameraParameters();
}

/// <summary>What the level scene gives its controller. Everything may be missing: the level is then played without it.</summary>
public sealed partial class LevelManager
{
    public IBoardView? orientationGameCameraHandle;

    /// <summary>The parents of all boards, of the level's interface and of the map.</summary>
    public SceneObject? FieldsParent, Level, LevelsMap;

    /// <summary>Shown on the map and hidden in a level.</summary>
    public SceneObject[] ui_tarnvik = [];

    /// <summary>The settings button of a level.</summary>
    public SceneObject? btn_setting_gamPlay;

    /// <summary>The map's camera may not rise above these: one for each hundred levels won.</summary>
    public SceneObject[] limit_level = [];

    public SceneObject? panel_start_level_car, Panel_win_levelCompelete;
    public SceneObject? CompleteWord, FailedWord, preCompleteBanner;

    /// <summary>Where the number of moves stands: lights fly from here to the board before a win.</summary>
    public SceneObject? movesTransform;

    public SceneObject? tapToSkip;

    /// <summary>Numbers that float up where points are made.</summary>
    public bool showPopupScores;

    /// <summary>Holds those numbers.</summary>
    public Element? CanvasScore { get; init; }

    public int winRewardAmount;
}
