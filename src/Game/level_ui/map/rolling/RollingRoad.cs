using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Puts the rolling map in the place of the map of the lands, if the settings ask for it, at the player's level.</summary>
public sealed class RollingRoad(RollingMap2D map) : Component
{
    private static readonly Tuned<RollingMapSettings> tuned = new("RollingMap");

    public static void Build(LevelStage stage)
    {
        var settings = tuned.Value;
        if (!settings.enabled) return;

        var map = RollingMap2D.Build(settings, LoadingManager.GetLastLevelNum());
        map.onLevelSelected.Add(LevelsMap.OnLevelSelected);
        stage.Manager.LevelsMap!.Destroy();
        stage.Manager.LevelsMap = stage.Root.Add(new Canvas("Rolling Map", Layers.Default)
        {
            Active = false, Children = [map.Object], Components = [new RollingRoad(map)],
        });
    }

    protected override void OnEnabled()
    {
        map.SetUnlockedLevel(Player.HighestLevel + 1);
        map.FocusLevel(map.unlockedLevel);
    }

    protected override void OnDisabled() => World.Current.Assets.Drop(RollingDecorations.Atlas);
}
