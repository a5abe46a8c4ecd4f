namespace Tarnvik.Board;

/// <summary>Shows and hides the map of all levels. The map and the boards use the same camera.</summary>
public sealed partial class LevelManager
{
    /// <summary>Half the height of the visible area, in world units.</summary>
    private const float MapCameraHalfHeight = 5.3f, InitialLevelCameraHalfHeight = 4;

    public SceneObject? LevelsMap { get; private set; }

    /// <summary>The controls that are visible on the map and hidden in a level.</summary>
    private SceneObject[] ui_tarnvik = [];

    /// <summary>Markers at every hundredth level of the map. The camera stops at the next marker that the player hasn't reached.</summary>
    private SceneObject[] mapCameraLimits = [];

    public void SetMap(SceneObject levelsMap, SceneObject[] mapControls, SceneObject[] cameraLimits)
    {
        LevelsMap = levelsMap;
        ui_tarnvik = mapControls;
        mapCameraLimits = cameraLimits;
    }

    public void ReplaceLevelsMap(SceneObject map)
    {
        LevelsMap?.Destroy();
        LevelsMap = map;
    }

    /// <summary>Shows the map if <paramref name="enable"/> is true, otherwise the level.</summary>
    public void EnableMap(bool enable)
    {
        if (enable)
        {
            if (!Board.RestartLevel.IsRestarting && DebugSettings is { AI: true, testLevel: > 0 })
            {
                Storage.Set(ChosenLevelKey, DebugSettings.testLevel);
                RestartLevel();
            }
            ClearBoards();
        }
        foreach (var control in ui_tarnvik) control.Active = enable;
        if (btn_setting_gamPlay != null) btn_setting_gamPlay.Active = !enable;
        if (LevelsMap != null)
        {
            // Hide the map first, even if it is about to be shown: its components are notified only when it becomes active again.
            LevelsMap.Active = false;
            LevelsMap.Active = enable;
        }
        if (Level != null) Level.Active = !enable;
        if (BoardCamera is { } camera) camera.HalfHeight = enable ? MapCameraHalfHeight : InitialLevelCameraHalfHeight;
        show_animStartLevel(!enable && !chalesh_fararZur_Active);
    }

    private void show_animStartLevel(bool isShown)
    {
        if (panel_start_level_car is not { } panel) return;
        // The banner may still be visible from the previous level. Hide it first, so that its animation starts again.
        panel.Active = false;
        panel.Active = isShown;
    }

    /// <summary>On the map, keeps the camera from scrolling far beyond the levels that the player has reached.</summary>
    public void LateUpdate()
    {
        if (GameStatus != GameState.Map || mapCameraLimits.Length == 0) return;
        var limitIndex = Math.Max(0, Player.HighestLevel) / 100;
        if (limitIndex >= mapCameraLimits.Length || !mapCameraLimits[limitIndex].Exists()) return;
        var maxCameraY = mapCameraLimits[limitIndex].WorldPosition.Y;
        if (Object.WorldPosition.Y > maxCameraY) Object.WorldPosition = Object.WorldPosition with { Y = maxCameraY };
    }
}
