namespace Tarnvik.LevelUi;

/// <summary>Shows the rolling map by itself, with a road of its own.</summary>
public static class MapDemoBootstrap
{
    public static void Build(SceneObject root)
    {
        World.Current.Assets.KeepOnlySpriteSheets("ui", RollingMapDecorations.AtlasName);
        root.Add(new Canvas("Cindral Brenmar Demo Canvas")
        {
            Children = [RollingMap2D.Build(new RollingMapSettings()).Object], Components = [new InterfaceSounds()],
        });
    }
}
