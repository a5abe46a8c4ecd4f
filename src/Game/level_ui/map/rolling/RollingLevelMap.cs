using Tarnvik.Board;
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>Puts the rolling map in the place of the map of the lands, if the settings ask for it, at the player's level.</summary>
public sealed class RollingLevelMap(RollingMap2D map, LevelSceneContext stage) : Component
{
    private static readonly SettingsFile<RollingMapSettings> settingsFile = new("RollingMap");

    /// <summary>Who comes by the start button wants the next level.</summary>
    private bool wasPlayPressed = total_script.HalateMarhaleii_overScene;

    public static void Build(LevelSceneContext stage)
    {
        var settings = settingsFile.Value;
        if (!settings.enabled) return;

        var map = RollingMap2D.Build(settings, LoadingManager.GetLastLevelNum());
        map.onLevelSelected.Add(LevelsMap.OnLevelSelected);
        stage.Manager.ReplaceMap(stage.Root.Add(new Canvas("Rolling Map", Layers.Default)
        {
            Active = false, Children = [map.Object], Components = [new RollingLevelMap(map, stage)],
        }));
    }

    protected override void OnEnabled()
    {
        map.SetUnlockedLevel(Main_marhaleHA.LevelsWon + 1);
        map.FocusLevel(map.unlockedLevel);
        if (wasPlayPressed || CrosssceneData.win) CallAfter(0.7f, () => RunCoroutine(LevelsMap.OpenEntryMenuAfterRelease(() => stage.IsMapFree, () => map.unlockedLevel)));
        wasPlayPressed = CrosssceneData.win = false;
    }

    protected override void OnDisabled() => World.Current.Assets.DropSheets(RollingDecorations.AtlasName);
}
