using Tarnvik.LevelUi;

namespace Tarnvik;

/// <summary>Scenes that show a single part of the game, such as an alternative map. They can only be opened from the command line.</summary>
public static class DemoScenes
{
    private static readonly Dictionary<string, Action<SceneObject>> sceneBuilders = new()
    {
        ["rolling_map"] = MapDemoBootstrap.Build,
        ["living_map"] = LivingMapDemo.Build,
    };

    public static IEnumerable<string> SceneNames => sceneBuilders.Keys;

    internal static void Open(World world, string name)
    {
        world.Scenes.DefineScene(SceneIndex.Demonstration, name, sceneBuilders[name]);
        world.Scenes.LoadScene(SceneIndex.Demonstration);
    }
}
