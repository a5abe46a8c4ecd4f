using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>A part of the feedback layer on one board: nothing of it outlives the level, a pause or the focus.</summary>
public abstract class BoardEffectComponent : Component
{
    private bool paused;
    private bool isUnfocused;

    protected FieldBoard Board { get; private set; } = null!;

    /// <summary>Nobody looks.</summary>
    protected bool IsAppInactive => paused || isUnfocused;

    /// <summary>Time stands still: what is seen stays as it is.</summary>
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
        isUnfocused = !focused;
        if (isUnfocused) Clear();
    }
}
