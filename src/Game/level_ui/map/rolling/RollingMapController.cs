using Tarnvik.Board;
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>Replaces the level map with the rolling map (a road that leads over a hill), if the settings enable it.</summary>
public sealed class RollingMapController(RollingMap2D map, LevelMapUi levelMapUi) : Component
{
    private static readonly SettingsFile<RollingMapSettings> settingsFile = new("RollingMap");

    /// <summary>True if the player has pressed the start button on the main page. The start window of the next level then opens automatically.</summary>
    private bool wasPlayPressed = total_script.HalateMarhaleii_overScene;

    public static void Build(LevelMapUi levelMapUi)
    {
        var settings = settingsFile.Value;
        if (!settings.enabled) return;

        var map = RollingMap2D.Build(settings, LoadingManager.GetLastLevelNum());
        map.onLevelSelected.Add(LevelsMap.OnLevelSelected);
        levelMapUi.Manager.ReplaceLevelsMap(levelMapUi.Root.Add(new Canvas("Rolling Map", Layers.Default)
        {
            Active = false, Children = [map.Object], Components = [new RollingMapController(map, levelMapUi)],
        }));
    }

    protected override void OnEnabled()
    {
        map.SetUnlockedLevel(Main_marhaleHA.WonLevelCount + 1);
        map.FocusLevel(map.unlockedLevel);
        if (wasPlayPressed || CrosssceneData.win)
            CallAfter(0.7f, () => RunCoroutine(LevelsMap.OpenLevelStartMenuAfterRelease(() => levelMapUi.IsMapFullyVisible, () => map.unlockedLevel)));
        wasPlayPressed = CrosssceneData.win = false;
    }

    protected override void OnDisabled() => World.Current.Assets.UnloadSpriteSheets(RollingMapDecorations.SpriteSheetName);
}
