namespace Tarnvik.Board;

/// <summary>The map in front of the levels, which the same camera shows.</summary>
public sealed partial class LevelManager
{
    /// <summary>Half the height of what the camera shows of the map, and of a level before it glides to its board.</summary>
    private const float MapCameraHalfHeight = 5.3f, InitialLevelCameraHalfHeight = 4;

    public SceneObject? LevelsMap { get; private set; }

    /// <summary>Shown on the map and hidden in a level.</summary>
    private SceneObject[] ui_tarnvik = [];

    /// <summary>The map's camera may not rise above these: one for each hundred levels won.</summary>
    private SceneObject[] mapCameraLimits = [];

    public void SetMap(SceneObject levelsMap, SceneObject[] mapControls, SceneObject[] cameraLimits)
    {
        LevelsMap = levelsMap;
        ui_tarnvik = mapControls;
        mapCameraLimits = cameraLimits;
    }

    /// <summary>Another map takes the place of that one.</summary>
    public void ReplaceLevelsMap(SceneObject map)
    {
        LevelsMap?.Destroy();
        LevelsMap = map;
    }

    /// <summary>Shows the map (true) or the level (false).</summary>
    public void EnableMap(bool enable)
    {
        if (enable)
        {
            if (!Board.RestartLevel.IsRestarting && DebugSettings is { AI: true, testLevel: > 0 })
            {
                Store.Set(ChosenLevelKey, DebugSettings.testLevel);
                RestartLevel();
            }
            ClearBoards();
        }
        foreach (var control in ui_tarnvik) control.Active = enable;
        if (btn_setting_gamPlay != null) btn_setting_gamPlay.Active = !enable;
        if (LevelsMap != null)
        {
            // Off and on again, so that all of the map sees that it is shown anew.
            LevelsMap.Active = false;
            LevelsMap.Active = enable;
        }
        if (Level != null) Level.Active = !enable;
        if (BoardCamera is { } camera) camera.HalfHeight = enable ? MapCameraHalfHeight : InitialLevelCameraHalfHeight;
        show_animStartLevel(!enable && !chalesh_fararZur_Active);
    }

    /// <summary>The banner goes by itself. That of the last level may still stand.</summary>
    private void show_animStartLevel(bool isShown)
    {
        if (panel_start_level_car is not { } panel) return;
        panel.Active = false;
        panel.Active = isShown;
    }

    /// <summary>On the map the camera ends a little above the levels won.</summary>
    public void LateUpdate()
    {
        if (GameStatus != GameState.Map || mapCameraLimits.Length == 0) return;
        var limitIndex = Math.Max(0, Player.HighestLevel) / 100;
        if (limitIndex >= mapCameraLimits.Length || !mapCameraLimits[limitIndex].Exists()) return;
        var maxCameraY = mapCameraLimits[limitIndex].WorldPosition.Y;
        if (Object.WorldPosition.Y > maxCameraY) Object.WorldPosition = Object.WorldPosition with { Y = maxCameraY };
    }
}
