namespace Tarnvik.LevelUi;

/// <summary>A demo that only shows the rolling map, an alternative level map on which the road leads over a hill.</summary>
public static class MapDemoBootstrap
{
    public static void Build(SceneObject root)
    {
        World.Current.Assets.ReplaceLoadedSpriteSheets("ui", RollingMapDecorations.SpriteSheetName);
        root.Add(new Canvas("Cindral Brenmar Demo Canvas")
        {
            Children = [RollingMap2D.Build(new RollingMapSettings()).Object], Components = [new InterfaceSounds()],
        });
    }
}
