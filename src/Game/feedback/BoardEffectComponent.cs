using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>Base class of effects on the board. The effects end when a level starts or ends, and when the app is paused or loses the focus.</summary>
public abstract class BoardEffectComponent : Component
{
    private bool paused;
    private bool isAppUnfocused;

    protected FieldBoard Board { get; private set; } = null!;

    protected bool IsAppPausedOrUnfocused => paused || isAppUnfocused;

    /// <summary>True while the game is paused. Most visible effects then stay as they are.</summary>
    protected static bool IsGamePaused =>
        World.Current.Clock.TimeScale <= 0 || LevelManager.THIS.NullIfDestroyed()?.GameStatus == GameState.Pause;

    protected abstract void Clear();

    protected override void OnEnabled()
    {
        Board = Get<FieldBoard>()!;
        LevelManager.OnLevelLoaded += Clear;
        LevelManager.OnSublevelChanged += Clear;
        LevelManager.OnMapState += Clear;
        LevelManager.OnWin += Clear;
        LevelManager.OnLose += Clear;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnLevelLoaded -= Clear;
        LevelManager.OnSublevelChanged -= Clear;
        LevelManager.OnMapState -= Clear;
        LevelManager.OnWin -= Clear;
        LevelManager.OnLose -= Clear;
        Clear();
    }

    protected override void OnPause(bool paused)
    {
        this.paused = paused;
        if (paused) Clear();
    }

    protected override void OnFocus(bool focused)
    {
        isAppUnfocused = !focused;
        if (isAppUnfocused) Clear();
    }
}
