namespace Tarnvik.Board;

/// <summary>Calculates the camera's size and position, so that a board is as large as the screen allows.</summary>
public interface IBoardCamera
{
    /// <summary>The board's offset from the centre of the screen area between the panels. In world units.</summary>
    Vector2 offsetFieldPosition { get; }

    /// <summary>Returns the camera's size (half the visible height) and its position for the current board.</summary>
    (float Size, Vector2 Position) GetCameraParameters();
}

/// <summary>This part of the level manager holds the objects of the level scene, such as labels and banners. All of them are optional.</summary>
public sealed partial class LevelManager
{
    public IBoardCamera? orientationGameCameraHandle { get; init; }

    public SceneObject? FieldsParent { get; init; }

    /// <summary>The parent of the boards, panels and banners. Visible in a level and hidden on the map.</summary>
    public SceneObject? Level { get; init; }

    /// <summary>The settings button that is visible during a level.</summary>
    public SceneObject? btn_setting_gamPlay { get; init; }

    /// <summary>The banner that shows the goals at the start of a level.</summary>
    public SceneObject? panel_start_level_car { get; init; }

    /// <summary>The message that no move is possible. It is shown before the board is shuffled.</summary>
    public SceneObject? NoMoreMatches { get; init; }

    public SceneObject? CompleteWord { get; init; }
    public SceneObject? FailedWord { get; init; }
    public SceneObject? preCompleteBanner { get; init; }

    /// <summary>The label with the number of moves or seconds left. After a win, lights fly from this label to the board.</summary>
    public SceneObject? movesTransform { get; init; }

    public bool showPopupScores { get; init; }

    public ScorePopups? ScorePopups { get; init; }
}
