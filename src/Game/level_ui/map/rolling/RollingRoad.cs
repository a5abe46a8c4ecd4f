using Tarnvik.Board;
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>Puts the rolling map in the place of the map of the lands, if the settings ask for it, at the player's level.</summary>
public sealed class RollingRoad(RollingMap2D map, LevelStage stage) : Component
{
    private static readonly Tuned<RollingMapSettings> tuned = new("RollingMap");

    /// <summary>Who comes by the start button wants the next level.</summary>
    private bool hasComeToPlay = total_script.HalateMarhaleii_overScene;

    public static void Build(LevelStage stage)
    {
        var settings = tuned.Value;
        if (!settings.enabled) return;

        var map = RollingMap2D.Build(settings, LoadingManager.GetLastLevelNum());
        map.onLevelSelected.Add(LevelsMap.OnLevelSelected);
        stage.Manager.ReplaceMap(stage.Root.Add(new Canvas("Rolling Map", Layers.Default)
        {
            Active = false, Children = [map.Object], Components = [new RollingRoad(map, stage)],
        }));
    }

    protected override void OnEnabled()
    {
        map.SetUnlockedLevel(Main_marhaleHA.LevelsWon + 1);
        map.FocusLevel(map.unlockedLevel);
        if (hasComeToPlay || CrosssceneData.win) Later(0.7f, () => Run(LevelsMap.OfferWhenLetGo(() => stage.IsMapFree, () => map.unlockedLevel)));
        hasComeToPlay = CrosssceneData.win = false;
    }

    protected override void OnDisabled() => World.Current.Assets.Drop(RollingDecorations.Atlas);
}
