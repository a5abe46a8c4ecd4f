using Tarnvik.LevelUi;

namespace Tarnvik;

/// <summary>Scenes that show a part of the game by itself. Only the command line opens them.</summary>
public static class DemoScenes
{
    private static readonly Dictionary<string, Action<SceneObject>> sceneBuilders = new()
    {
        ["rolling_map"] = MapDemoBootstrap.Build,
        ["living_map"] = LivingMapDemo.Build,
    };

    public static IEnumerable<string> Names => sceneBuilders.Keys;

    internal static void Open(World world, string name)
    {
        world.Scenes.DefineScene(SceneIndex.Demonstration, name, sceneBuilders[name]);
        world.Scenes.LoadScene(SceneIndex.Demonstration);
    }
}
